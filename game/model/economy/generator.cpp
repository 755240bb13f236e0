/*
 * Gives energy for each whole period that has passed, on every application tick once Run has
 * subscribed. Only time stamps are kept, so the time while the game was closed counts at the first
 * tick. A negative LastGenTime means not started yet. A pause moves the stamp forward when it
 * ends.
 */
#include "game/model/economy/generator.h"

#include <limits>

#include "game/analytics/resources.h"
#include "game/foundation/service.h"
#include "game/model/sections.h"
#include "game/model/values.h"

namespace model {

SERVICE(GeneratorController)

REFLECT(GeneratorDef, void, Period, Amount, MaxPauseDuration)
SECTION(GeneratorDef, "Generator")
REFLECT(GeneratorSave, void, LastGenTime, NextGenTime, PauseTime)
REFLECT(GeneratorData, Context, LastGenTime, NextGenTime, PauseTime, OverGenerated)
SAVED_SECTION(GeneratorData, "EnergyGenerator")

void GeneratorData::Restore(const GeneratorSave& save) {
  LastGenTime = save.LastGenTime;
  NextGenTime = save.NextGenTime;
  PauseTime = save.PauseTime;
}

void GeneratorController::Run(ApplicationEventProvider& application) {
  Unpause();
  ticks = application.ApplicationTick.Subscribe([this] { Tick(); });
}

void GeneratorController::SetLastGenTime(std::int64_t value) {
  data.LastGenTime = value;
  data.NextGenTime = value + def.Period;
}

void GeneratorController::Tick() {
  if (!IsSound()) return;
  auto now = time.GetUtcTime();
  if (IsPaused()) {
    if (now - data.PauseTime <= def.MaxPauseDuration) return;
    Unpause();
  }
  if (data.LastGenTime < 0) SetLastGenTime(now);
  auto steps = (now - data.LastGenTime) / def.Period;
  if (steps > 0) {
    // Moves on by whole periods, not to now, so the started one isn't lost: after 1000 seconds
    // with a period of 300 the stamp moves by 900.
    SetLastGenTime(data.LastGenTime + def.Period * steps);
    // Both this and the stored surplus are held to half the largest int, so their sum below can't
    // overflow.
    auto amount = std::min<std::int64_t>(def.Amount * steps, std::numeric_limits<int>::max() / 2);
    int left = resources.Add(ResourceType::Energy, static_cast<int>(amount), ResourceChangedReason::ResourceGenerator);
    data.OverGenerated = std::min<int>(data.OverGenerated, std::numeric_limits<int>::max() / 2) + left;
  } else if (steps < 0) {
    // Less than a whole period back gives 0 steps and doesn't come here; the wait just gets
    // longer.
    SetLastGenTime(now);  // the clock went back
  }
  if (resources.IsFull(ResourceType::Energy)) SetLastGenTime(now);  // the next one comes a whole period after a spend
}

void GeneratorController::Pause() {
  if (!IsPaused()) data.PauseTime = time.GetUtcTime();
}
void GeneratorController::Unpause() {
  if (!IsPaused()) return;
  auto paused = std::min<std::int64_t>(time.GetUtcTime() - data.PauseTime, def.MaxPauseDuration);
  // Paused time doesn't count, but only up to the limit: a pause of 700 with a limit of 600 moves
  // the stamp by 600.
  SetLastGenTime(data.LastGenTime + paused);
  data.PauseTime = -1;
}

void GeneratorController::ApplyOverGenerated() {
  resources.Add(ResourceType::Energy, data.OverGenerated, ResourceChangedReason::ResourceGenerator);
  data.OverGenerated = 0;
}

int GeneratorController::CalculateTimeTo(int requiredAmount) const {
  auto missing = static_cast<std::int64_t>(requiredAmount) - resources.Get(ResourceType::Energy);
  if (missing <= 0 || !IsSound()) return 0;
  // Rounds up to whole periods: 12 missing at 5 each take 3.
  auto steps = (missing + def.Amount - 1) / def.Amount;
  return ToInt(static_cast<double>(data.LastGenTime + def.Period * steps - time.GetUtcTime()));
}

// Seconds until the energy is full.
struct EnergyRestoreTimeIntDef : IntDef {
  int Get() const override {
    int capacity = foundation::Get<ResourcesController>().GetResource(ResourceType::Energy).Capacity;
    return foundation::Get<GeneratorController>().CalculateTimeTo(capacity);
  }
};
REFLECT(EnergyRestoreTimeIntDef, IntDef)

}  // namespace model
