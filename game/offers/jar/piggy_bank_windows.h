#pragma once
#include "game/offers/jar/cashbox.h"

namespace offers {

// What all windows of the jar show. Its amount is the jar's own, and follows it.
struct JarContext {
  std::shared_ptr<Property<int>> Amount;
  std::shared_ptr<Property<std::int64_t>> EndTime;
  int Capacity, FillThreshold;

protected:
  explicit JarContext(const std::shared_ptr<CashboxEventData>& jar)
      : Amount(jar, &jar->Amount),
        EndTime(jar, &jar->EndTime),
        Capacity(jar->Def().MaxAmount),
        FillThreshold(jar->Def().MinAmount),
        jar(jar) {}
  std::shared_ptr<CashboxEventData> jar;
};

struct PiggyBankWindow : ui::Window, JarContext {
  std::string Cost;

  explicit PiggyBankWindow(const std::shared_ptr<CashboxEventData>& jar, std::function<void()> onPurchase = {});
  void OnInfoButtonClick();
  void OnPurchaseButtonClick() { Detach(Purchase()); }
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

  PiggyBankGameOverWindow(const std::shared_ptr<CashboxEventData>& jar, const model::Reward& coin);
  void OnOpenButtonClick();

protected:
  void OnActivated() override;

private:
  Task<> Show();
};

}  // namespace offers
