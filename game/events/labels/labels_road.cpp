/*
 * Registers an example that starts the MoreLabels offer through RunAnyway and then opens it by way
 * of its definition.
 */
#include "game/live_events/events_controller.h"
#include "game/ui/windows/window_examples.h"

namespace events {
namespace {

const ui::WindowExample rolls("CreamTicketsOfferWindow", [] {
  auto& events = Get<live_events::EventsController>();
  events.RunAnyway("MoreLabels");
  auto offer = events.GetEvent("MoreLabels");
  offer->RecordDef->Event->Open(offer);
});

}  // namespace
}  // namespace events
