/*
 * Runs bars over a small economy, steps the loop by hand and checks amounts, events and what is
 * left on the panel at chosen times. The first test writes the gold bar's changes and the events
 * into one string, so their order is checked as well. In both, the run is emitted before the gold
 * is added, so a bar starts from the old amount.
 */
#include "game/rewards/hud_bars.h"

#include <gtest/gtest.h>

#include "engine/loop.h"
#include "game/model/reward_kinds.h"
#include "game/model/testing.h"
#include "game/play/booster_model.h"

using namespace rewards;

namespace {

template <class T>
T RewardOf(int amount) {
  T reward;
  reward.Amount = amount;
  return reward;
}

// A part of a step counts as a whole one: Wait(.05) makes three steps.
void Wait(double seconds) {
  for (; seconds > 0; seconds -= .02) Loop::Step(.02, false);
}

}  // namespace

// A bar shows what the player had, counts the reward up at its pace, and clears the panel.
TEST(HudBars, CountUpWhatTheyAreMeantFor) {
  model::TestEconomy economy(R"({"Resources": {"Resources": [{"Type": "Gold", "StartAmount": 100}]}})");
  auto gold = RewardOf<model::ResourceRewardDef>(5);
  gold.ResourceType = model::ResourceType::Gold;
  auto bombs = RewardOf<play::BoosterRewardDef>(2);
  bombs.BoosterType = play::BoosterType::Bomb;

  GameResourcesPanel panel;
  panel.AddRewardBar(&gold);
  panel.AddRewardBar(&bombs);
  auto goldBar = panel.Bars[0], bombBar = panel.Bars[1];
  EXPECT_EQ(goldBar->TargetId, "Bar/ResourceType/Gold");
  EXPECT_EQ(goldBar->TemplatePath, "UI/GenericResourceBar");
  EXPECT_EQ(goldBar->Income, 5);

  std::string trace;
  // Setting 100 again when the count begins leaves nothing in the trace, for the value stays the
  // same.
  auto shown = goldBar->Amount.OnChange.Subscribe([&] { trace += std::to_string(goldBar->Amount) + " "; });
  auto begun = Subscribe([&](const OnResourceBar::Enabled&) { trace += "begins "; });
  auto counted = Subscribe([&](const OnResourceBar::ChangingFinished& event) { trace += event.UnitType + " "; });
  auto ended = Subscribe([&](const OnResourceBar::Disabled&) { trace += "ends "; });
  Emit(OnResourceRewardingRun{
      .UnitType = "Gold", .Amount = 5, .MiliSecPerUnit = 100, .MiliSecBefore = 500, .MiliSecAfter = 500});
  economy.Resources().Add(model::ResourceType::Gold, 5, {});
  EXPECT_EQ(trace, "begins ");
  Wait(.48);
  EXPECT_EQ(trace, "begins ");
  // Units are due at .5, .6, .7, .8 and .9 s, and about .92 s have passed by the end of this.
  Wait(.44);
  EXPECT_EQ(trace, "begins 101 102 103 104 105 ") << "at the pace that was asked for";
  Wait(.12);
  EXPECT_EQ(trace, "begins 101 102 103 104 105 Gold ");
  EXPECT_EQ(panel.Bars.Count(), 2);
  Wait(.52);
  EXPECT_EQ(trace, "begins 101 102 103 104 105 Gold ends ");
  // The bomb bar never had a run, yet goes too: Disabled clears whatever isn't counting.
  EXPECT_EQ(panel.Bars.Count(), 0);
  EXPECT_EQ(bombBar->Amount, 0) << "boosters are no gold";

  auto stars = RewardOf<model::StarRewardDef>(1);
  EXPECT_THROW(panel.AddRewardBar(&stars), std::runtime_error);
  EXPECT_THROW(panel.AddRewardBar(nullptr), std::runtime_error);
  EXPECT_EQ(panel.Bars.Count(), 0);
}

TEST(HudBars, EachCountsItsOwnReward) {
  model::TestEconomy economy(R"({"Resources": {"Resources": [{"Type": "Gold", "StartAmount": 100}]}})");
  GameResourcesPanel panel;
  auto give = [&](int amount) {
    auto gold = RewardOf<model::ResourceRewardDef>(amount);
    gold.ResourceType = model::ResourceType::Gold;
    panel.AddRewardBar(&gold);
    Emit(OnResourceRewardingRun{
        .UnitType = "Gold", .Amount = amount, .MiliSecPerUnit = 100, .MiliSecBefore = 500, .MiliSecAfter = 500});
    economy.Resources().Add(model::ResourceType::Gold, amount, {});
    return panel.Bars[panel.Bars.Count() - 1];
  };
  auto first = give(5);
  Wait(.2);
  auto second = give(8);
  // By the end of this 1.2 s have passed: the first bar has counted since .5 s, the second since
  // .7 s from 105, so it ends at 113.
  Wait(1);
  EXPECT_EQ(first->Amount, 105);
  Wait(.4);
  EXPECT_EQ(panel.Bars.Count(), 1) << "the second one is still there";
  EXPECT_EQ(second->Amount, 113);
  Wait(.6);
  EXPECT_EQ(panel.Bars.Count(), 0);
}
