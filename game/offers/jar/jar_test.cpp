/*
 * Tests the jar from the first coin to the payment, and the flight of the coins on the screen. The
 * first two tests run a game with one jar event, drop coins through the rewards controller and
 * report purchases as the store would, then compare the gold. The last one plays the coin effect
 * at two frame rates and counts arrivals.
 */
#include "game/offers/jar/jar.h"

#include <gtest/gtest.h>

#include "engine/assets/template.h"
#include "engine/scene/scene.h"
#include "game/live_events/testing.h"
#include "game/model/economy/in_app_service.h"
#include "game/model/economy/purchases.h"
#include "game/model/economy/resources.h"
#include "game/model/testing.h"
#include "game/testing.h"
#include "game/ui/elements/hud.h"
#include "game/ui/motion/moving_effect.h"

namespace offers {
namespace {

// The jar can be bought from 50 on and holds 100. Its launch restriction lets it start just once,
// so no second jar appears after it is paid. The product's Amount of 1 isn't what the player gets.
const std::string Content = R"({
  "Resources": {"Resources": [{"Type": "Gold"}, {"Type": "Energy"}, {"Type": "Star"}]},
  "InApps": {"Products": [{"Id": "jar", "Cost": 199, "Sku": {"Android": ["jar"]},
    "Rewards": [{"$Type": "TakeCashboxRewardDef", "Amount": 1}]}]},
  "Events": {
    "Schema": {"$Type": "ParallelNodeDef", "Id": "Root", "Children": [{"$Type": "EventNodeDef", "EventId": "CashboxEvent"}]},
    "Events": [{"Id": "CashboxEvent", "Schedule": {"$Type": "FixedTimeScheduleDef", "Duration": 1000},
      "LaunchRestriction": [{"$Type": "EventNeverStartedRestrictionDef", "EventId": "CashboxEvent"}],
      "Event": {"$Type": "CashboxEventDef", "ProductId": "jar", "MinAmount": 50, "MaxAmount": 100}}]}})";

int Gold() { return Get<model::ResourcesController>().Get(model::ResourceType::Gold); }
// Goes through the controller and not straight to Add, so that reading the coin and its applier
// are tested too.
void Drop(const char* coin) { Get<model::RewardsController>().Apply(*model::Read<model::RewardDef>(coin), {}); }

// The store tells of a purchase by itself, as after a game that was killed at the till.
void TellLate(const char* transaction) {
  model::ProductPurchasedArgs args;
  args.Product.ProductId = "jar";
  // The transaction tells purchases apart: the same one reported again must not pay twice.
  args.Product.TransactionId = transaction;
  Get<model::InAppService>().ProductPurchased(args);
}

TEST(JamJar, HoldsSoMuchAndIsPaidOnceWheneverTheStoreTells) {
  live_events::TestEvents game(Content);
  game.Pass(1);
  auto jar = FindCashbox();
  ASSERT_TRUE(jar);
  Drop(R"({"$Type": "RandomCashboxRewardDef", "Min": 0, "Max": 0})");  // no fault: pictures end all the same
  EXPECT_EQ(jar->Amount, 0);
  Drop(R"({"$Type": "CashboxRewardDef", "Amount": 60})");
  EXPECT_TRUE(jar->CanBePurchased());
  // 60 and 60 make 120, of which 20 stay outside.
  Drop(R"({"$Type": "CashboxRewardDef", "Amount": 60})");
  EXPECT_EQ(jar->Amount, 100);
  EXPECT_EQ(jar->PreviousAmount, 60);
  game.Events().MakeEndless("CashboxEvent");  // which saves
  game.Pass(.1);
  game.Restart();
  ASSERT_TRUE(FindCashbox());
  EXPECT_EQ(FindCashbox()->Amount, 100);

  int before = Gold();
  TellLate("1");
  // Ending the event is a detached task, which gets time to finish here.
  game.Pass(.1);
  EXPECT_EQ(Gold(), before + 100);
  EXPECT_FALSE(FindCashbox());
  TellLate("1");
  EXPECT_EQ(Gold(), before + 100);
  TellLate("2");  // paid while its jar was put away: a full one
  EXPECT_EQ(Gold(), before + 200);
}

TEST(JamJar, OneThatHasGoneIsNotPaidFromTheNext) {
  live_events::TestEvents game(Content);
  game.Pass(1);
  // 20 is below the minimum of 50, so the payment that follows can't be for this jar and brings a
  // full 100.
  Drop(R"({"$Type": "CashboxRewardDef", "Amount": 20})");
  int before = Gold();
  TellLate("1");
  game.Pass(.1);
  EXPECT_EQ(Gold(), before + 100);
  ASSERT_TRUE(FindCashbox()) << "nobody has paid for this one";
  EXPECT_EQ(FindCashbox()->Amount, 20);
  Drop(R"({"$Type": "CashboxRewardDef", "Amount": 60})");
  TellLate("2");
  // The first payment gave 100, and this one the 20 and 60 in the jar.
  EXPECT_EQ(Gold(), before + 180);
  // The jar is paid by now, so working the amount out again would give 100; the 80 must have been
  // kept from the purchase.
  EXPECT_EQ(Get<model::InAppsController>().GetLastBrought().at(0)->GetAmount(), 80) << "thanks say what was in it";
}

TEST(JamJar, EachCoinArrivesOnceAlsoInSlowFrames) {
  // Two seconds take about 125 frames at the first length and 5 at the second, where several coins
  // may land in one frame.
  for (double frame : {.016, .4}) {
    TestGame game({.View = "Gallery/Flights"});
    auto& coins =
        *Instantiate(*LoadNow<Template>("Effects/JarCoin")->Root, &ui::HUD::GetFlights()).Get<ui::MovingEffect>();
    int arrived = 0;
    auto* mover = coins.Object().GetBelow<ui::MoveParticlesModule>();
    // The subscription is held in a variable so that it lasts for the whole flight.
    auto counts = mover->ParticleDead.Subscribe([&](int) { ++arrived; });
    auto flight = coins.Play({0, 0, 0}, {3, 2, 0}, ui::HUD::GetFlights());
    for (double time = 0; time < 2; time += frame) game.Advance(frame);
    EXPECT_TRUE(flight.IsOver());
    EXPECT_EQ(arrived, 6) << frame;
    coins.Object().Destroy();
  }
}

}  // namespace
}  // namespace offers
