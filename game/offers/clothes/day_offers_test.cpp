#include <gtest/gtest.h>

#include "game/live_events/offer_event.h"
#include "game/live_events/testing.h"
#include "game/model/testing.h"

namespace offers {
namespace {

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
  EXPECT_EQ(shown, "PainterBeekeeperSkin PainterCoatSkin BuilderBakerSkin gold ");
}

}  // namespace
}  // namespace offers
