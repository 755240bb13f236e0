/*
 * Tests that won pictures pay once, that the draw for gold takes only from sets whose time is
 * over, and that the content is consistent. The first tests build a small economy or event
 * schedule from JSON and go through the real controllers; the last one reads the built content
 * instead.
 */
#include <gtest/gtest.h>

#include <regex>

#include "engine/assets/catalogue.h"
#include "game/library/owned/event_levels.h"
#include "game/live_events/testing.h"
#include "game/model/testing.h"

namespace library {
namespace {

using model::ResourceType;

// Past and Older ended long ago and hold the three pictures that can be drawn: Cat, Sea and Owl.
// Running ends far in the future, and Sold has the ignored tag, so Elk and Fox must never come up.
constexpr auto Definitions = R"({
  "Resources": {"Resources": [{"Type": "Gold"}, {"Type": "Star"}]},
  "PineStory": {"StarMode": "ByRarity"},
  "PineEvent": {"Cost": 150, "IgnoreTag": "NotForGold", "NumPrioritySets": 2},
  "RewardedLevels": {
    "Reward": {"$Type": "CollectionRewardDef", "Rewards": [
      {"$Type": "RandomGoldRewardDef", "Min": 20, "Max": 40}, {"$Type": "StarRewardDef", "Amount": 1}]},
    "Categories": [
      {"Id": "Past", "EndTimestamp": 1, "Levels": [{"Id": "Cat"}, {"Id": "Sea", "SegmentsCount": 1200}]},
      {"Id": "Older", "EndTimestamp": 1, "Levels": [{"Id": "Owl"}]},
      {"Id": "Running", "EndTimestamp": 99999999999, "Levels": [{"Id": "Elk"}]},
      {"Id": "Sold", "EndTimestamp": 1, "Tags": ["NotForGold"], "Levels": [{"Id": "Fox"}]}]}})";

TEST(OwnedPictures, PayOnceWhatWasShownAndStayForGood) {
  model::TestEconomy economy(Definitions);
  economy.Give(R"({"$Type": "RewardedLevelCategoryRewardDef", "CategoryId": "Past"})");
  auto play = [] {
    auto& owned = Get<RewardedLevelsController>();
    OwnedPictureMode mode(owned, *owned.GetLevelDef("Sea"), {});
    auto shown = mode.GetExpectedRewards();
    // A game broken off pays nothing and leaves the picture open, so the finish after it still
    // pays in full.
    EXPECT_TRUE(mode.EndGame(false)->Rewards.empty());
    EXPECT_EQ(mode.EndGame(true)->Rewards, shown);
    return shown.size();
  };
  EXPECT_EQ(play(), 2u);
  int gold = economy.Has(ResourceType::Gold);
  EXPECT_GE(gold, 20);
  // Three, not the Amount of 1 in the definition: CalculateRewards puts in what the picture is
  // worth.
  EXPECT_EQ(economy.Has(ResourceType::Star), 3);
  // The second mode is made when the picture is already completed, so it promises nothing and the
  // gold stays as it was.
  EXPECT_EQ(play(), 0u);
  EXPECT_EQ(economy.Has(ResourceType::Gold), gold);
}

TEST(OwnedPictures, AreDrawnForGoldUntilAllOfPastEventsAreThere) {
  model::TestEconomy economy(Definitions);
  economy.Resources().Add(ResourceType::Gold, 500, {});
  // A set that is not in the definitions must not stop the draw.
  Get<PineEventData>().PrioritySets = {"NoLongerMade"};
  auto& events = Get<PineEventController>();
  std::set<std::string> drawn;
  while (events.HasNextRandomLevel()) drawn.insert(events.TakeRandomLevel().Id);
  EXPECT_EQ(drawn, (std::set<std::string>{"Cat", "Sea", "Owl"}));
  // Three pictures at 150 cost 450 of the 500.
  EXPECT_EQ(economy.Has(ResourceType::Gold), 50);
  EXPECT_THROW(events.TakeRandomLevel(), std::logic_error);
  // The failed draw must not have taken gold.
  EXPECT_EQ(economy.Has(ResourceType::Gold), 50);
  EXPECT_EQ(events.GetAcquiredCategories().size(), 2u);
}

// What a guest gives away is not for sale while he is there, nor before he has come.
TEST(OwnedPictures, OfAnEventAreDrawnOnceItHasEndedForThePlayer) {
  // Tin runs for 10 out of every 100. Later is defined but not in the schema, so it does not
  // start.
  live_events::TestEvents game(R"({
    "Events": {
      "Schema": {"$Type": "ParallelNodeDef", "Id": "Root", "Children": [{"$Type": "EventNodeDef", "EventId": "Tin"}]},
      "Events": [{"Id": "Tin", "Schedule": {"$Type": "PeriodicScheduleDef", "Period": 100, "Duration": 10},
        "Event": {"$Type": "ButtonTinEventDef"}}, {"Id": "Later", "Event": {"$Type": "ButtonTinEventDef"}}]},
    "RewardedLevels": {"Categories": [{"Id": "Tin", "Levels": [{"Id": "Cat"}]}, {"Id": "Later", "Levels": [{"Id": "Owl"}]}]}})");
  auto isForGold = [](auto* id) {
    return Get<PineEventController>().IsAcquirable(*Get<RewardedLevelsController>().GetCategoryDef(id));
  };
  game.Pass(1);
  ASSERT_EQ(game.Running(), "Tin");
  EXPECT_FALSE(isForGold("Tin"));
  // Longer than a run of 10 and shorter than the period of 100, so Tin is over and has not come
  // again.
  game.Pass(20);
  EXPECT_TRUE(isForGold("Tin"));
  game.Restart();
  EXPECT_TRUE(isForGold("Tin"));
  EXPECT_FALSE(isForGold("Later"));
}

// What somebody has paid for must be in a set.
TEST(OwnedPictures, ThatContentGivesExist) {
  // The path is relative, so the test needs built content under the directory it is started from.
  Catalogue::Open("build/content");
  std::string all;
  for (auto& file : Catalogue::OfKind("definition")) all += file.Read();
  std::regex given(R"re("RewardedLevelRewardDef",\s*"LevelId": "([^"]+)")re");
  // The quote before Id keeps the search from finding the "LevelId" of the reward itself.
  for (std::sregex_iterator at(all.begin(), all.end(), given), end; at != end; ++at)
    EXPECT_NE(all.find("\"Id\": \"" + (*at)[1].str() + "\""), all.npos) << (*at)[1];
}

}  // namespace
}  // namespace library
