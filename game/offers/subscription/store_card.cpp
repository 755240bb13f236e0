/*
 * Supplies subscription cards for the shop and takes them away from those who already subscribe.
 * The definition picks the variant; the card reads its price per period from that variant once,
 * when it is made, and its detail button leads to the matching window.
 */
#include "game/model/economy/purchases.h"
#include "game/offers/subscription/subscription_windows.h"
#include "game/shop/store_window.h"

// Their cards in the shop, for those who have none.
namespace offers {

struct SubscriptionStoreElementDef : shop::StoreElementDef {
  std::string VariantId;  // none: the one that is offered everywhere

  shop::StoreElements GetElements() const override {
    // An empty set leaves the shop without this card; otherwise the base definition decides.
    return model::HasSubscription() ? shop::StoreElements() : StoreElementDef::GetElements();
  }
  const SubscriptionVariantDef& Variant() const {
    auto& def = Get<SubscriptionDef>();
    // A named variant wins; without a name it is the VIP one if that is enabled, else the default
    // one.
    auto* variant = !VariantId.empty()           ? def.GetVariant(VariantId)
                    : def.VipSubscriptionEnabled ? def.GetVipVariant()
                                                 : def.GetDefaultVariant();
    // Each of the three lookups may give null; throwing here keeps the reference returned below
    // valid.
    if (!variant) throw std::out_of_range("There is no subscription " + VariantId);
    return *variant;
  }
};
REFLECT(SubscriptionStoreElementDef, shop::StoreElementDef, VariantId)

struct SubscriptionStoreElement : shop::GlobalStorePageElement {
  std::string CostPerPeriod;

  explicit SubscriptionStoreElement(const shop::StoreElementData& data) : GlobalStorePageElement(data) {
    auto& def = dynamic_cast<const SubscriptionStoreElementDef&>(*data.Def);
    CostPerPeriod = GetCostPerPeriod(def.Variant().Offered());
    // Goes by the name in the definition, so a card that reaches the same variant without naming
    // it opens the general window.
    isNoAds = def.VariantId == SubscriptionController::NoAds;
  }
  void OnDetailButtonClick() {
    if (isNoAds) ShowNoAdsOffer();
    else model::FindSubscription()->ShowSubscriptionWindow("GlobalStore");
  }

private:
  bool isNoAds = false;
};
REFLECT(SubscriptionStoreElement, shop::GlobalStorePageElement, CostPerPeriod, OnDetailButtonClick)
STORE_ELEMENT(SubscriptionStoreElement)

}  // namespace offers
