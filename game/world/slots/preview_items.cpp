#include "game/world/slots/preview_items.h"

#include "engine/async/waits.h"
#include "engine/core/text.h"
#include "engine/motion/animator.h"
#include "game/binding/input_lock.h"
#include "game/foundation/container.h"
#include "game/world/rooms/locations.h"
#include "game/world/slots/effects.h"
#include "game/world/slots/not_enough.h"
#include "game/world/slots/slot_trial.h"
#include "game/world/slots/slots_controller.h"
#include "game/world/slots/slots_view_controller.h"

namespace world {

REFLECT(PreviewItemsWindow, ui::Window, Cost, HasCost, ResourceIcon, OnCancelButtonClick, OnConfirmButtonClick)

PreviewItemsWindow::PreviewItemsWindow(const std::vector<std::string>& itemIds)
    : Window("UI/PreviewItemsWindow/PreviewItemsWindow") {
  for (auto& id : itemIds)
    if (auto cost = Get<SlotsController>().CalculateCost(id)) {
      if (!total) total = model::CostDef{0, cost->Type};
      total->Amount += cost->Amount;
    }
  if (!total || total->Amount == 0) return;
  Cost = total->Amount;
  HasCost = true;
  ResourceIcon = ToLower(EnumName(total->Type));
}

void PreviewItemsWindow::OnConfirmButtonClick() {
  if (total && !Get<model::ResourcesController>().HasEnough(total->Type, total->Amount))
    return ShowNotEnoughResources(total->Type, total->Amount);
  Answer.Complete(true);
  Destroy();
}
void PreviewItemsWindow::OnCancelButtonClick() {
  Answer.Complete(false);
  Destroy();
}

Task<bool> PreviewItems(std::vector<std::string> itemIds) {
  std::vector<std::string> slotIds;
  for (auto& id : itemIds)
    if (auto* slot = Get<SlotsData>().GetSlotByItemId(id)) slotIds.push_back(slot->Id);
    else throw std::out_of_range("Не могу найти слот для предмета " + id);
  if (slotIds.empty()) co_return false;
  co_await GoTo(Get<SlotsData>().GetSlot(slotIds.front())->Def().Location);

  SlotTrial trial(slotIds, true);
  {
    InputLock lock;
    co_await Delay(trial.IsFocused() ? 1.2 : 0);  // the camera is on its way
    trial.Show(itemIds);
    trial.PlayBuildingEffects();
  }
  auto window = ui::Make<PreviewItemsWindow>(itemIds);
  window->SetActive(true);
  if (!co_await Completion(std::exchange(window, nullptr)->Answer)) co_return false;
  auto& controller = Get<SlotsController>();
  if (!controller.CanBePurchased(itemIds)) co_return false;
  for (auto& id : itemIds) controller.IntallSlotItem(id);
  trial.PlayBuildingEffects();
  Get<state::GameStateController>().Save("ConfirmItem", true);
  InputLock lock;
  co_await Delay(1);
  co_return true;
}

// ---- what else changes while a thing is tried ----

struct BoolActivePreviewEffect : Component, IPreviewEffect {
  Ref<Node> sceneObject;
  bool invert = false;
  void Apply() override { sceneObject->SetActive(!invert); }
};
REFLECT(BoolActivePreviewEffect, Component, sceneObject, invert)

struct BoolAnimatorPreviewEffect : Component, IPreviewEffect {
  Ref<Animator> animator;  // none: the one beside it
  std::string parameter;
  bool inverse = false;
  void Apply() override {
    if (auto* its = animator ? animator.Get() : Get<Animator>()) its->Set(parameter, !inverse);
  }
};
REFLECT(BoolAnimatorPreviewEffect, Component, animator, parameter, inverse)

// Shows a neighbour whole that is still white.
struct ReplaceDestroyedSlotItemPreviewEffect : Component, IPreviewEffect {
  std::string slotId, newItemId;
  void Apply() override {
    auto* view = Container::Get<SlotsViewController>().GetSlotView(slotId);
    if (!view || !view->Slot().ItemId.Value().empty()) return;
    view->Set(newItemId);
    replaced = view;
  }
  void Abort() override {
    if (replaced) replaced->SetInstalled();
    replaced = nullptr;
  }

private:
  Ref<SlotView> replaced;
};
REFLECT(ReplaceDestroyedSlotItemPreviewEffect, Component, slotId, newItemId)

}  // namespace world
