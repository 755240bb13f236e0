/*
 * Simulates a store on the device: purchases are records in key-value storage, and events tell the
 * game about them. Purchase asks the player, writes a pending record and then tells of it; Confirm
 * clears the pending mark once the game has saved what it gave. Initialize has to come first:
 * until then Purchase and RestorePurchases answer false. The records are read anew from storage
 * for each operation, so nothing of them is shared in memory.
 */
#include "game/model/economy/in_app_service.h"

#include <cmath>

#include "engine/core/format.h"
#include "engine/core/json.h"
#include "engine/core/time.h"
#include "game/foundation/key_value_storage.h"

namespace model {

// What the store remembers, as a server would.
struct StorePurchase {
  std::string Sku, TransactionId;
  bool IsPending = true;
  // Zero for what is no subscription, which also makes IsRunning false for it.
  std::int64_t ExpireDate = 0;  // of a subscription
  bool IsRunning() const { return ExpireDate > Time::Utc(); }
};
struct StoreBook {
  std::vector<StorePurchase> Purchases;
};
REFLECT(StorePurchase, void, Sku, TransactionId, IsPending, ExpireDate)
REFLECT(StoreBook, void, Purchases)

namespace {

KeyValueStorage Storage() { return KeyValueStorage("InAppService"); }
StoreBook ReadBook() {
  StoreBook book;
  // Without a stored text the book is empty; a text that can't be parsed is logged and not thrown
  // on, so the game still starts.
  if (auto text = Storage().GetString("Purchases")) try {
      Fill(book, ParseJson(*text));
    } catch (...) {
      LogCurrentException("[InAppService]");
    }
  return book;
}
bool WriteBook(const StoreBook& book) { return Storage().SetString("Purchases", Write(book)); }

}  // namespace

std::string PriceText(double price, std::string_view isoCurrencyCode) {
  return Format("{0:N2} {1}", price, isoCurrencyCode == "EUR" ? "€" : isoCurrencyCode);
}

std::string PriceBefore(const ProductMetadata& product, int discount) {
  // At 100 percent the division below would be by zero, and above that the price would turn
  // negative.
  if (discount >= 100) return "";
  double price = product.LocalizedPrice, exact = price * 100 / (100 - discount);
  // The nearest price that ends in .99 is taken if it is above the present price and less than
  // .025 from the exact one. For 4.99 at 30 percent, exact is 7.129 and usual 6.99, too far away,
  // so it stays 7.13.
  double usual = std::nearbyint(exact) - .01;
  return PriceText(usual > price && std::abs(usual - exact) < .025 ? usual : exact, product.IsoCurrencyCode);
}

void InAppService::Initialize() {
  isInitialized = true;
  // A subscription is told of while it runs, confirmed or not; other purchases only while they are
  // pending.
  for (auto& purchase : ReadBook().Purchases)
    if (purchase.ExpireDate ? purchase.IsRunning() : purchase.IsPending) Tell(purchase, "", false);
}

void InAppService::Tell(const StorePurchase& purchase, const std::string& placement, bool byUser) {
  auto* product = def.GetProductBySku(purchase.Sku);
  ProductPurchasedArgs args{
      .Product = {purchase.Sku, purchase.TransactionId, product ? product->Cost / 100. : 0, "EUR"},
      .NeedToTrack = byUser,
      .PurchasePlacement = placement,
      .InitiatedByUser = byUser,
      .IsBroughtBack = !purchase.IsPending};
  if (purchase.ExpireDate) SubscriptionPurchased({args, purchase.ExpireDate});
  else ProductPurchased(args);
}

Task<bool> InAppService::Purchase(std::string sku, std::string placement) {
  auto metadata = GetProductMetadata(sku);
  if (!IsReady() || !metadata) co_return false;
  auto book = ReadBook();
  auto type = def.GetProductBySku(sku)->Type;
  // A consumable has no expiry date and so is not found here: it can be bought again and again.
  auto owned = std::ranges::find_if(book.Purchases, [&](auto& purchase) {
    return purchase.Sku == sku && (type == ProductType::NonConsumable || purchase.IsRunning());
  });
  if (owned != book.Purchases.end()) {
    Tell(*owned, placement, false);  // it is paid: nobody pays twice
    co_return true;
  }
  if (!co_await Ask(*metadata)) co_return false;
  // The wait for the player may have been long, and a Confirm in between has changed the stored
  // book; writing the old copy would undo that.
  book = ReadBook();
  // The count keeps ids apart within one second, as records are added and not removed.
  auto id = "LOCAL." + std::to_string(Time::Utc()) + "." + std::to_string(book.Purchases.size() + 1);
  auto* product = def.GetProductBySku(sku);  // definitions may have changed meanwhile
  bool isForAWhile = product && product->Type == ProductType::Subscription;
  StorePurchase purchase{sku, id, true, isForAWhile ? Time::Utc() + product->Duration : 0};
  book.Purchases.push_back(purchase);
  // Written before anybody is told: if the game ends in between, the record is still pending and
  // Initialize tells of it.
  if (!WriteBook(book)) co_return false;
  Tell(purchase, placement, true);
  co_return true;
}

Task<bool> InAppService::RestorePurchases() {
  if (!isInitialized) co_return false;
  for (auto& purchase : ReadBook().Purchases) {
    auto* product = def.GetProductBySku(purchase.Sku);
    if (purchase.IsRunning() || (product && product->Type == ProductType::NonConsumable)) Tell(purchase, "", false);
  }
  co_return true;
}

void InAppService::Confirm(const std::string& transactionId) {
  auto book = ReadBook();
  auto found = std::ranges::find(book.Purchases, transactionId, &StorePurchase::TransactionId);
  // Confirming twice, or with an unknown id, changes nothing.
  if (found == book.Purchases.end() || !found->IsPending) return;
  found->IsPending = false;
  WriteBook(book);
}

std::optional<ProductMetadata> InAppService::GetProductMetadata(const std::string& sku) const {
  auto* product = def.GetProductBySku(sku);
  if (!product) return std::nullopt;
  double price = product->Cost / 100.;
  return ProductMetadata{sku, PriceText(price, "EUR"), price, "EUR"};
}

int InAppService::GetAllAccuredProductsAmount() const { return static_cast<int>(ReadBook().Purchases.size()); }
int InAppService::GetAccuredProductsAmountWithId(const std::string& sku) const {
  auto book = ReadBook();
  return static_cast<int>(std::ranges::count(book.Purchases, sku, &StorePurchase::Sku));
}

}  // namespace model
