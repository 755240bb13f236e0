#pragma once
#include "game/foundation/application_event_provider.h"
#include "game/foundation/time_provider.h"
#include "game/model/resources.h"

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

class EnergyTreeController {
public:
  EnergyTreeController(EnergyTreeData& data, EnergyTreeDef& def, model::ResourcesController& resources,
                       TimeProvider& time, ApplicationEventProvider& application)
      : data(data), def(def), resources(resources), time(time), application(application) {}
  void Initialize();
  void SetEnabled(bool isEnabled);  // a tree that is new is ripe
  void TakeEnergy();                // saves nothing
  void Tick();
  float GetGrowth() const;  // 1 is ripe

private:
  void Run();
  EnergyTreeData& data;
  EnergyTreeDef& def;
  model::ResourcesController& resources;
  TimeProvider& time;
  ApplicationEventProvider& application;
  Subscription ticks;
};

}  // namespace world
