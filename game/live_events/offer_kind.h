#pragma once
#include "game/live_events/events_controller.h"
#include "game/live_events/offer_event.h"
#include "game/model/economy/purchases.h"
#include "game/model/show_window.h"

// Offers that have a kind of their own, so that conditions and older states know them. Each is a line, in a file of the
// feature that it belongs to: all else is the same as for others.
//
//   OFFER_KIND(TeaOffer, "TeaOffers", ShowTeaOfferActionDef, "The tea offer", OfferEventData)
//
// Its data are of the last one, which may know more.
namespace live_events {

struct CountedOfferData : OfferEventData, StoresNumOpenings {
  using OfferEventData::OfferEventData;
};

// Opens the first one that runs.
template <class Data>
struct ShowOfferActionDef : model::ShowWindowActionDef {
  std::shared_ptr<ui::Window> MakeWindow() const override {
    auto offer = Get<EventsController>().GetEvent<Data>();
    return offer && Get<model::InAppsController>().IsReady() ? offer->Def().MakeWindow(offer) : nullptr;
  }
};

}  // namespace live_events

#define OFFER_KIND(Name, Saved, Show, Description, Base)                                                      \
  struct Name##Data : Base {                                                                                  \
    explicit Name##Data(live_events::EventRecord record) : Base(std::move(record)) {}                         \
  };                                                                                                          \
  REFLECT(Name##Data, Base)                                                                                   \
  SAVED_EVENTS(Name##Data, Saved)                                                                             \
  struct Name##Def : live_events::OfferEventDef {                                                             \
    std::shared_ptr<live_events::IEventData> NewData(const live_events::EventRecord& record) const override { \
      return std::make_shared<Name##Data>(record);                                                            \
    }                                                                                                         \
  };                                                                                                          \
  REFLECT(Name##Def, live_events::EventDef, ProductId, PopupPeriod, Window, Discount)                         \
  struct Show : live_events::ShowOfferActionDef<Name##Data> {                                                 \
    std::string GetDescription() const override { return Description; }                                       \
  };                                                                                                          \
  REFLECT(Show, model::ActionDef)
