/*
 * Hands out example values by type, drawn from the events that are running.
 */
#include "game/live_events/events_controller.h"
#include "game/live_events/offer_event.h"
#include "game/ui/windows/window_examples.h"

namespace live_events {
namespace {
// Throws when no offer runs, since at checks the index.
const ui::Example<std::shared_ptr<OfferEventData>> offer([] {
  return Get<EventsController>().GetEvents<OfferEventData>().at(0);
});
const ui::Example<analytics::OfferViewResult> nothing([] { return analytics::OfferViewResult(); });
const ui::Example<std::shared_ptr<SalesData>> sold([] { return Get<EventsController>().GetEvents<SalesData>().at(0); });
// Started first, so that there is a run to return whatever the schedule says.
const ui::Example<std::shared_ptr<IEventData>> steps([] {
  Get<EventsController>().RunAnyway("ThreeFloorsUp");
  return Get<EventsController>().GetEvent("ThreeFloorsUp");
});
}  // namespace
}  // namespace live_events
