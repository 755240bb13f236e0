/*
 * Offers two samples from the live controller: a furniture good looked up by its id, and the
 * picture window opened on the first picture for sale.
 */
#include "game/events/fair/fair.h"
#include "game/ui/windows/window_examples.h"

namespace events {
namespace {

const ui::Example<FairGood> good([] {
  return Get<FairController>().FindGood(FairCategory::SlotItems, "HomeSofaCarriage").value();
});

const ui::WindowExample picture("FairPurchaseLevelWindow", [] {
  ShowPictureAtFair(Get<FairController>().GetGoods(FairCategory::Levels).front());
});

}  // namespace
}  // namespace events
