#include "game/live_events/offer_kind.h"

namespace live_events {
namespace {

OFFER_KIND(StarterPackEvent, "StarterPackEvents", 41, ShowStarterPackEventWindowActionDef,
           "Показать StarterPackEventWindow")
OFFER_KIND(GoldFlashSalesEvent, "GoldFlashSalesEvents", 26, ShowGoldFlashSalesEventWindowActionDef,
           "Показать окно с ивентом GoldFlashSales")
OFFER_KIND(Day16OfferEvent, "Day16Offers", 36, ShowDay16OfferWindowActionDef, "Показать Day16 оффер", StoresNumOpenings)
OFFER_KIND(Day17OfferEvent, "Day17Offers", 37, ShowDay17OfferWindowActionDef, "Показать Day17 оффер", StoresNumOpenings)
OFFER_KIND(Day18OfferEvent, "Day18Offers", 38, ShowDay18OfferWindowActionDef, "Показать Day18 оффер", StoresNumOpenings)
OFFER_KIND(Day19OfferEvent, "Day19Offers", 39, ShowDay19OfferWindowActionDef, "Показать Day19 оффер", StoresNumOpenings)
OFFER_KIND(Day20OfferEvent, "Day20Offers", 40, ShowDay20OfferWindowActionDef, "Показать Day20 оффер", StoresNumOpenings)

}  // namespace
}  // namespace live_events
