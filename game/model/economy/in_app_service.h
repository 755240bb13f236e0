#pragma once
#include <functional>
#include <map>

#include "engine/async/task.h"
#include "game/model/economy/products.h"

namespace model {

struct InAppProduct {
  std::string ProductId;  // the store's name for it
  std::string TransactionId;
  double Price = 0;
  std::string CurrencyCode;
};
struct ProductPurchasedArgs {
  InAppProduct Product;
  bool NeedToTrack = false;
  std::string PurchasePlacement;
  bool InitiatedByUser = false;  // in this run
  bool IsBroughtBack = false;    // it was given before, to a progress that is lost
};
struct SubscriptionPurchasedArgs : ProductPurchasedArgs {
  std::int64_t ExpireDate = 0;  // of the period that is paid, in seconds of UTC
  bool IsTrial = false;
};
struct ProductMetadata {
  std::string Sku, Price;  // as the player reads it: "1.99 €"
  double LocalizedPrice = 0;
  std::string IsoCurrencyCode;
};
// "3.99 €", as all prices are written.
std::string PriceText(double price, std::string_view isoCurrencyCode);
// Without a discount in percent, as shops write it: 1.99 at half the price is 3.99, not 3.98.
std::string PriceBefore(const ProductMetadata& product, int discount);

// The store of this device. On the desktop it is simulated: it asks the player, takes no money, and keeps what was
// bought until the game says that it has given it. A purchase that a crash came between is told again. Since nobody
// pays, a subscription ends with its period: it can be bought anew.
class InAppService {
public:
  Event<ProductPurchasedArgs> ProductPurchased;
  Event<SubscriptionPurchasedArgs> SubscriptionPurchased;  // again at each start, while it lasts
  // Shows what it costs and answers whether the player buys it. Without it the store is closed.
  std::function<Task<bool>(ProductMetadata)> Ask;

  explicit InAppService(InAppsDef& def) : def(def) {}
  void Initialize();  // tells of what is left from earlier runs
  bool IsReady() const { return isInitialized && Ask; }
  Task<bool> Purchase(std::string sku, std::string placement);
  Task<bool> RestorePurchases();                   // tells again of what is given once
  void Confirm(const std::string& transactionId);  // the game has given it, and saved that
  std::optional<ProductMetadata> GetProductMetadata(const std::string& sku) const;
  int GetAllAccuredProductsAmount() const;
  int GetAccuredProductsAmountWithId(const std::string& sku) const;

private:
  void Tell(const struct StorePurchase& purchase, const std::string& placement, bool byUser);
  InAppsDef& def;
  bool isInitialized = false;

public:
  Scope scope;
};

}  // namespace model
