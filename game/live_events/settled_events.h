#pragma once
#include "game/model/rewards.h"

// What events have left for the player when they ended. It is his already; home shows it when he is there.
namespace live_events {

struct IEventData;

struct SettledEvent {
  std::string DefId;
  model::Rewards Rewards;  // single ones, like things added up
};
struct SettledEvents {
  std::vector<SettledEvent> Events;
};

// Gives it, for home to show. Whoever calls saves.
void GiveAtEnd(const std::string& eventId, const model::Rewards& left, model::ResourceChangedReason reason,
               const std::string& params);

// What has come to a run since it was settled, such as from an ad that was on when it ended. Nothing while it runs or
// waits for the player. Whoever calls saves.
void SettleLate(IEventData& run);

// Home hears of it also when it has left nothing, for events that say good-bye in a way of their own.
void TellOfEnd(const std::string& eventId);

}  // namespace live_events
