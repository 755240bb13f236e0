/*
 * Sells products for money and gives the player what was bought, in two halves joined by the
 * store's events. InAppsController checks whether a product is worth buying, sends the player to
 * the store and answers questions about the history. GameRewardApplier hears from the store,
 * applies rewards, adds to the history, reports, saves and then confirms. The transaction ids in
 * the history keep a purchase that is told of again from being given twice. Restrictions at the
 * end let definitions ask for the history and the state of the store.
 */
#include "game/model/economy/purchases.h"

#include "game/analytics/resources.h"
#include "game/foundation/service.h"
#include "game/model/economy/subscription.h"
#include "game/model/reward_kinds.h"
#include "game/model/sections.h"
#include "game/platform/advertising_id.h"
#include "game/ui/windows/blocking_windows.h"
#include "game/ui/windows/history_window_manager.h"

namespace model {

SERVICE(InAppsController)

REFLECT_ENUM(PurchasePeriod, BeforeUpdate, AfterUpdate)
REFLECT(PurchaseInfo, void, ProductId, Time, TransactionId, Period)
REFLECT(InAppsSave, void, Purchases)
SAVED_SECTION(InAppsData, "InApps")

namespace {

struct InAppClickEvent {
  std::string ProductID, purchase_placement;
};
REFLECT(InAppClickEvent, void, ProductID, purchase_placement)
struct InAppPurchaseEvent {
  std::string TransactionId, ProductID, purchase_placement;
};
REFLECT(InAppPurchaseEvent, void, TransactionId, ProductID, purchase_placement)
struct OneTimeFeesEvent {
  std::string purchase_placement;
};
REFLECT(OneTimeFeesEvent, void, purchase_placement)

// Away at the store, whichever way the player comes back.
struct Away {
  explicit Away(Property<bool>& isProcessing) : isProcessing(isProcessing) { isProcessing = true; }
  // Runs also when the store's task ends with an exception; otherwise IsProcessing would stay set
  // and block later purchases.
  ~Away() { isProcessing = false; }
  Property<bool>& isProcessing;
};

}  // namespace

Task<bool> InAppsController::Purchase(std::string productId, std::string placement) {
  if (auto* windows = Find<ui::HistoryWindowManager>(); windows && placement.empty())
    placement = windows->GetStackInfo();
  // Sent before the checks below, so clicks that lead to no purchase are counted too.
  analytics::Send(InAppClickEvent{productId, placement},
                  {.WithCommonParams = false, .Attribution = {.Token = "buyclk"}});
  auto* product = FindProductById(productId);
  if (!product) throw std::out_of_range("There is no product " + productId);
  if (IsProcessing) co_return false;
  // Kept for HadNothingNew, so that a caller can tell this false from a player who declined. It is
  // set after the IsProcessing check: a refused second call leaves the answer of the first alone.
  hadNothingNew = !IsWorthBuying(productId);
  if (hadNothingNew) co_return false;
  bool isBought = false;
  {
    // The inner block ends before ProductPurchased is raised, so its listeners find IsProcessing
    // false and may start another purchase.
    Away away(IsProcessing);
    isBought = co_await service.Purchase(product->GetDefaultPlatformSku(), placement);
  }
  // Looked up again: definitions may have changed meanwhile.
  if (product = FindProductById(productId); isBought && product) ProductPurchased(*product);
  co_return isBought;
}

bool InAppsController::IsWorthBuying(std::string_view productId) const {
  auto* product = FindProductById(productId);
  if (!product) return true;  // whoever asks for it hears of that
  if (product->Type == ProductType::NonConsumable && IsAlreadyPurchased(product->GetDefaultPlatformSku())) return false;
  if (product->Type == ProductType::Subscription && HasSubscription()) return false;  // a second one would replace it
  // IsNeeded may give no answer; the product then counts as worth buying.
  return Get<RewardsController>().IsNeeded(product->Rewards).value_or(true);
}

Task<bool> InAppsController::RestorePurchases() {
  if (IsProcessing) co_return false;
  bool isRestored = false;
  {
    // Shares the flag with Purchase, so buying and restoring exclude each other.
    Away away(IsProcessing);
    isRestored = co_await service.RestorePurchases();
  }
  if (isRestored) PurchasesRestored();
  co_return isRestored;
}

std::optional<ProductMetadata> InAppsController::GetProductMetadata(std::string_view productId) const {
  auto* product = FindProductById(productId);
  return product ? service.GetProductMetadata(product->GetDefaultPlatformSku()) : std::nullopt;
}

void InAppsController::RegisterPurchase(const std::string& sku, const std::string& transactionId) {
  data.Purchases.emplace_back(sku, time.GetUtcTime(), transactionId, PurchasePeriod::AfterUpdate);
}
// Compares with the store's name kept in the history, not with the id of the definition.
bool InAppsController::IsAlreadyPurchased(std::string_view sku) const {
  return std::ranges::find(data.Purchases, sku, &PurchaseInfo::ProductId) != data.Purchases.end();
}

std::vector<int> InAppsController::Costs(int duration) const {
  std::vector<int> costs;
  for (auto& purchase : data.Purchases) {
    auto* product = FindProductById(purchase.ProductId);
    // Costs come from today's definitions, in cents, not from what was paid then. Purchases of
    // products that are no longer defined are left out.
    if (product && purchase.Time >= time.GetUtcTime() - duration) costs.push_back(product->Cost);
  }
  return costs;
}
int InAppsController::CalculateCheck(int duration) const {
  // The override replaces the sum for whatever duration is asked; CalculateMedian doesn't look at
  // it.
  if (data.OverriddenCheck) return *data.OverriddenCheck;
  int sum = 0;
  for (int cost : Costs(duration)) sum += cost;
  return sum;
}
int InAppsController::CalculateMedian(int duration) const {
  auto costs = Costs(duration);
  if (costs.empty()) return 0;
  std::ranges::sort(costs);
  auto middle = costs.size() / 2;
  // With an even count the two middle costs are averaged in whole cents: 199, 499, 999 and 1999
  // give (999 + 499) / 2 = 749.
  return costs.size() % 2 ? costs[middle] : (costs[middle] + costs[middle - 1]) / 2;
}

bool ReachStore() {
  bool isReady = Get<InAppsController>().IsReady();
  if (!isReady) ui::Make<ui::NoInternetWindow>("SIW")->ForceActivation();
  return isReady;
}

GameRewardApplier::GameRewardApplier(InAppService& service, InAppsDef& def, InAppsController& inApps,
                                     RewardsController& rewards, SaveState save)
    : service(service), def(def), inApps(inApps), rewards(rewards), save(std::move(save)) {
  purchased =
      service.ProductPurchased.Subscribe([this](const ProductPurchasedArgs& args) { OnProductPurchased(args); });
}

void GameRewardApplier::OnProductPurchased(const ProductPurchasedArgs& args) {
  auto &sku = args.Product.ProductId, &transactionId = args.Product.TransactionId;
  auto* product = inApps.FindProductBySku(sku);
  // Thrown before anything is given or confirmed, so a pending purchase remains pending in the
  // store.
  if (!product) throw std::runtime_error("Product not found: " + sku);

  // The game ended after it had saved this purchase and before the store knew.
  auto& known = inApps.GetPurchases();
  // Rewards and history entry are already there, so only the save and the confirmation are made up
  // for.
  if (std::ranges::find(known, transactionId, &PurchaseInfo::TransactionId) != known.end())
    return Detach(SaveAndConfirm("ProductApplied: " + sku, transactionId));
  // The same product under another transaction. It is confirmed without rewards, so that the store
  // doesn't tell of it as pending at the next start.
  if (product->Type == ProductType::NonConsumable && inApps.IsAlreadyPurchased(sku)) {
    service.Confirm(transactionId);
    return Console::Error("[GameRewardApplier] Can't apply non consumable product twice: productId=" + sku);
  }

  // The order matters: the entry is added before the reports, because TrackNumber counts the
  // history, and before the save, which has to hold rewards and entry together.
  Give(*product, args.IsBroughtBack);
  inApps.RegisterPurchase(sku, transactionId);

  // Set for a purchase the player has just made; those from an earlier run or a restore don't
  // report revenue again.
  if (args.NeedToTrack) {
    Console::Important("[GameRewardApplier] Track one time fees");
    TrackRevenue(args);
    analytics::Send(OneTimeFeesEvent{args.PurchasePlacement},
                    {.WithCommonParams = false, .Attribution = {.Token = "onefee"}});
  }
  TrackNumber(args);

  Detach(SaveAndConfirm("ProductApplied: " + sku, transactionId));
  Console::Important("[GameRewardApplier] Product applied: productId=" + sku);
  InAppProductApplied(args.InitiatedByUser);
}

// Applies the rewards one by one, so that whatever GiveInstead adds meanwhile belongs to the
// reward at hand. Brought then lists, for each reward, either its replacements or its noted form:
// if the second of three is replaced, the list holds first, replacement, third.
void GameRewardApplier::Give(const ProductDef& product, bool isBroughtBack) {
  IsBringingBack = isBroughtBack;
  Rewards all;
  for (auto& reward : product.Rewards) {
    // Noted before ApplyAll, since applying changes the state that the note is made from.
    auto noted = Noted({reward});
    Rewards instead;
    brought = &instead;
    rewards.ApplyAll({reward}, ResourceChangedReason::InApp, product.Id);
    std::ranges::copy(instead.empty() ? noted : instead, std::back_inserter(all));
  }
  // It pointed to a local of the loop. Null also makes GiveInstead answer false again.
  brought = nullptr;
  Get<InAppsData>().Brought = std::move(all);
  IsBringingBack = false;
}

bool GameRewardApplier::GiveInstead(const Reward& other) {
  if (!brought) return false;
  // The list gets a tagged copy; the reward that is applied stays untagged.
  brought->push_back(Clone(*other));
  brought->back()->Tags.push_back(Instead);
  rewards.Apply(*other, ResourceChangedReason::InApp);
  return true;
}

static InAppPurchaseEvent EventOf(const ProductPurchasedArgs& args) {
  return {args.Product.TransactionId, args.Product.ProductId, args.PurchasePlacement};
}

void GameRewardApplier::TrackRevenue(const ProductPurchasedArgs& args) const {
  if (!def.TrackRevenue) return;
  auto& [sku, transactionId, price, currency] = args.Product;
  auto device = Get<platform::AdvertisingIdProvider>().GetId().OkOrEmpty();
  // These count the store's own records, which include this purchase because it was written there
  // before it was told of. They may differ from the game's history.
  analytics::EventParams counts{
      {"AdvertisingID", device},
      {"purchase_counter_total", std::int64_t{service.GetAllAccuredProductsAmount()}},
      {"purchase_counter_product", std::int64_t{service.GetAccuredProductsAmountWithId(sku)}}};
  analytics::Attribution revenue{.Token = def.InAppPurchaseEventToken,
                                 .PartnerParams = {{"ProductID", sku}, {"AdvertisingID", device}},
                                 .Revenue = price,
                                 .CurrencyCode = currency,
                                 .TransactionId = transactionId};
  analytics::Send(EventOf(args), {.More = counts, .Attribution = revenue});
}

void GameRewardApplier::TrackNumber(const ProductPurchasedArgs& args) const {
  static constexpr struct {
    const char *id, *token;
  } firsts[] = {{"FirstInAppPurchase", "buy1st"}, {"SecondInAppPurchase", "buy2nd"}, {"ThirdInAppPurchase", "buy3rd"}};
  int count = inApps.GetNumPurchases();
  // The purchase has to be registered already: the first gives count 1 and so entry 0, while a
  // count of 0 would index before the array.
  if (count < 1 || count > 3) return;
  auto& [id, token] = firsts[count - 1];
  analytics::Send(EventOf(args), {.Id = id, .Attribution = {.Token = token}});
}

// The strings are taken by value because the task may still wait for the save when the caller's
// event arguments are gone. Confirming only after the save means that a crash in between leaves
// the purchase pending, and it is told of again instead of lost.
Task<> GameRewardApplier::SaveAndConfirm(std::string reason, std::string transactionId) {
  co_await save(std::move(reason));
  service.Confirm(transactionId);
}

COMMON_PARAM("IsPayer", [] {
  auto* data = Find<InAppsData>();
  // False as well while there is no purchase data yet.
  return analytics::EventValue(data && !data->Purchases.empty());
})

// ---- conditions ----

struct HasPurchasesRestrictionDef : RestrictionDef {
  int Amount = 0;
  bool IsPasses() const override { return Get<InAppsController>().GetNumPurchases() >= Amount; }
};
REFLECT(HasPurchasesRestrictionDef, RestrictionDef, Amount)

struct IsProcessingPurchasesRestrictionDef : RestrictionDef {
  bool IsPasses() const override { return Get<InAppsController>().IsProcessing; }
};
REFLECT(IsProcessingPurchasesRestrictionDef, RestrictionDef)

struct IsStoreReadyRestrictionDef : RestrictionDef {
  bool IsPasses() const override { return Get<InAppsController>().IsReady(); }
};
REFLECT(IsStoreReadyRestrictionDef, RestrictionDef)

struct MonthCheckRestrictionDef : RestrictionDef {
  int Min = 0, Max = 0;
  bool IsPasses() const override {
    // Both bounds are inclusive and in cents, over the last 30 days. With the defaults of 0 it
    // passes only for a player whose check is 0. A developer's override counts here too.
    int check = Get<InAppsController>().CalculateCheck(InAppsController::Month);
    return Min <= check && check <= Max;
  }
};
REFLECT(MonthCheckRestrictionDef, RestrictionDef, Min, Max)

struct ProductIsAlreadyPurchasedRestrictionDef : RestrictionDef {
  // The store's name, as the history keeps it.
  std::string ProductId;
  bool IsPasses() const override { return Get<InAppsController>().IsAlreadyPurchased(ProductId); }
};
REFLECT(ProductIsAlreadyPurchasedRestrictionDef, RestrictionDef, ProductId)

}  // namespace model
