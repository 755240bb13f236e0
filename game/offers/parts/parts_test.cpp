#include <gtest/gtest.h>

#include "game/model/testing.h"
#include "game/offers/parts/offer_in_parts.h"
#include "game/play/booster_model.h"
#include "game/testing.h"

namespace offers {
namespace {

// The rug is a present, the lamp came from elsewhere: the sofa is next.
TEST(PartsOffers, PassOverWhatThePlayerHas) {
  TestGame game;
  game.Advance(.5);
  auto& events = Get<live_events::EventsController>();
  events.RunAnyway("EverythingMatches");
  auto lamp = model::Read<model::RewardDef>(R"({"$Type": "SlotItemRewardDef", "ItemId": "HomeLampBuoy"})");
  Get<model::RewardsController>().Apply(*lamp, {});
  auto window = ui::Make<PartsOfferWindow>(events.GetEvent<PartsOfferData>());
  EXPECT_TRUE(window->Steps[0]->IsCurrent);
  window->Steps[0]->Take();
  EXPECT_TRUE(window->Steps[1]->IsClaimed);
  EXPECT_TRUE(window->Steps[2]->IsCurrent);
}

// The second floor was bought in a progress that is gone. The ground floor is a present, in this one, too.
TEST(PartsOffers, GiveWhatIsFreeBeforeAPartThatComesFromElsewhere) {
  TestGame game;
  game.Advance(.5);
  auto& events = Get<live_events::EventsController>();
  events.RunAnyway("ThreeFloorsUp");
  auto brushes = []() -> int { return Get<play::BoostersData>().GetBooster(play::BoosterType::Brush).Amount; };
  int before = brushes();
  Get<model::InAppService>().ProductPurchased({.Product = {.ProductId = "second_floor", .TransactionId = "A"}});
  EXPECT_EQ(brushes(), before + 2);
  auto window = ui::Make<PartsOfferWindow>(events.GetEvent<PartsOfferData>());
  EXPECT_TRUE(window->Steps[2]->IsCurrent);
}

}  // namespace
}  // namespace offers
