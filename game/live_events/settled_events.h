#pragma once
#include "game/model/rewards.h"

// What events have left for the player when they ended. It is his already; home shows it when he is there.
namespace live_events {

struct IEventData;

struct SettledEvent {
  std::string DefId;
  model::Rewards Rewards;   // single ones, like things added up
  bool IsFarewell = false;  // its guest has not waved yet
};
struct SettledEvents {
  std::vector<SettledEvent> Events;
};

// Gives it, for home to show. Whoever calls saves.
void GiveAtEnd(const std::string& eventId, const model::Rewards& left, model::ResourceChangedReason reason,
               const std::string& params);

// Home hears of it also when it has left nothing, for events that say good-bye in a way of their own. What comes later
// brings no second farewell.
void TellOfEnd(const std::string& eventId);

// Something was added to a run that may be settled by now, as by an ad that was on when it ended: it isn't lost.
void SettleAgain(const std::shared_ptr<IEventData>& run);

}  // namespace live_events
