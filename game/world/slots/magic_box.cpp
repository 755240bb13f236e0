#include "game/world/slots/magic_box.h"

#include "engine/core/random.h"
#include "game/analytics/resources.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/sections.h"
#include "game/world/slots/slots.h"

namespace world {

SERVICE(MagicBoxController)
REFLECT(MagicBoxDef, void, Period, Variants)
SECTION(MagicBoxDef, "MagicBox", 23)
REFLECT(MagicBoxSave, void, IsEnabled, LastTick, RewardIdx)
REFLECT(MagicBoxData, Context, IsEnabled, LastTakeTime, RewardIdx)
SAVED_SECTION(MagicBoxData, "MagicBox", 24)

void MagicBoxData::Restore(const MagicBoxSave& save) {
  IsEnabled = save.IsEnabled;
  LastTakeTime = save.LastTick;
  RewardIdx = save.RewardIdx;
}

void MagicBoxController::Initialize() {
  Run();
  data.LastTakeTime = std::min<std::int64_t>(data.LastTakeTime, time.GetUtcTime());  // the clock may have gone back
}
void MagicBoxController::Run() {
  if (!data.IsEnabled) ticks.End();
  else if (!ticks) ticks = application.ApplicationTick.Subscribe([this] { Tick(); });
}
void MagicBoxController::SetEnabled(bool isEnabled) {
  if (isEnabled == data.IsEnabled) return;
  data.IsEnabled = isEnabled;
  Run();
}
void MagicBoxController::Tick() {
  if (data.RewardIdx >= 0 || def.Variants.empty() || time.GetUtcTime() < data.LastTakeTime + def.Period) return;
  data.RewardIdx = Random::Range(0, static_cast<int>(def.Variants.size()));
}
model::Reward MagicBoxController::GetGeneratedReward() const {
  if (data.RewardIdx < 0 || def.Variants.empty()) return nullptr;
  auto& reward = def.Variants[std::min<std::size_t>(data.RewardIdx, def.Variants.size() - 1)];
  if (reward->Amount == 0) reward->Randomize();
  return reward;
}
void MagicBoxController::TakeReward() {
  auto reward = GetGeneratedReward();
  if (!reward) throw std::logic_error("Награда еще не сгенерирована");
  data.LastTakeTime = time.GetUtcTime();
  data.RewardIdx = -1;
  rewards.Apply(*reward, model::ResourceChangedReason::MagicBox);
}

struct RewardGeneratorComponentDef : SlotItemComponentDef {
  void Add(SlotData&) const override { Get<MagicBoxController>().SetEnabled(true); }
  void Remove(SlotData&) const override { Get<MagicBoxController>().SetEnabled(false); }
};
REFLECT(RewardGeneratorComponentDef, SlotItemComponentDef)

AT(Init, 182, "MagicBox", [] { Get<MagicBoxController>().Initialize(); })

}  // namespace world
