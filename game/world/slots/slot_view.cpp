/*
 * Shows one item of a slot by activating the child node with its id as name, and plays effects on
 * it. Initialize subscribes to the slot's ItemId, so each change of what is installed arrives at
 * Set through SetInstalled. A preview calls Set directly and leaves ItemId alone, which is why
 * SetInstalled can undo it. Bounds and effects work on the item set last.
 */
#include "game/world/slots/slot_view.h"

#include "engine/space/body.h"
#include "engine/space/camera_rig.h"
#include "game/ui/sound/sound_manager.h"
#include "game/world/slots/selection.h"

namespace world {

REFLECT(SlotView, Component)

void SlotView::Initialize(SlotData& of) {
  slot = &of;
  installed = slot->ItemId.OnChange.Subscribe([this] { SetInstalled(); });
  SetInstalled();
}

void SlotView::Set(const std::string& itemId) {
  auto* wanted = itemId.empty() ? nullptr : Object().Find(itemId);
  // An empty id falls back to the default quietly, an unknown one with an error. ItemChanged then
  // carries the default's name, not the one asked for.
  if (!wanted) {
    if (!itemId.empty()) Console::Error("Не найдена трансформация с именем " + itemId);
    wanted = Object().Find(slot->Def().DefaultItemId);
  }
  // Setting the same item again ends here, so ItemChanged isn't raised for it.
  if (wanted == item.Get()) return;
  for (auto& child : Object().Children())
    if (!child->Get<VirtualCamera>()) child->SetActive(child.get() == wanted);  // the slot's own camera may be looking
  item = wanted;
  ItemChanged(wanted ? wanted->Name : "");
}

Bounds BoundsOf(const Node& thing) {
  // Bodies that cast win: with one casting and one other body, only the casting one counts. The
  // others serve when none casts, and without any body the bounds shrink to the node's position.
  auto bounds = Bounds::Nothing(), solid = bounds;
  for (auto* body : thing.AllBelow<Body>()) (body->Casts ? solid : bounds).Add(body->WorldBounds());
  if (!solid.IsEmpty()) return solid;
  if (bounds.IsEmpty()) bounds.Add(thing.Position());
  return bounds;
}
Bounds SlotView::WorldBounds() const { return BoundsOf(item ? *item : Object()); }

// What brings no effects of its own answers like everything else in the house.
template <class Effect>
static std::vector<Effect*> EffectsOf(Node& item, std::initializer_list<const char*> usual) {
  auto effects = item.GetAll<Effect>();
  // The usual effects are added to the item itself and stay there, so a later call finds them by
  // GetAll. Each name must belong to a type derived from Effect, since the static_cast doesn't
  // check it.
  if (effects.empty())
    for (auto* name : usual) effects.push_back(static_cast<Effect*>(item.Add(*FindType<Component>(name))));
  return effects;
}

void SlotView::PlayUserInteraction() {
  if (!item) return;
  for (auto* effect :
       EffectsOf<UserInteractionEffect>(*item, {"BounceUserInteractionEffect", "HeroUserInteractionEffect"}))
    effect->TryPlay();
}
void SlotView::PlayBuildingEffect() {
  if (!item) return;
  ui::SoundManager::PlayEffect("paint-flood", ui::SoundChannelType::Gameplay);
  for (auto* effect : EffectsOf<BuildingEffect>(*item, {"PaintBuildingEffect", "BoxParticleBuildingEffect"}))
    effect->Play(Touched.value_or(WorldBounds().Center()));
}

void SlotView::ApplyPreviewEffects() {
  if (!item) return;
  // Without this check each preview would add one more SelectionEffect to the same item.
  if (!item->Get<SelectionEffect>()) item->Add<SelectionEffect>();
  for (auto* effect : item->GetAll<IPreviewEffect>()) effect->Apply();
}
void SlotView::AbortPreviewEffects() {
  if (item)
    for (auto* effect : item->GetAll<IPreviewEffect>()) effect->Abort();
}

}  // namespace world
