/*
 * Sells labels while an offer event runs, in a window of its own and as an element of the shop,
 * both filled from the same Offers. A purchase in either leads on to ShowLabels. ShowTicketsOffer
 * opens the window unasked, with a pause between two showings that is counted from a time saved in
 * the offer.
 */
#include "game/events/labels/offer.h"

#include "game/events/labels/labels.h"
#include "game/live_events/events_controller.h"
#include "game/meta/events/event_window.h"
#include "game/meta/events/packs.h"
#include "game/shop/store_window.h"

// More Labels: rolls of them, beside the event and in the shop.
namespace events {
namespace {

struct CreamTicketsOfferData : live_events::SalesData, live_events::StoresNumOpenings {
  std::int64_t LastShowTime = 0;  // by itself
  using SalesData::SalesData;
};
REFLECT(CreamTicketsOfferData, live_events::SalesData, LastShowTime)
SAVED_EVENTS(CreamTicketsOfferData, "CreamTicketsOffers")

// The page on which the new labels hang.
void ShowLabels() {
  if (auto run = FindLuggage(); run && run->IsStarted) run->Def().Open(run);
}

struct CreamTicketsOfferWindow : meta::PacksWindow {
  using PacksWindow::PacksWindow;

protected:
  void OnBought(const meta::Pack&) override { ShowLabels(); }
};
REFLECT(CreamTicketsOfferWindow, meta::PacksWindow)

struct CreamTicketsOfferDef : meta::PacksOfferDef<CreamTicketsOfferData> {
  std::shared_ptr<meta::PacksWindow> MakeWindow(const std::shared_ptr<CreamTicketsOfferData>& offer) const override {
    return ui::Make<CreamTicketsOfferWindow>(Window, offer, Offers);
  }
  Task<bool> TryCompleteEvent(std::shared_ptr<live_events::IEventData>) const override { co_return true; }
};
REFLECT(CreamTicketsOfferDef, live_events::EventDef, Window, Offers)

std::shared_ptr<CreamTicketsOfferData> FindOffer() { return meta::FindEvent<CreamTicketsOfferData>(); }

// ---- in the shop ----

struct CreamOfferStoreElementDef : shop::StoreElementDef {
  shop::StoreElements GetElements() const override {
    // Without an offer there must be no element, since CreamOfferStoreElement reads through its
    // offer as soon as it is built.
    return FindOffer() ? StoreElementDef::GetElements() : shop::StoreElements();
  }
};
REFLECT(CreamOfferStoreElementDef, shop::StoreElementDef)

struct CreamOfferStoreElement : shop::GlobalStorePageElement {
  const std::shared_ptr<CreamTicketsOfferData> offer = FindOffer();
  Collection<meta::Pack> Deals;
  // Points into the offer and shares its ownership, so `offer` has to be declared first.
  std::shared_ptr<Property<std::int64_t>> EndTime{offer, &offer->EndTime};

  explicit CreamOfferStoreElement(const shop::StoreElementData& data) : GlobalStorePageElement(data) {
    CloseStoreWindowOnDispose = true;
    meta::AddPacks(Deals, dynamic_cast<const CreamTicketsOfferDef&>(*offer->RecordDef->Event).Offers,
                   [this](auto pack) { Detach(ToEnd(Buy(std::move(pack)))); });
  }

private:
  Task<> Buy(std::shared_ptr<meta::Pack> pack) {
    bool isBought = co_await meta::BuyPack(pack, ShowLabels);
    // Reported before Dispose, which also closes the store window. When nothing was bought, both
    // stay.
    OnIapPurchase(isBought, pack->Def.ProductId);
    if (isBought) Dispose();
  }
};
REFLECT(CreamOfferStoreElement, shop::GlobalStorePageElement, Deals, EndTime)
STORE_ELEMENT(CreamOfferStoreElement)

}  // namespace

void ShowTicketsOffer() {
  auto offer = FindOffer();
  auto now = Get<TimeProvider>().GetUtcTime();
  if (!offer || !Get<model::InAppsController>().IsReady() ||
      now < offer->LastShowTime + Get<CreamDef>().TimeBetweenOfferShows)
    return;
  // Noted before the window opens. With a pause of 600, an offer shown at 1000 stays away until
  // 1600; a new one has 0 here.
  offer->LastShowTime = now;
  offer->RecordDef->Event->Open(offer);
}

}  // namespace events
