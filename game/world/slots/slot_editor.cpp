#include "game/world/slots/slot_editor.h"

#include "engine/core/random.h"
#include "engine/motion/tween.h"
#include "engine/space/body.h"
#include "engine/space/collider.h"
#include "game/foundation/service.h"
#include "game/platform/asset_service.h"
#include "game/world/slots/slots_view_controller.h"

namespace world {

SERVICE(SlotEditorController)

// Where the brush of a slot hangs, when that isn't just above what stands there.
struct SlotEditorComponent : Component {
  Vec3 Offset;  // in the slot's own space
};
REFLECT(SlotEditorComponent, Component, Offset)

struct SlotEditorBubble : Component {
  std::string slotId;
  void OnPointerClick(PointerEvent&) override {
    auto& slots = Container::Get<SlotsViewController>();
    if (auto* view = slots.GetSlotView(slotId)) slots.SelectSlotItem(*view);
  }
};
REFLECT(SlotEditorBubble, Component)

static Vec3 PlaceOf(const SlotView& slot) {
  if (auto* own = slot.Get<SlotEditorComponent>()) return slot.Object().ToWorld(own->Offset);
  auto bounds = slot.WorldBounds();
  return {bounds.Center().x, bounds.max.y + .12f, bounds.min.z};
}

void SlotEditorController::Enable() {
  if (std::exchange(isEnabled, true)) return Console::Error("Режим редактирования уже включен");
  auto& world = Get<WorldCamera>();
  previousFilter = world.Filter();
  world.SetFilter(WorldRaycasterFilter::Floor | WorldRaycasterFilter::SlotBubbles);
  for (auto* slot : Get<SlotsViewController>().GetSlotViews()) {
    if (!slot->Slot().IsUnlocked() || !slot->Slot().CanBeOpened()) continue;
    Node& bubble = platform::AssetService::GetAssetInstanceSync("Furniture/SlotEditorBubble", slot->Object().Parent());
    bubble.SetPosition(PlaceOf(*slot));
    bubble.Add<SlotEditorBubble>()->slotId = slot->Slot().Id;
    for (auto* body : bubble.AllBelow<Body>()) body->Object().Add<MeshCollider>();
    bubble.SetLayer(SlotBubbleLayer);
    bubble.SetRotation({});
    bubble.SetLocalScale({});
    Tween::Scale(bubble, 1, .3f).After(Random::Range(0.f, .25f)).With(Ease::OutBack);
    bubbles.emplace_back(&bubble);
  }
}

void SlotEditorController::Disable() {
  if (!std::exchange(isEnabled, false)) return Console::Error("Режим редактирования уже выключен");
  Get<WorldCamera>().SetFilter(previousFilter);
  for (auto& bubble : std::exchange(bubbles, {}))
    if (bubble) Tween::Scale(*bubble, 0, .2f).OnEnd([bubble] { bubble->Destroy(); });
}

}  // namespace world
