#include "game/world/slots/slot_editor.h"

#include "engine/core/random.h"
#include "engine/motion/tween.h"
#include "engine/render/mesh_renderer.h"
#include "game/foundation/service.h"
#include "game/platform/asset_service.h"
#include "game/world/heroes/heroes_controller.h"
#include "game/world/slots/slots_view_controller.h"

namespace world {

SERVICE(SlotEditorController)

// Where the brush of a slot hangs, when that isn't just above what stands there.
struct SlotEditorComponent : Component {
  Vec3 Offset;  // in the slot's own space
};
REFLECT(SlotEditorComponent, Component, Offset)

// With a picture of what may stand there, so that nobody takes the lamp's for the sofa's.
struct SlotEditorBubble : Component {
  std::string slotId;
  Task<> Show(std::string icon) {
    auto sprite = co_await Load<Sprite>(icon);
    auto* picture = Object().Find("Picture");
    if (picture) picture->Get<SpriteRenderer>()->Sprite = sprite;
  }
  void OnPointerClick(PointerEvent&) override {
    auto& slots = Container::Get<SlotsViewController>();
    if (auto* view = slots.GetSlotView(slotId)) slots.SelectSlotItem(*view);
  }
};
REFLECT(SlotEditorBubble, Component)

static Vec3 PlaceOf(const SlotView& slot) {
  if (auto* own = slot.Get<SlotEditorComponent>()) return slot.Object().ToWorld(own->Offset);
  auto bounds = slot.WorldBounds();
  constexpr float Lowest = .45f, Highest = 3.2f;  // in sight and free of counters, also for rugs and curtains
  return {bounds.Center().x, std::clamp(bounds.max.y + .3f, Lowest, Highest), bounds.min.z - .1f};
}

void SlotEditorController::Enable() {
  if (std::exchange(isEnabled, true)) return Console::Error("Режим редактирования уже включен");
  auto& world = Get<WorldCamera>();
  previousFilter = world.Filter();
  world.SetFilter(WorldRaycasterFilter::Floor | WorldRaycasterFilter::SlotBubbles);
  Get<HeroesController>().SetEnabled(false);  // nobody stands in the way
  undisturbed.emplace();
  for (auto* slot : Get<SlotsViewController>().GetSlotViews()) {
    if (!slot->Slot().IsUnlocked() || !slot->Slot().CanBeOpened()) continue;
    Node& bubble = platform::AssetService::GetAssetInstanceSync("Furniture/SlotEditorBubble", slot->Object().Parent());
    bubble.Name = slot->Slot().Id + "Brush";
    bubble.SetPosition(PlaceOf(*slot));
    auto& brush = *bubble.Add<SlotEditorBubble>();
    brush.slotId = slot->Slot().Id;
    if (auto& items = slot->Slot().Def().Items; !items.empty()) brush.Run(brush.Show(items.front().Icon));
    bubble.SetLayer(SlotBubbleLayer);
    bubble.SetRotation({});
    bubble.SetLocalScale({});
    Tween::Scale(bubble, 1, .3f).After(Random::Range(0.f, .25f)).With(Ease::OutBack);
    bubbles[slot->Slot().Id] = &bubble;
  }
}

void SlotEditorController::Disable() {
  if (!std::exchange(isEnabled, false)) return Console::Error("Режим редактирования уже выключен");
  Get<WorldCamera>().SetFilter(previousFilter);
  Get<HeroesController>().SetEnabled(true);
  undisturbed.reset();
  for (auto& [id, bubble] : std::exchange(bubbles, {}))
    if (bubble) Tween::Scale(*bubble, 0, .2f).OnEnd([bubble = bubble] { bubble->Destroy(); });
}

void SlotEditorController::SetBrushVisible(const std::string& slotId, bool isVisible, float delay) {
  if (auto found = bubbles.find(slotId); found != bubbles.end() && found->second) {
    found->second->SetActive(isVisible);
    if (delay > 0) found->second->SetLocalScale({});
  }
  // While something is tried all others step back, for whoever changes his mind.
  bool isTrying = std::ranges::any_of(bubbles, [](auto& one) { return one.second && !one.second->IsActiveSelf(); });
  for (auto& [id, bubble] : bubbles)
    if (bubble) Tween::Scale(*bubble, isTrying ? .5f : 1.f, .2f).After(delay);
}

}  // namespace world
