/*
 * Ties boosters to the ad that restores them. The level part registers each booster that names a
 * RestoreAdPlacement with the watcher, which tells the AdsController when it runs out. When such a
 * booster can't be enabled, Restore shows the ad and then announces what it brought.
 */
#include "game/level_parts/boosters/for_an_ad.h"

#include "game/ads/ads_controller.h"
#include "game/paint_screen/boosters_manager.h"
#include "game/paint_screen/level.h"

namespace level_parts {

void BoosterPlacementEventWatcher::RegisterBooster(play::BoosterData& booster, const std::string& placementId) {
  if (booster.Amount == 0) ads.UpdatePlacementShowInfo(placementId);
  changes.push_back(
      booster.Amount.OnChange.Subscribe([this, &booster, placementId, had = booster.Amount > 0]() mutable {
        // Only the step from some to none counts: 0, 5, 1, 0 tells once, at the end. The exchange
        // gives the old state, and the second test already reads the new one.
        if (std::exchange(had, booster.Amount > 0) && !had) ads.UpdatePlacementShowInfo(placementId);
      }));
}

namespace {

// Boosters whose definition names an ad: whoever has none left watches it, and no shop opens.
struct BoostersForAnAd : paint_screen::LevelPart {
  BoosterPlacementEventWatcher watcher{Get<ads::AdsController>()};
  Subscription wanted;

  explicit BoostersForAnAd(paint_screen::Level& level) {
    for (auto* item : level.Screen.AllBelow<paint_screen::BoosterItem>(true))
      if (auto& placement = item->Def->RestoreAdPlacement; !placement.empty())
        watcher.RegisterBooster(item->Def->Owned(), placement);
    wanted = level.Boosters.CantBeEnabled.Subscribe([this](paint_screen::BoosterItem* item) {
      if (!item->Def->RestoreAdPlacement.empty()) Detach(Restore(item->Def));
    });
  }
  // Takes the pointer by value, so the definition stays alive while the ad is awaited.
  Task<> Restore(std::shared_ptr<play::BoosterDef> def) {
    auto view = co_await Get<ads::AdsController>().ShowAd(def->RestoreAdPlacement);
    if (view.Status != ads::AdStatus::Viewed) co_return;
    int received = 0;  // they are the player's already
    // Adds up just the rewards of this type; the announcement speaks of no others.
    for (auto& reward : view.Rewards)
      if (auto* booster = dynamic_cast<play::BoosterRewardDef*>(reward.get());
          booster && booster->BoosterType == def->Type)
        received += booster->Amount;
    Emit(play::BoosterReceived{.BoosterType = def->Type, .Amount = received});
  }
};
LEVEL_PART(BoostersForAnAd, After("BoosterButtons"))

}  // namespace
}  // namespace level_parts
