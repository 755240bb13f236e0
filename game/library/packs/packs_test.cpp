/*
 * Checks how packs become known, go on sale, are bought and pay stars, against a small economy
 * whose definitions stand in the text below. The fixture fills the shelf before each of its tests,
 * and its helpers buy, restart and read the shelf back as plain strings. The last test leaves that
 * economy aside: it starts the game itself and compares costs in the definitions found there.
 */
#include <gtest/gtest.h>

#include "game/library/packs/level_packs.h"
#include "game/library/packs/multi_level_packs.h"
#include "game/library/packs/shelf.h"
#include "game/model/economy/purchases.h"
#include "game/model/testing.h"
#include "game/testing.h"

namespace library {
namespace {

// The packs differ in what the tests need: Sun can't be discounted, Fog has the lowest rating,
// Gift has the highest but is restricted, and House comes in parts of two pictures and one. Only
// gift and rest are products that can be bought here.
constexpr auto Definitions = R"({
  "Resources": {"Resources": [{"Type": "Gold"}, {"Type": "Star"}]},
  "PineStory": {"StarMode": "ByRarity"},
  "PinePacks": {"StartPackAmount": 3, "SaleDuration": 86400, "Reward": {"$Type": "StarRewardDef", "Amount": 1}},
  "LevelPacks": {"Packs": [
    {"Id": "Rain", "Rating": 1, "ProductId": {"Regular": "rain", "Discount": "rain_sale"}, "Levels": [{"Id": "Drop"}]},
    {"Id": "Sun", "Rating": 2, "Tags": ["NonDiscountable"], "Levels": [{"Id": "Ray"}]},
    {"Id": "Fog", "Rating": 0, "Levels": [{"Id": "Grey"}]},
    {"Id": "Gift", "Rating": 9, "Restriction": [{"$Type": "NeverRestrictionDef"}], "Levels": [{"Id": "Bow"}]}]},
  "MultiLevelPacks": {"Packs": [
    {"Id": "House", "Rating": 3, "ProductId": {"RegularComplete": "house", "RegularIncomplete": "rest",
      "DiscountedComplete": "house_sale", "DiscountedIncomplete": "rest_sale"},
      "Parts": [{"Levels": [{"Id": "Hall"}, {"Id": "Key"}]}, {"Levels": [{"Id": "Attic"}]}]}]},
  "InApps": {"Products": [
    {"Id": "gift", "Cost": 199, "Sku": {"Android": ["gift"]}, "Rewards": [{"$Type": "LevelPackRewardDef", "DefId": "Gift"}]},
    {"Id": "rest", "Cost": 199, "Sku": {"Android": ["rest"]}, "Rewards": [{"$Type": "MultiLevelPackRewardDef", "Id": "House"}]}
  ]}})";

struct Shelf : testing::Test {
  model::TestEconomy economy{Definitions};
  PinePacksController& packs() { return Get<PinePacksController>(); }
  void SetUp() override { packs().Initialize(); }
  void Buy(const std::string& id) {
    // Agrees to the purchase at once, as no player is there to answer.
    Get<model::InAppService>().Ask = [](model::ProductMetadata) -> Task<bool> { co_return true; };
    Detach(Get<model::InAppsController>().Purchase(id, "Shop"));
  }
  // … and at once the game is killed: no window has closed.
  void BuyAndDie(const std::string& id) {
    Buy(id);
    economy.Restart();
    packs().Initialize();
  }
  std::string Known() {
    std::string ids;
    for (auto& pack : packs().GetDiscoveredPacks()) ids += pack->Id + " ";
    return ids;
  }
  std::string OfTheDay() {
    packs().UpdateSale();
    auto pack = packs().GetSalePack();
    return pack ? pack->Id : "";
  }
};

TEST_F(Shelf, BeginsWithTheBestPacksAndShowsWhatIsOwned) {
  packs().UnlockFeature();
  // Ratings 3, 2 and 1 fill the three places, yet the names come in the order of the shelf, not of
  // rating.
  EXPECT_EQ(Known(), "Rain Sun House ");
  economy.Give(R"({"$Type": "UnlockPinePackRewardDef"})");
  // The reward has just uncovered Fog, and Gift is restricted, so nothing is left.
  EXPECT_FALSE(packs().UnlockNextPack());
  BuyAndDie("gift");
  EXPECT_EQ(Known(), "Rain Sun Fog Gift House ");
  EXPECT_TRUE(packs().GetPack("Gift")->IsFullyAcquired());
}

TEST_F(Shelf, HasAnotherCheapPackEachDayUntilAllAreOwned) {
  EXPECT_EQ(OfTheDay(), "");  // nobody has been there
  packs().UnlockFeature();
  std::set<std::string> seen;
  for (int day = 0; day < 12; ++day) {
    auto first = OfTheDay();
    EXPECT_EQ(OfTheDay(), first);
    seen.insert(first);
    economy.Advance(86400);
  }
  // Sun is known but can't be discounted, and Fog isn't known yet.
  EXPECT_EQ(seen, (std::set<std::string>{"Rain", "House"}));
  economy.Give(R"({"$Type": "LevelPackRewardDef", "DefId": "Rain"})");
  economy.Give(R"({"$Type": "MultiLevelPackPartRewardDef", "Id": "House", "PartIdx": 0})");
  economy.Advance(86400);
  // Two of its three pictures are owned, so House can still be cheap, and with Rain complete it is
  // the one candidate.
  EXPECT_EQ(OfTheDay(), "House");
  economy.Give(R"({"$Type": "MultiLevelPackRewardDef", "Id": "House"})");
  // Bought in the middle of its turn: no longer for sale, yet remembered as bought until the next
  // turn draws nothing.
  EXPECT_EQ(OfTheDay(), "");
  EXPECT_TRUE(packs().IsSalePackPurchased());
  economy.Advance(86400);
  EXPECT_EQ(OfTheDay(), "");
  EXPECT_FALSE(packs().IsSalePackPurchased());
}

TEST_F(Shelf, SellsTheRestOfAPackForLess) {
  auto house = packs().GetPack("House");
  EXPECT_EQ(house->GetProductId(false) + " " + house->GetProductId(true), "house house_sale");
  economy.Give(R"({"$Type": "MultiLevelPackPartRewardDef", "Id": "House", "PartIdx": 1})");
  // The same object answers with other products once one part is owned.
  EXPECT_EQ(house->GetProductId(false) + " " + house->GetProductId(true), "rest rest_sale");
  EXPECT_TRUE(house->IsAcquired("Attic") && !house->IsAcquired("Key"));
  EXPECT_TRUE(packs().IsLevelNew("Attic") && !packs().IsLevelNew("Key"));
  Buy("rest");
  // Hall and Key; Attic was there already.
  EXPECT_EQ(Get<model::InAppsController>().GetLastBrought().at(0)->GetAmount(), 2) << "thanks are for what was missing";
}

TEST_F(Shelf, PaysEachPictureOnce) {
  BuyAndDie("rest");
  auto house = packs().GetPack("House");
  for (int i = 0; i < 2; ++i) {
    for (auto& level : house->Levels) OwnedPictureMode(*house, level, {}).EndGame(true);
    // One star for each of the three pictures; the second round adds none.
    EXPECT_EQ(economy.Has(model::ResourceType::Star), 3);
  }
}

// Whoever has opened some doors pays no more for what is behind the last one than for any other pack.
TEST(Content, SellsTheRestOfAPackForNoMoreThanAnother) {
  TestGame game({.View = std::nullopt});
  game.WaitFor("LaunchScreen/Start");
  auto cost = [](const std::string& id) { return Get<model::InAppsDef>().GetProductById(id)->Cost; };
  // Without packs the loops below would compare nothing and pass.
  ASSERT_FALSE(Get<MultiLevelPacksDef>().Packs.empty());
  for (auto& parts : Get<MultiLevelPacksDef>().Packs)
    for (auto& other : Get<LevelPacksDef>().Packs)
      if (!other.ProductId.Regular.empty()) {
        EXPECT_LE(cost(parts.ProductId.RegularIncomplete), cost(other.ProductId.Regular)) << other.Id;
        EXPECT_LE(cost(parts.ProductId.DiscountedIncomplete), cost(other.ProductId.Discount)) << other.Id;
      }
}

}  // namespace
}  // namespace library
