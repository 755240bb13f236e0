/*
 * Adds developer cheats for live events: showing the windows of offers, updating the controller
 * and running a chosen event. The offer windows are built straight from the definitions, without
 * the controller.
 */
#include "game/foundation/cheats.h"

#include "game/foundation/time_provider.h"
#include "game/live_events/events_controller.h"
#include "game/live_events/offer_event.h"

namespace live_events {
namespace {

CHEATS("UI", {"ShowAllOfferWindows", [] {
                auto now = Get<TimeProvider>().GetUtcTime();
                // Events of other kinds fail the cast and are passed over. Each offer gets data
                // created just for its window.
                for (auto& record : Get<EventsDef>().Events)
                  if (auto offer = std::dynamic_pointer_cast<OfferEventDef>(record->Event))
                    offer
                        ->MakeWindow(std::static_pointer_cast<OfferEventData>(
                            offer->CreateEvent(now, record, ScheduleResult{0, 9999})))
                        ->SetActive(true);
              }})
CHEATS_AT(After("AB_TESTS"), "EVENTS", {"Update Events", [] { Get<EventsController>().Update(); }, true})
CHEATS("EVENTS", CheatsFor(Get<EventsDef>().Events, [](auto& record) {
         // The closure keeps its own copy of the id and doesn't depend on the record.
         return Cheat{"Run Event " + record->Id, [id = record->Id] { Get<EventsController>().RunAnyway(id, 6000); },
                      true};
       }))

}  // namespace
}  // namespace live_events
