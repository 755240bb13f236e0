#include "game/events/fair/fair.h"
#include "game/ui/windows/window_examples.h"

namespace events {
namespace {

const ui::Example<FairGood> good([] {
  return Get<FairController>().FindGood(FairCategory::SlotItems, "HomeSofaCarriage").value();
});

}  // namespace
}  // namespace events
