/*
 * Defines restrictions that content can use to ask about slots, the pictures in them and whether
 * another can be drawn. Each reads the current state from PictureSlotsController when asked and
 * changes nothing; those that look into slots share LevelIn.
 */
#include "game/foundation/container.h"
#include "game/library/older/slots.h"
#include "game/model/restrictions.h"

// What conditions can ask about the slots of the older library.
namespace library {

REFLECT_ENUM(RandomLevelConditions, Energy, Ad, AdTicket)

namespace {

PictureSlotsController& Slots() { return Get<PictureSlotsController>(); }
std::string LevelIn(int slot) {  // none in one that the player lacks
  // The range is checked first because GetSlotLevel uses at(), which throws for a slot that does
  // not exist.
  auto* level = slot >= 0 && slot < Slots().GetNumAppliedSlots() ? Slots().GetSlotLevel(slot) : nullptr;
  return level ? level->Id : "";
}

struct PineStoryHasEnoughLevelsRestrictionDef : model::RestrictionDef {
  int RequiredAmount = 0;
  bool IsPasses() const override {
    int full = 0;
    for (int slot = 0; slot < Slots().GetNumAppliedSlots(); ++slot) full += LevelIn(slot).empty() ? 0 : 1;
    return full >= RequiredAmount;
  }
};
REFLECT(PineStoryHasEnoughLevelsRestrictionDef, model::RestrictionDef, RequiredAmount)

struct PineStoryHasFreeSlotsRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override { return Slots().GetFreeSlotIndex().has_value(); }
};
REFLECT(PineStoryHasFreeSlotsRestrictionDef, model::RestrictionDef)

struct PineStoryHasEmptySlotRestrictionDef : model::RestrictionDef {
  int Slot = 0;
  // A slot out of range counts as empty too: with 3 slots, Slot 5 passes.
  bool IsPasses() const override { return LevelIn(Slot).empty(); }
};
REFLECT(PineStoryHasEmptySlotRestrictionDef, model::RestrictionDef, Slot)

struct PineStoryHasSpecificLevelRestrictionDef : model::RestrictionDef {
  int SlotIdx = 0;
  std::string LevelId;
  // LevelIn gives an empty id for an empty slot, so without the first check an unset LevelId would
  // match one.
  bool IsPasses() const override { return !LevelId.empty() && LevelIn(SlotIdx) == LevelId; }
};
REFLECT(PineStoryHasSpecificLevelRestrictionDef, model::RestrictionDef, SlotIdx, LevelId)

struct PineStoryCanTakeLevelRestrictionDef : model::RestrictionDef {
  RandomLevelConditions Conditions{};
  bool IsPasses() const override { return Slots().CanTakeRandomLevel(Conditions); }
};
REFLECT(PineStoryCanTakeLevelRestrictionDef, model::RestrictionDef, Conditions)

}  // namespace
}  // namespace library
