/*
 * Runs one choice for one or several slots: opens the selector, shows each selection on trial, and
 * installs the result if it can be bought. Execute returns true even if everything chosen was
 * installed already.
 */
#include "game/world/slots/change_slot_item.h"

#include "game/foundation/container.h"
#include "game/world/slots/slot_trial.h"
#include "game/world/slots/slots_controller.h"

namespace world {
Task<bool> ChangeSlotItemCommand::Execute() {
  std::vector<SlotData*> slots;
  for (auto& id : slotIds)
    if (auto* slot = Get<SlotsData>().GetSlot(id)) slots.push_back(slot);
    else throw std::out_of_range("Can't find slot with id=" + id);

  SlotTrial trial(slotIds, autoFocus && slotIds.size() == 1);
  auto window = ui::Make<SlotSelectorWindow>(slots);
  selector = window;
  window->IsCancelLocked = lockCancel;
  auto trying = window->SelectionChanged.Subscribe([&](const std::vector<std::string>& ids) { trial.Show(ids); });
  window->SetActive(true);
  // The temporary keeps the window alive during the wait and lets go of it with this statement, so
  // Execute no longer holds it while installing.
  auto chosen = co_await Completion(std::exchange(window, nullptr)->Chosen);

  auto& controller = Get<SlotsController>();
  if (chosen.empty() || !controller.CanBePurchased(chosen)) co_return false;
  for (std::size_t i = 0; i < chosen.size(); ++i) {
    if (controller.IsInstalled(chosen[i])) continue;
    controller.IntallSlotItem(chosen[i]);
    trial.PlayBuildingEffect(i);
  }
  co_return true;
}

bool ChangeSlotItemCommand::Abort() {
  auto window = selector.lock();
  // With no window open there is nothing to cancel, which counts as aborted.
  if (!window) return true;
  window->OnCancelButtonClick();
  return !window->IsCancelLocked;
}

}  // namespace world
