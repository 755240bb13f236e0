/*
 * Offers a subscription without ads, by itself after a banner is clicked or from a button beside
 * the picture. The controller waits a little after a click, checks that the offer still applies
 * and respects a cooldown before it opens the window. The window counts its own openings in the
 * saved subscription data, apart for automatic and manual ones, and reports them when it is
 * disposed of. The button works out its visibility anew from the current state whenever something
 * it listens to changes.
 */
#include "engine/async/waits.h"
#include "engine/ui/controls.h"
#include "game/ads/banners.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/library/library_controller.h"
#include "game/model/common.h"
#include "game/model/economy/cooldowns.h"
#include "game/model/economy/purchases.h"
#include "game/offers/subscription/subscription_windows.h"
#include "game/paint_screen/level.h"
#include "game/ui/windows/history_window_manager.h"

// Painting without ads, for those whom a banner bothers.
namespace offers {

struct OfferActiveEvent {
  std::string offer_id, product_id, status;
};
REFLECT(OfferActiveEvent, void, offer_id, product_id, status)

struct NoAdsSubscriptionOfferWindow : SubscriptionOfferWindow {
  static constexpr auto OfferId = "NoAdsSubscriptionOffer";
  // Picks the counter to raise and the open type in the report, so callers must pass true for
  // openings the player did not ask for.
  const bool isAutoOpen;  // not by the player

  explicit NoAdsSubscriptionOfferWindow(bool isAutoOpen)
      : SubscriptionOfferWindow("UI/SubscriptionWindow/NoAdsSubscriptionOfferWindow",
                                Get<SubscriptionDef>().GetVariant(SubscriptionController::NoAds)),
        isAutoOpen(isAutoOpen) {
    auto& data = Get<SubscriptionData>();
    // Counted when the window is made, so the report in Dispose already includes this opening.
    // After 3 automatic and 2 manual ones it sends 5 as the total.
    ++(isAutoOpen ? data.AutoShowCounter : data.ManualShowCounter);
  }

protected:
  void OnSubscribed() override { analytics::Send(OfferActiveEvent{OfferId, productId, "off"}); }
  void Dispose() override {
    auto& data = Get<SubscriptionData>();
    int automatic = data.AutoShowCounter, manual = data.ManualShowCounter;
    analytics::SendOfferView(OfferId, automatic + manual, result, -1, {},
                             {{"open_type", isAutoOpen ? "auto" : "manual"},
                              {"open_counter_auto", automatic},
                              {"open_counter_manual", manual}});
  }
};
REFLECT(NoAdsSubscriptionOfferWindow, SubscriptionOfferWindow)

void ShowNoAdsOffer() { ui::Make<NoAdsSubscriptionOfferWindow>(false)->SetActive(true); }

// Offers it to whoever touches a banner, now and then.
class NoAdsController {
public:
  NoAdsController(model::CommonDef& def, ads::BannerProvider& banners, model::CooldownsController& cooldowns)
      : def(def), banners(banners), cooldowns(cooldowns) {
    clicked = banners.BannerClicked.Subscribe([this] { Detach(Offer()); });
  }
  // All three must hold: the feature is on, a banner is visible and there is no subscription.
  bool IsNoAdsAvailable() const { return def.IsNoAdsEnabled && banners.IsBannerVisible() && !model::HasSubscription(); }
  void ShowNoAdsOfferWindow() {
    constexpr auto Cooldown = "NoAdsOfferCooldown";
    // The cooldown is tested before the store is reached for, so clicks during it cost nothing
    // more.
    if (!cooldowns.IsUnlocked(Cooldown)) return;
    if (model::ReachStore()) ui::Make<NoAdsSubscriptionOfferWindow>(true)->SetActive(true);
    // Used up even if the store could not be reached, so the next click does not try again at
    // once.
    cooldowns.UseCooldown(Cooldown);
  }

private:
  Task<> Offer() {
    co_await DelayReal(1);  // the ad's own page comes first
    // Asked after the wait, because in that second the banner may have gone or a subscription may
    // have been bought.
    if (IsNoAdsAvailable()) ShowNoAdsOfferWindow();
  }
  model::CommonDef& def;
  ads::BannerProvider& banners;
  model::CooldownsController& cooldowns;
  Subscription clicked;

public:
  Scope scope;
};
SERVICE(NoAdsController)
AT(Init, After("MainScreen"), "NoAdsOffer", [] { Get<NoAdsController>(); })

struct ShowNoAdsOfferActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показать окно оффера для но адс подписки"; }
  // Opens the window as an automatic one without touching the controller's cooldown, and completes
  // only when the window is destroyed, whether or not anything was bought.
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto window = ui::Make<NoAdsSubscriptionOfferWindow>(true);
    window->SetActive(true);
    co_await window->WhenDestroyed();
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowNoAdsOfferActionDef, model::ActionDef)

namespace {

// Beside a picture of which a good part is painted, while there is a banner.
struct NoAdsButton : paint_screen::LevelPart {
  // Compared with >=, so the button can appear from 9 completed pictures on; with 8 it stays
  // hidden.
  static constexpr int PicturesBefore = 9;
  paint_screen::Level& level;
  Node& button;
  std::vector<Subscription> changes;
  // Remembered from the show and hide events below; Update reads it beside the state of the
  // ordinary banner, and either one is enough.
  bool hasPoster = false;  // in the scene

  explicit NoAdsButton(paint_screen::Level& level)
      : level(level), button(level.AddItem("LeftItems", "UI/SubscriptionWindow/NoAdsButton")) {
    button.Get<Button>()->Clicked.Always([] { model::FindSubscription()->ShowSubscriptionWindow("GameScreen"); });
    // The handlers hold this object by pointer, so it must stay where it is while the
    // subscriptions in changes are alive.
    auto update = [this] { Update(); };
    auto& posters = Get<ads::ImmersiveBannerProvider>();
    changes.push_back(Get<ads::BannerProvider>().BannerStateChanged.Subscribe(update));
    changes.push_back(posters.OnBannerShow.Subscribe([this](auto&) {
      hasPoster = true;
      Update();
    }));
    changes.push_back(posters.OnBannerHide.Subscribe([this](auto&) {
      hasPoster = false;
      Update();
    }));
    changes.push_back(Get<ui::HistoryWindowManager>().HistoryChanged.Subscribe(update));
    changes.push_back(level.Image.OnFragmentPainted.Subscribe([this](auto*) { Update(); }));
    // Sets the first state, since the handlers above run only on a change.
    Update();
  }
  void Update() {
    bool isBegun = level.Image.PaintedPart() >= .3f;
    // An open window hides the button, and closing it brings the button back through
    // HistoryChanged. The painted part must be at least .3, so the first strokes don't show it.
    button.SetActive(isBegun && (hasPoster || Get<ads::BannerProvider>().IsBannerVisible()) &&
                     !Get<ui::HistoryWindowManager>().GetCurrentWindow() && !model::HasSubscription() &&
                     Get<library::PineStoryController>().GetNumCompletedLevels() >= PicturesBefore);
  }
};
LEVEL_PART(NoAdsButton, After("RewardCounters"))

}  // namespace
}  // namespace offers
