/*
 * Checks the day offers from both sides. The first test takes one offer from a small content and
 * looks at the order of its rewards; the second goes through the offers of the game's own content
 * and checks that the wardrobe's way of acquiring changes when each begins.
 */
#include <gtest/gtest.h>

#include "game/live_events/offer_event.h"
#include "game/live_events/testing.h"
#include "game/model/economy/purchases.h"
#include "game/model/testing.h"
#include "game/testing.h"
#include "game/world/wardrobe/wardrobe_defs.h"

namespace offers {
namespace {

// The rewards stand in an order that showing must change: gold first, and the Painter's Coat,
// which the test gives to the player, before the Beekeeper.
const std::string Content = R"({
  "InApps": {"Products": [{"Id": "trunk", "Cost": 499, "Sku": {"Android": ["trunk"]}, "Rewards": [
    {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 30},
    {"$Type": "HeroSkinRewardDef", "Hero": "Builder", "SkinId": "Baker", "Amount": 1},
    {"$Type": "HeroSkinRewardDef", "Hero": "Painter", "SkinId": "Coat", "Amount": 1},
    {"$Type": "HeroSkinRewardDef", "Hero": "Painter", "SkinId": "Beekeeper", "Amount": 1}]}]},
  "Events": {"Schema": {"$Type": "ParallelNodeDef", "Id": "Root", "Children": [{"$Type": "EventNodeDef", "EventId": "Offer"}]},
    "Events": [{"Id": "Offer", "Event": {"$Type": "Day16OfferEventDef", "ProductId": "trunk", "Window": "None"}}]}})";

TEST(DayOffers, ShowFirstWhatThePlayerLacks) {
  live_events::TestEvents game(Content);
  auto coat = model::Read<model::RewardDef>(R"({"$Type": "HeroSkinRewardDef", "Hero": "Painter", "SkinId": "Coat"})");
  Get<model::RewardsController>().Apply(*coat, {});
  live_events::OfferContents trunk(game.Events().GetEvent<live_events::OfferEventData>());
  std::string shown;
  for (auto item : trunk.Rewards) shown += item->Reward->GetDefaultIconName() + " ";
  // The Painter goes before the Builder; of the Painter's two, the Beekeeper is lacking and leads,
  // the Coat is owned. Gold is no clothes and ends up last.
  EXPECT_EQ(shown, "PainterBeekeeperSkin PainterCoatSkin BuilderBakerSkin gold ");
}

// Nobody pays more for the clothes alone.
TEST(DayOffers, AreWhereTheWardrobeLeadsWhileTheyRun) {
  TestGame game({.Events = true});
  game.Advance(.1);
  auto& events = Get<live_events::EventsController>();
  for (auto* id : {"Day16Offer", "Day17Offer", "Day18Offer", "Day19Offer", "Day20Offer"}) {
    auto& def = dynamic_cast<live_events::OfferEventDef&>(*events.GetRecord(id)->Event);
    auto* product = Get<model::InAppsController>().FindProductById(def.ProductId);
    // Reads the product's own order, not the arranged one: the clothes must be its first reward.
    // Any other kind there makes the cast throw and fails the test.
    auto& clothes = dynamic_cast<world::HeroSkinRewardDef&>(*product->Rewards.at(0));
    auto* item = Get<world::WardrobesDef>().GetWardrobe(*world::GetWardrobeType(clothes.Hero))->GetItem(clothes.SkinId);
    // Must hold although the loop has already started the offers before this one: each item heeds
    // only the offer of its own day.
    EXPECT_TRUE(item->Acquire->IsDirectAcquire()) << id;
    events.RunAnyway(id);
    EXPECT_FALSE(item->Acquire->IsDirectAcquire()) << id;
  }
}

}  // namespace
}  // namespace offers
