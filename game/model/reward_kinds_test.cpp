#include <gtest/gtest.h>

#include "game/model/rewards.h"
#include "game/testing.h"

// Content may name any kind of reward, and whoever has earned or bought it must get it. Those that stand for others go
// apart into them; new stars and what a picture has brought for the fence are only shown.
TEST(Rewards, EachKindCanBeGiven) {
  const std::set<std::string_view> onlyShown{"NewStarRewardDef", "CreativeRaceScoreRewardDef"};
  TestGame game;
  game.Advance(1);
  for (auto* kind : TypesBelow(typeid(model::RewardDef))) {
    model::Reward reward(static_cast<model::RewardDef*>(MakeAs(*kind, typeid(model::RewardDef))));
    auto parts = model::Unpack({reward});
    if (parts.empty() || parts[0] != reward.get() || onlyShown.contains(kind->name)) continue;
    try {
      Get<model::RewardsController>().CanBeApplied(*reward);
    } catch (const std::exception& error) {  // it names nothing yet, which is another matter
      EXPECT_FALSE(std::string(error.what()).starts_with("Can't find applier")) << kind->name;
    }
  }
}
