#pragma once
#include "game/live_events/events_controller.h"
#include "game/live_events/offer_event.h"
#include "game/model/economy/purchases.h"
#include "game/model/show_window.h"

// Offers that have a kind of their own, so that conditions and older states know them. Each is a line, in a file of the
// feature that it belongs to: all else is the same as for others.
//
//   OFFER_KIND(TeaOffer, "TeaOffers", 70, ShowTeaOfferActionDef, "The tea offer")
//
// What follows stands below its data, such as StoresNumOpenings.
namespace live_events {

// Opens the first one that runs.
template <class Data>
struct ShowOfferActionDef : model::ShowWindowActionDef {
  std::shared_ptr<ui::Window> MakeWindow() const override {
    auto offer = Get<EventsController>().GetEvent<Data>();
    return offer && Get<model::InAppsController>().IsReady() ? ui::Make<OfferEventWindow>(offer) : nullptr;
  }
};

}  // namespace live_events

#define OFFER_KIND(Name, Saved, Place, Show, Description, ...)                                                \
  struct Name##Data : live_events::OfferEventData __VA_OPT__(, ) __VA_ARGS__ {                                \
    using OfferEventData::OfferEventData;                                                                     \
  };                                                                                                          \
  REFLECT(Name##Data, live_events::OfferEventData)                                                            \
  SAVED_EVENTS(Name##Data, Saved, Place)                                                                      \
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
