/*
 * Shows the windows that sell a subscription and the reward it brings each day.
 * SubscriptionOfferWindow does the common work: it takes the popular duration of a variant, shows
 * its price and, in Subscribe, buys it, closes and opens the thanks. The plain and the VIP window
 * add their view, variant and extras. The actions at the end open the same windows from content
 * and finish only when the player has closed them.
 */
#include "game/offers/subscription/subscription_windows.h"

#include "engine/core/format.h"
#include "game/foundation/container.h"
#include "game/foundation/key_value_storage.h"
#include "game/model/economy/purchases.h"
#include "game/platform/localization.h"
#include "game/play/links_controller.h"
#include "game/rewards/confirmations.h"
#include "game/rewards/reward_windows.h"
#include "game/ui/windows/custom_window.h"

namespace offers {

using analytics::OfferViewResult, model::ActionResult, platform::Localize;

REFLECT(SubscriptionOfferWindow, ui::Window, TrialDays, CostPerPeriod, Description, HasPages, OnSubscribeButtonClick,
        OnCloseButtonClick, OnTermsOfUseButtonClick, OnPrivacyPolicyButtonClick)
REFLECT(SubscriptionWindow, SubscriptionOfferWindow, IsFolded, CanRestorePurchases, OnConditionsButtonClick,
        OnRestoreIapsButtonClick)
REFLECT(VipSubscriptionModel, SubscriptionOfferWindow)

std::string GetCostPerPeriod(const SubscriptionDurationDef& duration) {
  // There may be no metadata; the text is then only "/month", without a price.
  auto price = Get<model::InAppsController>().GetProductMetadata(duration.ProductId);
  return (price ? price->Price : "") + "/" + Localize(duration.Duration);
}

SubscriptionOfferWindow::SubscriptionOfferWindow(std::string view, const SubscriptionVariantDef* variant,
                                                 std::string placement)
    : Window(std::move(view)), HasPages(play::LinksController::HasSite()), placement(std::move(placement)) {
  // This has to come before the variant is used: GetDefaultVariant and GetVipVariant may give
  // null.
  if (!variant) throw std::out_of_range("There is no subscription to offer");
  // A copy, which the handler below takes along as its own, so it doesn't depend on the
  // definitions later.
  auto duration = variant->Offered();
  productId = duration.ProductId;
  // Any period that has begun, a trial too, raises the number and so rules out another trial. Set
  // before ShowPrice, which chooses its text by it.
  if (Get<SubscriptionData>().SubscriptionNumber < 1) TrialDays = duration.TrialDays;
  ShowPrice(duration);
  language = Get<platform::LocalizationService>().OnCurrentLanguageChanged.Subscribe(
      [this, duration] { ShowPrice(duration); });
}

// Called again when the language changes, since both the word of the period and the description
// are translated.
void SubscriptionOfferWindow::ShowPrice(const SubscriptionDurationDef& duration) {
  CostPerPeriod = GetCostPerPeriod(duration);
  bool isTrial = TrialDays > 0;
  Description = isTrial ? Format(Localize("ui.VipSubscription.Description"), TrialDays.Value(), CostPerPeriod.Value())
                        : CostPerPeriod.Value();
}

void SubscriptionOfferWindow::OnTermsOfUseButtonClick() { Get<play::LinksController>().OpenTermsOfUse(); }
void SubscriptionOfferWindow::OnPrivacyPolicyButtonClick() { Get<play::LinksController>().OpenPrivacyPolicy(); }

Task<> SubscriptionOfferWindow::Subscribe() {
  auto& inApps = Get<model::InAppsController>();
  // A second click during a purchase does nothing instead of starting another one.
  if (inApps.IsProcessing) co_return;
  if (model::HasSubscription()) co_return Destroy();  // the store has told of one meanwhile
  bool isBought = co_await inApps.Purchase(productId, placement);
  // Kept before the window closes, since the VIP window reports it in Dispose. After a refusal it
  // stays until the next try.
  result = OfferViewResult::Of(isBought, productId);
  // The window stays open under the message, so the player can try again.
  if (!isBought) {
    ui::Make<rewards::PurchaseFailedWindow>()->SetActive(true);
    co_return;
  }
  Destroy();
  // An empty function when the window brings no daily reward; otherwise the reward is left to run
  // by itself, as this task doesn't wait for it.
  auto daily = bringsDailyReward ? [] { Detach(ShowDailySubscriptionRewards()); } : std::function<void()>();
  ui::Make<rewards::SubscriptionPurchaseSuccessWindow>(daily)->SetActive(true);
  OnSubscribed();
}

// ---- the plain one ----

// Whether the conditions are in sight from the beginning.
static bool CalculateConditionVisibility() {
  constexpr auto Viewed = "_isConditionViewed";
  auto visibility = Get<SubscriptionDef>().ConditionVisibility;
  // ShowAlways and ShowNever are answered without touching the storage.
  if (visibility != SubscriptionConditionVisibility::ShowOnce)
    return visibility == SubscriptionConditionVisibility::ShowAlways;
  KeyValueStorage storage("Subscription");
  // Asking also marks the conditions as seen: with ShowOnce the first call gives true and later
  // ones false. So it must be called just once for each window.
  bool isFirst = storage.GetInt(Viewed) != 1;
  storage.SetInt(Viewed, 1);
  return isFirst;
}

// The source isn't taken over, so the placement stays empty. The conditions start folded when they
// aren't to be in sight.
SubscriptionWindow::SubscriptionWindow(const std::string&)
    : SubscriptionOfferWindow("UI/SubscriptionWindow/SubscriptionWindow", Get<SubscriptionDef>().GetDefaultVariant()),
      IsFolded(!CalculateConditionVisibility()),
      CanRestorePurchases(Get<model::InAppsController>().IsReady()) {}

Task<> SubscriptionWindow::Restore() {
  // Either way a message opens and this window closes, unlike after a failed purchase.
  bool isRestored = co_await Get<model::InAppsController>().RestorePurchases();
  auto window = isRestored
                    ? ui::Make<ui::MessageWindow>("ui.restoresucceedwindow.title", "ui.restoresucceedwindow.message")
                    : ui::Make<ui::MessageWindow>("ui.restorefailedwindow.title", "ui.restorefailedwindow.message",
                                                  ui::BannerType::Failture);
  window->SetActive(true);
  Destroy();
}

// ---- the one for regular guests ----

VipSubscriptionModel::VipSubscriptionModel(const std::string& source)
    : SubscriptionOfferWindow("UI/SubscriptionWindow/VipSubscriptionWindow", Get<SubscriptionDef>().GetVipVariant(),
                              source) {
  // Subscribe then hands the thanks an empty function, and no daily reward follows at once.
  bringsDailyReward = false;
}
// Sent as the window goes, whether bought or just closed, with the result of the last try if there
// was one.
void VipSubscriptionModel::Dispose() {
  analytics::SendOfferView("SubscriptionOfferEvent", 0, result, -1, {}, {{"Source", placement}});
}

// ---- as steps ----

Task<ActionResult> ShowDailySubscriptionRewards() {
  auto& subscription = Get<SubscriptionController>();
  // Both are asked because TryAccrueDailyReward throws when either is lacking.
  bool brings = subscription.HasSubscription() && subscription.GetVariant();  // testers may have one of no kind
  auto rewards = brings ? subscription.TryAccrueDailyReward() : model::Rewards();
  // Also the way out when today's reward has been taken already.
  if (rewards.empty()) co_return ActionResult::Skipped;
  // The reward has been applied and saved by now; the window only shows it, so leaving the game
  // here loses nothing.
  auto window = ui::Make<rewards::RewardWindow>(Localize("ui.common.subscriptionreward"), rewards);
  window->NeedToPlayEffect = true;
  window->SetActive(true);
  // Holds back whatever step comes next until the player has closed the window.
  co_await window->WhenDestroyed();
  co_return ActionResult::Completed;
}

namespace {

// The offer as a step: skipped when the store isn't ready or there is a subscription already.
// Completed means that the window was closed, not that anything was bought.
template <class OfferWindow>
struct ShowSubscriptionOfferDef : model::ActionDef {
  Task<ActionResult> Execute(model::ActionContext*) override {
    if (!Get<model::InAppsController>().IsReady() || model::HasSubscription()) co_return ActionResult::Skipped;
    auto window = ui::Make<OfferWindow>(Source());
    window->SetActive(true);
    co_await window->WhenDestroyed();
    co_return ActionResult::Completed;
  }
  virtual std::string Source() const = 0;
};

// The source is passed on, but SubscriptionWindow makes no use of it.
struct ShowSubscriptionWindowActionDef : ShowSubscriptionOfferDef<SubscriptionWindow> {
  std::string GetDescription() const override { return "Показать окно подписки"; }
  std::string Source() const override { return "Initialization"; }
};
// Registered directly below ActionDef, as the template between them has no fields to fill.
REFLECT(ShowSubscriptionWindowActionDef, model::ActionDef)

struct ShowVipSubscriptionWindowActionDef : ShowSubscriptionOfferDef<VipSubscriptionModel> {
  std::string GetDescription() const override { return "Показать окно VIP-подписки"; }
  std::string Source() const override { return "SubscriptionWindow"; }
};
REFLECT(ShowVipSubscriptionWindowActionDef, model::ActionDef)

struct ShowDailySubscriptionRewardsActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Выдать пользователю ежедневные награды от подписки"; }
  // The same task runs after a purchase; the check of the day keeps the two from giving the reward
  // twice.
  Task<ActionResult> Execute(model::ActionContext*) override { return ShowDailySubscriptionRewards(); }
};
REFLECT(ShowDailySubscriptionRewardsActionDef, model::ActionDef)

}  // namespace
}  // namespace offers
