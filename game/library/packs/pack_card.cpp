/*
 * Gives a pack's card its price and sells it. Sell comes first, as it sets the product and whether
 * there is a price; Buy then leaves the choice to OnBuy if that is set, or runs the purchase,
 * which marks the card as owned and calls OnBought on success.
 */
#include "game/library/packs/pack_card.h"

#include "game/foundation/container.h"
#include "game/model/economy/purchases.h"
#include "game/rewards/confirmations.h"

namespace library {

REFLECT(PackCard, Context, Picture, Name, Count, Price, OldPrice, EndTime, Gold, IsOwned, IsNew, IsForSale, Open, Buy)

PackCard::PackCard(std::string picture, std::string name, int count)
    : Picture(std::move(picture)), Name(std::move(name)), Count(std::to_string(count)) {}

static std::string PriceOf(const std::string& productId) {
  auto& store = Get<model::InAppsController>();
  auto product = store.GetProductMetadata(productId);
  // A missing price is worth a warning only once the store is ready.
  if (!product && store.IsReady()) Console::Warning("The store has no price for " + productId);
  return product ? product->Price : "";
}

void PackCard::Sell(std::string id, const std::string& usualProductId) {
  productId = std::move(id);
  auto* product = Get<model::InAppsController>().FindProductById(productId);
  Cents = product ? product->Cost : 0;
  Price = product ? PriceOf(productId) : "";
  // No old price when the product is the usual one.
  OldPrice = usualProductId.empty() || usualProductId == productId ? "" : PriceOf(usualProductId);
  IsForSale = !Price->empty();
}

void PackCard::Open() {
  // Runs a copy, so OnOpen may be replaced meanwhile.
  if (auto open = OnOpen) open();
}

void PackCard::Buy() {
  if (auto choose = OnBuy) return choose();
  if (IsForSale && !Get<model::InAppsController>().IsProcessing) Detach(ToEnd(Purchase()));
}

Task<> PackCard::Purchase() {
  if (!co_await rewards::BuyProduct(productId, rewards::PurchaseWindowType::Default)) co_return;
  IsOwned = true;
  IsForSale = false;
  if (auto bought = OnBought) bought();
}

}  // namespace library
