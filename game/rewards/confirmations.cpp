/*
 * Buys a product at the store and shows the player how it went. BuyProduct waits for the
 * controller's answer and hands it to TellOfPurchase, which tells why nothing came or builds a
 * window from the rewards that the controller keeps as last brought. The caller's callback goes
 * into that window; its Dispose starts GoOn, which waits for Moment::Bought and only then runs it.
 */
#include "game/rewards/confirmations.h"

#include "game/foundation/container.h"
#include "game/foundation/moments.h"
#include "game/model/economy/purchases.h"

namespace rewards {

REFLECT(PurchaseSucceedWindow, ui::Window)
REFLECT(PurchaseFailedWindow, ui::Window)
REFLECT(NothingNewWindow, ui::Window)
REFLECT(RewardedPurchaseSuccessWindow, ui::GiveWindow, OnOkButtonClick)
REFLECT(PiggyBankPurchaseSuccessWindow, PurchaseSucceedWindow, Amount)
REFLECT(SkinPurchaseSuccessWindow, PurchaseSucceedWindow)
REFLECT(SubscriptionPurchaseSuccessWindow, PurchaseSucceedWindow)

PurchaseSucceedWindow::PurchaseSucceedWindow(std::function<void()> onClose, std::string view)
    : Window(std::move(view)), onClose(std::move(onClose)) {}
// The member is emptied before the call, so a second Dispose, even one from within the callback,
// finds nothing left to call.
void PurchaseSucceedWindow::Dispose() {
  if (auto call = std::exchange(onClose, nullptr)) call();
}

RewardedPurchaseSuccessWindow::RewardedPurchaseSuccessWindow(const model::Rewards& rewards,
                                                             std::function<void()> onClose)
    : GiveWindow("UI/InAppConfirmation/RewardedPurchaseSucceedWindow", rewards), onClose(std::move(onClose)) {}
void RewardedPurchaseSuccessWindow::Dispose() {
  if (auto call = std::exchange(onClose, nullptr)) call();
}

// Takes the first reward with the gold icon and adds nothing up: gold of 50 and 20 gives 50, and
// no gold gives 0.
static int GoldIn(const model::Rewards& rewards) {
  for (auto& reward : rewards)
    if (reward->GetDefaultIconName() == "gold") return reward->GetAmount();
  return 0;
}

// Features may have something to add, before whoever has sold it goes on.
static Task<> GoOn(std::function<void()> then) {
  co_await Reach(Moment::Bought);
  if (then) then();
}

std::shared_ptr<ui::Window> CreatePurchaseSucceedWindow(PurchaseWindowType type, const model::Rewards& rewards,
                                                        std::function<void()> then) {
  // GoOn takes its own copy of the callback, as it may still be waiting when the window and this
  // lambda are gone.
  auto onClose = [then = std::move(then)] { Detach(GoOn(then)); };
  bool hasCards = std::ranges::any_of(rewards, [](auto& reward) { return HasIcon(*reward); });  // the golden pass: none
  if (type == PurchaseWindowType::Resource && hasCards)
    return ui::Make<RewardedPurchaseSuccessWindow>(rewards, std::move(onClose));
  if (type == PurchaseWindowType::PiggyBank)
    return ui::Make<PiggyBankPurchaseSuccessWindow>(GoldIn(rewards), std::move(onClose));
  if (type == PurchaseWindowType::Skin) return ui::Make<SkinPurchaseSuccessWindow>(std::move(onClose));
  // Default, Decore and Subscription end here, and so does Resource when no reward has an icon for
  // a card.
  return ui::Make<PurchaseSucceedWindow>(std::move(onClose));
}

Task<bool> BuyProduct(std::string productId, PurchaseWindowType type, std::function<void()> onClose) {
  bool isBought = co_await Get<model::InAppsController>().Purchase(std::move(productId));
  TellOfPurchase(isBought, type, std::move(onClose));
  co_return isBought;
}

Task<bool> BuyAndShow(std::string productId, PurchaseWindowType type) {
  Completion<> read;
  // A refusal drops the callback uncalled, so `read` would never complete; that is why this
  // returns before waiting for it.
  if (!co_await BuyProduct(std::move(productId), type, [read] { read.Complete(); })) co_return false;
  co_await read;
  co_return true;
}

void TellOfRefusal() {
  auto& inApps = Get<model::InAppsController>();
  if (inApps.IsProcessing) return;  // a second tap: the first one is still at the store
  if (inApps.HadNothingNew()) ui::Make<NothingNewWindow>()->SetActive(true);
  else ui::Make<PurchaseFailedWindow>()->SetActive(true);
}

void TellOfPurchase(bool isBought, PurchaseWindowType type, std::function<void()> onClose) {
  if (!isBought) return TellOfRefusal();
  auto& brought = Get<model::InAppsController>().GetLastBrought();
  // Pages show what they sell, so their thanks need no cards. Nobody expects something else.
  auto isInstead = [](auto& reward) { return HasTag(*reward, model::GameRewardApplier::Instead); };
  if (std::ranges::any_of(brought, isInstead)) type = PurchaseWindowType::Resource;
  CreatePurchaseSucceedWindow(type, brought, std::move(onClose))->SetActive(true);
}

}  // namespace rewards
