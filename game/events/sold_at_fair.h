#pragma once
#include "game/library/owned/rewarded_levels.h"
#include "game/live_events/events_controller.h"

namespace events {

// For a set of pictures that the market sells: they are there while it is on. Those that another event gives just now
// aren't: nobody wins what he could have bought. That event derives its own, and says what it gives.
struct SoldAtFairPolicyDef : library::RewardedLevelVisibilityPolicyDef {
  virtual model::Rewards GetPrizes() const = 0;  // none when it doesn't run
  bool IsVisible(const std::string& levelId) const override {
    return Get<live_events::EventsController>().GetEventOfType("FairEventDef") &&
           !library::HasPicture(GetPrizes(), levelId);
  }
};

}  // namespace events
