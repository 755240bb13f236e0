/*
 * Plays one change of league in a running game, from an action that has nothing to do to the
 * rewards on the screen. It checks that the league moves only after the player's tap.
 */
#include <gtest/gtest.h>

#include "game/library/library_controller.h"
#include "game/model/actions.h"
#include "game/model/continual_queue.h"
#include "game/model/economy/resources.h"
#include "game/model/testing.h"
#include "game/testing.h"

namespace library {
namespace {

TEST(Leagues, ChangeWhenThePlayerHasSeenItAndGiveWhatIsNotHidden) {
  TestGame game({.View = std::nullopt});
  game.Tap("Start");
  game.WaitFor("MainScreen");
  auto& def = Get<PineStoryDef>();
  auto gold = [](int amount, const char* tag) {
    auto reward = model::Read<model::RewardDef>(R"({"$Type": "ResourceRewardDef", "ResourceType": "Gold"})");
    reward->Amount = amount;
    reward->Tags = {tag};
    return reward;
  };
  def.RegularLeagueReward = gold(5, "Hidden");
  // One finished picture is enough for the second league, so a single CompleteLevel sets off the
  // change.
  def.Leagues = {{.Icon = "Icons/star", .Reward = gold(30, "Core")}, {.Icon = "Icons/gold", .RequiredLevels = 1}};
  auto& library = Get<PineStoryController>();
  // While this is held the queue counts as busy, and the action runs only where the test calls it.
  auto busy = Get<model::ContinualQueueWatcher>().IsBusy.Hold();  // it would do the same
  auto action = model::Read<model::ActionDef>(R"({"$Type": "ShowPineLeagueChangedWindowActionDef"})");
  EXPECT_EQ(action->Execute(nullptr).Take(), model::ActionResult::Skipped);

  library.CompleteLevel("Transport/CableCar");
  int before = Get<model::ResourcesController>().Get(model::ResourceType::Gold);
  auto changing = action->Execute(nullptr);
  game.WaitFor("PineLeagueChangedWindow");
  EXPECT_EQ(library.GetCurrentLeagueIdx(), 0);
  game.Tap("PineLeagueChangedWindow/Take");
  game.WaitFor("SequentalRewardWindow");
  EXPECT_TRUE(changing.IsOver());
  EXPECT_EQ(library.GetCurrentLeagueIdx(), 1);
  // Both rewards are paid, 30 + 5, though the window below shows only the 30 that aren't hidden.
  EXPECT_EQ(Get<model::ResourcesController>().Get(model::ResourceType::Gold), before + 35);
  game.Tap("SequentalRewardWindow/Take");
  game.Advance(.5);
  EXPECT_EQ(game.TextOf("SequentalRewardWindow/Rewards"), "+30");
}

}  // namespace
}  // namespace library
