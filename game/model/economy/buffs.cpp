/*
 * Switches named effects on and off by id and remembers which are on. Activate and Deactivate look
 * up the definition, run its effect and then change the saved set. After a restart the set must be
 * loaded first; the controller's Restore then puts each effect back through its definition.
 */
#include "game/model/economy/buffs.h"

#include "game/analytics/resources.h"
#include "game/foundation/service.h"
#include "game/model/economy/generator.h"
#include "game/model/sections.h"

namespace model {

SERVICE(BuffsController)

REFLECT(BuffDef, void)
REFLECT(BuffsDef, void, Buffs)
SECTION(BuffsDef, "Buffs")
REFLECT(BuffsSave, void, ActiveBuffs)
SAVED_SECTION(BuffsData, "Buffs")

BuffDef* BuffsController::GetDef(const std::string& id) const {
  auto* found = def.Buffs.Find(id);
  return found ? found->get() : nullptr;
}

void BuffsController::Activate(const std::string& id) {
  auto* buff = GetDef(id);
  if (IsActive(id)) return Console::Error("[BuffsController] Buff " + id + " already activated");
  if (!buff) return Console::Error("[BuffsController] Buff " + id + " not found");
  buff->Apply();
  data.ActiveBuffs.insert(id);
}

void BuffsController::Deactivate(const std::string& id) {
  auto* buff = GetDef(id);
  if (!IsActive(id)) return Console::Error("[BuffsController] Buff " + id + " already deactivated");
  if (!buff) return Console::Error("[BuffsController] Buff " + id + " not found");
  buff->Revert();
  data.ActiveBuffs.erase(id);
}

void BuffsController::Restore() {
  for (auto& id : data.ActiveBuffs) {
    if (auto* buff = GetDef(id)) buff->Restore();
    else Console::Error("[BuffsController] Buff " + id + " not found");
  }
}

namespace {
ResourceData& Energy() { return Get<ResourcesData>().Get(ResourceType::Energy); }
}  // namespace

struct InfiniteEnergyBuffDef : BuffDef {
  void Apply() override {
    // Only switching on fills the energy. Restore leaves the amount alone, so a restart gives
    // nothing extra.
    Restore();
    Get<ResourcesController>().Add(ResourceType::Energy, Energy().Capacity, ResourceChangedReason::InfiniteEnergyBuff);
  }
  // The definition's address is the key of the claim, so Revert drops only this buff's claim and
  // leaves others that overlap.
  void Restore() override { Energy().SetInfinite(this, true); }
  void Revert() override { Energy().SetInfinite(this, false); }
};
REFLECT(InfiniteEnergyBuffDef, BuffDef)

struct EnergyCapacityBuffDef : BuffDef {
  int Amount = 0;
  void Apply() override {
    // Amount is the new capacity, not an addition: a base of 100 with Amount 150 gives 150.
    Energy().RaiseCapacity(this, Amount);
    // Must follow the raise: energy that was generated without room for it goes into the new room.
    Get<GeneratorController>().ApplyOverGenerated();
  }
  void Restore() override { Apply(); }
  void Revert() override { Energy().LowerCapacity(this); }
};
REFLECT(EnergyCapacityBuffDef, BuffDef, Amount)

struct BuffCollectionDef : BuffDef {
  std::vector<std::shared_ptr<BuffDef>> Buffs;
  void Apply() override { Each(&BuffDef::Apply); }
  void Restore() override { Each(&BuffDef::Restore); }
  void Revert() override { Each(&BuffDef::Revert); }

private:
  void Each(void (BuffDef::*call)()) {
    for (auto& buff : Buffs)
      if (buff) (*buff.*call)();
  }
};
REFLECT(BuffCollectionDef, BuffDef, Buffs)

}  // namespace model
