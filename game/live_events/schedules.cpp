/*
 * Each schedule answers one question for a moment `now` in UTC: no result while it is closed,
 * otherwise the seconds since it opened and the seconds left. The calendar kinds work this out
 * from their dates, the wrappers pass the question on to the schedules inside them, and the
 * related kinds ask EventsController for a running event and measure from that. Kinds that can
 * name a start also give it through IScheduleWithStart, which the wrappers look for with
 * dynamic_cast. Nothing is remembered between calls, so every answer is worked out anew.
 */
#include "engine/core/time.h"
#include "game/live_events/events_controller.h"

// When events may run, and how long they have then. Both ends of a window count unless it says otherwise.
namespace live_events {
namespace {

using Result = std::optional<ScheduleResult>;

std::int64_t ToUtc(std::int64_t time, bool isLocal) { return isLocal ? Time::FromLocal(time) : time; }

Result Within(std::int64_t start, std::int64_t end, std::int64_t now) {
  // At the very end the window is still open with nothing left: Within(100, 160, 160) gives 60
  // passed and 0 left. A start after the end never opens.
  return now < start || end < now ? std::nullopt : Result({now - start, end - now});
}
// The end itself is outside.
Result From(std::int64_t passed, std::int64_t duration) {
  // With a duration of 60, second 59 gives {59, 1} and second 60 gives nothing. So a duration of 0
  // never opens.
  return passed >= duration ? std::nullopt : Result({passed, duration - passed});
}

}  // namespace

// ---- by the calendar ----

struct FixedDateScheduleDef : ScheduleDef, IScheduleWithStart {
  std::int64_t StartTime = 0, EndTime = 0;
  bool UseLocalTime = false;
  Result IsPasses(std::int64_t now) const override {
    return Within(ToUtc(StartTime, UseLocalTime), ToUtc(EndTime, UseLocalTime), now);
  }
  std::optional<std::int64_t> GetStartTime() const override { return ToUtc(StartTime, UseLocalTime); }
};
REFLECT(FixedDateScheduleDef, ScheduleDef, StartTime, EndTime, UseLocalTime)

struct FixedStartWithTimeScheduleDef : ScheduleDef, IScheduleWithStart {
  std::int64_t StartTime = 0, Duration = 0;
  bool UseLocalTime = false;
  Result IsPasses(std::int64_t now) const override {
    auto start = ToUtc(StartTime, UseLocalTime);
    // The start is converted first and the duration added after, so the window lasts Duration real
    // seconds even if the local clock is changed within it.
    return Within(start, start + Duration, now);
  }
  std::optional<std::int64_t> GetStartTime() const override { return ToUtc(StartTime, UseLocalTime); }
};
REFLECT(FixedStartWithTimeScheduleDef, ScheduleDef, StartTime, Duration, UseLocalTime)

// Open at the start of each period.
struct PeriodicScheduleDef : ScheduleDef {
  std::int64_t StartTime = 0, Period = 0, Duration = 0;
  bool UseLocalTime = false;
  Result IsPasses(std::int64_t now) const override {
    auto passed = (UseLocalTime ? Time::ToLocal(now) : now) - StartTime;  // at the same hour in summer, too
    // This must come before the remainder: in C++ -10 % 100 is -10, which is less than any
    // positive Duration, and the window would be open before its first start.
    if (passed < 0) return std::nullopt;
    // A Period of 0 means one window only, and also keeps the remainder from dividing by zero.
    // With Period 86400 and Duration 3600, 88000 passed seconds are 1600 into the second window,
    // with 2000 left.
    return From(Period == 0 ? passed : passed % Period, Duration);
  }
};
REFLECT(PeriodicScheduleDef, ScheduleDef, StartTime, UseLocalTime, Period, Duration)

// Open from each of the dates on.
struct FixedTimeWithPeriodsScheduleDef : ScheduleDef {
  std::int64_t Duration = 0;
  std::vector<std::int64_t> PossibleDates;
  Result IsPasses(std::int64_t now) const override {
    // It begins as Duration, which From takes for closed, so an empty list or one with future
    // dates only gives nothing. The smallest distance wins, so the latest past date counts in
    // whatever order they stand: Duration 100, dates 0 and 50, now 120 give 70 passed and 30 left.
    auto passed = Duration;
    for (auto date : PossibleDates)
      if (date <= now) passed = std::min(passed, now - date);
    return From(passed, Duration);
  }
};
REFLECT(FixedTimeWithPeriodsScheduleDef, ScheduleDef, Duration, PossibleDates)

// ---- whenever it begins ----

struct FixedTimeScheduleDef : ScheduleDef {
  std::int64_t Duration = 0;
  // It is open at any time, and each answer counts from zero with the full duration.
  Result IsPasses(std::int64_t) const override { return Result({0, Duration}); }
};
REFLECT(FixedTimeScheduleDef, ScheduleDef, Duration)

// Cut short by a last day, and not worth it when too little is left.
struct UntilScheduleDef : ScheduleDef {
  std::int64_t EndTime = 0, MaxDuration = 0, MinDuration = 0;
  bool UseLocalTime = false;
  Result IsPasses(std::int64_t now) const override {
    // With MaxDuration 100 and MinDuration 20, 60 seconds before the end give a run of 60, and 20
    // seconds before it give none, as exactly MinDuration is already too little.
    auto duration = std::min(MaxDuration, ToUtc(EndTime, UseLocalTime) - now);
    return duration <= MinDuration ? std::nullopt : Result({0, duration});
  }
};
REFLECT(UntilScheduleDef, ScheduleDef, EndTime, UseLocalTime, MaxDuration, MinDuration)

// ---- by other schedules ----

struct ForkScheduleDef : ScheduleDef, IScheduleWithStart {
  std::vector<Schedule> Schedules;
  Result IsPasses(std::int64_t now) const override {
    // The order of the list is the priority: the first open schedule answers, even if a later one
    // would last longer. Empty entries are passed over.
    for (auto& schedule : Schedules)
      if (auto result = schedule ? schedule->IsPasses(now) : std::nullopt) return result;
    return std::nullopt;
  }
  std::optional<std::int64_t> GetStartTime() const override {
    // The first entry that has a start gives it, which need be neither the earliest nor the one
    // that is open. A dynamic_cast of an empty entry gives null, so those need no check.
    for (auto& schedule : Schedules)
      if (auto* fixed = dynamic_cast<IScheduleWithStart*>(schedule.get()))
        if (auto start = fixed->GetStartTime()) return start;
    return std::nullopt;
  }
};
REFLECT(ForkScheduleDef, ScheduleDef, Schedules)

struct RestrictedScheduleDef : ScheduleDef, IScheduleWithStart {
  model::Restrictions Restriction;
  live_events::Schedule Schedule;
  Result IsPasses(std::int64_t now) const override {
    return Schedule && model::IsPasses(Restriction) ? Schedule->IsPasses(now) : std::nullopt;
  }
  std::optional<std::int64_t> GetStartTime() const override {
    auto* fixed = dynamic_cast<IScheduleWithStart*>(Schedule.get());
    // While the restriction fails, the start is withheld as well as the window, so whoever asks
    // for it sees no date.
    return fixed && model::IsPasses(Restriction) ? fixed->GetStartTime() : std::nullopt;
  }
};
REFLECT(RestrictedScheduleDef, ScheduleDef, Restriction, Schedule)

// ---- by another event that runs ----

namespace {

// In its last `lead` seconds, or at any time for 0, and never longer than it.
Result BeforeEnd(const std::shared_ptr<IEventData>& related, std::int64_t lead, std::int64_t duration,
                 std::int64_t now) {
  // For a related end at 1000 and a lead of 100 this is open from 900 to 1000, both included.
  if (!related || related->EndTime < now || (lead != 0 && now < related->EndTime - lead)) return std::nullopt;
  // The new event is to begin now, so nothing has passed yet. At 950 in that example a duration of
  // 300 is cut to 50.
  return Result({0, std::min(duration, related->EndTime - now)});
}

}  // namespace

struct EventEndRelatedScheduleDef : ScheduleDef {
  std::string EventId;
  // StartTime is no date here but the lead that BeforeEnd counts back from the related event's
  // end.
  std::int64_t StartTime = 0, Duration = 0;
  Result IsPasses(std::int64_t now) const override {
    return BeforeEnd(Get<EventsController>().GetEvent(EventId), StartTime, Duration, now);
  }
};
REFLECT(EventEndRelatedScheduleDef, ScheduleDef, EventId, StartTime, Duration)

struct EventTypeEndRelatedScheduleDef : ScheduleDef {
  std::string EventType;
  std::int64_t StartTime = 0, Duration = 0;
  Result IsPasses(std::int64_t now) const override {
    return BeforeEnd(Get<EventsController>().GetEventOfType(EventType), StartTime, Duration, now);
  }
};
REFLECT(EventTypeEndRelatedScheduleDef, ScheduleDef, EventType, StartTime, Duration)

struct EventTypeStartRelatedScheduleDef : ScheduleDef {
  std::string EventType;
  // StartTime is counted in seconds from the moment the related event's window opened.
  std::int64_t StartTime = 0, Duration = 0;
  Result IsPasses(std::int64_t now) const override {
    auto related = Get<EventsController>().GetEventOfType(EventType);
    auto schedule = related ? related->RecordDef->Schedule : nullptr;
    auto window = schedule ? schedule->IsPasses(now) : std::nullopt;
    if (!window) return std::nullopt;
    // Now less what has passed is the moment that window opened. If it was 1000, with StartTime
    // 50, Duration 100 and a related end at 1120, this one is open from 1050 to 1120.
    auto start = now - window->TimeFromStart + StartTime;
    auto result = Within(start, std::min(start + Duration, related->EndTime.Value()), now);
    // Only the time left is kept from the window; a run that begins late in it still counts from
    // zero.
    if (result) result->TimeFromStart = 0;
    return result;
  }
};
REFLECT(EventTypeStartRelatedScheduleDef, ScheduleDef, EventType, StartTime, Duration)

}  // namespace live_events
