#include "game/live_events/events_controller.h"
#include "game/live_events/offer_event.h"
#include "game/model/economy/purchases.h"
#include "game/model/show_window.h"

// Offers that have a kind of their own, so that conditions and older states know them. Each is a line: all else is the
// same as for others.
namespace live_events {
namespace {

// Opens the first one that runs.
template <class Data>
struct ShowOfferActionDef : model::ShowWindowActionDef {
  std::shared_ptr<ui::Window> MakeWindow() const override {
    auto offer = Get<EventsController>().GetEvent<Data>();
    return offer && Get<model::InAppsController>().IsReady() ? ui::Make<OfferEventWindow>(offer) : nullptr;
  }
};

#define OFFER_KIND(Name, Saved, Place, Show, Description)                           \
  struct Name##Data : OfferEventData {                                              \
    using OfferEventData::OfferEventData;                                           \
  };                                                                                \
  REFLECT(Name##Data, OfferEventData)                                               \
  SAVED_EVENTS(Name##Data, Saved, Place)                                            \
  struct Name##Def : OfferEventDef {                                                \
    std::shared_ptr<IEventData> NewData(const EventRecord& record) const override { \
      return std::make_shared<Name##Data>(record);                                  \
    }                                                                               \
  };                                                                                \
  REFLECT(Name##Def, EventDef, ProductId, PopupPeriod, Window, Discount)            \
  struct Show : ShowOfferActionDef<Name##Data> {                                    \
    std::string GetDescription() const override { return Description; }             \
  };                                                                                \
  REFLECT(Show, model::ActionDef)

OFFER_KIND(StarterPackEvent, "StarterPackEvents", 41, ShowStarterPackEventWindowActionDef,
           "Показать StarterPackEventWindow")
OFFER_KIND(GoldFlashSalesEvent, "GoldFlashSalesEvents", 26, ShowGoldFlashSalesEventWindowActionDef,
           "Показать окно с ивентом GoldFlashSales")
OFFER_KIND(Day16OfferEvent, "Day16Offers", 36, ShowDay16OfferWindowActionDef, "Показать Day16 оффер")
OFFER_KIND(Day17OfferEvent, "Day17Offers", 37, ShowDay17OfferWindowActionDef, "Показать Day17 оффер")
OFFER_KIND(Day18OfferEvent, "Day18Offers", 38, ShowDay18OfferWindowActionDef, "Показать Day18 оффер")
OFFER_KIND(Day19OfferEvent, "Day19Offers", 39, ShowDay19OfferWindowActionDef, "Показать Day19 оффер")
OFFER_KIND(Day20OfferEvent, "Day20Offers", 40, ShowDay20OfferWindowActionDef, "Показать Day20 оффер")

}  // namespace
}  // namespace live_events
