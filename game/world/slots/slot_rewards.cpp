#include "game/analytics/resources.h"
#include "game/foundation/container.h"
#include "game/model/reward_names.h"
#include "game/state/definitions/definitions.h"
#include "game/world/slots/slots_controller.h"

namespace world {

struct SlotItemRewardDef : model::RewardDef {
  std::string SlotId, ItemId;
  bool JustAcquire = false;          // it is put up by the player
  bool DontForceUnlockSlot = false;  // put up at once only where the player could
  std::string GetDefaultIconName() const override { return ItemId; }
  std::string ToString() const override { return "[Type=" + TypeName(*this) + ", ItemId=" + ItemId + "]"; }
};
REFLECT(SlotItemRewardDef, model::RewardDef, SlotId, ItemId, JustAcquire, DontForceUnlockSlot)
CHECK_IDS("SlotItemRewardDef.SlotId", "Slots", "Slots")
CHECK_IDS("SlotItemRewardDef.ItemId", "Slots", "Slots.Items")
REWARD_NAME(SlotItemRewardDef, "item." + reward.ItemId + ".name")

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
  // What a subscription lends isn't the player's yet.
  std::optional<bool> IsNeeded(const SlotItemRewardDef& reward) override {
    auto* slot = Get<SlotsController>().GetSlotByItemId(reward.ItemId);
    return !slot || !slot->IsAcquired(reward.ItemId);
  }
};
REWARD_APPLIER(SlotItemRewardApplier)

}  // namespace world
