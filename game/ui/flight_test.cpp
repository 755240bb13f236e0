/*
 * Tests flights of rewards: a whole one in a running game, one with nowhere to go, and the icons
 * that rewards need.
 */
#include "game/ui/flight.h"

#include <gtest/gtest.h>

#include "engine/assets/catalogue.h"
#include "engine/core/text.h"
#include "engine/core/time.h"
#include "game/model/reward_kinds.h"
#include "game/play/booster_model.h"
#include "game/testing.h"
#include "game/ui/hud.h"

// A tap on the chest: everything bursts out, flies to where it belongs, and is counted there in a moment.
TEST(Flights, BringTheWholeRewardAndAreQuick) {
  TestGame game({.View = "Gallery/Flights"});
  game.Expect("Gold/Amount", "2,480");
  Node& icon = *game.Find("Gold/Icon");
  game.Tap("Chest");
  double start = Time::Now();
  float largest = 1;
  int between = 0;
  // Samples every .02 seconds until the last flight is gone. If one stays, the cap of 3 seconds
  // ends the loop and the check against 1.2 fails.
  while (ui::HUD::GetFlights().ChildCount() && Time::Now() < start + 3) {
    game.Advance(.02);
    largest = std::max(largest, icon.LocalScale().x);
    auto shown = game.TextOf("Gold/Amount");
    // Counts samples that show neither the first nor the last amount; a number that jumped would
    // leave it at 0.
    between += shown != "2,480" && shown != "2,600";
  }
  EXPECT_LT(Time::Now() - start, 1.2);
  EXPECT_GT(largest, 1.1f) << "what is hit jumps";
  EXPECT_GT(between, 5) << "the number runs";
  game.Advance(.3);
  game.Expect("Gold/Amount", "2,600");
  game.Expect("Energy/Amount", "89/100");
  game.Expect("Stars/Amount", "40");
  game.Expect("PlayButton/Amount", "4");
  EXPECT_EQ(icon.LocalScale(), Vec3(1, 1, 1));
}

TEST(Flights, CountAsLandedWithoutATarget) {
  TestGame game;
  model::StarRewardDef stars;
  stars.Amount = 3;
  int landed = 0;
  // No time passes after this, so shares that add up to 3 must be handed over within the call.
  ui::FlyReward(
      {}, stars, [&](int share) { landed += share; }, "Nowhere");
  EXPECT_EQ(landed, 3);
}

TEST(Flights, EveryRewardHasAnIcon) {
  Catalogue::Open("build/content");
  // A value named Abc needs a sprite at Icons/Rewards/abc.
  for (auto* type : {&typeid(model::ResourceType), &typeid(play::BoosterType)})
    for (auto& value : EnumValues(*type))
      EXPECT_TRUE(Catalogue::Find(std::array<std::string_view, 1>{"sprite"}, "Icons/Rewards/" + ToLower(value.name)))
          << value.name;
}
