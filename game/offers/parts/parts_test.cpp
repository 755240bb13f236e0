#include <gtest/gtest.h>

#include "game/model/testing.h"
#include "game/offers/parts/offer_in_parts.h"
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

}  // namespace
}  // namespace offers
