#pragma once
#include "game/library/owned/rewarded_levels.h"
#include "game/live_events/events_controller.h"

namespace events {

// For a set of pictures that the market sells: they are there while it is on, but for those that another event gives.
struct SoldAtFairPolicyDef : library::RewardedLevelVisibilityPolicyDef {
  virtual model::Rewards GetPrizes() const = 0;  // of that event, if it runs
  bool IsVisible(const std::string& levelId) const override {
    if (!Get<live_events::EventsController>().GetEventOfType("FairEventDef")) return false;
    auto prizes = GetPrizes();
    return std::ranges::none_of(model::Unpack(prizes), [&](auto* prize) {
      auto* picture = dynamic_cast<const library::RewardedLevelRewardDef*>(prize);
      return picture && picture->LevelId == levelId;
    });
  }
};

}  // namespace events
