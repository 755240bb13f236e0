/*
 * Offers sample data for pack windows: the first pack of the shelf, and the data of a live event.
 */
#include "game/library/packs/multi_level_pack_offer.h"
#include "game/live_events/events_controller.h"
#include "game/ui/windows/window_examples.h"

namespace library {
namespace {
const ui::Example<PinePackPtr> pack([] { return Get<PinePacksController>().GetPacks().at(0); });
const ui::Example<std::shared_ptr<MultiLevelPackOfferData>> doors([] {
  // Run first, so that there is data to get.
  Get<live_events::EventsController>().RunAnyway("RoomByRoom");
  return Get<live_events::EventsController>().GetEvent<MultiLevelPackOfferData>();
});
}  // namespace
}  // namespace library
