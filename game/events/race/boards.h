#pragma once
#include "game/events/race/race.h"
#include "game/foundation/events_manager.h"
#include "game/rewards/reward_windows.h"

// The boards of the fence, one for each painter, and what happens to them: their view hears of it.
namespace events {

struct LeaderboardItem : Context {
  std::string Head, Name;
  bool IsOwn = false;
  Property<int> Place{-1}, Score;  // -1: where the player stood before
  Property<float> Share;           // of the highest one
  Property<std::string> Prize;
  Property<bool> IsHidden;  // it takes no room, either
  Property<Ref<Node>> Transform;
  std::shared_ptr<rewards::RewardHint> RewardHint;  // what the place brings
  std::function<void()> changeName;                 // of one's own
  void ChangeName() {
    if (changeName) changeName();
  }
};

struct CreativeRaceItemsEvent : foundation::IEvent {
  std::vector<std::shared_ptr<LeaderboardItem>> Items;
  int PlayerIndex = 0, ItemsCount = 0;
};
struct CreativeRaceRegistered : CreativeRaceItemsEvent {};  // the player has a board
struct CreativeRaceLeaderboardPlaceChanged : foundation::IEvent {
  int OldPlayerIndex = 0, NewPlayerIndex = 0, IndexChange = 0, ItemsCount = 0, NewScore = 0, ScoreDiff = 0;
};
struct CreativeRaceFinished : foundation::IEvent {
  int IndexChange = 0, PlayerIndex = 0, ItemsCount = 0;  // from the end of the fence
  bool HasRewards = false;
};

// All that a place brings; several pictures are one thing of which there are some.
std::shared_ptr<rewards::RewardHint> TellPrizes(const CreativeRaceEventData& race, int place);

}  // namespace events
