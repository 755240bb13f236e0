/*
 * Runs the cycle of the energy harvest: a tick marks it ripe when the period is over, and taking
 * it adds the energy and starts the next period. Only the time of the last harvest is kept, so
 * growth needs no running count. The item's component switches the controller on and off.
 */
#include "game/world/slots/energy_tree.h"

#include "game/analytics/resources.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/sections.h"

namespace world {

SERVICE(EnergyTreeController)
REFLECT(EnergyTreeDef, void, Amount, Period)
SECTION(EnergyTreeDef, "EnergyTree")
REFLECT(EnergyTreeSave, void, IsEnabled, LastTick, HasGeneratedEnergy)
REFLECT(EnergyTreeData, Context, IsEnabled, LastTakeTime, HasGeneratedEnergy)
SAVED_SECTION(EnergyTreeData, "EnergyTree")

void EnergyTreeData::Restore(const EnergyTreeSave& save) {
  IsEnabled = save.IsEnabled;
  LastTakeTime = save.LastTick;
  HasGeneratedEnergy = save.HasGeneratedEnergy;
}

void EnergyTreeController::Tick() {
  // Taken at 1000 with a period of 600, it is ripe from 1600 on. A new tree has 0 here and so
  // ripens at its first tick.
  if (!data.HasGeneratedEnergy && time.GetUtcTime() >= data.LastTakeTime + def.Period) data.HasGeneratedEnergy = true;
}
void EnergyTreeController::TakeEnergy() {
  // Keeps a second call from paying twice for one harvest.
  if (!data.HasGeneratedEnergy) return;
  resources.Add(model::ResourceType::Energy, def.Amount, model::ResourceChangedReason::EnergyTree, true);
  data.LastTakeTime = time.GetUtcTime();
  data.HasGeneratedEnergy = false;
}
float EnergyTreeController::GetGrowth() const {
  if (data.HasGeneratedEnergy || def.Period <= 0) return 1;
  return std::clamp(static_cast<float>(time.GetUtcTime() - data.LastTakeTime) / static_cast<float>(def.Period), 0.f,
                    1.f);
}

struct EnergyGeneratorComponentDef : HarvestComponentDef<EnergyTreeController> {
  std::string Use() const override { return "item.BringsEnergy"; }
};
REFLECT(EnergyGeneratorComponentDef, SlotItemComponentDef)

AT(Init, Before("Model"), "EnergyTree", [] { Get<EnergyTreeController>().Initialize(); })

}  // namespace world
