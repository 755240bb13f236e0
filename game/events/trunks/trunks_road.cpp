/*
 * Sets up examples for the trunk windows: a chest, an opening with one new and one refunded level,
 * and the offer window, for which the event is run first and then opened.
 */
#include "game/events/trunks/trunks.h"
#include "game/ui/windows/window_examples.h"

namespace events {
namespace {

const ui::Example<BoscaChestDef> chest([] { return Get<BoscaDef>().GetChestById("HatBox"); });
const ui::Example<BoscaOpenChestResult> result([] {
  return BoscaOpenChestResult{.NewLevels = {"Guests/DoveIsLate"}, .RefundedLevels = {"Guests/AceUpTheSleeve"}};
});
const ui::WindowExample keys("BoscaOfferEventWindow", [] {
  auto& events = Get<live_events::EventsController>();
  events.RunAnyway("BibisKeys");
  auto offer = events.GetEvent("BibisKeys");
  offer->RecordDef->Event->Open(offer);
});

}  // namespace
}  // namespace events
