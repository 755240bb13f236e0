/*
 * Hands what was paid for a progress that loses the choice over to the one that goes on. Add
 * collects the purchases in a saved section; Give empties it, applies the products and writes the
 * purchases into the history of InAppsData. That history is what Add checks, so a transaction
 * given once is not collected again.
 */
#include "game/state/account/given_up_purchases.h"

#include "game/analytics/resources.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/rewards.h"
#include "game/model/sections.h"
#include "game/state/game_state_controller.h"

namespace state {

using model::PurchaseInfo;
REFLECT(GivenUpPurchases, void, Purchases)
SAVED_SECTION(GivenUpPurchases, "GivenUpPurchases")
AT(Init, After("Model"), "GivenUpPurchases", [] {
  if (Get<CloudStateSaver>().GetStatus() == StateSaverStatus::Regular) Get<GivenUpPurchases>().Give();  // it is chosen
})

static bool Knows(const std::vector<PurchaseInfo>& history, const PurchaseInfo& purchase) {
  return std::ranges::find(history, purchase.TransactionId, &PurchaseInfo::TransactionId) != history.end();
}

void GivenUpPurchases::Add(const std::vector<PurchaseInfo>& history) {
  auto& known = Get<model::InAppsData>().Purchases;
  // A purchase without a transaction id can't be recognised later, so it is left out. The look
  // into the own list makes a repeated Add harmless.
  for (auto& purchase : history)
    if (!purchase.TransactionId.empty() && !Knows(known, purchase) && !Knows(Purchases, purchase))
      Purchases.push_back(purchase);
}

// All in one save: killed before it, the game begins again.
void GivenUpPurchases::Give() {
  if (Purchases.empty()) return;
  auto& inApps = Get<model::InAppsController>();
  // The list is emptied before the loop, so the save at the end holds nothing pending, and skipped
  // purchases are dropped for good.
  for (auto& purchase : std::exchange(Purchases, {})) {
    auto* product = inApps.FindProductBySku(purchase.ProductId);
    if (!product || product->Type == model::ProductType::Subscription) continue;  // the store tells of those
    if (product->Type == model::ProductType::NonConsumable && inApps.IsAlreadyPurchased(purchase.ProductId)) continue;
    Console::Important("[GivenUpPurchases] " + product->Id + " is the player's here, too");
    auto& applier = Get<model::GameRewardApplier>();
    applier.Give(*product, true);
    Get<model::InAppsData>().Purchases.push_back(purchase);
    applier.InAppProductApplied(false);
  }
  Get<GameStateController>().Save("GivenUpPurchases", true);
}

}  // namespace state
