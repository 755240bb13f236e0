/*
 * Tests boxes from bare picture draws up to a whole game built from the JSON in Content. The first
 * test calls DrawPictures alone, with a repeatable generator. The others use the Trunks fixture:
 * they let time pass until the event runs, start the controller, hand out rewards, open boxes and
 * compare the gold, mostly across a restart. Gold is the main witness, since prizes, leftover
 * paint and unopened boxes all turn into it.
 */
#include "game/events/trunks/trunks.h"

#include <gtest/gtest.h>

#include "game/ads/ad_provider.h"
#include "game/analytics/resources.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/live_events/testing.h"
#include "game/model/economy/resources.h"
#include "game/model/testing.h"
#include "game/rewards/reward_windows.h"
#include "game/testing.h"

namespace events {
namespace {

TEST(Chests, BringSomethingNewAfterSoManyOldOnes) {
  std::vector<meta::ChestPicture> set(10);
  // Only "9" is new, and the draws never mark it as acquired, so it stays the one new picture for
  // all 200 rounds.
  for (int i = 0; i < 10; ++i) set[i] = {std::to_string(i), i != 9};
  int seed = 7;
  // The generator keeps its state in seed through these two functions, so starting at 7 gives the
  // same draws in every run.
  foundation::RandomGenerator random([&] { return seed; }, [&](int next) { seed = next; });
  for (bool countsPictures : {true, false}) {
    // Both limits allow two old draws in a row: counting pictures, the timer goes 0, 2, 4;
    // counting draws, it goes 0, 1, 2. The third draw must then bring "9".
    int timer = 0, most = countsPictures ? 4 : 2, old = 0;
    for (int i = 0; i < 200; ++i) {
      int before = timer;
      auto drawn = DrawPictures(set, 2, {timer, most, countsPictures}, random);
      ASSERT_EQ(drawn.size(), 2u);
      EXPECT_NE(drawn[0].LevelId, drawn[1].LevelId);
      bool isNew = !drawn[0].IsAcquired || !drawn[1].IsAcquired;
      EXPECT_TRUE(isNew || before < most);
      EXPECT_EQ(timer, isNew ? 0 : before + (countsPictures ? 2 : 1));
      old = isNew ? 0 : old + 1;
      EXPECT_LE(old, 2);
    }
  }
  // A limit of 0 is reached at once, and asking for 50 out of 10 must give each picture once
  // instead of repeating any.
  int timer = 3;
  EXPECT_EQ(DrawPictures(set, 50, {timer, 0}, random).size(), 10u) << "no more than there are";
  set[9].IsAcquired = true;
  DrawPictures(set, 1, {timer, 0}, random);
  EXPECT_EQ(timer, 0) << "there is nothing left to wait for";
}

const std::string Content = R"({
  "Resources": {"Resources": [{"Type": "Gold", "StartAmount": 200}, {"Type": "Energy"}, {"Type": "Star"}]},
  "Ads": {"Placements": [{"Id": "Hat", "Type": "RewardedVideo"}]},
  "RewardedLevels": {"Categories": [{"Id": "Tricks", "Levels": [
    {"Id": "A"}, {"Id": "B"}, {"Id": "C", "Quality": 1}, {"Id": "D", "Quality": 1}]}]},
  "Bosca": {
    "MaxPityTimer": 0, "Chests": [{"Id": "Box", "Drop": 2, "Cost": 150, "AdPlacementId": "Hat"}],
    "Qualities": [{"Cost": 5, "Refund": 1}, {"Cost": 9, "Refund": 1}],
    "Converter": {"Rewards": [
      {"Paint": 1, "Rewards": [{"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 10}]},
      {"Paint": 5, "Rewards": [{"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 70}]}]}},
  "Events": {
    "Schema": {"$Type": "ParallelNodeDef", "Id": "Root", "Children": [{"$Type": "EventNodeDef", "EventId": "Show"}]},
    "Events": [{"Id": "Show", "Schedule": {"$Type": "PeriodicScheduleDef", "Period": 100, "Duration": 10},
      "LaunchRestriction": [{"$Type": "EventNeverStartedRestrictionDef", "EventId": "Show"}],
      "Event": {"$Type": "BoscaEventDef", "LevelCategoryId": "Tricks", "Rewards": [
        {"Score": 2, "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 1000}},
        {"Score": 4, "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 5000}}]}}]}})";

// Each test gets its own game. Bosca() and Gold() ask for their services anew at every call, so
// that no test holds on to one from before a restart.
struct Trunks : testing::Test {
  live_events::TestEvents game{Content};
  static BoscaController& Bosca() { return Get<BoscaController>(); }
  static int Gold() { return Get<model::ResourcesController>().Get(model::ResourceType::Gold); }
  static void Give(std::string_view reward) {
    Get<model::RewardsController>().Apply(*model::Read<model::RewardDef>(reward), {});
  }
  // Takes the result at once, so it suits only openings that have nothing to wait for. The test
  // with the ad keeps the task and takes its result later.
  BoscaOpenChestResult Open(meta::ChestConditions way) { return Bosca().OpenChest("Box", way).Take(); }
  // What a test expects after this must have been saved, as the restart leaves nothing that was
  // only in memory.
  void Kill() {
    game.Pass(.1);
    game.Restart();
  }
};

TEST_F(Trunks, ArePaidOnceAndWhatIsInThemIsSaved) {
  game.Pass(1);
  Bosca().Start();
  Give(R"({"$Type": "BoscaChestRewardDef", "ChestId": "Box", "Amount": 1})");
  EXPECT_EQ(Open(meta::ChestConditions::Free).NewLevels.size(), 2u);
  EXPECT_EQ(Open(meta::ChestConditions::Free).Error, meta::ChestError::NoFreeChests);
  // Two pictures reach the milestone at 2. After its prize is taken the answer is -1, although
  // another stands at 4, so only a milestone already reached is told.
  EXPECT_EQ(Bosca().GetNextMilestone(), 2);
  EXPECT_EQ(Gold(), 200);
  Kill();
  EXPECT_EQ(Bosca().GetNumAcquiredLevels(), 2);
  EXPECT_EQ(Bosca().TryApplyScore(2).size(), 1u);
  EXPECT_TRUE(Bosca().TryApplyScore(2).empty());
  Kill();
  // The start of 200 and one prize of 1000: neither the second TryApplyScore nor the restart pays
  // again.
  EXPECT_EQ(Gold(), 1200);
  EXPECT_EQ(Bosca().GetNextMilestone(), -1);
  EXPECT_FALSE(Open(meta::ChestConditions::Gold).Error);
  int paint = Bosca().GetEvent()->Paint;
  Kill();
  EXPECT_EQ(Gold(), 1050);
  EXPECT_EQ(Bosca().GetEvent()->Paint, paint) << "what came back is kept, though nobody has seen it";
  // Refunds are 1 paint each and the second box held two pictures, so there is less than the
  // lowest cost of 5, and "A" cannot be bought even if no box has brought it.
  EXPECT_THROW(Bosca().AcquireLevel("A"), std::logic_error);
}

TEST_F(Trunks, LeaveWhatNobodyHasTaken) {
  game.Pass(1);
  Bosca().Start();
  Give(R"({"$Type": "BoscaChestRewardDef", "ChestId": "Box", "Amount": 2})");
  Open(meta::ChestConditions::Free);
  Give(R"({"$Type": "BoscaPaintRewardDef", "Amount": 5})");
  game.Pass(.1);
  // This goes well past the event's duration of 10, yet the event stays, marked as ended, until
  // Finish settles what is left.
  game.Pass(100);
  Kill();
  ASSERT_TRUE(Bosca().GetEvent() && Bosca().GetEvent()->IsEnded) << "it waits for the player";
  Get<live_events::EventsController>().Finish(Bosca().GetEvent());
  // Five paint take the converter's row for 5, which gives 70, and not five times the row for 1,
  // which would give 50.
  EXPECT_EQ(Gold(), 200 + 1000 + 70 + 150) << "a prize, the ink, and a box at its price";
  Kill();
  EXPECT_EQ(Gold(), 1420);
  EXPECT_FALSE(Bosca().GetEvent());
  Give(R"({"$Type": "BoscaChestRewardDef", "ChestId": "Box", "Amount": 1})");
  // With no event left to hold it, the box turns into its cost of 150 at once: 1420 + 150.
  EXPECT_EQ(Gold(), 1570) << "the store was slow";
  auto ink = model::Read<model::RewardDef>(R"({"$Type": "BoscaPaintRewardDef", "Amount": 3})");
  EXPECT_EQ(rewards::SingleRewards(ink).size(), 1u) << "a letter brings it all the same";
}

TEST_F(Trunks, OpenedForAnAdThatOutlastsThemLeaveTheirPrizesToo) {
  game.Pass(1);
  Bosca().Start();
  Completion<> end;
  // The ad hangs until the test completes end, which leaves room for the event to finish between
  // the tap and the reward.
  Get<ads::AdProvider>().Play = [&](auto, auto) -> Task<ads::AdResult> {
    co_await end;
    co_return ads::AdResult{ads::AdStatus::Viewed};
  };
  auto opening = Bosca().OpenChest("Box", meta::ChestConditions::Ad);
  game.Pass(100);
  game.Events().Finish(Bosca().GetEvent());  // its page has closed
  end.Complete();
  EXPECT_EQ(opening.Take().NewLevels.size(), 2u);
  // The start of 200 and the prize of 1000 for reaching 2. Nobody can claim it on the page any
  // more, so the opening pays it itself, and the ad spares the cost of 150.
  EXPECT_EQ(Gold(), 1200) << "a prize for two pictures";
  Kill();
  EXPECT_EQ(Gold(), 1200);
}

}  // namespace
}  // namespace events
