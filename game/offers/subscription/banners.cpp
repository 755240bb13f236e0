/*
 * Puts subscription banners under finished pictures and into certain windows. Add creates the view
 * and binds it to a SubscriptionBanner, which decides whether it is visible and follows changes of
 * the subscription by itself. One path starts when a level shows its rewards, the other when the
 * window history changes and Look recognises the current window. The source given to Add travels
 * with the banner and is handed on when the player asks for more.
 */
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/economy/purchases.h"
#include "game/offers/subscription/subscription.h"
#include "game/paint_screen/finish/game_rewards.h"
#include "game/platform/asset_service.h"
#include "game/play/start/start_game_windows.h"
#include "game/ui/windows/give_window.h"
#include "game/ui/windows/history_window_manager.h"
#include "game/world/slots/slot_selector_window.h"

// Where something has run out, or was earned, one line tells what a subscription would bring. Who has one sees none.
namespace offers {
namespace {

struct SubscriptionBanner : Context {
  Property<bool> IsShowBanner;
  Collection<ui::Given> DailyReward;
  const std::string source;  // for reports
  Subscription bought;

  explicit SubscriptionBanner(std::string from) : source(std::move(from)) {
    // The same function serves the first state and each later change, so a banner already on
    // screen follows a purchase. It is called once by hand because the subscription reports
    // changes only.
    auto update = [this] { IsShowBanner = Get<SubscriptionController>().IsSubscriptionBannersActive(); };
    bought = Get<SubscriptionData>().HasSubscription.OnChange.Subscribe(update);
    update();
    if (auto* variant = Get<SubscriptionDef>().GetDefaultVariant())
      for (auto* part : model::Unpack({variant->DailyReward}))
        DailyReward.Add(std::make_shared<ui::Given>(Clone(*part)));
  }
  void OnMoreClick() { Get<SubscriptionController>().ShowSubscriptionWindow(source); }
};
REFLECT(SubscriptionBanner, Context, IsShowBanner, DailyReward, OnMoreClick)

void Add(Node& parent, const std::string& view, const std::string& source) {
  platform::AssetService::GetAssetInstanceSync("UI/SubscriptionWindow/" + view, &parent)
      .Add<ItemDataContext>()
      ->SetContext(std::make_shared<SubscriptionBanner>(source));
}

struct BannerAfterPicture : paint_screen::LevelPart {
  Subscription shown;
  explicit BannerAfterPicture(paint_screen::Level& level)
      : shown(level.RewardsShown.Subscribe([](paint_screen::GameRewards* rewards) {
          if (!Get<SubscriptionDef>().VipSubscriptionEnabled)  // else a window has its button
            Add(*rewards->Offer, "Banner", "SubscriptionWindowLevelEnd");
        })) {}
};
LEVEL_PART(BannerAfterPicture, After("Finish"))

// In windows that open because the player has run out of something, and where he pays with gold.
struct BannersInWindows {
  Subscription changed;
  explicit BannersInWindows(ui::HistoryWindowManager& windows) {
    changed = windows.HistoryChanged.Subscribe([&windows] {
      auto window = windows.GetCurrentWindow();
      // The history can change again while the same window is current, so one that already holds a
      // node of this name is passed over.
      if (window && window->SceneObject() && !window->SceneObject()->Find("SubscriptionBanner")) Look(*window);
    });
  }
  // One item with a cost is enough; an empty choice has no price and gets no banner.
  static bool HasPrice(const world::SlotSelectorWindow& choice) {  // the story gives its things
    for (auto item : choice.Items)
      if (item->HasCost) return true;
    return false;
  }
  static void Look(ui::Window& window) {
    // Known by its type name as text, so renaming the window's type means changing this string
    // too.
    if (TypeName(window) == "BuyBoosterWindow" && Get<model::InAppsController>().IsReady())
      Add(*window.SceneObject(), "BoosterBanner", "BuyBoosterWindow");
    auto* choice = dynamic_cast<world::SlotSelectorWindow*>(&window);
    if (choice && HasPrice(*choice) && Get<model::InAppsController>().IsReady())
      Add(*window.SceneObject(), "SlotBanner", "SlotSelectorWindow");
    // Shown only if the player has less energy than this start requires: with 5 required, 4 brings
    // the banner and 5 does not.
    auto* start = dynamic_cast<play::StartGameForEnergyWindowModel*>(&window);
    if (start && Get<SubscriptionDef>().VipSubscriptionEnabled &&
        !Get<model::ResourcesController>().HasEnough(model::ResourceType::Energy, start->RequiredEnergy))
      Add(*window.SceneObject(), "EnergyBanner", "SubscriptionWindowLevelStartEnergy");
  }
};
SERVICE(BannersInWindows)
AT(Init, After("MainScreen"), "SubscriptionBanners", [] { Get<BannersInWindows>(); })

}  // namespace
}  // namespace offers
