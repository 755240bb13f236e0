/*
 * Turns the items of one or more slots into a row of choices and hands the final pick to whoever
 * waits on Chosen. Each activation rebuilds the row and restores the selection, and each selection
 * goes out through SelectionChanged. Confirm answers with the ids of the selected choice, cancel
 * with nothing.
 */
#include "game/world/slots/slot_selector_window.h"

#include "engine/core/text.h"
#include "game/foundation/container.h"
#include "game/world/slots/not_enough.h"
#include "game/world/slots/slots_controller.h"

namespace world {

REFLECT(SlotItem, Context, Icon, Name, Use, HasUse, CostIcon, CostAmount, HasCost, IsAcquired, IsInstalled,
        CanBeInstalled, IsSelected, OnClick)
REFLECT(SlotSelectorWindow, ui::Window, Items, SelectedItem, HasSelection, IsConfirmLocked, IsCancelLocked,
        OnConfirmButtonClick, OnCancelButtonClick)

SlotItem::SlotItem(const std::vector<const SlotItemDef*>& items)
    : Icon(items.front()->Icon), Name("item." + items.front()->Id + ".name") {
  auto& controller = Get<SlotsController>();
  // The flags start as true and are narrowed item by item, so a set counts as acquired or
  // installed only if each of its items is.
  for (auto* item : items) {
    Ids.push_back(item->Id);
    IsAcquired = IsAcquired && controller.IsAcquired(item->Id);
    IsInstalled = IsInstalled && controller.IsInstalled(item->Id);
    for (auto& component : item->Components)
      if (component && Use.empty()) Use = component->Use();
    // Acquired items have no cost, so the sum holds what is still to pay: of two items at 100 and
    // 50, with the first acquired, it is 50.
    if (auto cost = controller.CalculateCost(item->Id); cost && cost->Amount > 0) {
      CostType = cost->Type;
      CostIcon = ToLower(EnumName(cost->Type));
      CostAmount += cost->Amount;
    }
  }
  HasUse = !Use.empty();
  HasCost = CostType.has_value();
  CanBeInstalled = controller.CanBePurchased(Ids);
}

SlotSelectorWindow::SlotSelectorWindow(std::vector<SlotData*> of) : slots(of.begin(), of.end()) {}

void SlotSelectorWindow::OnActivated() {
  std::vector<std::vector<const SlotItemDef*>> available;
  for (auto& slot : slots) available.push_back(slot->GetAvailableItems());
  // Choice i joins the i-th available item of each slot, so the shortest list sets the count:
  // lists of 4 and 3 give 3 choices. There must be at least one slot, as min needs a non-empty
  // range.
  std::size_t count = std::ranges::min(available, {}, &std::vector<const SlotItemDef*>::size).size();
  // The SlotItem objects are made anew below, so the earlier selection can be found again only by
  // its ids.
  auto before = SelectedItem ? SelectedItem->Ids : std::vector<std::string>();
  std::vector<std::shared_ptr<SlotItem>> items;
  std::shared_ptr<SlotItem> chosen, installed;
  for (std::size_t i = 0; i < count; ++i) {
    std::vector<const SlotItemDef*> together;
    for (auto& ofSlot : available) together.push_back(ofSlot[i]);
    auto& item = items.emplace_back(std::make_shared<SlotItem>(together));
    // A shared pointer captured here would let the item keep itself alive through its own Clicked
    // event.
    item->Clicked.Always([this, item = Ref(item.get())] {
      if (item) SelectItem(std::static_pointer_cast<SlotItem>(item->shared_from_this()));
    });
    if (item->Ids.front() == slots.front()->ItemId.Value()) installed = item;
    if (item->Ids == before) chosen = item;
  }
  Items.SetItems(items);
  // Both may be null; then nothing is selected and confirming stays locked.
  SelectItem(chosen ? chosen : installed);
}

void SlotSelectorWindow::SelectItem(const std::shared_ptr<SlotItem>& item) {
  if (SelectedItem) SelectedItem->IsSelected = false;
  SelectedItem = item;
  HasSelection = item != nullptr;
  IsConfirmLocked = !item || !item->CanBeInstalled;
  if (!item) return;
  item->IsSelected = true;
  SelectionChanged(item->Ids);
}

void SlotSelectorWindow::OnConfirmButtonClick() {
  if (!IsConfirmLocked) {
    // An unlocked confirm implies a selected item, because SelectItem sets both together. The ids
    // go in before Destroy, as Dispose completes Chosen with nothing.
    Chosen.Complete(SelectedItem->Ids);
    Destroy();
  } else if (SelectedItem && SelectedItem->CostType) {
    ShowNotEnoughResources(*SelectedItem->CostType, SelectedItem->CostAmount);
  }
}
void SlotSelectorWindow::OnCancelButtonClick() {
  if (IsCancelLocked) return;
  Chosen.Complete();
  Destroy();
}
bool SlotSelectorWindow::OnBackButtonClick() {
  OnCancelButtonClick();
  return true;
}

}  // namespace world
