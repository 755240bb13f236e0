/*
 * Lets items be tried in their slots and puts the installed ones back when the trial ends. The
 * constructor finds the views, loads their textures and hides their brushes; Show swaps items
 * along with their preview effects; the destructor undoes it all. Views, slot ids and item ids go
 * by the same index, and one camera command at a time is kept in focus.
 */
#include "game/world/slots/slot_trial.h"

#include "engine/scene/scene.h"
#include "engine/space/body.h"
#include "game/foundation/cheats.h"
#include "game/foundation/container.h"
#include "game/world/heroes/heroes_controller.h"
#include "game/world/slots/slot_editor.h"
#include "game/world/slots/slots_view_controller.h"

namespace world {

OpenView::OpenView() { Get<HeroesController>().SetEnabled(false); }
OpenView::~OpenView() {
  if (auto* heroes = Find<HeroesController>()) heroes->SetEnabled(true);
}

SlotTrial::SlotTrial(const std::vector<std::string>& slotIds, bool autoFocus) {
  auto& editor = Get<SlotEditorController>();
  for (auto& id : slotIds) {
    // A missing view still takes its place as null, or later indexes would point at the wrong
    // slot.
    auto& view = views.emplace_back(Get<SlotsViewController>().GetSlotView(id));
    if (view) LoadTextures(view->Object(), textures);
    editor.SetBrushVisible(id, false);
  }
  if (autoFocus && !Get<CheatsData>().IsForMarketing) Focus(0);
}
void SlotTrial::Focus(std::size_t index) {
  auto* camera = Scene::First<LocationCamera>();
  if (camera && views[index])
    Take(std::make_unique<FocusCameraCommand>(*camera, views[index]->Object(), Get<WorldCamera>()));
}
void SlotTrial::LookFrom(const std::string& camera) { Take(std::make_unique<FocusSceneCameraCommand>(camera)); }
void SlotTrial::Take(std::unique_ptr<TakeCameraCommand> camera) {
  // The running command has to let go of the camera before its successor starts.
  if (focus) focus->Abort();
  focus = std::move(camera);
  focus->Execute();
  // Another slot may be tapped.
  bool isEditing = Get<SlotEditorController>().IsEnabled();
  Get<WorldCamera>().SetFilter(isEditing ? WorldRaycasterFilter::SlotBubbles : WorldRaycasterFilter::Objects);
}
SlotTrial::~SlotTrial() {
  if (focus) focus->Abort();
  for (auto& view : views)
    if (view) {
      // Abort reaches the effects of the item now shown, so it must come before SetInstalled,
      // which may switch to another item.
      view->AbortPreviewEffects();
      view->SetInstalled();
      constexpr float Drying = 1.2f;
      // Once a building effect has played, the brush starts from zero size and grows back after
      // the delay; otherwise it returns at once.
      Get<SlotEditorController>().SetBrushVisible(view->Slot().Id, true, isWet ? Drying : 0);
    }
}
void SlotTrial::Show(const std::vector<std::string>& itemIds) {
  for (std::size_t i = 0; i < views.size(); ++i)
    if (views[i]) {
      // Same order as in the destructor: abort on the old item, switch, then apply to the new one.
      // itemIds needs an entry for each view that exists.
      views[i]->AbortPreviewEffects();
      views[i]->Set(itemIds[i]);
      views[i]->ApplyPreviewEffects();
    }
}
void SlotTrial::PlayBuildingEffects() {
  for (std::size_t i = 0; i < views.size(); ++i) PlayBuildingEffect(i);
}
void SlotTrial::PlayBuildingEffect(std::size_t index) {
  if (!views[index]) return;
  views[index]->PlayBuildingEffect();
  isWet = true;
}

}  // namespace world
