#include "game/world/slots/magic_box.h"

#include "engine/core/random.h"
#include "game/analytics/resources.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/sections.h"

namespace world {

SERVICE(MagicBoxController)
REFLECT(MagicBoxDef, void, Period, Variants)
SECTION(MagicBoxDef, "MagicBox")
REFLECT(MagicBoxSave, void, IsEnabled, LastTick, RewardIdx)
REFLECT(MagicBoxData, Context, IsEnabled, LastTakeTime, RewardIdx)
SAVED_SECTION(MagicBoxData, "MagicBox")

void MagicBoxData::Restore(const MagicBoxSave& save) {
  IsEnabled = save.IsEnabled;
  LastTakeTime = save.LastTick;
  RewardIdx = save.RewardIdx;
}

void MagicBoxController::Tick() {
  if (data.RewardIdx >= 0 || def.Variants.empty() || time.GetUtcTime() < data.LastTakeTime + def.Period) return;
  data.RewardIdx = Random::Range(0, static_cast<int>(def.Variants.size()));
  Get<state::GameStateController>().Save("MagicBoxFilled");
}
model::Reward MagicBoxController::GetGeneratedReward() {
  if (data.RewardIdx < 0 || def.Variants.empty()) return nullptr;
  if (!packed) {
    packed = Clone(*def.Variants[std::min<std::size_t>(data.RewardIdx, def.Variants.size() - 1)]);
    if (packed->Amount == 0) packed->Randomize();
  }
  return packed;
}
void MagicBoxController::TakeReward() {
  auto reward = GetGeneratedReward();
  if (!reward) throw std::logic_error("Награда еще не сгенерирована");
  data.LastTakeTime = time.GetUtcTime();
  data.RewardIdx = -1;
  packed.reset();
  rewards.Apply(*reward, model::ResourceChangedReason::MagicBox);
}

struct RewardGeneratorComponentDef : HarvestComponentDef<MagicBoxController> {
  std::string Use() const override { return "item.BringsGifts"; }
};
REFLECT(RewardGeneratorComponentDef, SlotItemComponentDef)

AT(Init, Before("Model"), "MagicBox", [] { Get<MagicBoxController>().Initialize(); })

}  // namespace world
