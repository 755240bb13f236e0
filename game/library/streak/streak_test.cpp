/*
 * Checks the streak against a small economy built from JSON: the order of stages, the giving of
 * rewards, saving, the restriction and the end of the streak. The tests move it either by calling
 * MoveNext directly or by completing levels in the library, which goes through the event.
 */
#include "game/library/streak/streak.h"

#include <gtest/gtest.h>

#include "engine/core/json.h"
#include "game/library/library_controller.h"
#include "game/model/testing.h"

namespace library {
namespace {

using model::ResourceType;

// Two start stages of 3 and 5 pictures, then a loop of 2, 0 and 4. The empty one tests the
// skipping, and the last two have no reward.
constexpr auto Definitions = R"({
  "Resources": {"Resources": [{"Type": "Gold"}]},
  "PineStory": {"IsFeatureEnabled": true, "RandomLevels": {"Pools": [{"Levels": [{"Id": "Owl"}, {"Id": "Cat"}]}]}},
  "PineStrike": {
    "StartStages": [{"Levels": 3, "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 1}},
                    {"Levels": 5, "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 10}}],
    "LoopStages": [{"Levels": 2, "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 100}},
                   {"Levels": 0}, {"Levels": 4}]}})";

void Count(int levels) {
  for (; levels > 0; --levels) Get<PineStrikeController>().MoveNext();
}

TEST(PineStrike, GoesThroughItsStagesAndThenRoundAndRound) {
  model::TestEconomy economy(Definitions);
  auto& data = Get<PineStrikeData>();
  std::vector<int> earnedAt;
  for (int level = 1; level <= 20; ++level) {
    auto before = data.UnappliedStages.size();
    Count(1);
    if (data.UnappliedStages.size() > before) earnedAt.push_back(level);
  }
  // Running sums of the stages: 3, 3 + 5 = 8, then 2 and 4 by turns give 10, 14, 16 and 20.
  EXPECT_EQ(earnedAt, (std::vector{3, 8, 10, 14, 16, 20}));
  EXPECT_EQ(data.UnappliedStages, (std::deque{0, 1, 2, 4, 5, 7}));  // stages without pictures are passed over
}

TEST(PineStrike, GivesEachStageOnceAndKeepsWhatWaits) {
  model::TestEconomy economy(Definitions);
  // Nine pictures finish the stages of 3 and 5 and leave one in the third, so two rewards wait: 1
  // and 10 gold.
  Count(9);
  // Saved before anything is taken, so both stages are still in the copy restored below.
  auto saved = Get<PineStrikeData>().Save();
  Get<PineStrikeController>().ApplyReward();
  EXPECT_EQ(economy.Has(ResourceType::Gold), 1);
  Get<PineStrikeController>().ApplyReward();
  EXPECT_EQ(economy.Has(ResourceType::Gold), 11);
  EXPECT_THROW(Get<PineStrikeController>().ApplyReward(), std::logic_error);

  PineStrikeData restored;
  restored.Restore(saved);
  // No UnappliedStages here, so Restore returns before it reads the 7.
  restored.Restore({.CurrentStageIdx = 7});  // older than the streak: it changes nothing
  EXPECT_EQ(restored.CurrentStageIdx, 2);
  EXPECT_EQ(restored.NumCompletedLevels, 1);
  EXPECT_EQ(restored.UnappliedStages, (std::deque{0, 1}));
}

TEST(PineStrike, CountsPicturesOfTheLibraryWhileItIsOn) {
  model::TestEconomy economy(Definitions);
  auto& streak = Get<PineStrikeController>();
  auto& library = Get<PineStoryController>();
  library.CompleteLevel("Owl");
  library.ReplayLevel("Owl");
  // Two calls, one count: replaying a finished picture doesn't move the streak.
  EXPECT_EQ(streak.GetNumCompletedLevels(), 1);
  // The controller refers to this definition, so the new restriction holds from the next call. The
  // library's event is then ignored quietly, while a direct MoveNext throws.
  Get<PineStrikeDef>().Restriction = {
      model::Read<model::RestrictionDef>(R"({"$Type": "PineLeagueReachedRestrictionDef", "LeagueIdx": 1})")};
  library.CompleteLevel("Cat");
  EXPECT_EQ(streak.GetNumCompletedLevels(), 1);
  EXPECT_THROW(streak.MoveNext(), std::logic_error);
}

TEST(PineStrike, EndsWhereThereAreNoMoreStages) {
  // No stages, or a loop without pictures: in both cases GetStage gives null and counting does
  // nothing.
  for (auto* stages : {R"({"PineStrike": {}})", R"({"PineStrike": {"LoopStages": [{"Levels": 0}]}})"}) {
    model::TestEconomy economy(stages);
    Count(3);
    EXPECT_EQ(Get<PineStrikeController>().GetMaxLevels(), 0);
    EXPECT_FALSE(Get<PineStrikeController>().GetUnappliedReward());
  }
}

}  // namespace
}  // namespace library
