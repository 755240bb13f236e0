/*
 * Finds the slots of the given items, goes to the first slot's location and shows all the items
 * there on trial for a while, with their building effects. A window of its own is up from before
 * the trip until the coroutine ends.
 */
#include "game/world/slots/auto_preview_items.h"

#include "engine/scene/scene.h"
#include "game/binding/input_lock.h"
#include "game/foundation/container.h"
#include "game/ui/windows/window.h"
#include "game/world/rooms/locations.h"
#include "game/world/slots/slot_trial.h"

namespace world {

// Covers the interface of the screen below.
struct AutoPreviewItemsWindow : ui::Window {};
REFLECT(AutoPreviewItemsWindow, ui::Window)

Task<> AutoPreviewItems(std::vector<std::string> itemIds, float before, float after) {
  std::vector<std::string> slotIds;
  // Every id is resolved before a window is made, so an unknown one throws with the screen
  // unchanged.
  for (auto& id : itemIds)
    if (auto* slot = Get<SlotsData>().GetSlotByItemId(id)) slotIds.push_back(slot->Id);
    else throw std::out_of_range("Не могу найти слот для предмета " + id);
  if (slotIds.empty()) co_return;
  // The destructor takes the window away however the coroutine ends, also when something awaited
  // throws.
  struct Shown {
    std::shared_ptr<AutoPreviewItemsWindow> window = ui::Make<AutoPreviewItemsWindow>();
    ~Shown() { window->Destroy(); }
  } shown;
  co_await shown.window->WhenReady();
  shown.window->SetActive(true);
  co_await GoTo(Get<SlotsData>().GetSlot(slotIds.front())->Def().Location);
  {
    OpenView view;
    SlotTrial trial(slotIds, true);
    InputLock lock;
    co_await Delay(before);  // the camera is on its way
    trial.Show(itemIds);
    trial.PlayBuildingEffects();
    co_await Delay(after);
  }
  if (auto* camera = Scene::First<LocationCamera>()) camera->MoveTo(camera->GetWorldPosition(), 0, 5);
}

}  // namespace world
