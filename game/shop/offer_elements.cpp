/*
 * Puts timed offers into the shop and on the home screen. A store def finds its offer by tag or,
 * for the OFFER_CARD kinds, by event type, and yields a card only while it finds one.
 * OfferEventStoreElement looks the offer up again through the same def, shows its contents and
 * buys it through EventsController. Apart from these cards, NearOfferItem follows the store's
 * updates and keeps the item of the nearest offer in the event bar.
 */
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/live_events/events_controller.h"
#include "game/live_events/offer_event.h"
#include "game/meta/main_screen/event_bar.h"
#include "game/model/economy/purchases.h"
#include "game/rewards/confirmations.h"
#include "game/shop/store_window.h"
#include "game/ui/elements/tutorial_state.h"

// Offers that are there for a while. The shop has a card for each; home has room for the one that ends first.
namespace shop {

using live_events::EventsController, live_events::OfferEventData;

struct WeekendPackStoreElementDef : StoreElementDef {
  std::string Tag = "WeekendPack";  // of the offers that take turns on this card

  StoreElements GetElements() const override {
    auto offer = IsPasses(Restriction) ? FindOffer() : nullptr;
    if (!offer) return {};
    auto elements = StoreElementDef::GetElements();
    // The template follows the record of the offer, so one def can have a different card for each
    // offer that takes its turn.
    elements[0].ElementTemplate = GetWindowTemplate(offer->RecordDef->Id);
    return elements;
  }
  virtual std::shared_ptr<OfferEventData> FindOffer() const {
    // The first match in the controller's order wins, so of two offers with this tag the second
    // isn't shown by this def.
    for (auto& offer : Get<EventsController>().GetEvents<OfferEventData>())
      if (offer->RecordDef->HasTag(Tag)) return offer;
    return nullptr;
  }
};
REFLECT(WeekendPackStoreElementDef, StoreElementDef, Tag)

struct OfferEventStoreElement : GlobalStorePageElement, live_events::OfferContents {
  // This pointer shares ownership of evData but points at its EndTime, so the card follows changes
  // of that time and keeps the data alive. evData belongs to a base, which is built before this
  // member.
  const std::shared_ptr<Property<std::int64_t>> EndTime{evData, &evData->EndTime};  // the offer's own

  explicit OfferEventStoreElement(const StoreElementData& data)
      : GlobalStorePageElement(data),
        OfferContents(dynamic_cast<const WeekendPackStoreElementDef&>(*data.Def).FindOffer()) {
    evData->PopupCounter += 1;
  }
  bool IsForSale() const override { return Get<EventsController>().IsRunning(*evData); }  // another may have its turn
  bool IsOfUseAnywhere() const override {  // only gold, energy and helpers: nobody can have all of them
    auto* product = Get<model::InAppsController>().FindProductById(evData->Def().GetProductId());
    return product && !Get<model::RewardsController>().IsNeeded(product->Rewards);
  }
  void OnPurchaseButtonClick() { Detach(ToEnd(Purchase())); }

private:
  Task<> Purchase() {
    // The offer may have ended since the card was made, or a purchase may be under way; in both
    // cases nothing is started.
    if (Get<model::InAppsController>().IsProcessing || !IsForSale()) co_return;
    // A copy taken before the wait, so the report names the product that was asked for.
    auto productId = evData->Def().GetProductId();
    bool isBought = co_await Get<EventsController>().TryCompleteEvent(evData->RecordDef->Id);
    OnIapPurchase(isBought, productId);
    rewards::TellOfPurchase(isBought, rewards::PurchaseWindowType::Resource);
    // After a failed purchase the card stays and can be tapped again.
    if (isBought) Dispose();
  }
};
REFLECT(OfferEventStoreElement, GlobalStorePageElement, Rewards, MinorRewards, BoosterRewards, GoldReward, EnergyReward,
        MainReward, Discount, Cost, OriginalCost, EndTime, OnPurchaseButtonClick)
STORE_ELEMENT(OfferEventStoreElement)

// Kinds of offers that have a card of their own.
#define OFFER_CARD(Kind, CardDef, Card)                                                                \
  struct CardDef : WeekendPackStoreElementDef {                                                        \
    std::shared_ptr<OfferEventData> FindOffer() const override {                                       \
      return std::dynamic_pointer_cast<OfferEventData>(Get<EventsController>().GetEventOfType(#Kind)); \
    }                                                                                                  \
  };                                                                                                   \
  REFLECT(CardDef, StoreElementDef)                                                                    \
  struct Card : OfferEventStoreElement {                                                               \
    using OfferEventStoreElement::OfferEventStoreElement;                                              \
  };                                                                                                   \
  REFLECT(Card, OfferEventStoreElement)                                                                \
  STORE_ELEMENT(Card)
OFFER_CARD(Day16OfferEventDef, Day16OfferStoreElementDef, Day16StoreElement)
OFFER_CARD(Day17OfferEventDef, Day17OfferStoreElementDef, Day17StoreElement)
OFFER_CARD(Day18OfferEventDef, Day18OfferStoreElementDef, Day18StoreElement)
OFFER_CARD(StarterPackEventDef, StarterPackStoreElementDef, StarterPackStoreElement)

namespace {

std::shared_ptr<OfferEventData> GetNearestOffer() {
  if (ui::IsNewcomer()) return nullptr;
  auto offers = Get<EventsController>().GetEvents<OfferEventData>();
  auto end = [](auto& offer) {  // one that stays can wait
    // A negative end time becomes the largest number, so of -1 and 5000 the second is nearest.
    return offer->EndTime < 0 ? std::numeric_limits<std::int64_t>::max() : offer->EndTime.Value();
  };
  auto nearest = std::ranges::min_element(offers, {}, end);
  // For an empty list min_element returns the end, which must not be dereferenced.
  return nearest == offers.end() ? nullptr : *nearest;
}

// Remembers both the offer on show and the item made for it, so that an update can tell whether
// anything changed and which item to take out.
class NearOfferItem {
public:
  explicit NearOfferItem(GlobalStoreController& store)
      : updates(store.OnElementsUpdates.Subscribe([this] { UpdateNearOfferItem(); })) {}

private:
  void UpdateNearOfferItem() {
    auto* home = Find<meta::MainScreen>();
    auto bar = home ? home->GetComponent<meta::EventBarComponent>() : nullptr;
    auto nearest = GetNearestOffer();
    // Without a bar nothing is remembered, so a later update tries again once home is there. For
    // the same offer the item isn't built anew.
    if (!bar || nearest == offer) return;
    // The old item has to leave the bar before the pointer to it is overwritten below.
    if (item) bar->RemoveItem(item);
    offer = nearest;
    item = offer ? offer->RecordDef->Event->CreateEventItem(offer) : nullptr;
    if (item) bar->AddItem(item);
  }
  std::shared_ptr<OfferEventData> offer;
  std::shared_ptr<Context> item;
  Subscription updates;
};
SERVICE(NearOfferItem)
AT(Init, "NearOffer", [] { Get<NearOfferItem>(); })

[[maybe_unused]] const auto oneAtHome = meta::EventBarComponent::HasItem = [](const live_events::IEventData& event) {
  // While the store is active offers are refused here, as NearOfferItem adds the one to show.
  // Other events pass.
  return !dynamic_cast<const OfferEventData*>(&event) || !Get<GlobalStoreController>().IsActive();
};

}  // namespace
}  // namespace shop
