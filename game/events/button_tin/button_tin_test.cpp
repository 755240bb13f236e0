/*
 * Plays one event through two runs, with restarts in between, and checks by the gold received that
 * a run pays its reached steps once and that buttons arriving between runs count for the following
 * one.
 */
#include <gtest/gtest.h>

#include "game/live_events/testing.h"
#include "game/model/economy/resources.h"
#include "game/model/testing.h"

namespace {

const std::string Content = R"({
  "Resources": {"Resources": [{"Type": "Gold"}, {"Type": "Energy"}, {"Type": "Star"}]},
  "Events": {
    "Schema": {"$Type": "ParallelNodeDef", "Id": "Root", "Children": [{"$Type": "EventNodeDef", "EventId": "Tin"}]},
    "Events": [{"Id": "Tin", "Schedule": {"$Type": "PeriodicScheduleDef", "Period": 100, "Duration": 10},
      "Event": {"$Type": "ButtonTinEventDef", "Track": [
        {"Score": 5, "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 7}},
        {"Score": 50, "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 70}}]}}]}})";

int Gold() { return Get<model::ResourcesController>().Get(model::ResourceType::Gold); }

TEST(ButtonTin, WhatWasEarnedIsGivenOnceAndWhatComesLateWaitsForTheNextRun) {
  live_events::TestEvents game(Content);
  auto buttons = model::Read<model::RewardDef>(R"({"$Type": "ButtonRewardDef", "Amount": 6})");
  auto give = [&] { Get<model::RewardsController>().Apply(*buttons, {}); };
  game.Pass(1);
  ASSERT_EQ(game.Running(), "Tin");
  int before = Gold();
  give();
  game.Events().MakeEndless("Tin");  // which saves
  game.Pass(.1);
  game.Restart();
  // An end in the past makes the run due for settling without waiting out its time.
  game.Events().GetEvent("Tin")->EndTime = 0;
  game.Events().UpdateExisting();
  EXPECT_EQ(Gold(), before + 7);
  EXPECT_EQ(game.Running(), "");
  // No run is there to take these 6 buttons, so they have to outlast the restart and turn up in
  // the next one.
  give();  // the store was slow
  game.Pass(.1);
  game.Restart();
  ASSERT_EQ(game.Running(), "Tin");
  game.Events().GetEvent("Tin")->EndTime = 0;
  game.Events().UpdateExisting();
  // 14 is 7 for each of the two runs, as 6 buttons reach the step at 5 but not the one at 50.
  EXPECT_EQ(Gold(), before + 14);
}

}  // namespace
