#include "game/foundation/cheats.h"

#include "game/model/economy/purchases.h"
#include "game/rewards/confirmations.h"
#include "game/shop/store_window.h"

namespace shop {
namespace {

CHEATS(3300, "INAPPS", CheatsFor(Get<model::InAppsDef>().Products, [](auto& product) {
         auto sold = Get<model::InAppsController>().GetProductMetadata(product.Id);
         return Cheat{product.Id + " " + (sold ? sold->Price : ""),
                      [id = product.Id] { Detach(rewards::BuyProduct(id, rewards::PurchaseWindowType::Resource)); },
                      true};
       }))
CHEATS(6200, "GlobalStore",
       {"Show GlobalStore Window", [] { ui::Make<GlobalStoreWindow>("FromCheats")->SetActive(true); }, true})

}  // namespace
}  // namespace shop
