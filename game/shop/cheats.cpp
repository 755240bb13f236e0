/*
 * Adds a cheat for each in-app product, which starts its purchase, and one that opens the shop.
 */
#include "game/foundation/cheats.h"

#include "game/model/economy/purchases.h"
#include "game/rewards/confirmations.h"
#include "game/shop/store_window.h"

namespace shop {
namespace {

CHEATS_AT(After("AD"), "INAPPS", CheatsFor(Get<model::InAppsDef>().Products, [](auto& product) {
            // Metadata can be missing, and then the label is the id with an empty price.
            auto sold = Get<model::InAppsController>().GetProductMetadata(product.Id);
            return Cheat{product.Id + " " + (sold ? sold->Price : ""),
                         [id = product.Id] { Detach(rewards::BuyProduct(id, rewards::PurchaseWindowType::Resource)); },
                         true};
          }))
CHEATS_AT(After("LOCAL NOTIFICATIONS"), "GlobalStore",
          {"Show GlobalStore Window", [] { ui::Make<GlobalStoreWindow>("FromCheats")->SetActive(true); }, true})

}  // namespace
}  // namespace shop
