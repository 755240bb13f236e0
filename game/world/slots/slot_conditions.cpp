#include "game/foundation/container.h"
#include "game/model/restrictions.h"
#include "game/world/slots/slots_controller.h"

// What content asks about slots and the things in them.
namespace world {

using model::RestrictionDef;

struct SlotUnlockedRestrictionDef : RestrictionDef {
  std::string SlotId;
  bool IsPasses() const override { return Get<SlotsController>().IsUnlocked(SlotId); }
};
REFLECT(SlotUnlockedRestrictionDef, RestrictionDef, SlotId)

struct AllSlotsUnlockedRestrictionDef : RestrictionDef {
  std::vector<std::string> SlotIds;
  bool IsPasses() const override {
    return std::ranges::all_of(SlotIds, [](auto& id) { return Get<SlotsController>().IsUnlocked(id); });
  }
};
REFLECT(AllSlotsUnlockedRestrictionDef, RestrictionDef, SlotIds)

struct SlotInstalledRestrictionDef : RestrictionDef {
  std::string ItemId;
  bool IsPasses() const override { return Get<SlotsController>().IsInstalled(ItemId); }
};
REFLECT(SlotInstalledRestrictionDef, RestrictionDef, ItemId)

static bool IsOwned(const std::string& itemId) {  // what a subscription lends isn't
  auto* slot = Get<SlotsData>().GetSlotByItemId(itemId);
  return slot && slot->IsAcquired(itemId);
}

struct ItemAcquiredRestrictionDef : RestrictionDef {
  std::string ItemId;
  bool IsPasses() const override { return IsOwned(ItemId); }
};
REFLECT(ItemAcquiredRestrictionDef, RestrictionDef, ItemId)

struct AnyItemAcquiredRestrictionDef : RestrictionDef {
  std::vector<std::string> ItemIds;
  bool IsPasses() const override { return std::ranges::any_of(ItemIds, IsOwned); }
};
REFLECT(AnyItemAcquiredRestrictionDef, RestrictionDef, ItemIds)

}  // namespace world
