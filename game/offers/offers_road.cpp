#include "game/live_events/events_controller.h"
#include "game/model/reward_kinds.h"
#include "game/offers/jar/cashbox.h"
#include "game/offers/parts/offer_in_parts.h"
#include "game/offers/receipts/cashback.h"
#include "game/ui/windows/window_examples.h"

namespace offers {
namespace {

// A run of it, as windows want it.
template <class Data>
std::shared_ptr<Data> Run(const char* id) {
  auto& events = Get<live_events::EventsController>();
  if (!events.GetEvent(id)) events.RunAnyway(id);
  return std::dynamic_pointer_cast<Data>(events.GetEvent(id));
}
const ui::Example<std::shared_ptr<PartsOfferData>> parts([] { return Run<PartsOfferData>("EverythingMatches"); });
const ui::Example<std::shared_ptr<CashboxEventData>> jar([] { return Run<CashboxEventData>("CashboxEvent"); });
const ui::Example<std::shared_ptr<CashbackEventData>> receipts([] { return Run<CashbackEventData>("Receipts"); });

}  // namespace
}  // namespace offers
