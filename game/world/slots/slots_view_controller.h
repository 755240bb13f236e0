#pragma once
#include "engine/async/task.h"
#include "game/world/slots/slot_view.h"

namespace engine {
struct PointerEvent;
}

namespace world {

class ChangeSlotItemCommand;
struct TouchProgressMenu;

// The slots of the room that is seen: binds them to what the player has, and lets a finger that rests on a thing open
// its choice.
class SlotsViewController {
public:
  SlotsViewController(SlotsDef& def, SlotsData& data) : def(def), data(data) {}
  ~SlotsViewController();

  // Workers begin to read what will be seen in a room: else activating it waits for that. Held until then.
  std::vector<engine::AssetOperation> LoadTextures(const engine::Node& room, const std::string& locationId);
  void Activate(engine::Node& room, const std::string& locationId);
  void Deactivate();
  SlotView* GetSlotView(const std::string& slotId) const;
  std::vector<SlotView*> GetSlotViews() const;
  void SelectSlotItem(SlotView& view);  // opens its choice, in place of another one

private:
  void Bind(engine::Node& place, SlotData& slot);
  void OnHoldStarted(SlotView& view, const engine::PointerEvent& event);
  void OnHoldFinished(SlotView& view);
  void OnTap(SlotView& view);
  void HideMenu();
  engine::Task<> Choose(std::string slotId);
  void RefreshLight();
  engine::Task<> RefreshLightSoon();

  SlotsDef& def;
  SlotsData& data;
  engine::Ref<engine::Node> room;
  std::map<std::string, engine::Ref<SlotView>> views;
  std::vector<Subscription> listening;
  std::shared_ptr<TouchProgressMenu> menu;
  std::shared_ptr<ChangeSlotItemCommand> command;
  std::string selectedSlot;
  bool isLightStale = false;

public:
  engine::Scope scope;
};

}  // namespace world
