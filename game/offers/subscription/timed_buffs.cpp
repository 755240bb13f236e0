/*
 * Keeps an end time for each timed buff and switches the buffs on and off to match it. Calls that
 * change an end lead to UpdateBuffs, which compares every end with the clock and sets a timer for
 * those still running; the timer calls it again. It also runs at Init and QuitCore, so buffs that
 * ran out meanwhile are ended. Rewards add seconds through ActivateBuff, and a restriction lets
 * content ask how much is left.
 */
#include "game/offers/subscription/timed_buffs.h"

#include "game/analytics/resources.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/rewards.h"
#include "game/model/sections.h"
#include "game/state/definitions/definitions.h"

namespace offers {

SERVICE(TimedBuffsController)
REFLECT(TimedBuffSave, void, Id, EndTime)
REFLECT(TimedBuffsSave, void, Buffs)
SAVED_SECTION(TimedBuffsData, "TimedBuffs")
AT(Init, Before("Model"), "TimedBuffs",
   [] { Get<TimedBuffsController>().UpdateBuffs(); })  // before those that are left begin again
AT(QuitCore, "TimedBuffs", [] { Get<TimedBuffsController>().UpdateBuffs(); })

TimedBuffsSave TimedBuffsData::Save() const {
  TimedBuffsSave save;
  // An end of zero belongs to a buff that was never given, so it isn't saved; ends in the past
  // are.
  for (auto& [id, end] : Buffs)
    if (end > 0) save.Buffs.push_back({id, end});
  return save;
}
void TimedBuffsData::Restore(const TimedBuffsSave& save) {
  for (auto& buff : save.Buffs) Buffs[buff.Id] = buff.EndTime;
}

void TimedBuffsController::ActivateBuff(const std::string& id, std::int64_t seconds) {
  // Counted from the later of the old end and now. With 600 seconds left, 3600 more make 4200; a
  // buff long over starts from now.
  SetEnd(id, std::max(data.Buffs[id].Value(), time.GetUtcTime()) + seconds);
}
void TimedBuffsController::ActivateUntil(const std::string& id, std::int64_t end) {
  // Only ever moves the end further; an earlier or equal one is ignored.
  if (end > data.Buffs[id]) SetEnd(id, end);
}

void TimedBuffsController::SetEnd(const std::string& id, std::int64_t end) {
  // Written first, since UpdateBuffs goes by the stored end.
  data.Buffs[id] = end;
  if (Left(id) > 0 && !buffs.IsActive(id)) buffs.Activate(id);
  UpdateBuffs();
}

void TimedBuffsController::DeactivateBuff(const std::string& id) {
  if (!buffs.IsActive(id)) return;
  // A second ago rather than now, so that it is surely over and UpdateBuffs ends it and drops its
  // timer.
  data.Buffs[id] = time.GetUtcTime() - 1;
  UpdateBuffs();
}

void TimedBuffsController::UpdateBuffs() {
  for (auto& [id, end] : data.Buffs) {
    auto left = Left(id);
    if (left <= 0 && buffs.IsActive(id)) buffs.Deactivate(id);
    // Saved ids may have no definition any more; these are passed over.
    if (left > 0 && !buffs.IsActive(id) && buffs.GetDef(id)) buffs.Activate(id);  // the clock was ahead for a while
    auto timer = "TimedBuff/" + id;
    // Taken away first, so a buff has one timer and an old, shorter one doesn't remain.
    scheduler.RemoveTask(timer);
    if (left > 0) scheduler.AddTask(timer, static_cast<double>(left), [this] { UpdateBuffs(); });
  }
}

// ---- as a reward ----

struct TimedBuffRewardDef : model::RewardDef {
  std::string Id, EffectTarget;  // of the buff; its amount is in seconds
  std::string GetDefaultIconName() const override { return Id; }
  std::string GetRewardEffectTarget() const override { return EffectTarget; }
  std::string GetGroupId() const override { return Id; }
  bool IsTimeReward() const override { return true; }
};
REFLECT(TimedBuffRewardDef, model::RewardDef, Id, EffectTarget)
CHECK_IDS("TimedBuffRewardDef.Id", "Buffs", "Buffs")

struct TimedBuffRewardApplier : model::RewardApplier<TimedBuffRewardDef> {
  TimedBuffsController& controller;
  explicit TimedBuffRewardApplier(TimedBuffsController& controller) : controller(controller) {}
  void Apply(const TimedBuffRewardDef& reward, model::ResourceChangedReason reason) override {
    // Reported under the id with a suffix, such as "InfiniteEnergyBuff", and in seconds.
    analytics::TrackReceive(reward.Id + "Buff", reward.Amount, reason);
    controller.ActivateBuff(reward.Id, reward.Amount);
  }
};
REWARD_APPLIER(TimedBuffRewardApplier)

struct HasTimedBuffTimeLeftRestrictionDef : model::RestrictionDef {
  std::string BuffId;
  int Time = 0;  // seconds
  bool IsPasses() const override {
    auto end = Get<TimedBuffsController>().GetBuffEndTimeProperty(BuffId).Value();
    // Exactly enough passes too: with 4200 seconds left, a Time of 4200 passes and 4201 doesn't.
    return end - Get<TimeProvider>().GetUtcTime() >= Time;
  }
};
REFLECT(HasTimedBuffTimeLeftRestrictionDef, model::RestrictionDef, BuffId, Time)

}  // namespace offers
