#pragma once
#include <set>

#include "game/binding/context.h"
#include "game/model/economy/resources.h"

// A slot is a place in a room for one of several things: a sofa, a lamp, a carpet. Here is what can stand there and
// what the player has; SlotsController buys and installs.
namespace world {

struct SlotData;

// Something that goes on in the game while an item with it is installed.
struct SlotItemComponentDef {
  virtual ~SlotItemComponentDef() = default;
  virtual void Add(SlotData& slot) const = 0;
  virtual void Remove(SlotData& slot) const = 0;
  virtual std::string Use() const { return {}; }  // the key of what it does for the player, in a few words
};

struct SlotItemDef {
  std::string Id, Icon;
  std::optional<model::CostDef> Cost;
  std::vector<std::shared_ptr<SlotItemComponentDef>> Components;
  bool IsHidden = false;        // only offered to those who have it, as a reward
  bool IsFreeForQuest = false;  // while a quest is played
  model::Restrictions Restriction;
};
struct SlotDef {
  std::string Id, Location;
  std::string DefaultItemId;  // what is to be seen while nothing is installed
  bool IsUnlocked = false;    // from the start
  std::vector<SlotItemDef> Items;
};
struct SlotsDef {
  std::vector<SlotDef> Slots;
  const SlotDef* Find(std::string_view slotId) const;
  // Of the first slot that has it.
  const SlotDef* FindByItem(std::string_view itemId, const SlotItemDef** item = nullptr) const;
};

enum class SlotState { Locked, Unlocked };

struct SlotSave {
  std::string Id, ItemId;
  int State = 0;
  std::vector<std::string> AcquiredItems;
};
struct SlotsSave {
  std::vector<SlotSave> Slots;
};

struct SlotData : Context {
  std::string Id;
  Property<std::string> ItemId;  // what is installed; empty for nothing
  Property<int> State;
  std::set<std::string> AcquiredItems;

  const SlotDef& Def() const;
  bool IsUnlocked() const { return State == static_cast<int>(SlotState::Unlocked); }
  bool IsAcquired(const std::string& itemId) const { return AcquiredItems.contains(itemId); }
  bool IsItemAvailable(const SlotItemDef& item) const;
  std::vector<const SlotItemDef*> GetAvailableItems() const;
  bool CanBeOpened() const;  // there is a choice

  SlotSave Save() const;
  void Restore(const SlotSave& save);
};

class SlotsData {
public:
  explicit SlotsData(SlotsDef& def) : def(def) {}
  // Null where the definitions know nothing of it.
  SlotData* GetSlot(const std::string& slotId);
  SlotData* GetSlotByItemId(std::string_view itemId);
  const SlotItemDef* GetItemDef(std::string_view itemId) const;

  SlotsSave Save() const;
  void Restore(const SlotsSave& save);

private:
  SlotData& Make(const std::string& slotId);
  SlotsDef& def;
  // Also those that definitions lack at the moment: what was bought is there when they come back.
  std::map<std::string, std::shared_ptr<SlotData>> slots;
};

}  // namespace world
