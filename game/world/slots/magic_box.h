#pragma once
#include "game/binding/context.h"
#include "game/foundation/application_event_provider.h"
#include "game/foundation/time_provider.h"
#include "game/model/rewards.h"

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

class MagicBoxController {
public:
  MagicBoxController(MagicBoxData& data, MagicBoxDef& def, model::RewardsController& rewards, TimeProvider& time,
                     ApplicationEventProvider& application)
      : data(data), def(def), rewards(rewards), time(time), application(application) {}
  void Initialize();
  void SetEnabled(bool isEnabled);
  model::Reward GetGeneratedReward() const;
  void TakeReward();  // throws when none waits; saves nothing
  void Tick();

private:
  void Run();
  MagicBoxData& data;
  MagicBoxDef& def;
  model::RewardsController& rewards;
  TimeProvider& time;
  ApplicationEventProvider& application;
  Subscription ticks;
};

}  // namespace world
