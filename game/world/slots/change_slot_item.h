#pragma once
#include "game/world/slots/slot_selector_window.h"

namespace world {

// Lets the player choose what stands in one slot, or in several together, and pay for it. Each choice is shown in the
// room at once:
//
//   bool isChanged = co_await ChangeSlotItemCommand({"HomeSofa"}).Execute();
class ChangeSlotItemCommand {
public:
  explicit ChangeSlotItemCommand(std::vector<std::string> slotIds, bool lockCancel = false, bool autoFocus = true)
      : slotIds(std::move(slotIds)), lockCancel(lockCancel), autoFocus(autoFocus) {}
  engine::Task<bool> Execute();
  bool Abort();  // false: the player has to choose

private:
  std::vector<std::string> slotIds;
  bool lockCancel, autoFocus;
  std::weak_ptr<SlotSelectorWindow> selector;
};

}  // namespace world
