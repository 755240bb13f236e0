/*
 * Checks the sorting of colours and the life of a week from first points to last payment. The
 * events run on small content with one chain of stages that need 10, 20 and 30 points and pay 1,
 * 10 and 100 gold, so sums show which stages were paid. Time passes only as the tests say, and a
 * restart goes through saving and reading.
 */
#include "game/events/colour_week/colour_week.h"

#include <gtest/gtest.h>

#include "game/live_events/testing.h"
#include "game/model/actions.h"
#include "game/model/economy/resources.h"
#include "game/model/testing.h"

namespace {

using namespace events;

TEST(ColourWeek, KnowsWhichColoursCount) {
  CascadeDef def;
  def.Palettes = {{ColorPalette::Orange, 20, 40, 100, 100, 40, 30, 80, 90, 30, 20},
                  {ColorPalette::Red, 0, 15, 85, 85, 30, 30, 85, 85, 30, 30}};
  // Hue 30 is halfway from 20 to 40, so the ellipse has its centre at 90, 95 and radii of 35 and
  // 25. Saturation and brightness of 100 lie well inside.
  EXPECT_EQ(def.DefineColorPalette({1, .5f, 0}), ColorPalette::Orange);
  EXPECT_EQ(def.DefineColorPalette({.9f, .1f, .1f}), ColorPalette::Red);
  // Grey has hue 0 and so is in the range of red, but its saturation of 0 is far outside the
  // ellipse.
  EXPECT_EQ(def.DefineColorPalette({.5f, .5f, .5f}), ColorPalette::None);
  EXPECT_EQ(def.DefineColorPalette({0, .5f, 1}), ColorPalette::None);
}

const std::string Content = R"({
  "Resources": {"Resources": [{"Type": "Gold"}, {"Type": "Energy"}, {"Type": "Star"}]},
  "Cascade": {"Stages": {"Short": [
    {"ScoreRequired": 10, "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 1}},
    {"ScoreRequired": 20, "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 10}},
    {"ScoreRequired": 30, "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 100}}]}},
  "Events": {
    "Schema": {"$Type": "ParallelNodeDef", "Id": "Root", "Children": [{"$Type": "EventNodeDef", "EventId": "Week"}]},
    "Events": [{"Id": "Week", "Schedule": {"$Type": "PeriodicScheduleDef", "Period": 100, "Duration": 10},
      "Event": {"$Type": "CascadeEventDef", "Palette": "Red", "Stage": "Short"}}]}})";

TEST(ColourWeek, WhatPicturesHaveFilledIsGivenOnceAlsoWhenTheWeekIsOver) {
  live_events::TestEvents game(Content);
  game.Pass(1);
  auto week = game.Events().GetEvent<CascadeEventData>();
  ASSERT_TRUE(week);
  EXPECT_FALSE(FindColourWeek());  // the player hasn't heard of it
  week->IsStarted = true;
  week->CompleteLevel("A", 4);
  EXPECT_TRUE(week->TakeRewards().empty());
  week->CompleteLevel("B", 31);
  EXPECT_EQ(week->CurrentStage, 2);
  EXPECT_EQ(week->CurrentScore, 5);
  EXPECT_EQ(week->Score(), 35);
  game.Events().MakeEndless("Week");  // which saves
  game.Pass(.1);

  game.Restart();
  week = FindColourWeek();
  ASSERT_TRUE(week);
  EXPECT_EQ(week->CompletedLevels, (std::vector<std::string>{"A", "B"}));
  auto saved = week->Save();
  saved.ShownScore = 50;
  week->Restore(saved);
  EXPECT_EQ(week->ShownScore, 35) << "stages are shorter than when it was shown: it never goes back";
  week->CompleteLevel("C", 70);  // more than there is room for
  // 5 and 70 make 75, cut to the 30 that the last stage holds.
  EXPECT_EQ(week->CurrentScore, 30);
  EXPECT_TRUE(week->IsFull());
  int before = Get<model::ResourcesController>().Get(model::ResourceType::Gold);
  week->EndTime = 0;
  game.Events().UpdateExisting();
  // 1, 10 and 100: the only earlier TakeRewards came before a stage was full, so all three are
  // still owed when the week ends.
  EXPECT_EQ(Get<model::ResourcesController>().Get(model::ResourceType::Gold), before + 111);
}

TEST(ColourWeek, AFullOneIsOverAlsoWhenTheGameWasCutOffAtItsLastPresent) {
  live_events::TestEvents game(Content);
  game.Pass(1);
  auto week = game.Events().GetEvent<CascadeEventData>();
  week->IsStarted = true;
  // Fills 10, 20 and 30 exactly.
  week->CompleteLevel("A", 60);
  week->TakeRewards();
  week->ShownScore = week->Score();
  auto atHome = model::Read<model::ActionDef>(R"({"$Type": "ShowCascadeRewardDef"})");
  // Everything has been shown, so the action reports Skipped, yet it still completes the full
  // event on its way.
  EXPECT_EQ(atHome->Execute(nullptr).Take(), model::ActionResult::Skipped);
  EXPECT_FALSE(FindColourWeek());
}

}  // namespace
