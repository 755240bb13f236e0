#pragma once
#include "game/model/restrictions.h"
#include "game/state/game_state_controller.h"
#include "game/world/slots/slots.h"

namespace world {

// What slots ask the story, which comes later in the house and makes itself known: SERVICE(ISlotsStory, …).
struct ISlotsStory {
  virtual ~ISlotsStory() = default;
  virtual bool IsPlaying() const = 0;                                                     // a quest
  virtual std::optional<int> GetDayOfSlot(const std::string& slotId) const = 0;           // whose quest opens it
  virtual std::optional<int> GetDayOf(const model::RestrictionDef& condition) const = 0;  // whose quest fulfils it
};

// Which things the player has, what they cost, and what happens when one comes into its slot.
class SlotsController {
public:
  engine::Event<> SlotInstalled;

  SlotsController(SlotsDef& def, SlotsData& data, model::ResourcesController& resources,
                  state::GameStateController& state)
      : def(def), data(data), resources(resources), state(state) {}

  SlotData* GetSlotByItemId(std::string_view itemId) const { return data.GetSlotByItemId(itemId); }
  const SlotItemDef* GetSlotItemDef(std::string_view itemId) const { return data.GetItemDef(itemId); }
  const SlotsDef& GetDef() const { return def; }

  bool IsUnlocked(const std::string& slotId) const { return Slot(slotId).IsUnlocked(); }
  void UnlockSlot(const std::string& slotId);  // saves nothing

  // These throw, and change nothing, when the item is unknown, closed or too dear.
  void AcquireItem(const std::string& itemId);  // saves nothing
  void IntallSlotItem(const std::string& itemId);

  bool CanBeInstalled(std::string_view itemId) const;
  bool CanBePurchased(const std::vector<std::string>& itemIds) const;  // all of them together
  bool IsAcquired(const std::string& itemId) const;
  bool IsInstalled(const std::string& itemId) const;
  std::optional<model::CostDef> CalculateCost(const std::string& itemId) const;  // what is still to pay
  // The day of the story on which it can be had: -1 for now, the largest number for nobody knows.
  int GetUnlockDayIndex(const std::string& itemId) const;

private:
  SlotData& Slot(const std::string& slotId) const;
  SlotData& SlotFor(const std::string& itemId) const;
  const SlotItemDef& Item(const std::string& itemId) const;
  SlotsDef& def;
  SlotsData& data;
  model::ResourcesController& resources;
  state::GameStateController& state;
};

}  // namespace world
