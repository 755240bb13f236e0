/*
 * Counts the uses of each id, locks it when they reach Count, and works out when it opens again.
 * UseCooldown is what counts and locks; GetUnlockTime only reads, so a new refill period takes
 * effect there by comparing times, and the counter is cleared at the next use.
 */
#include "game/model/economy/cooldowns.h"

#include "engine/core/time.h"
#include "engine/motion/animator.h"
#include "game/foundation/service.h"
#include "game/model/section_files.h"
#include "game/model/sections.h"

namespace model {

SERVICE(CooldownsController)

REFLECT(CooldownRefillDef, void, StartTime, UseLocalTime, Period)
REFLECT(CooldownDef, void, Count, Reload, Refill)
REFLECT(CooldownsDef, void, Cooldowns)
SECTION(CooldownsDef, "Cooldowns")
SECTION_FILES(.Section = "Cooldowns", .Folder = "cooldowndefs", .Whole = "Cooldowns.")
REFLECT(CooldownData, void, Id, Counter, ActivationTime, UseTime)
REFLECT(CooldownsSave, void, Cooldowns)
SAVED_SECTION(CooldownsData, "Cooldowns")

std::int64_t CooldownRefillDef::GetStartTimeInUtc() const {
  return UseLocalTime ? Time::FromLocal(StartTime) : StartTime;
}
std::int64_t CooldownRefillDef::GetStartOfPeriod(std::int64_t time, int later) const {
  if (Period == 0) return GetStartTimeInUtc();
  auto clock = UseLocalTime ? Time::ToLocal(time) : time;  // a day begins at midnight in summer, too
  // The remainder is taken on the player's clock and only the result goes back to UTC, so days of
  // 23 or 25 hours still begin at midnight. At 10:00 with a period of 86400, 36000 is taken off.
  clock += std::int64_t{later} * Period - (clock - StartTime) % Period;
  return UseLocalTime ? Time::FromLocal(clock) : clock;
}

CooldownsSave CooldownsData::Save() const {
  CooldownsSave save;
  for (auto& [id, cooldown] : Cooldowns) save.Cooldowns.push_back(cooldown);
  return save;
}
void CooldownsData::Restore(const CooldownsSave& save) {
  Cooldowns.clear();
  for (auto& cooldown : save.Cooldowns) Cooldowns[cooldown.Id] = cooldown;
}

const CooldownDef& CooldownsController::GetCooldownDef(const std::string& id) const {
  if (auto* found = def.Cooldowns.Find(id)) return *found;
  throw std::out_of_range("[Cooldowns] Can't find cooldown with id " + id);
}
CooldownData& CooldownsController::GetCooldownData(const std::string& id) {
  return data.Cooldowns.try_emplace(id, CooldownData{id}).first->second;
}

void CooldownsController::UseCooldown(const std::string& id) {
  // Comes before the state is fetched, so an unknown id throws without leaving an entry behind.
  auto& cooldown = GetCooldownDef(id);
  auto& state = GetCooldownData(id);
  auto now = time.GetUtcTime();
  if (cooldown.Refill && state.UseTime < cooldown.Refill->GetStartOfPeriod(now))
    state.Counter = state.ActivationTime = 0;
  // With a Count of 3, two uses raise Counter to 1 and 2; the third sets it to 0 and locks. The
  // wider type keeps the addition from overflowing.
  if (std::int64_t{state.Counter} + 1 < Read(cooldown.Count)) {
    ++state.Counter;
  } else {
    state.Counter = 0;
    state.ActivationTime = now;
  }
  state.UseTime = now;
}

std::int64_t CooldownsController::GetUnlockTime(const std::string& id) const {
  auto state = data.Cooldowns.find(id);
  auto* cooldown = def.Cooldowns.Find(id);
  if (state == data.Cooldowns.end() || !cooldown) return -1;
  auto now = time.GetUtcTime(), locked = state->second.ActivationTime;
  auto unlock = locked + Read(cooldown->Reload);
  if (cooldown->Refill) {
    auto start = cooldown->Refill->GetStartOfPeriod(now);
    // A lock from an earlier period ends where this one starts; a lock from this period lasts at
    // most until the next. A shorter Reload wins over both.
    unlock = std::min(unlock, locked < start ? start : cooldown->Refill->GetStartOfPeriod(now, 1));
  }
  return unlock < now ? -1 : unlock;
}

// One use, counted by the state of an animator.
struct UseCooldownAction : engine::StateBehaviour {
  std::string CooldownId;
  void OnEnter(engine::Animator&) override { Get<CooldownsController>().UseCooldown(CooldownId); }
};
REFLECT(UseCooldownAction, engine::StateBehaviour, CooldownId)

}  // namespace model
