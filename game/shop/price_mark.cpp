/*
 * Hangs a mark on a price: the first entry of priceMarks that returns a view is instantiated below
 * this object, and the end of an event makes it choose again.
 */
#include "game/shop/price_mark.h"

#include "engine/assets/asset.h"
#include "engine/assets/template.h"
#include "engine/scene/component.h"
#include "game/live_events/events_controller.h"

namespace shop {

struct PriceMark : Component {
  void OnEnable() override {
    if (auto* events = Find<live_events::EventsController>())
      ended = events->Tree().EventFinished.Subscribe([this](const auto&, bool) { Show(); });
    Show();
  }
  void OnDisable() override { ended = {}; }

private:
  void Show() {
    // The old mark goes first, so it is also gone when no entry returns a view.
    if (shown) shown->Destroy();
    for (auto& find : priceMarks.All())
      if (auto view = find(); !view.empty()) {
        shown = Instantiate(*LoadNow<Template>(view)->Root, &Object());
        return;
      }
  }

  Ref<Node> shown;
  Subscription ended;
};
REFLECT(PriceMark, Component)

}  // namespace shop
