/*
 * Registers two window examples that open one and the same event, as an offer and as the owner's
 * list of days.
 */
#include "game/levels/strips/strip_event.h"
#include "game/levels/strips/strips.h"
#include "game/live_events/events_controller.h"
#include "game/ui/windows/window_examples.h"

namespace levels {
namespace {
std::shared_ptr<LevelStripEventData> Offer() {
  auto& events = Get<live_events::EventsController>();
  events.RunAnyway("SundayPages");
  return std::dynamic_pointer_cast<LevelStripEventData>(events.GetEvent("SundayPages"));
}
const ui::WindowExample sold("LevelStripEventWindow", [] { Offer()->RecordDef->Event->Open(Offer()); });
const ui::WindowExample owned("LevelStripUnlockWindow", [] {
  // Must come first: Open looks for the strip's data and would otherwise turn to the sale.
  Get<LevelStripsController>().AcquireStrip("SundayPages");
  Offer()->RecordDef->Event->Open(Offer());
});
}  // namespace
}  // namespace levels
