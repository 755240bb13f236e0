/*
 * Makes the boards and their messages known to reflection, folds the prizes of a place into one
 * hint, and shows or hides boards in turn. The tween node takes its boards from the message that
 * started it, so it works only with events derived from CreativeRaceItemsEvent and throws on
 * others.
 */
#include "game/events/race/boards.h"

#include "engine/async/waits.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/ui/tween_nodes/tween_node.h"

namespace events {

REFLECT(LeaderboardItem, Context, Head, Name, IsOwn, Place, Score, Share, Prize, IsHidden, Transform, RewardHint,
        ChangeName)
REFLECT(CreativeRaceItemsEvent, foundation::IEvent, PlayerIndex, ItemsCount)
REFLECT(CreativeRaceRegistered, CreativeRaceItemsEvent)
REFLECT(CreativeRaceLeaderboardPlaceChanged, foundation::IEvent, OldPlayerIndex, NewPlayerIndex, IndexChange,
        ItemsCount, NewScore, ScoreDiff)
REFLECT(CreativeRaceFinished, foundation::IEvent, IndexChange, PlayerIndex, ItemsCount, HasRewards)

std::shared_ptr<rewards::RewardHint> TellPrizes(const CreativeRaceEventData& race, int place) {
  model::Rewards prizes;
  model::RewardDef* pictures = nullptr;
  for (auto& prize : Get<CreativeRaceController>().GetRewards(race, place)) {
    // The first picture stands for all and keeps its position; each later one adds 1 to its
    // Amount. A picture, gold and two more pictures become the picture with 2 added, then the
    // gold.
    bool isPicture = dynamic_cast<library::RewardedLevelRewardDef*>(prize.get());
    if (isPicture && pictures) {
      pictures->Amount += 1;
      continue;
    }
    if (isPicture) pictures = prize.get();
    prizes.push_back(prize);
  }
  return std::make_shared<rewards::RewardHint>(prizes);
}

namespace {

// Board after board comes, or goes.
struct CreativeRaceSetHiddenTweenNode : ui::TweenNode {
  bool IsAffectingPlayer = false, IsHidden = false;
  float Interval = 0;
  Task<> Play(ui::TweenArgs args) override {
    auto* boards = args.Cast<CreativeRaceItemsEvent>();
    if (!boards) throw std::runtime_error("There is no message that could have boards");
    for (int i = 0; i < std::ssize(boards->Items); ++i) {
      // The player's own board is passed over without a pause, so it leaves no gap in the rhythm.
      if (i == boards->PlayerIndex && !IsAffectingPlayer) continue;
      boards->Items[i]->IsHidden = IsHidden;
      co_await Delay(Interval);
    }
  }
};
REFLECT(CreativeRaceSetHiddenTweenNode, ui::TweenNode, IsAffectingPlayer, IsHidden, Interval)

}  // namespace
}  // namespace events
