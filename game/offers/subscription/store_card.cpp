#include "game/model/purchases.h"
#include "game/offers/subscription/subscription_windows.h"
#include "game/shop/store_window.h"

// Its card in the shop, for those who have none.
namespace offers {

struct SubscriptionStoreElementDef : shop::StoreElementDef {
  shop::StoreElements GetElements() const override {
    return model::HasSubscription() ? shop::StoreElements() : StoreElementDef::GetElements();
  }
};
REFLECT(SubscriptionStoreElementDef, shop::StoreElementDef)

struct SubscriptionStoreElement : shop::GlobalStorePageElement {
  using GlobalStorePageElement::GlobalStorePageElement;
  void UpdateElement() override {
    if (model::HasSubscription()) Dispose();
  }
  void OnDetailButtonClick() {
    if (Get<model::InAppsController>().IsReady()) model::FindSubscription()->ShowSubscriptionWindow("GlobalStore");
  }
};
REFLECT(SubscriptionStoreElement, shop::GlobalStorePageElement, OnDetailButtonClick)
STORE_ELEMENT(SubscriptionStoreElement)

}  // namespace offers
