#pragma once
#include "game/binding/property.h"
#include "game/foundation/time_provider.h"
#include "game/model/economy/in_app_service.h"

namespace model {

enum class PurchasePeriod { BeforeUpdate, AfterUpdate };

struct PurchaseInfo {
  std::string ProductId;  // the store's name for it
  std::int64_t Time = 0;  // seconds of UTC
  std::string TransactionId;
  PurchasePeriod Period{};
};
struct InAppsSave {
  std::vector<PurchaseInfo> Purchases;
};
struct InAppsData {
  std::vector<PurchaseInfo> Purchases;  // the oldest first
  std::optional<int> OverriddenCheck;   // set by developers in place of what was spent
  Rewards Brought;                      // by the last one; each part was noted before it was given

  InAppsSave Save() const { return {Purchases}; }
  void Restore(const InAppsSave& save) { Purchases = save.Purchases; }
};

// Through this everything is bought with money:
//
//   if (co_await Get<InAppsController>().Purchase("gold_1")) …
//
// It gives nothing itself: what the store reports is given by GameRewardApplier, also purchases of an earlier run.
class InAppsController {
public:
  static constexpr int Month = 30 * 86400;

  Property<bool> IsProcessing;  // the player is away at the store; nothing else can be bought
  Event<> PurchasesRestored;
  Event<const ProductDef&> ProductPurchased;

  InAppsController(InAppService& service, InAppsDef& def, InAppsData& data, TimeProvider& time)
      : service(service), def(def), data(data), time(time) {}

  // Whether the player lacks anything that it brings. Nobody pays for nothing: else it isn't sold, whoever asks.
  bool IsWorthBuying(std::string_view productId) const;
  bool HadNothingNew() const { return hadNothingNew; }  // and so the last purchase came to nothing
  // Throws for a product that nobody knows. Reports say where it was bought: in the open windows, if not told.
  Task<bool> Purchase(std::string productId, std::string placement = {});
  Task<bool> RestorePurchases();
  bool IsReady() const { return service.IsReady(); }

  const ProductDef* FindProductById(std::string_view id) const { return def.GetProductById(id); }
  const ProductDef* FindProductBySku(std::string_view sku) const { return def.GetProductBySku(sku); }
  std::optional<ProductMetadata> GetProductMetadata(std::string_view productId) const;

  void RegisterPurchase(const std::string& sku, const std::string& transactionId);
  bool IsAlreadyPurchased(std::string_view sku) const;
  const std::vector<PurchaseInfo>& GetPurchases() const { return data.Purchases; }
  const ProductDef* FindLastPurchased() const {  // null if none, or if it is sold no more
    return data.Purchases.empty() ? nullptr : FindProductBySku(data.Purchases.back().ProductId);
  }
  const Rewards& GetLastBrought() const { return data.Brought; }
  int GetNumPurchases() const { return static_cast<int>(data.Purchases.size()); }
  int CalculateCheck(int duration) const;   // spent in the last so many seconds, in cents
  int CalculateMedian(int duration) const;  // the usual price of these purchases
  void OverrideCheck(std::optional<int> check) { data.OverriddenCheck = check; }

private:
  std::vector<int> Costs(int duration) const;
  InAppService& service;
  InAppsDef& def;
  InAppsData& data;
  TimeProvider& time;
  bool hadNothingNew = false;

public:
  Scope scope;
};

// Before anything is offered for money. False: the player has been told that the store can't be reached.
bool ReachStore();

// Gives what the store reports: rewards, the entry in the history, one save, and only then everybody hears of it.
class GameRewardApplier {
public:
  // Asks for a save of the player's state and is over when it is on the device.
  using SaveState = std::function<Task<>(std::string reason)>;

  Event<bool> InAppProductApplied;  // whether the player has just bought it
  bool IsBringingBack = false;      // what it gives now was the player's before, in a progress that is lost

  GameRewardApplier(InAppService& service, InAppsDef& def, InAppsController& inApps, RewardsController& rewards,
                    SaveState save);

  // What it brings. Whoever calls notes it in the history.
  void Give(const ProductDef& product, bool isBroughtBack);
  // In place of what is being given and comes too late, as tickets when their event is over: thanks say so. False:
  // nothing is being bought.
  bool GiveInstead(const Reward& other);
  static constexpr auto Instead = "Instead";  // the tag of such a reward

  // For all that is paid, also by features that give it themselves. The history knows it already.
  void TrackRevenue(const ProductPurchasedArgs& args) const;
  void TrackNumber(const ProductPurchasedArgs& args) const;  // of the first three

private:
  void OnProductPurchased(const ProductPurchasedArgs& args);
  Task<> SaveAndConfirm(std::string reason, std::string transactionId);

  InAppService& service;
  InAppsDef& def;
  InAppsController& inApps;
  RewardsController& rewards;
  SaveState save;
  Rewards* brought = nullptr;  // in place of the reward that is being given
  Subscription purchased;

public:
  Scope scope;
};

}  // namespace model
