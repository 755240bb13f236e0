#pragma once
#include "game/model/rewards.h"
#include "game/ui/windows/give_window.h"

// What the player sees after a purchase. By then all of it is his: windows only show.
namespace rewards {

enum class PurchaseWindowType { Default, Resource, PiggyBank, Decore, Skin, Subscription };

// Each calls back once, whichever way it is closed.
std::shared_ptr<ui::Window> CreatePurchaseSucceedWindow(PurchaseWindowType type, const model::Rewards& rewards,
                                                        std::function<void()> onClose = {});

// Asks the store and tells the player how it went:
//   if (co_await BuyProduct("gold_1", PurchaseWindowType::Resource)) …
// Calls back when the player has read that it is his.
Task<bool> BuyProduct(std::string productId, PurchaseWindowType type, std::function<void()> onClose = {});
// The same, but over when the player has read that it is his, or at once when it isn't.
Task<bool> BuyAndShow(std::string productId, PurchaseWindowType type);
// The second half of it, for what was just bought in another way.
void TellOfPurchase(bool isBought, PurchaseWindowType type, std::function<void()> onClose = {});
// Why it wasn't bought: the store has said no, or there was nothing in it for the player.
void TellOfRefusal();

// Says thanks, and goes by itself.
struct PurchaseSucceedWindow : ui::Window {
  explicit PurchaseSucceedWindow(std::function<void()> onClose = {}, std::string view = {});

protected:
  void Dispose() override;

private:
  std::function<void()> onClose;
};

struct PurchaseFailedWindow : ui::Window {};
struct NothingNewWindow : ui::Window {};  // the player has all of it, so it wasn't sold to him

// A card for each reward; from there they fly to where they belong.
struct RewardedPurchaseSuccessWindow : ui::GiveWindow {
  explicit RewardedPurchaseSuccessWindow(const model::Rewards& rewards, std::function<void()> onClose = {});
  void OnOkButtonClick() { Collect(); }

protected:
  void Dispose() override;

private:
  std::function<void()> onClose;
};

struct PiggyBankPurchaseSuccessWindow : PurchaseSucceedWindow {
  int Amount;
  explicit PiggyBankPurchaseSuccessWindow(int gold, std::function<void()> onClose = {})
      : PurchaseSucceedWindow(std::move(onClose), "UI/InAppConfirmation/PiggyBankPurchaseSucceedWindow"),
        Amount(gold) {}
};
struct SkinPurchaseSuccessWindow : PurchaseSucceedWindow {
  explicit SkinPurchaseSuccessWindow(std::function<void()> onClose = {})
      : PurchaseSucceedWindow(std::move(onClose), "UI/InAppConfirmation/SkinPurchaseSucceedWindow") {}
};
struct SubscriptionPurchaseSuccessWindow : PurchaseSucceedWindow {
  explicit SubscriptionPurchaseSuccessWindow(std::function<void()> onClose = {})
      : PurchaseSucceedWindow(std::move(onClose), "UI/InAppConfirmation/SubscriptionPurchaseSucceedWindow") {}
};

}  // namespace rewards
