#pragma once
#include "game/foundation/application_event_provider.h"
#include "game/foundation/time_provider.h"
#include "game/model/economy/resources.h"

namespace model {

struct GeneratorDef {
  int Period = 0;            // seconds from one restore to the next
  int Amount = 0;            // what each one gives
  int MaxPauseDuration = 0;  // a longer pause ends by itself
};

struct GeneratorSave {
  std::int64_t LastGenTime = -1, NextGenTime = -1, PauseTime = -1;
};

// Seconds of UTC, -1 for none.
struct GeneratorData : Context {
  Property<std::int64_t> LastGenTime{-1}, NextGenTime{-1}, PauseTime{-1};
  Property<int> OverGenerated;  // what did not fit: a larger capacity claims it

  GeneratorSave Save() const { return {LastGenTime, NextGenTime, PauseTime}; }
  void Restore(const GeneratorSave& save);
};

// Energy comes back by itself, also while the game is closed.
class GeneratorController {
public:
  GeneratorController(GeneratorData& data, GeneratorDef& def, ResourcesController& resources, TimeProvider& time)
      : data(data), def(def), resources(resources), time(time) {}

  void Run(ApplicationEventProvider& application);  // each frame from now on
  void Tick();
  bool IsPaused() const { return data.PauseTime >= 0; }
  void Pause();
  void Unpause();
  void ApplyOverGenerated();
  int CalculateTimeTo(int requiredAmount) const;  // in seconds

private:
  bool IsSound() const { return def.Period > 0 && def.Amount > 0; }  // else it gives nothing
  void SetLastGenTime(std::int64_t value);
  GeneratorData& data;
  GeneratorDef& def;
  ResourcesController& resources;
  TimeProvider& time;
  Subscription ticks;
};

}  // namespace model
