#pragma once
#include "game/model/rewards.h"

// What events have left for the player when they ended. It is his already; home shows it when he is there.
namespace live_events {

struct SettledEvent {
  std::string DefId;
  model::Rewards Rewards;
};
struct SettledEvents {
  std::vector<SettledEvent> Events;
};

}  // namespace live_events
