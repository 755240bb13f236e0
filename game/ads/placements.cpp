/*
 * Binds ad definitions and the player's ad data to their sections and looks entries up by id.
 * Definitions come from content and are searched without being changed, while player data grows by
 * an entry when a placement is first used. The counters per session are left out of the reflected
 * fields, so they are not saved with the rest.
 */
#include "game/ads/placements.h"

#include "game/model/section_files.h"
#include "game/model/sections.h"
#include "game/state/definitions/definitions.h"

namespace ads {

REFLECT_ENUM(AdType, RewardedVideo, Interstitial, AppOpen, AudioIcon, Immersive, Banner)
REFLECT_ENUM(AdBannerPosition, TopLeft, TopCenter, TopRight, Centered, CenterLeft, CenterRight, BottomLeft,
             BottomCenter, BottomRight)
REFLECT(AdLimitDef, void, Count, Period)
REFLECT(AdPlacementDef, void, Id, Type, Restrictions, Rewards, Limit, Cooldowns, IsWorthTicket)
REFLECT(AdBannerDef, void, IsEnabled, Id, Position, SizeX, SizeY, OffsetX, OffsetY, IsTransparent, IsAdaptive,
        Restrictions)
REFLECT(AdsDef, void, RewardedVideoDayTarget, Placements, Banners, AudioBanners)
SECTION(AdsDef, "Ads")
SECTION_FILES(.Section = "Ads", .Folder = "addefs", .Keys = {{"Placements", "Id"}})
CHECK_IDS("AdPlacementId", "Ads", "Placements")
CHECK_IDS("AdPlacementIdForRare", "Ads", "Placements")
CHECK_IDS("AdPlacement", "Ads", "Placements")

REFLECT(AdPlacementData, void, PlacementId, UnlockTime, Counter, ShowCounter, LastViewTime)
REFLECT(AdsData, void, Placements, NumViewedRewardedVideo, NumViewedInterstitial)
SAVED_SECTION(AdsData, "Ads")

const AdPlacementDef* AdsDef::GetPlacementDef(std::string_view id) const {
  // The first match wins if an id occurs twice. The pointer leads into the vector and is valid
  // until that changes.
  auto found = std::ranges::find(Placements, id, &AdPlacementDef::Id);
  return found == Placements.end() ? nullptr : &*found;
}

int AdsDef::GetAmount(std::string_view placementId) const {
  auto* placement = GetPlacementDef(placementId);
  // Counts the first reward alone; an unknown placement or one without rewards gives 0.
  return placement && !placement->Rewards.empty() ? placement->Rewards[0]->GetAmount() : 0;
}

AdPlacementData* AdsData::FindPlacementData(std::string_view id) {
  auto found = std::ranges::find(Placements, id, &AdPlacementData::PlacementId);
  return found == Placements.end() ? nullptr : &*found;
}
AdPlacementData& AdsData::GetPlacementData(const std::string& id) {
  auto* found = FindPlacementData(id);
  // Adding an entry may move the vector, so a reference from an earlier call must not be used
  // after asking for a new id.
  return found ? *found : Placements.emplace_back(AdPlacementData{.PlacementId = id});
}
int AdsData::GetStatPerSession(AdType type) const {
  // Every kind but RewardedVideo gets the same number, that of the interstitials.
  return type == AdType::RewardedVideo ? NumViewedRewardedVideoPerSession : NumViewedInterstitialPerSession;
}

}  // namespace ads
