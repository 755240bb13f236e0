#include "engine/core/time.h"
#include "game/foundation/time_provider.h"
#include "game/foundation/version.h"
#include "game/model/restrictions.h"
#include "game/model/values.h"
#include "game/state/ab_tests.h"
#include "game/state/player_data.h"

// Conditions on who plays, and since when. Times are seconds of UTC, both ends count.
namespace state {

using model::RestrictionDef;

struct NewbieRestrictionDef : RestrictionDef {
  std::string Version;  // the player began with this one, or a later one
  bool IsPasses() const override { return ParseVersion(Get<PlayerData>().FirstLaunchVersion) >= ParseVersion(Version); }
};
REFLECT(NewbieRestrictionDef, RestrictionDef, Version)

struct DateOfFirstLaunchRestriction : RestrictionDef {
  std::int64_t FromFirstLaunchDate = 0, ToFirstLaunchDate = 0;
  bool IsPasses() const override {
    auto time = Get<PlayerData>().FirstLaunchUtcTime;
    return FromFirstLaunchDate <= time && time <= ToFirstLaunchDate;
  }
};
REFLECT(DateOfFirstLaunchRestriction, RestrictionDef, FromFirstLaunchDate, ToFirstLaunchDate)

struct FirstLaunchAfterRestrictionDef : RestrictionDef {
  std::int64_t LaunchAfter = 0;
  bool IsPasses() const override { return Get<PlayerData>().FirstLaunchUtcTime >= LaunchAfter; }
};
REFLECT(FirstLaunchAfterRestrictionDef, RestrictionDef, LaunchAfter)

// Days go by the wall clock: 1 is the day after the first one.
struct DaysSinceFirstLaunchRestrictionDef : RestrictionDef {
  int Days = 0;
  bool IsPasses() const override {
    auto dayOf = [](std::int64_t utc) { return Time::ToLocal(utc) / 86400; };
    return dayOf(Get<TimeProvider>().GetUtcTime()) - dayOf(Get<PlayerData>().FirstLaunchUtcTime) >= Days;
  }
};
REFLECT(DaysSinceFirstLaunchRestrictionDef, RestrictionDef, Days)

struct FromSessionNumberRestrictionDef : RestrictionDef {
  int Number = 0;
  bool IsPasses() const override { return Get<PlayerData>().SessionNumber >= Number; }
};
REFLECT(FromSessionNumberRestrictionDef, RestrictionDef, Number)

// The name says the opposite of what it asks, but content knows it by that.
struct LastLaunchWasEarlierThenDaysRestrictionDef : RestrictionDef {
  model::IntValue Days;
  bool IsPasses() const override {
    return Get<TimeProvider>().GetUtcTime() - Get<PlayerData>().LastLaunchUtcTime <
           model::Read(Days) * std::int64_t{86400};
  }
};
REFLECT(LastLaunchWasEarlierThenDaysRestrictionDef, RestrictionDef, Days)

// ---- groups of tests ----

struct AbGroupRestrictionDef : RestrictionDef {
  std::string AbGroupId;
  bool IsPasses() const override { return Get<AbTestsController>().GetAbGroups().contains(AbGroupId); }
};
REFLECT(AbGroupRestrictionDef, RestrictionDef, AbGroupId)

struct AbGroupHistoryRestrictionDef : RestrictionDef {
  std::string AbGroupId;
  bool IsPasses() const override { return Get<AbTestsController>().GetAbGroupHistory().contains(AbGroupId); }
};
REFLECT(AbGroupHistoryRestrictionDef, RestrictionDef, AbGroupId)

struct AnyAbGroupRestrictionDef : RestrictionDef {
  std::vector<std::string> AbGroups;
  bool IsPasses() const override {
    return std::ranges::any_of(
        AbGroups, [&mine = Get<AbTestsController>().GetAbGroups()](auto& group) { return mine.contains(group); });
  }
};
REFLECT(AnyAbGroupRestrictionDef, RestrictionDef, AbGroups)

}  // namespace state
