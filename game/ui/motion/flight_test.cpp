/*
 * Checks what a reward's flight does to the screen: counters that rise, targets that jump, nodes
 * that come and go under HUD::GetFlights(). That node's child count tells whether something is
 * still in the air. Where time has to pass, game.Advance moves it on. The last two tests need
 * none: one looks at what a call does at once, the other at the icons in the built content.
 */
#include "game/ui/motion/flight.h"

#include <gtest/gtest.h>

#include "engine/assets/catalogue.h"
#include "engine/assets/template.h"
#include "engine/core/testing.h"
#include "engine/core/text.h"
#include "engine/core/time.h"
#include "game/foundation/events_manager.h"
#include "game/model/reward_kinds.h"
#include "game/play/booster_model.h"
#include "game/startup/game.h"
#include "game/testing.h"
#include "game/ui/elements/hud.h"
#include "game/ui/tween_nodes/tween_node.h"

// A tap on the chest: everything bursts out, flies to where it belongs, and is counted there in a moment.
TEST(Flights, BringTheWholeRewardAndAreQuick) {
  TestGame game({.View = "Gallery/Flights"});
  game.Expect("Gold/Amount", "2,480");
  Node& icon = *game.Find("Gold/Icon");
  game.Tap("Chest");
  double start = Time::Now();
  float largest = 1;
  int between = 0;
  // The limit of 3 seconds lets a flight that doesn't land fail the time check below instead of
  // holding up the test.
  while (ui::HUD::GetFlights().ChildCount() && Time::Now() < start + 3) {
    game.Advance(.02);
    largest = std::max(largest, icon.LocalScale().x);
    auto shown = game.TextOf("Gold/Amount");
    // Counts the looks at which the number is neither the old nor the new one. More than 5 of
    // them, .02 seconds apart, show that it runs and doesn't jump.
    between += shown != "2,480" && shown != "2,600";
  }
  EXPECT_LT(Time::Now() - start, 1.2);
  EXPECT_GT(largest, 1.1f) << "what is hit jumps";
  EXPECT_GT(between, 5) << "the number runs";
  // The counters and the icon may still be moving when the last flight has gone, so exact values
  // are compared a little later.
  game.Advance(.3);
  game.Expect("Gold/Amount", "2,600");
  game.Expect("Energy/Amount", "89/100");
  game.Expect("Stars/Amount", "40");
  game.Expect("PlayButton/Amount", "4");
  EXPECT_EQ(icon.LocalScale(), Vec3(1, 1, 1));
}

namespace {

struct StarsFound : IEvent {
  int Amount = 0;
};
REFLECT(StarsFound, IEvent, Amount)

int landings;
struct LandingCounter : ui::TweenNode {
  Task<> Play(ui::TweenArgs) override {
    ++landings;
    co_return;
  }
};
REFLECT(LandingCounter, ui::TweenNode)

}  // namespace

TEST(Flights, StartFromMessagesAndLeaveNothingBehind) {
  TestGame game;
  auto view = ParseTemplate(R"(<Object>
    <TweenEventHandler eventName="StarsFound" node="."/>
    <ResourceFlowTweenNode EffectTemplate="UI/Hud/RewardFlow" AmountFieldName="Amount"> <StartPoint transform="."/> <EndPoint tweenTargetId="Jar"/> </ResourceFlowTweenNode>
    <Object Name="Jar" Rect="center 300,200 50x50" Active="false"> <TweenTarget id="Jar"/> <LandingCounter/> </Object>
  </Object>)",
                            "stars.xml");
  Node& stars = Instantiate(*view, &startup::Game::Canvas());
  // The jar is still inactive, so nobody answers to its id. The log has to be expected before the
  // message that causes it.
  ExpectLog("It has no way to fly");
  Emit(StarsFound{.Amount = 3});
  EXPECT_EQ(ui::HUD::GetFlights().ChildCount(), 0);

  stars.Find("Jar")->SetActive(true);
  landings = 0;
  Emit(StarsFound{.Amount = 3});
  game.Advance(.5);
  // One child for three stars: it is the root of the stream, which stays until the last icon has
  // landed.
  EXPECT_EQ(ui::HUD::GetFlights().ChildCount(), 1);
  EXPECT_EQ(landings, 0);
  game.Advance(.7);
  EXPECT_EQ(landings, 3);
  EXPECT_EQ(ui::HUD::GetFlights().ChildCount(), 0);

  Emit(StarsFound{.Amount = 3});
  game.Advance(.5);
  stars.DestroyNow();  // what flies still comes down
  game.Advance(.7);
  EXPECT_EQ(ui::HUD::GetFlights().ChildCount(), 0);
}

TEST(Flights, CountAsLandedWithoutATarget) {
  TestGame game;
  model::StarRewardDef stars;
  stars.Amount = 3;
  int landed = 0;
  // No time is advanced here, so the whole share has to be told within the call itself.
  ui::FlyReward({}, stars, [&](int share) { landed += share; }, "Nowhere");
  EXPECT_EQ(landed, 3);
}

TEST(Flights, EveryRewardHasAnIcon) {
  Catalogue::Open("build/content");
  // The sprite's name is the enum value's in lower case, so a new value without such a sprite
  // fails here by name.
  for (auto* type : {&typeid(model::ResourceType), &typeid(play::BoosterType)})
    for (auto& value : EnumValues(*type))
      EXPECT_TRUE(Catalogue::Find(std::array<std::string_view, 1>{"sprite"}, "Icons/Rewards/" + ToLower(value.name)))
          << value.name;
}
