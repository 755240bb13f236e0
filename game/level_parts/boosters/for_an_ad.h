#pragma once
#include "engine/core/event.h"
#include "game/play/booster_model.h"

namespace ads {
class AdsController;
}

namespace level_parts {

// Counts how often the ad was offered that restores a booster: whenever it runs out.
class BoosterPlacementEventWatcher {
public:
  explicit BoosterPlacementEventWatcher(ads::AdsController& ads) : ads(ads) {}
  void RegisterBooster(play::BoosterData& booster, const std::string& placementId);

private:
  ads::AdsController& ads;
  std::vector<engine::Subscription> changes;
};

}  // namespace level_parts
