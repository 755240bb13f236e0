/*
 * Plays whole exhibitions against a small made-up content and checks what is left in the purse.
 * The fixture starts a run before each of its tests, gives rewards the way the store does, and
 * restarts the game between steps, so that most numbers are read back after a reload. Two tests
 * stand apart from it: one for the visitor count alone, and one that reads the built content from
 * disk.
 */
#include "game/events/exhibition/exhibition.h"

#include <gtest/gtest.h>

#include <boost/json/serialize.hpp>
#include <filesystem>
#include <fstream>

#include "engine/core/json.h"
#include "engine/core/testing.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/live_events/testing.h"
#include "game/model/economy/resources.h"
#include "game/model/testing.h"
#include "game/state/game_state_controller.h"
#include "game/story/tutorial/lesson_run.h"
#include "game/story/tutorial/lesson_word.h"

namespace events {
namespace {

TEST(CameSince, LosesNothingAndTakesNothingBack) {
  foundation::CameSince visitors;
  EXPECT_EQ(visitors.Count(1000, 60), 0) << "it begins now";
  int come = 0;
  for (int second = 1; second <= 3600; ++second) come += visitors.Count(1000 + second, 7);
  EXPECT_EQ(come, 7);
  // 10 seconds at 5000 an hour are 13.9 visitors: 13 come, and the started one is no more than a
  // rest. That is why the last line expects 60 and not 61.
  EXPECT_EQ(visitors.Count(4600 + 10, 5000), 13) << "also more than one a second";
  EXPECT_EQ(visitors.Count(2000, 60), 0) << "the clock was set back";
  EXPECT_EQ(visitors.Count(2000 + 3600, 60), 60 + 0);
}

// A week of an exhibition, and a market that follows it if it can.
std::string Content(bool hasMarket) {
  // Only the node in the schema depends on hasMarket. The definition of Market stays in the list
  // either way, so FairEventId still names something that content knows.
  std::string market = R"(, {"$Type": "EventNodeDef", "EventId": "Market"})";
  return R"({
  "Resources": {"Resources": [{"Type": "Gold", "StartAmount": 1000}, {"Type": "Energy"}, {"Type": "Star"}, {"Type": "Likes"}]},
  "RewardedLevels": {"Categories": [{"Id": "Set", "Levels": [
    {"Id": "A"}, {"Id": "B"}, {"Id": "C"}, {"Id": "D"}, {"Id": "E"}, {"Id": "F"}]}]},
  "Events": {
    "Schema": {"$Type": "ParallelNodeDef", "Id": "Root", "Children": [{"$Type": "EventNodeDef", "EventId": "Show"})" +
         (hasMarket ? market : "") + R"(]},
    "Events": [
      {"Id": "Show", "Tags": ["Show"], "Schedule": {"$Type": "FixedTimeScheduleDef", "Duration": 86400},
       "LaunchRestriction": [{"$Type": "EventNeverStartedRestrictionDef", "EventId": "Show"}],
       "Event": {"$Type": "ExhibitionEventDef", "LevelCategoryId": "Set", "FairEventId": "Market",
         "Generator": {"StartAmount": 30, "Base": 60, "PerLevel": 0}, "ScoreForRepeat": 15,
         "Chest": {"Drop": 3, "UniqueLevelsPerDrop": [2, 9], "Cost": [10, 20]},
         "Rewards": {
           "Regular": [{"Cost": 40, "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 5000}},
                       {"Cost": 50, "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 1}}],
           "Final": {"Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Star", "Amount": 7}}},
         "AccelerationBooster": {"Multiplier": 2, "Duration": 3600}}},
      {"Id": "Market", "Schedule": {"$Type": "FixedTimeScheduleDef", "Duration": 86400},
       "LaunchRestriction": [{"$Type": "EventJustExpiredRestrictionDef", "EventId": "Show", "Tag": "Show"}],
       "Event": {"$Type": "OtherGuestEventDef"}}]}})";
}

struct Exhibition : testing::Test {
  live_events::TestEvents game{Content(true)};
  static ExhibitionEventData& Run() { return *FindExhibition(); }
  static int Get(model::ResourceType type) { return foundation::Get<model::ResourcesController>().Get(type); }
  // The reason is InApp, so crates given here also count as NumBoughtChests.
  static void Give(std::string_view reward) {
    foundation::Get<model::RewardsController>().Apply(*model::Read<model::RewardDef>(reward),
                                                      model::ResourceChangedReason::InApp);
    foundation::Get<state::GameStateController>().Save("Bought", true);
  }
  // Visitors are counted first, as looks that came since the last count are in none of the three
  // numbers yet.
  static int Looks() {
    Run().CountVisitors();
    return Run().Score + Run().UnseenScore();
  }
  // A check after this sees only what was stored, not what a call has left in memory.
  void Kill() {
    game.Pass(.1);
    game.Restart();
    game.Pass(.1);
  }
  void SetUp() override { Run().Start(); }
};

TEST_F(Exhibition, HasVisitorsWhileNobodyPlays) {
  EXPECT_EQ(Looks(), 30);
  Kill();
  game.Pass(1800);
  // Half an hour at 60 an hour adds 30 to the 30 of the start.
  EXPECT_EQ(Looks(), 60);
  Give(R"({"$Type": "ExhibitionAccelerationBoosterRewardDef", "Amount": 1})");
  Give(R"({"$Type": "ExhibitionAccelerationBoosterRewardDef", "Amount": 1})");
  Kill();
  game.Pass(3 * 3600);
  EXPECT_EQ(Looks(), 60 + 120 + 120 + 60) << "two hours of cake, and one without";
  Run().ApplyScore();
  Run().ApplyScore();
  // The second ApplyScore finds nothing waiting, so the 360 stay as they are.
  EXPECT_EQ(Run().Score, 360);
}

TEST_F(Exhibition, SellsEachThingOnce) {
  // The first prize costs 40, and the 30 looks of the start would not pay for it even if they were
  // applied.
  EXPECT_THROW(Run().Buy(0), std::logic_error);
  Give(R"({"$Type": "ExhibitionScoreRewardDef", "Amount": 100})");
  Run().Buy(0);
  Kill();
  EXPECT_EQ(Get(model::ResourceType::Gold), 6000);
  // 100 given less 40 paid. The 30 of the start are missing here because nobody has called
  // ApplyScore: they are not in Score yet.
  EXPECT_EQ(Run().Score, 60);
  // He could pay, with 60 looks for a price of 40. It throws because the prize is taken.
  EXPECT_THROW(Run().Buy(0), std::logic_error);
  EXPECT_THROW(Run().Buy(2), std::out_of_range);
  Run().Buy(1);
  Kill();
  EXPECT_EQ(Get(model::ResourceType::Star), 7) << "who has all of them has the present, too";
  EXPECT_TRUE(Run().IsFinalRewardNews) << "and still has to see it";
}

TEST_F(Exhibition, OpensCratesByItsTable) {
  using enum meta::ChestConditions;
  auto open = [&](auto way) { return OpenCrate(FindExhibition(), way).Take(); };
  Give(R"({"$Type": "ExhibitionChestRewardDef", "Amount": 1})");
  // This has to be asked before anything is opened. The free crate will take 2 of the 6 pictures,
  // the next one 3, and the third finds a single one left: 3 + 1 = 4.
  int promised = Run().CountNewPictures(2);  // beside the free one
  auto first = open(Free);
  EXPECT_EQ(first.NewLevels.size(), 2u);
  EXPECT_TRUE(first.RefundedLevels.empty()) << "there is no old one yet";
  EXPECT_EQ(open(Free).Error, meta::ChestError::NoFreeChests);
  // The table asks for 9 new pictures in the second crate, but a crate holds 3, so 3 come and the
  // log complains. The free crate has moved this table on by one, while the price still starts at
  // 10.
  ExpectLog("невалидное количество картин 9");
  EXPECT_EQ(open(Gold).NewLevels.size(), 3u);
  Kill();
  ExpectLog("Массив выдачи закончился");
  auto last = open(Gold);
  EXPECT_EQ(last.NewLevels.size(), 1u);
  EXPECT_EQ(promised, 4);
  // One new picture and two old ones, at ScoreForRepeat 15 each: 30 looks back.
  EXPECT_EQ(last.TotalRefund, 30);
  Kill();
  EXPECT_EQ(Run().Score, 30);
  EXPECT_EQ(Get(model::ResourceType::Gold), 1000 - 10 - 20);
}

TEST_F(Exhibition, GetsCratesFromLessons) {
  // The word is found by its text, and the 2 reaches it as a string among the values of the
  // lesson's step.
  auto* word = story::LessonWord::Find({"give", "crates", "2"});
  ASSERT_TRUE(word);
  auto lesson = std::make_shared<story::Lesson>();
  lesson->States = {{"Gift", {{.Word = word, .Values = {"2"}}}}};
  story::LessonRun run(lesson, {});
  auto playing = run.Play();
  EXPECT_EQ(Run().NumFreeChests, 2);
}

TEST_F(Exhibition, LeavesLooksToTheMarket) {
  game.Pass(10 * 86400);
  game.Pass(.1);
  game.Pass(.1);
  EXPECT_EQ(game.Running(), "Market");
  Kill();
  ASSERT_TRUE(FindExhibition() && Run().IsEnded) << "it waits for the player";
  // Ten days have passed, but the run lasts one: 30 at the start and 24 hours of 60 make 1470.
  EXPECT_EQ(Looks(), 30 + 24 * 60) << "nobody comes after the end";
  EXPECT_EQ(Get(model::ResourceType::Likes), 0);
  game.Events().Finish(FindExhibition());
  Kill();
  EXPECT_FALSE(FindExhibition());
  // Looks become likes one for one, also those that were never applied.
  EXPECT_EQ(Get(model::ResourceType::Likes), 30 + 24 * 60);
  Give(R"({"$Type": "ExhibitionChestRewardDef", "Amount": 2})");
  // No run is left to hold the two crates, so each pays the first price of the table: 1000 + 2 *
  // 10.
  EXPECT_EQ(Get(model::ResourceType::Gold), 1020) << "the store was slow";
  // One picture of six hangs now, so the reward below owes 15 for it, and pays in likes since the
  // run is gone.
  foundation::Get<library::RewardedLevelsController>().AcquireLevel("A");
  Give(R"({"$Type": "ExhibitionAllLevelsRewardDef"})");
  EXPECT_EQ(Get(model::ResourceType::Likes), 30 + 24 * 60 + 15) << "for the one that hung already";
}

TEST_F(Exhibition, IsSettledAtOnceWithoutAMarket) {
  Kill();
  // The run began under content with a market and is loaded under content without one. Nobody
  // calls Finish here; the likes have to come by themselves.
  game.Restart(Content(false));
  game.Pass(10 * 86400);
  game.Pass(.1);
  game.Pass(.1);
  EXPECT_FALSE(FindExhibition());
  EXPECT_EQ(Get(model::ResourceType::Likes), 30 + 24 * 60);
}

// What has no place in a room can't be tried, so nobody could buy it, nor get the last one.
TEST(Content, HasRoomForEveryPrizeOfAnExhibition) {
  // The path is relative to the working directory, and the iterator throws when the folder isn't
  // there, so content must be built before this test runs.
  auto folder = std::filesystem::path("build/content/definitions/eventdefs");
  for (auto& file : std::filesystem::directory_iterator(folder)) {
    std::ostringstream text;
    text << std::ifstream(file.path()).rdbuf();
    auto document = ParseJson(text.str());
    auto* records = FindMember(document, "Events");
    if (!records) continue;
    for (auto& record : records->as_array()) {
      auto& event = record.at("Event");
      if (event.at("$Type") != "ExhibitionEventDef") continue;
      auto& rewards = event.at("Rewards");
      // A copy, so that the final present can be checked along with the others and the document
      // stays as it was.
      auto prizes = rewards.at("Regular").as_array();
      prizes.push_back(rewards.at("Final"));
      // The whole reward is searched as text, so furniture is also found when it lies inside a
      // reward made of several.
      for (auto& prize : prizes)
        EXPECT_NE(boost::json::serialize(prize.at("Reward")).find("SlotItemRewardDef"), std::string::npos)
            << file.path() << ": a prize without furniture";
    }
  }
}

}  // namespace
}  // namespace events
