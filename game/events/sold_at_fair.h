#pragma once
#include "game/library/owned/rewarded_levels.h"
#include "game/live_events/events_controller.h"

namespace events {

// For a set of pictures that the market sells: they are there while it is on. Those that another event gives just now
// aren't: nobody wins what he could have bought. That event derives its own, and says what it gives.
struct SoldAtFairPolicyDef : library::RewardedLevelVisibilityPolicyDef {
  virtual model::Rewards GetPrizes() const = 0;  // none when it doesn't run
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
