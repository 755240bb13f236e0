#pragma once
#include "game/model/economy/resources.h"
#include "game/world/slots/harvest.h"

// The tree at the stop grows energy, and somebody has to pick it.
namespace world {

struct EnergyTreeDef {
  int Amount = 0;  // of energy
  int Period = 0;  // seconds from one harvest to the next
};
struct EnergyTreeSave {
  bool IsEnabled = false;
  std::int64_t LastTick = 0;
  bool HasGeneratedEnergy = false;
};
struct EnergyTreeData : Context {
  Property<bool> IsEnabled;
  Property<std::int64_t> LastTakeTime;  // UTC
  Property<bool> HasGeneratedEnergy;
  EnergyTreeSave Save() const { return {IsEnabled, LastTakeTime, HasGeneratedEnergy}; }
  void Restore(const EnergyTreeSave& save);
};

class EnergyTreeController : public Harvest<EnergyTreeData> {
public:
  EnergyTreeController(EnergyTreeData& data, EnergyTreeDef& def, model::ResourcesController& resources,
                       TimeProvider& time, ApplicationEventProvider& application)
      : Harvest(data, time, application), def(def), resources(resources) {}
  void TakeEnergy();  // saves nothing
  void Tick() override;
  float GetGrowth() const;  // 1 is ripe

private:
  void OnEnabled() override { data.LastTakeTime = 0; }  // a tree that is new is ripe
  EnergyTreeDef& def;
  model::ResourcesController& resources;
};

}  // namespace world
