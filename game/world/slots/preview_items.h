#pragma once
#include "game/ui/windows/window.h"
#include "game/world/slots/slots.h"

namespace world {

// What the pieces that are being looked at cost.
struct PreviewItemsWindow : ui::Window {
  Property<int> Cost;
  Property<bool> HasCost;
  Property<std::string> ResourceIcon;
  Completion<bool> Answer;

  explicit PreviewItemsWindow(const std::vector<std::string>& itemIds);
  void OnCancelButtonClick();
  void OnConfirmButtonClick();

protected:
  void Dispose() override { Answer.Complete(false); }

private:
  std::optional<model::CostDef> total;
};

// Shows pieces in their places before the player has them, wherever that is, and installs them if he wants to:
//
//   bool isTaken = co_await PreviewItems({"HomeLampArc"});
engine::Task<bool> PreviewItems(std::vector<std::string> itemIds);

}  // namespace world
