/*
 * Keeps which strips the player has and which of their days are open, and ties that to rewards,
 * events and the shelf of packs. AcquireStrip stamps the time from which each day's due time is
 * counted; UnlockDay and UnlockAll then go through Unlock, which records the day, pays if asked
 * and hands the picture to the packs controller. KeepEvents brings the live events in line with
 * this data; UnlockDay is the one change to strips and days that leaves this call to its caller.
 */
#include "game/levels/strips/strips.h"

#include "game/analytics/resources.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/levels/strips/strip_event.h"
#include "game/library/packs/shelf.h"
#include "game/live_events/events_controller.h"
#include "game/model/sections.h"
#include "game/state/definitions/definitions.h"

namespace levels {

REFLECT(LevelStripDef, void, Id, Name, Banner, Levels, Reward)
REFLECT(LevelStripsDef, void, Reward, Strips)
SECTION(LevelStripsDef, "LevelStrips")
REFLECT(LevelStripData, void, DefId, AcquireTime, UnlockedDays, CompletedLevels)
REFLECT(LevelStripsData, void, Strips)
SAVED_SECTION(LevelStripsData, "LevelStrips")
SERVICE(LevelStripsController)
AT(Init, Before("Events"), "LevelStrips", [] { Get<LevelStripsController>().KeepEvents(); })

constexpr std::int64_t Day = 86400;

const LevelStripDef* LevelStripsController::GetStripDef(std::string_view stripId) const {
  auto found = std::ranges::find(def.Strips, stripId, &LevelStripDef::Id);
  return found == def.Strips.end() ? nullptr : &*found;
}
// The entry can be changed through the pointer, though the method is const. It points into
// data.Strips, so it may dangle once AcquireStrip adds another strip: look it up again after that.
LevelStripData* LevelStripsController::GetStripData(std::string_view stripId) const {
  auto found = std::ranges::find(data.Strips, stripId, &LevelStripData::DefId);
  return found == data.Strips.end() ? nullptr : &*found;
}

void LevelStripsController::AcquireStrip(const std::string& stripId) {
  if (!GetStripDef(stripId)) throw std::out_of_range("There is no strip " + stripId);
  // The old AcquireTime stays, so getting the strip again doesn't set back its days.
  if (GetStripData(stripId)) return;
  // No day is open at first, not even day 0, though that one is due at once.
  data.Strips.push_back({stripId, time.GetUtcTime()});
  KeepEvents();
}

// Counted from the acquiring and not from the last opened page: day 2 is due 172800 seconds after
// it, and days that were missed can be opened together. Without the strip the largest value keeps
// each day closed.
std::int64_t LevelStripsController::GetDayTime(std::string_view stripId, int dayIdx) const {
  auto* strip = GetStripData(stripId);
  return strip ? strip->AcquireTime + dayIdx * Day : std::numeric_limits<std::int64_t>::max();
}
// Tells only that the time has come, and stays true once the day is open; ask IsDayUnlocked for
// that.
bool LevelStripsController::CanUnlockDay(std::string_view stripId, int dayIdx) const {
  return GetDayTime(stripId, dayIdx) <= time.GetUtcTime();
}
bool LevelStripsController::IsDayUnlocked(std::string_view stripId, int dayIdx) const {
  auto* strip = GetStripData(stripId);
  return strip && std::ranges::count(strip->UnlockedDays, dayIdx) > 0;
}
// Comparing the counts is enough because UnlockDay and UnlockAll don't add a day twice. A strip
// that content no longer has counts as not unlocked.
bool LevelStripsController::IsStripUnlocked(std::string_view stripId) const {
  auto* strip = GetStripData(stripId);
  auto* stripDef = GetStripDef(stripId);
  return strip && stripDef && strip->UnlockedDays.size() >= stripDef->Levels.size();
}

// Needs the player's data for the strip and a day that is still closed; both callers see to it.
// The picture is handed on with or without the reward.
void LevelStripsController::Unlock(const LevelStripDef& strip, int dayIdx, bool withReward) {
  GetStripData(strip.Id)->UnlockedDays.push_back(dayIdx);
  if (withReward)
    Get<model::RewardsController>().ApplyAll({strip.Reward}, model::ResourceChangedReason::LevelStripDayUnlocked);
  Get<library::PinePacksController>().Acquired({strip.Levels.at(dayIdx)});
}

// Both checks come before the first change, so when they throw nothing is recorded or paid. A
// strip that the player doesn't have fails the first one.
model::Reward LevelStripsController::UnlockDay(const std::string& stripId, int dayIdx) {
  if (!CanUnlockDay(stripId, dayIdx))
    throw std::logic_error("[LevelStripsController] Не могу разблокировать день " + std::to_string(dayIdx) +
                           " из стрипа " + stripId);
  if (IsDayUnlocked(stripId, dayIdx))
    throw std::logic_error("[LevelStripsController] День " + std::to_string(dayIdx) + " уже разблокирован");
  auto& strip = *GetStripDef(stripId);
  Unlock(strip, dayIdx, true);
  return strip.Reward;
}

void LevelStripsController::UnlockAll(const std::string& stripId, bool includeDailyReward) {
  AcquireStrip(stripId);
  // Puts the due times at the start of the clock, day 6 at 518400 seconds, so that CanUnlockDay
  // agrees with the days opened below.
  GetStripData(stripId)->AcquireTime = 0;
  auto& strip = *GetStripDef(stripId);
  // Days that are open already are passed over, so their reward isn't paid again.
  for (int i = 0; i < std::ssize(strip.Levels); ++i)
    if (!IsDayUnlocked(stripId, i)) Unlock(strip, i, includeDailyReward);
  // AcquireStrip may just have started the event for a new strip; now that its days are open, this
  // asks for its completion.
  KeepEvents();
}

// Leaves the events of strips that the player doesn't have alone, so they can go on selling; keeps
// those with closed days running, and completes the rest.
void LevelStripsController::KeepEvents() const {
  auto& events = Get<live_events::EventsController>();
  // The name must be that of the type in the cast below, which throws for another one.
  for (auto& record : events.GetRecordsOfType("LevelStripEventDef")) {
    auto& stripId = dynamic_cast<const LevelStripEventDef&>(*record->Event).LevelStripId;
    if (!GetStripData(stripId)) continue;
    if (IsStripUnlocked(stripId)) {
      // Not waited for: the event may still be there when KeepEvents returns.
      if (events.GetEvent(record->Id)) Detach(events.TryCompleteEvent(record->Id));
      continue;
    }
    // Must come before the next line, which needs the event to exist.
    events.RunAnyway(record->Id);
    events.GetEvent(record->Id)->EndTime = -1;
  }
}

namespace {

// ---- as rewards, as a condition ----

int CountDays(const std::string& stripId) {
  // The amount of a strip as a reward is its number of pictures; an unknown id gives 0 and doesn't
  // throw.
  auto* strip = Get<LevelStripsController>().GetStripDef(stripId);
  return strip ? static_cast<int>(strip->Levels.size()) : 0;
}

struct LevelStripRewardDef : model::RewardDef {
  std::string LevelStripId;
  int GetAmount() const override { return CountDays(LevelStripId); }
  std::string GetDefaultIconName() const override { return "level"; }
  std::string ToString() const override { return "[Type=LevelStripRewardDef, DefId=" + LevelStripId + "]"; }
};
REFLECT(LevelStripRewardDef, model::RewardDef, LevelStripId)
CHECK_IDS("LevelStripId", "LevelStrips", "Strips")

struct LevelStripRewardApplier : model::RewardApplier<LevelStripRewardDef> {
  void Apply(const LevelStripRewardDef& reward, model::ResourceChangedReason reason) override {
    analytics::TrackReceive(reward.LevelStripId, 1, reason);
    Get<LevelStripsController>().AcquireStrip(reward.LevelStripId);
  }
  // Having the strip is enough, even with its days closed, since AcquireStrip would change
  // nothing.
  std::optional<bool> IsNeeded(const LevelStripRewardDef& reward) override {
    return !Get<LevelStripsController>().GetStripData(reward.LevelStripId);
  }
};
REWARD_APPLIER(LevelStripRewardApplier)

struct UnlockedLevelStripRewardDef : model::RewardDef {
  std::string LevelStripId;
  bool IncludeDailyReward = false;
  int GetAmount() const override { return CountDays(LevelStripId); }
  std::string GetDefaultIconName() const override { return "level"; }
};
REFLECT(UnlockedLevelStripRewardDef, model::RewardDef, LevelStripId, IncludeDailyReward)

struct UnlockedLevelStripRewardApplier : model::RewardApplier<UnlockedLevelStripRewardDef> {
  void Apply(const UnlockedLevelStripRewardDef& reward, model::ResourceChangedReason reason) override {
    analytics::TrackReceive(reward.LevelStripId, 1, reason);
    Get<LevelStripsController>().UnlockAll(reward.LevelStripId, reward.IncludeDailyReward);
  }
  // Still needed by an owner with closed days, unlike the plain strip above: with 2 of 3 open it
  // brings the third.
  std::optional<bool> IsNeeded(const UnlockedLevelStripRewardDef& reward) override {
    return !Get<LevelStripsController>().IsStripUnlocked(reward.LevelStripId);
  }
};
REWARD_APPLIER(UnlockedLevelStripRewardApplier)

struct HasLockedLevelStripRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override {
    // A strip counts until its first day is opened, however many are left after that; without
    // strips the answer is false.
    return std::ranges::any_of(Get<LevelStripsData>().Strips, [](auto& strip) { return strip.UnlockedDays.empty(); });
  }
};
REFLECT(HasLockedLevelStripRestrictionDef, model::RestrictionDef)

// ---- on the shelf of packs, where its pictures are painted ----

struct StripPinePack : library::PinePack {
  explicit StripPinePack(const LevelStripDef& def) {
    Id = def.Id;
    Name = def.Name;
    Cover = def.Banner;
    // This condition never passes; which pictures the player has is told by IsAcquired, day by
    // day.
    Restriction = {std::make_shared<Never>()};
    CanBeDiscounted = false;
    Levels = def.Levels;
    for (auto& level : Levels) library::FillIn(level);
  }
  std::string GameModeType() const override { return "LevelStrip"; }
  // One reward for the pictures of all strips, apart from the daily one that Unlock pays.
  model::Reward GetReward() const override { return Get<LevelStripsDef>().Reward; }
  model::ResourceChangedReason GetReason() const override { return model::ResourceChangedReason::LevelCompleted; }
  // Levels keeps the order of the definition, so the position is the day. An unknown id gives the
  // number of levels, one past the last day.
  int DayOf(const std::string& levelId) const {
    return static_cast<int>(std::ranges::find(Levels, levelId, &model::LevelDef::Id) - Levels.begin());
  }
  bool IsAcquired(const std::string& levelId) const override {
    return Get<LevelStripsController>().IsDayUnlocked(Id, DayOf(levelId));
  }
  bool ExplainLocked(const model::LevelDef& level) const override {
    OpenLockedDay(Id, DayOf(level.Id));
    return true;
  }
  bool IsCompleted(const std::string& levelId) const override {
    auto* strip = Get<LevelStripsController>().GetStripData(Id);
    return strip && std::ranges::count(strip->CompletedLevels, levelId) > 0;
  }
  void SetCompleted(const std::string& levelId) override {
    // A picture finished twice is listed twice, which IsCompleted doesn't mind, as it asks for at
    // least one.
    if (auto* strip = Get<LevelStripsController>().GetStripData(Id)) strip->CompletedLevels.push_back(levelId);
  }

private:
  struct Never : model::RestrictionDef {
    bool IsPasses() const override { return false; }
  };
};
LIBRARY_PACKS("LevelStrips", [] {
  library::PinePackPtrs packs;
  // Strips that the player doesn't have get a pack, too; without data their pictures count as not
  // acquired.
  for (auto& def : Get<LevelStripsController>().GetStrips()) packs.push_back(std::make_shared<StripPinePack>(def));
  return packs;
})

}  // namespace
}  // namespace levels
