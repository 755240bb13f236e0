/*
 * Holds the shop's content to its own prices: discounts have to be real, and an ad may take a
 * ticket only if it brings about as much as the ticket costs. Both tests split rewards into parts
 * and add up CostAlone, which turns energy and boosters into gold, and gold into cents, at the
 * rates of the packs on sale. ByPack picks the pack whose rate applies.
 */
#include <gtest/gtest.h>

#include "game/ads/placements.h"
#include "game/live_events/events_controller.h"
#include "game/live_events/offer_event.h"
#include "game/model/economy/purchases.h"
#include "game/model/reward_kinds.h"
#include "game/model/reward_names.h"
#include "game/play/booster_model.h"
#include "game/testing.h"

namespace shop {
namespace {

using model::InAppsDef, model::ShopDef;

// So many cost as much as the largest pack that isn't too large, taken several times.
template <class Packs, class Describe>
double ByPack(const Packs& packs, double amount, Describe describe) {  // a pack: {how many, what it costs}
  // With packs of 100 for 200 and of 500 for 900, in this order, an amount of 600 takes the second
  // rate and costs 1080, while 50 keeps the first and costs 100. The comparison counts on packs
  // that grow in size, and fractions of a pack are priced too.
  std::pair<double, double> best;
  for (auto& one : packs)
    if (auto pack = describe(one);
        pack.first > 0 && (best.first == 0 || (pack.first > best.first) == (pack.first <= amount)))
      best = pack;
  return best.first > 0 ? amount * best.second / best.first : 0;
}

std::pair<double, double> ByProduct(const std::string& id, std::string_view kind) {
  auto* product = Get<InAppsDef>().GetProductById(id);
  // A product has a clear rate only if it sells a single reward of this kind. For others ByPack
  // passes over the pair of zeros.
  bool isIt = product && product->Rewards.size() == 1 && product->Rewards[0]->GetDefaultIconName() == kind;
  return isIt ? std::pair<double, double>{product->Rewards[0]->GetAmount(), product->Cost} : std::pair(0., 0.);
}

double CostOfGold(double gold) {
  return ByPack(Get<ShopDef>().GoldPacks, gold, [](auto& pack) { return ByProduct(pack.ProductId, "gold"); });
}

// In cents, when one buys it alone; 0 for what has no price of its own.
double CostAlone(const model::RewardDef& part) {
  auto& shop = Get<ShopDef>();
  double amount = part.GetAmount();
  auto icon = part.GetDefaultIconName();
  if (icon == "gold") return CostOfGold(amount);
  // Energy is sold for gold, so the inner ByPack gives gold and CostOfGold turns that into cents.
  if (icon == "energy")
    return CostOfGold(ByPack(shop.EnergyPacks, amount, [](auto& pack) {
      return std::pair<double, double>(pack.Rewards[0]->GetAmount(), pack.Cost);
    }));
  if (icon == "adticket")
    return ByPack(shop.AdTicketPacks, amount, [](auto& pack) { return ByProduct(pack.ProductId, "adticket"); });
  if (auto* booster = dynamic_cast<const play::BoosterRewardDef*>(&part)) {
    auto& pack = Get<play::BoostersDef>().Find(booster->BoosterType)->GoldPack;
    // amount is a double and comes first, so no fraction is cut off: 2 from a pack of 3 for 100
    // gold are about 66.7 gold.
    return CostOfGold(amount * pack.Cost / pack.Amount);
  }
  // Other rewards are worth the dearest product that sells just this one thing, alike in both text
  // and name.
  int most = 0;
  for (auto& product : Get<InAppsDef>().Products)
    if (product.Rewards.size() == 1 && product.Rewards[0]->ToString() == part.ToString() &&
        model::GetName(*product.Rewards[0]) == model::GetName(part))
      most = std::max(most, product.Cost);
  return most;
}

// Nobody is told "-40%" who saves less than that, by the prices of the shop itself.
TEST(Content, HasOnlyTrueDiscounts) {
  TestGame game({.View = std::nullopt});
  game.WaitFor("LaunchScreen/Start");
  auto haveAPrice = [](auto& sold) {
    for (auto& one : sold) EXPECT_GT(one.Cost, 0) << one.Id;
  };
  haveAPrice(Get<InAppsDef>().Products);
  haveAPrice(Get<ShopDef>().EnergyPacks);
  haveAPrice(Get<ShopDef>().BombPacks);
  int checked = 0;
  for (auto& record : Get<live_events::EventsDef>().Events) {
    auto* offer = dynamic_cast<const live_events::OfferEventDef*>(record->Event.get());
    if (!offer || offer->GetDiscount() == 0) continue;
    auto* product = Get<InAppsDef>().GetProductById(offer->GetProductId());
    ASSERT_TRUE(product) << record->Id;
    double alone = 0;
    for (auto* part : model::Unpack(product->Rewards)) alone += CostAlone(*part);
    // A product for 600 whose parts cost 1000 alone saves 40, so up to 40 may be promised. If no
    // part has a price, the division by 0 gives infinity and the check fails.
    EXPECT_LE(offer->GetDiscount(), 100 - 100 * product->Cost / alone) << record->Id;
    ++checked;
  }
  // Without a least number, content in which the loop finds no discounts would pass unchecked.
  EXPECT_GT(checked, 5);
}

TEST(Content, TakesNoTicketForAnAdThatBringsLess) {
  TestGame game({.View = std::nullopt});
  game.WaitFor("LaunchScreen/Start");
  model::ResourceRewardDef tickets;
  tickets.ResourceType = model::ResourceType::AdTicket;
  tickets.Amount = 1;
  constexpr double NearlyAsMuch = .95;  // packs of tickets and of gold aren't of one size
  int checked = 0;
  for (auto& placement : Get<ads::AdsDef>().Placements) {
    if (placement.Type != ads::AdType::RewardedVideo) EXPECT_FALSE(placement.IsWorthTicket) << placement.Id;
    double worth = 0;
    for (auto* part : model::Unpack(placement.Rewards)) worth += CostAlone(*part);
    if (worth == 0) continue;  // a picture, or something of an event
    // The mark has to agree both ways: with a ticket at 100 cents, rewards worth 96 must have it
    // and those worth 90 must not.
    EXPECT_EQ(placement.IsWorthTicket, worth >= NearlyAsMuch * CostAlone(tickets)) << placement.Id;
    ++checked;
  }
  EXPECT_GT(checked, 3);
}

}  // namespace
}  // namespace shop
