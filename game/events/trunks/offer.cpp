/*
 * Sells packs of boxes in a window of their own and as an element of the shop. Both find the same
 * running offer, describe each pack by the box inside it and show the event's great prize beside
 * the deals. After a purchase both go through OpenBought, which opens the boxes and then leads to
 * the event's page.
 */
#include "engine/core/format.h"
#include "game/events/trunks/trunks.h"
#include "game/live_events/events_controller.h"
#include "game/meta/events/event_window.h"
#include "game/meta/events/packs.h"
#include "game/model/show_window.h"
#include "game/platform/localization.h"
#include "game/shop/store_window.h"

// Bibi's keys: packs of boxes, beside the event and in the shop.
namespace events {
namespace {

BoscaController& Bosca() { return Get<BoscaController>(); }

// The bought ones are opened; then the stage shows what was in them.
Task<> OpenBought(std::string chestId) {
  co_await ShowFreeBoscaChests(std::move(chestId));
  // The event is looked up after the wait, because it may have changed while the boxes were being
  // opened. A run that has not been started is not opened from here.
  if (auto run = Bosca().GetEvent(); run && run->IsStarted) run->Def().Open(run);
}
// Takes the first box in the pack and throws when there is none. SayWhatIsIn calls it too, so a
// pack without a box fails when the deals are built, not after payment.
std::string ChestIn(const meta::Pack& pack) {
  for (auto reward : pack.Rewards)
    if (auto* chest = dynamic_cast<const BoscaChestRewardDef*>(reward->Reward.get())) return chest->ChestId;
  throw std::logic_error("There is no box in " + pack.Def.ProductId);
}

// Text goes in as a localization key and comes out as the finished sentence, so run this once per
// deal.
void SayWhatIsIn(Collection<meta::Pack>& deals) {
  for (auto pack : deals) pack->Text = Bosca().DescribeChest(ChestIn(*pack), pack->Text);
}

struct BoscaOfferEventData : live_events::SalesData {
  using SalesData::SalesData;
};
REFLECT(BoscaOfferEventData, live_events::SalesData)
SAVED_EVENTS(BoscaOfferEventData, "BoscaOffers")

struct BoscaOfferEventWindow : meta::PacksWindow {
  Collection<Context> GreatPrize;
  BoscaOfferEventWindow(const std::string& view, const std::shared_ptr<BoscaOfferEventData>& offer,
                        const std::vector<meta::PackDef>& packs)
      : PacksWindow(view, offer, packs) {
    SayWhatIsIn(Deals);
    GreatPrize.SetItems(MakeGreatPrize());
  }

protected:
  void OnBought(const meta::Pack& pack) override { Detach(OpenBought(ChestIn(pack))); }
};
REFLECT(BoscaOfferEventWindow, meta::PacksWindow, GreatPrize)

struct BoscaOfferEventDef : meta::PacksOfferDef<BoscaOfferEventData> {
  BoscaOfferEventDef() { Window = "UI/BoscaOfferEventWindow/BoscaOfferEventWindow"; }
  std::shared_ptr<meta::PacksWindow> MakeWindow(const std::shared_ptr<BoscaOfferEventData>& offer) const override {
    return ui::Make<BoscaOfferEventWindow>(Window, offer, Offers);
  }
};
REFLECT(BoscaOfferEventDef, live_events::EventDef, Window, Offers)

std::shared_ptr<BoscaOfferEventData> FindOffer() { return meta::FindEvent<BoscaOfferEventData>(); }
const BoscaOfferEventDef& DefOf(const BoscaOfferEventData& offer) {
  return dynamic_cast<const BoscaOfferEventDef&>(*offer.RecordDef->Event);
}

struct ShowBoscaOfferWindowActionDef : model::ShowWindowActionDef {
  std::string GetDescription() const override {
    return "Показывает окно с сундуковым оффером если мы еще полностью не прошли ивент Bosca";
  }
  std::shared_ptr<ui::Window> MakeWindow() const override {
    auto offer = FindOffer();
    // Counts found pictures, while the shop element counts applied ones. With 12 of 12 found and 2
    // not applied, this window no longer comes up but the element stays. Without an event both
    // sides are 0, and neither shows.
    bool isWanted = offer && Bosca().GetNumAcquiredLevels() < Bosca().GetMaxScore();
    return isWanted && Get<model::InAppsController>().IsReady() ? DefOf(*offer).MakeWindow(offer) : nullptr;
  }
};
REFLECT(ShowBoscaOfferWindowActionDef, model::ActionDef)

// ---- in the shop ----

struct BoscaOfferStoreElementDef : shop::StoreElementDef {
  shop::StoreElements GetElements() const override {
    bool isWanted = FindOffer() && Bosca().GetAppliedScore() < Bosca().GetMaxScore();
    return isWanted ? StoreElementDef::GetElements() : shop::StoreElements();
  }
};
REFLECT(BoscaOfferStoreElementDef, shop::StoreElementDef)

struct BoscaOfferStoreElement : shop::GlobalStorePageElement {
  Collection<meta::Pack> Deals;
  Collection<Context> GreatPrize;
  std::shared_ptr<Property<std::int64_t>> EndTime;

  explicit BoscaOfferStoreElement(const shop::StoreElementData& data) : GlobalStorePageElement(data) {
    // Relies on a running offer, which GetElements has asked for before listing the element.
    auto offer = FindOffer();
    // Shares ownership with the offer, so the offer lives as long as this pointer to its time
    // does.
    EndTime = {offer, &offer->EndTime};
    GreatPrize.SetItems(MakeGreatPrize());
    meta::AddPacks(Deals, DefOf(*offer).Offers, [this](auto pack) { Detach(ToEnd(Buy(std::move(pack)))); });
    SayWhatIsIn(Deals);
  }
  // The progress text is fixed when the prize is made, so a fresh one is needed to show a new
  // score.
  void UpdateElement() override { GreatPrize.SetItems(MakeGreatPrize()); }

private:
  Task<> Buy(std::shared_ptr<meta::Pack> pack) {
    bool isBought = co_await meta::BuyPack(pack, [chest = ChestIn(*pack)] { Detach(OpenBought(chest)); });
    OnIapPurchase(isBought, pack->Def.ProductId);
  }
};
REFLECT(BoscaOfferStoreElement, shop::GlobalStorePageElement, Deals, EndTime, GreatPrize)
STORE_ELEMENT(BoscaOfferStoreElement)

}  // namespace
}  // namespace events
