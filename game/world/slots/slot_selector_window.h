#pragma once
#include "game/ui/windows/window.h"
#include "game/world/slots/slots.h"

namespace world {

// One choice: an item for each of the slots that change together.
struct SlotItem : Context {
  std::vector<std::string> Ids;
  std::string Icon, Name;
  std::string Use;  // what it does for the player; empty for what only looks nice
  std::optional<model::ResourceType> CostType;
  std::string CostIcon;
  int CostAmount = 0;
  bool HasUse = false, HasCost = false, IsAcquired = true, IsInstalled = true, CanBeInstalled = true;
  Property<bool> IsSelected;
  Event<> Clicked;

  SlotItem() = default;
  explicit SlotItem(const std::vector<const SlotItemDef*>& items);
  void OnClick() { Clicked(); }
};

// A row of things to choose from. It buys nothing itself: whoever opened it is told of each choice, and of the last
// one.
struct SlotSelectorWindow : ui::Window {
  Collection<SlotItem> Items;
  VariableContext<SlotItem> SelectedItem;
  Property<bool> HasSelection, IsConfirmLocked{true}, IsCancelLocked;

  Event<const std::vector<std::string>&> SelectionChanged;
  Completion<std::vector<std::string>> Chosen;  // nothing: all stays as it was

  explicit SlotSelectorWindow(std::vector<SlotData*> slots);
  void OnConfirmButtonClick();
  void OnCancelButtonClick();
  bool OnBackButtonClick() override;

protected:
  void OnActivated() override;  // also when it comes back from below another window: prices may have changed
  void Dispose() override { Chosen.Complete(); }

private:
  void SelectItem(const std::shared_ptr<SlotItem>& item);
  std::vector<Ref<SlotData>> slots;
};

}  // namespace world
