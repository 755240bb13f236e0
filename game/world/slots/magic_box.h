#pragma once
#include "game/binding/context.h"
#include "game/model/rewards.h"
#include "game/world/slots/harvest.h"

// Now and then there is a parcel in the parlour.
namespace world {

struct MagicBoxDef {
  int Period = 0;  // seconds from taking one to the next
  model::Rewards Variants;
};
struct MagicBoxSave {
  bool IsEnabled = false;
  std::int64_t LastTick = 0;
  int RewardIdx = -1;
};
struct MagicBoxData : Context {
  Property<bool> IsEnabled;
  Property<std::int64_t> LastTakeTime;  // UTC
  Property<int> RewardIdx{-1};          // of what waits; -1 for nothing
  MagicBoxSave Save() const { return {IsEnabled, LastTakeTime, RewardIdx}; }
  void Restore(const MagicBoxSave& save);
};

class MagicBoxController : public Harvest<MagicBoxData> {
public:
  MagicBoxController(MagicBoxData& data, MagicBoxDef& def, model::RewardsController& rewards, TimeProvider& time,
                     ApplicationEventProvider& application)
      : Harvest(data, time, application), def(def), rewards(rewards) {}
  model::Reward GetGeneratedReward();
  void TakeReward();  // throws when none waits; saves nothing
  void Tick() override;

private:
  MagicBoxDef& def;
  model::RewardsController& rewards;
  model::Reward packed;  // of which an amount may have been drawn
};

}  // namespace world
