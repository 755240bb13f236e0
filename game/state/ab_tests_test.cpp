/*
 * Runs the A/B test controller inside a test game, from JSON definitions to their effect on other
 * definitions, rewards and restrictions. Definitions are filled into the shared AbTestsDef, Update
 * settles the player's group in each test, and the outcome is read back from the controller, from
 * AbTestsData and from the definition that a group changed. Definitions have to be in place before
 * Update, and before a state is restored after a restart.
 */
#include "game/state/ab_tests.h"

#include <gtest/gtest.h>

#include "engine/core/testing.h"
#include "engine/scene/scene.h"
#include "game/model/rewards.h"
#include "game/state/auto_saver.h"
#include "game/state/testing.h"

namespace state {
namespace {

struct AbTests : testing::Test, TestState {
  static void Define(std::string_view json) { Fill(Get<AbTestsDef>(), ParseJson(json)); }
  static const std::set<std::string>& Update() {
    Get<AbTestsController>().Update();
    return Get<AbTestsController>().GetAbGroups();
  }
};
using Groups = std::set<std::string>;

TEST_F(AbTests, ChangeTheDefinitionsForAPlayerWhoStaysInTheGroup) {
  // The draw has one possible outcome: at Chance 100 the player gets into a group, and Slow weighs
  // 0 against 1 for Fast. "Nobody" leaves Chance at its default of 0, hence the -1 below.
  constexpr auto def = R"({"AbTests":[{"Id":"Pace","Chance":100,"Tags":["Race"],"Groups":[
    {"Name":"Slow","Weight":0},
    {"Name":"Fast","Weight":1,"Overrides":{"AutoSaver.Nothing":"1","AutoSaver.Period":"7"}}]},
    {"Id":"Nobody","Groups":[{"Name":"Never","Weight":1}]}]})";
  Define(def);
  // Has to come before Update, which is what logs it; the override after the bad one still takes
  // effect, as the Period of 7 shows.
  ExpectLog("Can't override AutoSaver.Nothing to 1");
  EXPECT_EQ(Update(), Groups{"Fast"});
  EXPECT_EQ(Get<AutoSaverDef>().Period, 7);
  EXPECT_EQ(Get<AbTestsController>().GetAbGroupsWithTag("Race"), std::vector<std::string>{"Fast"});
  EXPECT_EQ(Get<AbTestsData>().ResolvedTests.at("Nobody"), -1);

  // A weight of 0 keeps a group out of the draw, not out of reach of an explicit choice.
  Get<AbTestsController>().SetAbGroup("Pace", "Slow");
  EXPECT_EQ(Update(), Groups{"Fast"});  // until the next start
  Controller().Save("Test");
  Advance(0);
  Restart();
  Define(def);  // which the game has before it restores anything
  Detach(Controller().RestoreLastState());
  EXPECT_EQ(Update(), Groups{"Slow"});
  EXPECT_EQ(Get<AbTestsData>().History, (Groups{"Fast", "Slow"}));
  // "Never" exists, but as a group of the other test.
  EXPECT_THROW(Get<AbTestsController>().SetAbGroup("Pace", "Never"), std::runtime_error);
}

TEST_F(AbTests, AreForgottenWithTheirDefinitionButNotByTheDevice) {
  Define(R"({"AbTests":[{"Id":"Pace","Chance":100,"Groups":[{"Name":"A","Weight":1},{"Name":"B","Weight":1}]}]})");
  auto group = Update();
  auto index = Get<AbTestsData>().ResolvedTests.at("Pace");
  Define(R"({"AbTests":[]})");
  Update();
  EXPECT_TRUE(Get<AbTestsData>().ResolvedTests.empty());
  // With two equal weights, a fresh draw in each round would hardly give the same index 20 times.
  for (int i = 0; i < 20; ++i) {
    Define(R"({"AbTests":[{"Id":"Pace","Chance":100,"Groups":[{"Name":"A","Weight":1},{"Name":"B","Weight":1}]}]})");
    Update();
    EXPECT_EQ(Get<AbTestsData>().ResolvedTests.at("Pace"), index);
    // Empties the player's own record, so that the next round can find the index only in what
    // outlives it.
    Get<AbTestsData>().ResolvedTests.clear();
  }
}

TEST_F(AbTests, AreConditionsAndRewards) {
  // Chance and weights are all 0, so Fast can come only from the reward.
  Define(R"({"AbTests":[{"Id":"Pace","Groups":[{"Name":"Slow"},{"Name":"Fast"}]}]})");
  model::RewardsController rewards;
  auto give = [&](std::string_view group) {
    model::Reward reward;
    FillValue(
        valueType<model::Reward>, &reward,
        ParseJson(R"({"$Type": "AbGroupRewardDef", "AbTestId": "Pace", "AbGroupId": ")" + std::string(group) + "\"}"));
    rewards.Apply(*reward, {});
  };
  give("Fast");
  give("None");  // is no reason to lose the rest of a reward
  Update();

  auto& player = Get<PlayerData>();
  auto now = Get<TimeProvider>().GetUtcTime();
  // Versions compare by number, part by part: 1.10.0 is past 1.9.5, though as text it would sort
  // before it, and equals 1.10.
  player.FirstLaunchVersion = "1.10.0";
  // Exactly six days: a limit of 7 passes and 6 doesn't, so the limit itself is excluded.
  player.LastLaunchUtcTime = now - 6 * 86400;
  // One second apart, to show that the bounds on the first launch include the moment itself.
  auto first = std::to_string(player.FirstLaunchUtcTime), later = std::to_string(player.FirstLaunchUtcTime + 1);
  struct {
    std::string json;
    bool passes;
  } cases[] = {
      {R"("AbGroupRestrictionDef", "AbGroupId": "Fast")", true},
      {R"("AbGroupRestrictionDef", "AbGroupId": "Slow")", false},
      {R"("AbGroupHistoryRestrictionDef", "AbGroupId": "Fast")", true},
      {R"("AnyAbGroupRestrictionDef", "AbGroups": ["Slow", "Fast"])", true},
      {R"("AnyAbGroupRestrictionDef")", false},
      {R"("NewbieRestrictionDef", "Version": "1.9.5")", true},
      {R"("NewbieRestrictionDef", "Version": "1.10")", true},
      {R"("NewbieRestrictionDef", "Version": "1.10.1")", false},
      {R"("DateOfFirstLaunchRestriction", "FromFirstLaunchDate": )" + first + R"(, "ToFirstLaunchDate": )" + first,
       true},
      {R"("DateOfFirstLaunchRestriction", "FromFirstLaunchDate": )" + later + R"(, "ToFirstLaunchDate": )" + later,
       false},
      {R"("FirstLaunchAfterRestrictionDef", "LaunchAfter": )" + first, true},
      {R"("FirstLaunchAfterRestrictionDef", "LaunchAfter": )" + later, false},
      {R"("FromSessionNumberRestrictionDef", "Number": 1)", true},
      {R"("FromSessionNumberRestrictionDef", "Number": 2)", false},
      {R"("LastLaunchWasEarlierThenDaysRestrictionDef", "Days": 7)", true},
      {R"("LastLaunchWasEarlierThenDaysRestrictionDef", "Days": 6)", false},
  };
  // Each case holds only the type's name and its members; the key "$Type" and the braces are added
  // here.
  for (auto& [json, passes] : cases) {
    model::Restriction restriction;
    FillValue(valueType<model::Restriction>, &restriction, ParseJson("{\"$Type\": " + json + "}"));
    EXPECT_EQ(model::IsPasses(restriction), passes) << json;
  }
}

}  // namespace
}  // namespace state
