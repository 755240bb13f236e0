/*
 * Takes one strip of three days through early, repeated and complete unlocking, and checks by the
 * gold that each day is paid once.
 */
#include "game/levels/strips/strips.h"

#include <gtest/gtest.h>

#include "game/model/testing.h"

namespace levels {
namespace {

TEST(LevelStrips, OpenAPageADayAndPayItOnce) {
  model::TestEconomy economy(R"({
    "Resources": {"Resources": [{"Type": "Gold"}]},
    "LevelStrips": {"Strips": [{"Id": "Week", "Levels": [{"Id": "Mon"}, {"Id": "Tue"}, {"Id": "Wed"}],
      "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 60}}]}})");
  auto strips = []() -> LevelStripsController& { return Get<LevelStripsController>(); };
  economy.Give(R"({"$Type": "LevelStripRewardDef", "LevelStripId": "Week"})");
  strips().UnlockDay("Week", 0);
  EXPECT_THROW(strips().UnlockDay("Week", 0), std::logic_error);
  EXPECT_THROW(strips().UnlockDay("Week", 1), std::logic_error);
  // Ten seconds short of the 86400 that day 1 needs.
  economy.Advance(86390);
  EXPECT_FALSE(strips().CanUnlockDay("Week", 1));
  economy.Give(R"({"$Type": "LevelStripRewardDef", "LevelStripId": "Week"})");  // a second one changes nothing
  // Now 86410 seconds have passed since the first strip. Had the second one set the time anew, it
  // would be 20 and day 1 still closed.
  economy.Advance(20);
  EXPECT_TRUE(strips().CanUnlockDay("Week", 1));
  EXPECT_FALSE(strips().CanUnlockDay("Week", 2));
  strips().UnlockDay("Week", 1);
  // Two days at 60; the attempts that threw paid nothing.
  EXPECT_EQ(economy.Has(model::ResourceType::Gold), 120);
  economy.Give(R"({"$Type": "UnlockedLevelStripRewardDef", "LevelStripId": "Week", "IncludeDailyReward": true})");
  EXPECT_TRUE(strips().IsStripUnlocked("Week"));
  // Only Wed was still closed, so 60 is added to 120; paying all three again would make 300.
  EXPECT_EQ(economy.Has(model::ResourceType::Gold), 180);
}

}  // namespace
}  // namespace levels
