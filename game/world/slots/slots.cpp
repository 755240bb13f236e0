/*
 * Looks up slots and items in the definitions and keeps the player's state for each slot. SlotData
 * objects are made on first use, and all later lookups of the same slot give the same object.
 * Saving leaves out slots that hold nothing beyond what the definitions give, and restoring merges
 * the saved ones into those present.
 */
#include "game/world/slots/slots.h"

#include "game/model/section_files.h"
#include "game/model/sections.h"

namespace world {

REFLECT(SlotItemComponentDef, void)
REFLECT(SlotItemDef, void, Id, Icon, Cost, Components, IsHidden, IsFreeForQuest, Restriction)
REFLECT(SlotDef, void, Id, Location, DefaultItemId, IsUnlocked, Items)
REFLECT(SlotsDef, void, Slots)
SECTION(SlotsDef, "Slots")
SECTION_FILES(.Section = "Slots", .Folder = "slotitemdefs", .Keys = {{"Slots", "Id"}})
REFLECT(SlotSave, void, Id, ItemId, State, AcquiredItems)
REFLECT(SlotsSave, void, Slots)
REFLECT(SlotData, Context, Id, ItemId, State)
SAVED_SECTION(SlotsData, "Slots")

const SlotDef* SlotsDef::Find(std::string_view slotId) const {
  // The result points into Slots, so it holds only as long as that vector isn't changed.
  auto found = std::ranges::find(Slots, slotId, &SlotDef::Id);
  return found == Slots.end() ? nullptr : &*found;
}
const SlotDef* SlotsDef::FindByItem(std::string_view itemId, const SlotItemDef** item) const {
  for (auto& slot : Slots) {
    auto found = std::ranges::find(slot.Items, itemId, &SlotItemDef::Id);
    if (found == slot.Items.end()) continue;
    // Written only on a hit, so a caller has to start from null, as GetItemDef does.
    if (item) *item = &*found;
    return &slot;
  }
  return nullptr;
}

const SlotDef& SlotData::Def() const {
  if (auto* def = Get<SlotsDef>().Find(Id)) return *def;
  throw std::out_of_range("Can't find slot with id=" + Id);
}

bool SlotData::IsItemAvailable(const SlotItemDef& item) const {
  // Owning an item outweighs both a locked slot and IsHidden, but not the restriction: a hidden
  // reward in a locked slot is offered once its restriction passes.
  return (IsAcquired(item.Id) || (IsUnlocked() && !item.IsHidden)) && IsPasses(item.Restriction);
}
std::vector<const SlotItemDef*> SlotData::GetAvailableItems() const {
  std::vector<const SlotItemDef*> available;
  for (auto& item : Def().Items)
    if (IsItemAvailable(item)) available.push_back(&item);
  return available;
}
bool SlotData::CanBeOpened() const {
  return (IsUnlocked() || !AcquiredItems.empty()) && GetAvailableItems().size() > 1;
}

SlotSave SlotData::Save() const { return {Id, ItemId, State, {AcquiredItems.begin(), AcquiredItems.end()}}; }
void SlotData::Restore(const SlotSave& save) {
  AcquiredItems = {save.AcquiredItems.begin(), save.AcquiredItems.end()};
  auto* def = Get<SlotsDef>().Find(Id);
  // A slot that is open from the start keeps the state Make gave it, so an older save with State 0
  // can't lock it again.
  if (!def || !def->IsUnlocked) State = save.State;
  // Set last, so whoever listens to ItemId finds the state and the acquired items already
  // restored.
  ItemId = save.ItemId;
}

SlotData& SlotsData::Make(const std::string& slotId) {
  // The index operator puts in a null pointer for a new id, which tells a first call from later
  // ones.
  auto& slot = slots[slotId];
  if (slot) return *slot;
  slot = std::make_shared<SlotData>();
  slot->Id = slotId;
  if (auto* known = def.Find(slotId); known && known->IsUnlocked) slot->State = static_cast<int>(SlotState::Unlocked);
  return *slot;
}
// The definitions are checked here and not in Make, because Restore must also make slots that they
// lack.
SlotData* SlotsData::GetSlot(const std::string& slotId) { return def.Find(slotId) ? &Make(slotId) : nullptr; }
SlotData* SlotsData::GetSlotByItemId(std::string_view itemId) {
  auto* slot = def.FindByItem(itemId);
  return slot ? &Make(slot->Id) : nullptr;
}
const SlotItemDef* SlotsData::GetItemDef(std::string_view itemId) const {
  const SlotItemDef* item = nullptr;
  def.FindByItem(itemId, &item);
  return item;
}

SlotsSave SlotsData::Save() const {
  SlotsSave save;
  for (auto& [id, slot] : slots) {
    auto* known = def.Find(id);
    bool isFromStart = known && known->IsUnlocked;
    // A slot open from the start with nothing acquired is skipped, as Make can rebuild it. One
    // unlocked during play is written even without items.
    if (!slot->AcquiredItems.empty() || (slot->IsUnlocked() && !isFromStart)) save.Slots.push_back(slot->Save());
  }
  return save;
}
void SlotsData::Restore(const SlotsSave& save) {
  for (auto& slot : save.Slots) Make(slot.Id).Restore(slot);
}

}  // namespace world
