#include "game/analytics/resources.h"
#include "game/foundation/container.h"
#include "game/model/rewards.h"
#include "game/world/slots/slots_controller.h"

// What content asks about slots and the things in them, and things as rewards.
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

struct SlotItemRewardDef : model::RewardDef {
  std::string SlotId, ItemId;
  bool JustAcquire = false;          // it is put up by the player
  bool DontForceUnlockSlot = false;  // put up at once only where the player could
  std::string GetDefaultIconName() const override { return ItemId; }
  std::string ToString() const override { return "[Type=" + TypeName(*this) + ", ItemId=" + ItemId + "]"; }
};
REFLECT(SlotItemRewardDef, model::RewardDef, SlotId, ItemId, JustAcquire, DontForceUnlockSlot)

struct SlotItemRewardApplier : model::RewardApplier<SlotItemRewardDef> {
  void Apply(const SlotItemRewardDef& reward, model::ResourceChangedReason reason) override {
    auto& slots = Get<SlotsController>();
    auto* slot = slots.GetSlotByItemId(reward.ItemId);
    if (!slot) throw std::out_of_range("Не могу найти слот для предмета " + reward.ItemId);
    // A gift costs nothing, whatever its price is in the room.
    if (slot->AcquiredItems.insert(reward.ItemId).second) analytics::TrackReceive(reward.ItemId, 1, reason);
    if (reward.JustAcquire) return;
    if (reward.DontForceUnlockSlot && !(slots.CanBeInstalled(reward.ItemId) && slot->IsUnlocked())) return;
    slots.IntallSlotItem(reward.ItemId);
  }
  bool IsAlreadyApplied(const SlotItemRewardDef& reward) override {
    return Get<SlotsController>().IsAcquired(reward.ItemId);
  }
};
REWARD_APPLIER(SlotItemRewardApplier)

}  // namespace world
