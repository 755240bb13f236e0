/*
 * Puts the running part-by-part offer on a shop card. The definition yields elements only while
 * such an offer is found; the element then holds that offer, builds its row of steps through
 * PackSteps, and sends taps on the steps to one handler that opens the offer window.
 */
#include "game/library/packs/multi_level_pack_offer.h"
#include "game/live_events/events_controller.h"
#include "game/shop/store_window.h"

// The card of that offer in the shop. A tap opens its window.
namespace library {

static std::shared_ptr<MultiLevelPackOfferData> FindOffer() {
  return Get<live_events::EventsController>().GetEvent<MultiLevelPackOfferData>();
}

struct MultiLevelPackStoreElementDef : shop::StoreElementDef {
  shop::StoreElements GetElements() const override {
    return FindOffer() ? StoreElementDef::GetElements() : shop::StoreElements();
  }
};
REFLECT(MultiLevelPackStoreElementDef, shop::StoreElementDef)

struct MultiLevelPackStoreElement : shop::GlobalStorePageElement, PackSteps {
  const std::shared_ptr<Property<std::int64_t>> EndTime{offer, &offer->EndTime};  // the offer's own

  // PackSteps reads the offer at once, so a card can only be built while FindOffer gives one;
  // hence the check in GetElements.
  explicit MultiLevelPackStoreElement(const shop::StoreElementData& data)
      : GlobalStorePageElement(data), PackSteps(FindOffer()) {
    offer->PopupCounter += 1;
    for (auto step : Steps) step->Look = step->Take = [this] { OnClick(); };
  }
  // Compares pointers: a card whose offer has ended or been replaced stops selling.
  bool IsForSale() const override { return FindOffer() == offer; }
  void UpdateElement() override { Refresh(); }
  void OnClick() {
    if (!IsForSale()) return;
    auto window = ui::Make<MultiLevelPackOfferWindow>(offer);
    // The window may outlive the card, so it holds the card weakly.
    window->Report = [card = weak_from_this()](bool isBought, auto& productId) {
      if (auto open = card.lock()) static_cast<MultiLevelPackStoreElement&>(*open).OnIapPurchase(isBought, productId);
    };
    window->SetActive(true);
  }
};
REFLECT(MultiLevelPackStoreElement, shop::GlobalStorePageElement, Name, Steps, EndTime, OnClick)
STORE_ELEMENT(MultiLevelPackStoreElement)

}  // namespace library
