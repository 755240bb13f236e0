/*
 * Plays runs of the label event against the shipped definitions, inside a small calendar written
 * here. Tests change the saved fields of a run or call its methods directly, move the clock with
 * Pass, and restart the game to see what was kept. Amounts such as 5, 310 or six boxes come from
 * the content files, so a new balance there has to be carried over to the checks here.
 */
#include "game/events/labels/labels.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/core/random.h"
#include "game/live_events/settled_events.h"
#include "game/live_events/testing.h"
#include "game/model/economy/resources.h"
#include "game/model/testing.h"

namespace events {
namespace {

// The path is relative, so it depends on the working directory. A file that can't be opened gives
// an empty string, and the JSON around it then lacks a value.
std::string File(const std::string& name) {
  std::ifstream file("content/definitions/" + name);
  return {std::istreambuf_iterator<char>(file), {}};
}

// The event as players get it, with a calendar for tests.
const std::string Content = R"({
  "Resources": {"Resources": [{"Type": "Gold"}, {"Type": "Energy"}, {"Type": "Star"}]},
  "Slots": {"Slots": [{"Id": "HomeTable", "Items": [{"Id": "HomeTableGlobe"}]}]},
  "RewardedLevels": )" + File("rewardedleveldefs/LeftLuggage.json") +
                            R"(,
  "Cream": )" + File("Cream.json") +
                            R"(,
  "Events": {
    "Schema": {"$Type": "ParallelNodeDef", "Id": "Root", "Children": [{"$Type": "EventNodeDef", "EventId": "Luggage"}]},
    "Events": [{"Id": "Luggage", "Schedule": {"$Type": "PeriodicScheduleDef", "StartTime": 1768471200, "Period": 100000, "Duration": 1000},
      "LaunchRestriction": [{"$Type": "EventNeverStartedRestrictionDef", "EventId": "Luggage"}],
      "Event": {"$Type": "CreamEventDef", "ProgressDefId": "LeftLuggage", "LevelCategoryId": "LeftLuggage",
        "StartTicketsCount": 3, "TicketPrice": 60,
        "LevelTicket": {"Amount": 1, "BaseChance": 30, "ExtraChanceStart": 0, "ExtraChanceStep": 35}}}]}})";

struct Luggage : testing::Test {
  live_events::TestEvents game{Content};
  static int Gold() { return Get<model::ResourcesController>().Get(model::ResourceType::Gold); }
  static void Give(std::string_view reward) {
    Get<model::RewardsController>().Apply(*model::Read<model::RewardDef>(reward), {});
  }
  // Time has to pass before there is a run to find. IsStarted is what makes it count at its end: a
  // run without it leaves nothing behind.
  std::shared_ptr<CreamEventData> Start() {
    game.Pass(1);
    auto run = FindLuggage();
    run->IsStarted = true;
    return run;
  }
  void Kill() {
    game.Pass(.1);
    game.Restart();
  }
};

TEST_F(Luggage, ArePaidWhenTheyAreTornAndOnlyOnce) {
  auto run = Start();
  auto behind = run->UseTicket();
  ASSERT_EQ(behind.size(), 3u);
  int parlour = run->Bar("Parlour").Score, labels = run->TicketsCount;
  EXPECT_EQ(parlour, 5) << "the first label is written by hand";
  // Let go of, so that the checks below read the run found after the restart and not this one.
  run.reset();
  Kill();
  run = FindLuggage();
  ASSERT_TRUE(run && run->IsStarted);
  EXPECT_EQ(run->Bar("Parlour").Score, parlour);
  EXPECT_EQ(run->TicketsCount, labels);
  // 5 and 30 make 35, which reaches one box. Taking it marks it as opened, so the second call
  // comes back empty.
  run->AddScore("Parlour", 30);
  EXPECT_EQ(run->TakeMilestones().size(), 1u);
  EXPECT_TRUE(run->TakeMilestones().empty());
  EXPECT_FALSE(run->TakeFinalReward());
  // 1000 is more than a room takes, so the score stops at its maximum. One box is open already,
  // and the other five of both rooms come out together.
  for (auto* room : {"Parlour", "Garden"}) run->AddScore(room, 1000);
  EXPECT_EQ(run->Bar("Parlour").Score, 310);
  EXPECT_FALSE(run->TakeFinalReward()) << "boxes are still shut";
  EXPECT_EQ(run->TakeMilestones().size(), 5u);
  EXPECT_TRUE(run->TakeFinalReward());
  EXPECT_FALSE(run->TakeFinalReward());
  run->TicketsCount = 0;
  EXPECT_THROW(run->UseTicket(), std::logic_error);
}

TEST_F(Luggage, ForARoomThatIsFullGoesToTheOtherOne) {
  auto run = Start();
  run->AddScore("Parlour", 1000);
  // Past the first label, whose contents are fixed, so that this one is drawn.
  run->TicketsOpened = 10;
  run->UseTicket();
  EXPECT_GE(run->Bar("Garden").Score, 4) << "behind two flaps";
}

TEST_F(Luggage, ThatAreLeftAtTheEndAreTornOnce) {
  Start();
  // Enough labels to fill both rooms when they are torn at the end of the run.
  Give(R"({"$Type": "CreamTicketRewardDef", "Amount": 400})");
  game.Pass(.1);
  game.Pass(2000);
  EXPECT_FALSE(FindLuggage());
  int gold = Gold();
  EXPECT_GT(gold, 300) << "both last boxes, and what was behind the flaps";
  Kill();
  EXPECT_EQ(Gold(), gold);
  // Labels that come after the end turn into gold at TicketPrice: 2 × 60 = 120.
  Give(R"({"$Type": "CreamTicketRewardDef", "Amount": 2})");
  EXPECT_EQ(Gold(), gold + 120) << "the store was slow";
}

TEST_F(Luggage, NobodyHasHeardOfLeaveNothingAndComeAgain) {
  game.Pass(1);
  game.Pass(2000);
  EXPECT_EQ(Gold(), 0);
  EXPECT_TRUE(Get<live_events::SettledEvents>().Events.empty());
  Kill();
  // About 100101 seconds after the test began, which falls into the second turn: the period is
  // 100000 and a turn lasts 1000. The launch restriction lets it through, as the first run was
  // never started.
  game.Pass(100000 - 1900);
  game.Events().Update();
  EXPECT_TRUE(FindLuggage());
}

TEST_F(Luggage, SayGoodByeAlsoWhenNothingIsLeft) {
  Start()->TicketsCount = 0;
  game.Pass(2000);
  EXPECT_FALSE(FindLuggage());
  Kill();
  auto& ended = Get<live_events::SettledEvents>().Events;
  ASSERT_EQ(ended.size(), 1u);
  EXPECT_TRUE(ended[0].Rewards.empty());
  EXPECT_TRUE(ended[0].IsFarewell);
  ended.clear();  // the player has seen it
  Give(R"({"$Type": "CreamTicketRewardDef", "Amount": 2})");
  ASSERT_EQ(ended.size(), 1u);
  EXPECT_FALSE(ended[0].IsFarewell) << "the store was slow: nobody goes twice";
}

TEST_F(Luggage, ComeSoonerAfterPicturesWithoutAny) {
  auto run = Start();
  int without = 0, most = 0, all = 0;
  for (int i = 0; i < 1000; ++i) {
    int brings = run->DrawLevelTickets();
    all += brings;
    without = brings ? 0 : without + 1;
    most = std::max(most, without);
  }
  EXPECT_EQ(most, 2) << "30, 65, then 100%";
  // A label takes 1 + .7 + .7 × .35 = 1.945 pictures on average, so 1000 pictures bring about 514.
  EXPECT_GT(all, 500);
}

// What a player reaches in six days, as he was promised: labels of his pictures, for ads and bought.
TEST_F(Luggage, BringWhatTheyShould) {
  auto run = Start();
  SeededRandom luck(3);
  auto play = [&](int pictures, int ads, int bought) {
    constexpr int Players = 200;
    float bars = 0, boxes = 0;
    for (int player = 0; player < Players; ++player) {
      // One run serves all the players, so what the one before has gathered is cleared by hand.
      run->ProgressBars.clear();
      run->BonusRewards.clear();
      run->TicketsOpened = 0;
      run->TicketsCount = 3 + bought;
      int toPaint = 0;
      for (int day = 0; day < 6; ++day) {
        // An opened box leaves a picture to paint, and a painted one brings a label. With 5
        // waiting, 2 are painted today and 3 stay; boxes opened further down count from the next
        // day.
        int own = std::min(2, toPaint);
        toPaint -= own;
        run->TicketsCount += pictures + own + ads;
        run->TearAll();
        // The ad score goes once a day to the first room that isn't full, before the boxes are
        // opened, so that it can still reach one today.
        for (auto& bar : run->Progress().Bars)
          if (ads > 0 && !run->IsFull(bar.Id)) {
            run->AddScore(bar.Id, Get<CreamDef>().ScoreAd.RewardAmount);
            break;
          }
        int opened = static_cast<int>(run->TakeMilestones().size());
        toPaint += opened;
        boxes += static_cast<float>(opened) / Players;
      }
      // 620 is both rooms at 310, so a result of 1 means that each player filled both.
      for (auto& bar : run->Progress().Bars) bars += static_cast<float>(run->Bar(bar.Id).Score) / (620.f * Players);
    }
    return std::pair(bars, boxes);
  };
  auto [often, oftenBoxes] = play(5, 2, 0);
  EXPECT_NEAR(often, .66f, .05f);
  EXPECT_NEAR(oftenBoxes, 4, .4f);
  EXPECT_NEAR(play(2, 2, 0).first, .46f, .05f);
  EXPECT_NEAR(play(5, 0, 0).first, .37f, .05f);
  EXPECT_NEAR(play(5, 2, 34).first, .97f, .05f);
}

}  // namespace
}  // namespace events
