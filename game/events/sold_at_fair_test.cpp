/*
 * Runs a market, a pass and a race side by side from one configuration and moves the clock past
 * the end of each in turn. After every step it compares the visible pictures with those expected,
 * and for the race's category also the pool of the choice offer, which has to follow the same
 * visibility.
 */
#include "game/events/sold_at_fair.h"

#include <gtest/gtest.h>

#include "game/library/choice/choice_offer.h"
#include "game/live_events/testing.h"

namespace events {
namespace {

// A market for 300 seconds, a pass for 200 that gives P, and a race for 100 that gives R.
const std::string Content = R"({
  "Resources": {"Resources": [{"Type": "Gold"}, {"Type": "Energy"}, {"Type": "Star"}, {"Type": "Likes"}]},
  "RewardedLevels": {"Categories": [
    {"Id": "Pass", "Levels": [{"Id": "P"}, {"Id": "Q"}],
     "VisibilityPolicy": {"$Type": "FairBattlePassRewardedLevelVisibilityPolicyDef"}},
    {"Id": "Race", "Levels": [{"Id": "R"}, {"Id": "S"}],
     "VisibilityPolicy": {"$Type": "FairCreativeRaceRewardedLevelVisibilityPolicyDef"}}]},
  "BattlePass": {
    "BalanceConfigs": {"Season": {"LevelScore": [0], "LevelPrice": [0]}},
    "RewardConfigs": {"First": {"Rewards": [
      {"Level": 0, "FreeReward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 1},
       "PremiumReward": {"$Type": "RewardedLevelRewardDef", "LevelId": "P"}}]}}},
  "ChoiceOffer": {"LevelCategoryId": "Race"},
  "Events": {
    "Schema": {"$Type": "ParallelNodeDef", "Id": "Root", "Children": [{"$Type": "EventNodeDef", "EventId": "Market"},
      {"$Type": "EventNodeDef", "EventId": "Pass"}, {"$Type": "EventNodeDef", "EventId": "Fence"}]},
    "Events": [
      {"Id": "Market", "Schedule": {"$Type": "FixedTimeScheduleDef", "Duration": 300}, "Event": {"$Type": "FairEventDef"},
       "LaunchRestriction": [{"$Type": "EventNeverStartedRestrictionDef", "EventId": "Market"}]},
      {"Id": "Pass", "Schedule": {"$Type": "FixedTimeScheduleDef", "Duration": 200},
       "LaunchRestriction": [{"$Type": "EventNeverStartedRestrictionDef", "EventId": "Pass"}],
       "Event": {"$Type": "BattlePassEventDef", "BalanceId": "Season", "RewardsId": "First"}},
      {"Id": "Fence", "Schedule": {"$Type": "FixedTimeScheduleDef", "Duration": 100},
       "LaunchRestriction": [{"$Type": "EventNeverStartedRestrictionDef", "EventId": "Fence"}],
       "Event": {"$Type": "CreativeRaceEventDef", "BonusRewards": [{"LowestPlace": 1, "Reward": {
         "$Type": "CollectionRewardDef", "Rewards": [{"$Type": "RewardedLevelRewardDef", "LevelId": "R"}]}}]}}]}})";

TEST(SoldAtFair, HidesWhatOtherEventsGive) {
  live_events::TestEvents game(Content);
  auto& pictures = Get<library::RewardedLevelsController>();
  // Joins the ids in the order of the categories, those of the pass before those of the race, so
  // "QS" is one picture from each. A failure also prints which events are running.
  auto expectVisible = [&](std::string_view expected, const char* why) {
    std::string visible;
    for (auto& set : pictures.GetAllCategories())
      for (auto& level : pictures.GetVisibleLevels(set)) visible += level.Id;
    EXPECT_EQ(visible, expected) << why << ": " << game.Running();
  };
  auto& choice = Get<library::ChoiceOfferController>();
  game.Pass(1);
  // P is the pass's premium reward and R the race's bonus, so both are held back. R lies inside a
  // CollectionRewardDef, so this also needs HasPicture to look into collections.
  expectVisible("QS", "all three are on");
  // Stops the test here if the size is wrong, since the next line reads the first element.
  ASSERT_EQ(choice.GetLevelsPool().size(), 1u);
  EXPECT_EQ(choice.GetLevelsPool()[0].Id, "S");
  // Now at 121 seconds: the race ended at 100, the pass runs until 200. GetRacePrizes returns
  // nothing any more, so R is shown and joins S in the pool.
  game.Pass(120);
  expectVisible("QRS", "the race is over");
  EXPECT_EQ(choice.GetLevelsPool().size(), 2u);
  // At 221 seconds only the market is left, which lasts until 300.
  game.Pass(100);
  expectVisible("PQRS", "the pass, too");
  // Acquired while the market is still on. At 321 seconds it is over and the race's policy refuses
  // R and S whatever the prizes are; P remains because the player owns it.
  pictures.AcquireLevel("P");
  game.Pass(100);
  expectVisible("P", "without a market, what the player has");
}

}  // namespace
}  // namespace events
