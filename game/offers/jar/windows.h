#pragma once
#include "game/live_events/sales.h"
#include "game/offers/jar/jar.h"
#include "game/offers/subscription/subscription.h"

namespace offers {

// What all windows of the jar show. Its amount is the jar's own, and follows it; without a jar all is nothing.
struct JarContext {
  std::shared_ptr<Property<int>> Amount = std::make_shared<Property<int>>();
  std::shared_ptr<Property<std::int64_t>> EndTime = std::make_shared<Property<std::int64_t>>();
  int Capacity = 0, FillThreshold = 0;

protected:
  explicit JarContext(const std::shared_ptr<CashboxEventData>& of) : jar(of) {
    if (!jar) return;
    Amount = {jar, &jar->Amount};
    EndTime = {jar, &jar->EndTime};
    Capacity = jar->Def().MaxAmount;
    FillThreshold = jar->Def().MinAmount;
  }
  std::shared_ptr<CashboxEventData> jar;
};

struct PiggyBankWindow : live_events::SalesWindow, JarContext {
  std::string Cost;

  explicit PiggyBankWindow(const std::shared_ptr<CashboxEventData>& jar, std::function<void()> onPurchase = {});
  void OnInfoButtonClick();
  void OnPurchaseButtonClick() { Detach(ToEnd(Purchase())); }
  void OnCloseButtonClick() { Destroy(); }

private:
  Task<> Purchase();
  std::function<void()> onPurchase;
};

struct PiggyBankInfoWindow : ui::Window, JarContext {
  explicit PiggyBankInfoWindow(const std::shared_ptr<CashboxEventData>& jar);
  void OnBackgroundClick() { Destroy(); }
};

// At the end of a picture it slides in, gets its coin, and goes by itself: nobody waits for it.
struct PiggyBankGameOverWindow : ui::Window, JarContext {
  int Reward;                 // what this picture has dropped
  Property<int> ShownAmount;  // until the coin is in it, as it was before
  Property<bool> HasCoin;

  PiggyBankGameOverWindow(const std::shared_ptr<CashboxEventData>& jar, const model::Reward& coin,
                          std::string view = {});
  void OnOpenButtonClick();

protected:
  void OnActivated() override;
  virtual Task<> Show();
  Task<> Fill();

private:
  bool isShown = false;
};

// While one may become a regular guest, this one comes after each picture, and stays as long as its rewards do. Where
// no coin has fallen, it has no jar.
struct NewGameOverWindow : PiggyBankGameOverWindow, SubscriptionOffered {
  bool IsCashboxActive;

  NewGameOverWindow(const std::shared_ptr<CashboxEventData>& jar, const model::Reward& coin);
  void OnMoreClick();

protected:
  Task<> Show() override;
};

}  // namespace offers
