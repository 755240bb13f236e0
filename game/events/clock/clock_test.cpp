/*
 * Checks the rules of a run: tickets, help with the time, prizes and the paid infinite charge. The
 * Clock tests call the run and its game mode directly, without windows, and move time with Pass.
 * Restart stands for closing and opening the game, so what is expected after it must have been
 * stored. The last test opens the question about more time in a TestGame and answers it by taps.
 */
#include "game/events/clock/clock.h"

#include <gtest/gtest.h>

#include "game/live_events/leftovers.h"
#include "game/live_events/testing.h"
#include "game/model/economy/resources.h"
#include "game/model/testing.h"
#include "game/testing.h"

namespace events {
namespace {

// Three tickets, 1000 seconds for each, and a run long enough for the tests. The first episode
// ignores the pity timer and has no prize, and the launch restriction keeps a second run from
// starting after the first.
const std::string Content = R"({
  "Resources": {"Resources": [{"Type": "Gold"}, {"Type": "Energy"}, {"Type": "Star"}]},
  "Duziduvu": {"PityTimer": {"RequiredNumFails": 2, "TimeIncrement": 4, "TimeDecrement": -2, "MinValue": -3, "MaxValue": 6}},
  "Events": {
    "Schema": {"$Type": "ParallelNodeDef", "Id": "Root", "Children": [{"$Type": "EventNodeDef", "EventId": "Lesson"}]},
    "Events": [{"Id": "Lesson", "Schedule": {"$Type": "FixedTimeScheduleDef", "Duration": 50000},
      "LaunchRestriction": [{"$Type": "EventNeverStartedRestrictionDef", "EventId": "Lesson"}],
      "Event": {"$Type": "DuziduvuEventDef", "MaxNumCharges": 3, "ChargeRecoveryDuration": 1000,
        "Episodes": [{"Level": {"Id": "A"}, "IgnorePityTimer": true}, {"Level": {"Id": "B"}}, {"Level": {"Id": "C"}}],
        "Rewards": [
          {"LevelIdx": 1, "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 10}},
          {"LevelIdx": 2, "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 100}}]}}]}})";

struct Clock : testing::Test {
  live_events::TestEvents game{Content};
  std::shared_ptr<DuziduvuEventData> run;

  void SetUp() override {
    game.Pass(1);
    run = FindClock();
    ASSERT_TRUE(run);
  }
  void Restart() {
    game.Events().MakeEndless("Lesson");  // which saves
    game.Pass(.1);
    game.Restart();
    // The old pointer belongs to the game before the restart, so the run is looked up anew.
    run = FindClock();
    ASSERT_TRUE(run);
    run->UpdateCharges();
  }
  static int Gold() { return Get<model::ResourcesController>().Get(model::ResourceType::Gold); }
};

TEST_F(Clock, TicketsComeBackByThemselvesAndNoClockTakesThemAway) {
  EXPECT_EQ(run->NumCharges, 3);
  EXPECT_EQ(run->NextCharge, -1);
  run->SetCharges(0);
  EXPECT_TRUE(run->NeedToShowOffer);
  game.Pass(999);
  EXPECT_EQ(run->NumCharges, 0);
  game.Pass(2);
  EXPECT_EQ(run->NumCharges, 1) << "by the scheduler";
  Restart();
  auto start = run->RestoreStartedTime;
  game.Pass(1400);
  run->UpdateCharges();
  EXPECT_EQ(run->NumCharges, 2);
  // About 1400 seconds bring one ticket, and the start moves by exactly 1000: the rest counts for
  // the next one.
  EXPECT_EQ(run->RestoreStartedTime, start + 1000);
  run->RestoreStartedTime += 5000;  // the clock was ahead
  Restart();
  EXPECT_EQ(run->NumCharges, 2);
  game.Pass(1001);
  run->UpdateCharges();
  EXPECT_EQ(run->NumCharges, 3);
  EXPECT_EQ(run->NextCharge, -1);
}

TEST_F(Clock, ATicketComesBackWhenItsPictureCantBeShown) {
  DuziduvuGameMode picture(run);
  picture.StartGame();
  EXPECT_EQ(run->NumCharges, 2);
  for (int times = 0; times < 2; ++times) picture.GiveBack();
  EXPECT_EQ(run->NumCharges, 3);
  run->IsInfiniteChargeActive = true;
  // Below the most of 3, so that a ticket wrongly given back would show.
  run->SetCharges(2);
  picture.StartGame();
  picture.GiveBack();
  EXPECT_EQ(run->NumCharges, 2) << "none was taken";

  run->IsInfiniteChargeActive = false;
  picture.StartGame();
  picture.EndGame(false);
  Restart();
  run->GiveBack();
  // 2 minus the one for the try that was left; EndGame had set TakenCharges to 0, so GiveBack adds
  // nothing.
  EXPECT_EQ(run->NumCharges, 1) << "he has left";
  DuziduvuGameMode(run).StartGame();
  Restart();
  run->GiveBack();  // as at each start
  // The last ticket was taken, which made 0, and comes back because no EndGame followed.
  EXPECT_EQ(run->NumCharges, 1) << "the game was cut off";
}

TEST_F(Clock, HelpsWhoeverIsLateAndHurriesWhoeverIsnt) {
  run->EndEpisode(0, false, true);
  EXPECT_EQ(run->TimerCorrectionFactor, 0) << "the first one is a lesson";
  run->EndEpisode(0, true, false);
  // Each defeat adds 4: first 4, then 8 cut to the MaxValue of 6, where it stays.
  for (float expected : {4, 6, 6}) {
    run->LastLevelFails = 1;
    run->EndEpisode(1, false, true);
    EXPECT_EQ(run->TimerCorrectionFactor, expected);
    EXPECT_EQ(run->LastLevelFails, 0);
  }
  run->LastLevelFails = 1;
  run->EndEpisode(1, false, false);  // left
  EXPECT_EQ(run->LastLevelFails, 1);
  EXPECT_EQ(run->TimerCorrectionFactor, 6);
  run->LastLevelFails = 0;
  run->EndEpisode(1, true, false);
  // A win without fails adds the decrement: 6 - 2 = 4.
  EXPECT_EQ(run->TimerCorrectionFactor, 4);
  // Set directly, past the MinValue of -3, so that only the least time in TimeFor can hold it.
  run->TimerCorrectionFactor = -1000;
  EXPECT_EQ(run->TimeFor(1), 5) << "no colour is hopeless";
}

TEST_F(Clock, PrizesOfPaintedPicturesAreGivenOnceAlsoWhenNobodyOpensThePage) {
  run->EndEpisode(0, true, false);
  run->EndEpisode(1, true, false);
  Restart();
  EXPECT_EQ(run->CurrentEpisode(), 2);
  // Two pictures were painted before the restart, but only LevelIdx 1 has a prize; it is taken
  // here and not added to the gold.
  EXPECT_EQ(run->TakeRewards().size(), 1u);
  EXPECT_TRUE(run->TakeRewards().empty());
  run->EndEpisode(2, true, false);
  EXPECT_TRUE(run->IsDone());
  EXPECT_FALSE(run->CanPlay());
  int before = Gold();
  // 0 lies in the past and isn't negative, so the run is over. Settling it gives the prize of the
  // last picture, 100, and not the 10 already taken.
  run->EndTime = 0;
  game.Events().UpdateExisting();
  EXPECT_FALSE(FindClock());
  EXPECT_EQ(Gold(), before + 100);
}

TEST_F(Clock, EveryTramThatIsPaidTooLateIsWorthGold) {
  Get<live_events::LeftoversDef>().Gold["DuziduvuInfiniteCharge"] = 1200;
  auto every = model::Read<model::RewardDef>(R"({"$Type": "DuziduvuInfiniteChargeRewardDef", "Amount": 1})");
  Get<model::RewardsController>().Apply(*every, {});
  EXPECT_TRUE(run->IsInfiniteChargeActive);
  // Cleared again, so that only the end of the run can turn the next reward into gold.
  run->IsInfiniteChargeActive = false;
  run->EndTime = 0;
  int before = Gold();
  Get<model::RewardsController>().Apply(*every, {});
  EXPECT_EQ(Gold(), before + 1200) << "the game has just started";
  // Now the run is gone altogether, which has to lead to gold as well: twice 1200 makes 2400.
  game.Events().UpdateExisting();
  Get<model::RewardsController>().Apply(*every, {});
  EXPECT_EQ(Gold(), before + 2400);
}

// Who paints on, and touches the picture beside the question, has said nothing yet.
TEST(ClockQuestion, WaitsForAnAnswer) {
  TestGame game;
  game.Advance(.1);
  Get<live_events::EventsController>().RunAnyway("ElevenMinutes");
  auto answer = AskForMoreTime(FindClock(), "", 0, 0);
  game.WaitFor("DuziduvuTimeIsUpWindow/Price");
  game.Advance(1);
  // Neither a tap beside the buttons nor Escape may end the question.
  game.Tap(Vec2{240, 520});
  game.Key("Escape");
  game.Advance(1);
  EXPECT_FALSE(answer.IsOver());
  game.Tap("DuziduvuTimeIsUpWindow/Free");
  game.Advance(1);
  // This button ends the question without time being bought, so the answer is false.
  EXPECT_FALSE(answer.Take());
}

}  // namespace
}  // namespace events
