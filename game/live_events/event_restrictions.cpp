/*
 * Conditions by which content lets one event depend on others, named by id, tag or type. Each
 * holds only the fields that content sets and works out its answer anew on every call: from the
 * history, from the runs that are there now, or from the schedule in a record. What happens when
 * the other event was never seen differs from one to the next, and is the thing to check before
 * changing any of them.
 */
#include "game/live_events/events_controller.h"

// What events ask about each other. Times are seconds.
namespace live_events {

using model::RestrictionDef;

namespace {

// Looked up for each question, so no restriction holds on to a controller.
EventsController& Events() { return Get<EventsController>(); }
const EventHistory& History() { return Events().History(); }
// Negative for a time ahead: at 100, a time of 150 gives -50, which fails any wait of zero or
// more. Since(0) is the current time itself.
std::int64_t Since(std::int64_t time) { return Get<TimeProvider>().GetUtcTime() - time; }

}  // namespace

// ---- of one that has been ----

template <bool (EventHistory::*Is)(const std::string&) const, bool Expected = true>
struct HistoryRestriction : RestrictionDef {
  std::string EventId;
  // The question is fixed at compile time. For an event that never ran the history says no, so the
  // plain forms fail and those with Expected = false pass.
  bool IsPasses() const override { return (History().*Is)(EventId) == Expected; }
};
struct EventCompletedRestrictionDef : HistoryRestriction<&EventHistory::IsCompleted> {};
// Also passes for an event that has only expired, or that runs for the first time.
struct EventNotCompletedRestrictionDef : HistoryRestriction<&EventHistory::IsCompleted, false> {};
struct EventFinishedRestrictionDef : HistoryRestriction<&EventHistory::IsFinished> {};
// Asks the same as the one above. It is a struct and not an alias because content tells them apart
// by type, and an alias would be the same type.
struct EventHasEndedRestrictionDef : HistoryRestriction<&EventHistory::IsFinished> {};
// One that runs for the first time passes.
struct EventNeverStartedRestrictionDef : HistoryRestriction<&EventHistory::IsFinished, false> {};
struct EventExpiredRestrictionDef : HistoryRestriction<&EventHistory::IsExpired> {};
// True from the first start on, while the others of this group wait for an end.
struct EventHistoryRestrictionDef : HistoryRestriction<&EventHistory::InHistory> {};
// The template between isn't reflected, so each type names RestrictionDef as its base and lists
// the inherited EventId itself.
REFLECT(EventCompletedRestrictionDef, RestrictionDef, EventId)
REFLECT(EventNotCompletedRestrictionDef, RestrictionDef, EventId)
REFLECT(EventFinishedRestrictionDef, RestrictionDef, EventId)
REFLECT(EventHasEndedRestrictionDef, RestrictionDef, EventId)
REFLECT(EventNeverStartedRestrictionDef, RestrictionDef, EventId)
REFLECT(EventExpiredRestrictionDef, RestrictionDef, EventId)
REFLECT(EventHistoryRestrictionDef, RestrictionDef, EventId)

struct EventStartedSomeTimeRestrictionDef : RestrictionDef {
  std::string EventId;
  int Duration = 0;
  bool IsPasses() const override {
    // Never started is -1 and must be caught here: Since(-1) would be a huge span and pass.
    // Otherwise the last start counts, whether that run is over or not: started at 1000 with a
    // Duration of 60, it passes from 1060 on.
    auto start = History().GetLastStartedTime(EventId);
    return start >= 0 && Since(start) >= Duration;
  }
};
REFLECT(EventStartedSomeTimeRestrictionDef, RestrictionDef, EventId, Duration)

struct EventCooldownFromCompleteRestrictionDef : RestrictionDef {
  std::string EventId;
  int Cooldown = 0;
  // Never completed is 0, so the span reaches back to 1970 and exceeds any usual cooldown: the
  // event needn't have run at all.
  bool IsPasses() const override { return Since(History().GetLastCompletedTime(EventId)) >= Cooldown; }
};
REFLECT(EventCooldownFromCompleteRestrictionDef, RestrictionDef, EventId, Cooldown)

struct EventCooldownFromFinishRestrictionDef : RestrictionDef {
  std::string EventId;
  int Cooldown = 0;
  // The later of the two ends counts: completed at 500 and expired at 800, a Cooldown of 300 is
  // over at 1100.
  bool IsPasses() const override { return Since(History().GetLastFinishedTime(EventId)) >= Cooldown; }
};
REFLECT(EventCooldownFromFinishRestrictionDef, RestrictionDef, EventId, Cooldown)

// ---- of all with a tag ----

struct AnyEventInGroupCompletedRestrictionDef : RestrictionDef {
  std::string Tag;
  bool IsPasses() const override { return History().GetLastFinishedEventForTag(Tag); }  // also by its time
};
REFLECT(AnyEventInGroupCompletedRestrictionDef, RestrictionDef, Tag)

namespace {
// Only the newest end with the tag counts. If A completes and B expires after it, A no longer
// passes as just completed, while B passes as just expired. The event has to carry the tag in its
// own record, or its end is never filed under it.
bool WasLast(const std::string& id, const std::string& tag, EventLogAction action) {
  auto* last = History().GetLastFinishedEventForTag(tag);
  return last && last->Id == id && last->Action == action;
}
}  // namespace

struct EventJustCompletedRestrictionDef : RestrictionDef {
  std::string EventId, Tag;
  bool IsPasses() const override { return WasLast(EventId, Tag, EventLogAction::EventCompleted); }
};
REFLECT(EventJustCompletedRestrictionDef, RestrictionDef, EventId, Tag)

struct EventJustExpiredRestrictionDef : RestrictionDef {
  std::string EventId, Tag;
  bool IsPasses() const override { return WasLast(EventId, Tag, EventLogAction::EventExpired); }
};
REFLECT(EventJustExpiredRestrictionDef, RestrictionDef, EventId, Tag)

struct EventGroupCooldownRestrictionDef : RestrictionDef {
  std::string Tag;
  int Duration = 0;
  bool IsPasses() const override {
    auto* last = History().GetLastFinishedEventForTag(Tag);
    // A group of which none has ended yet has nothing to wait for. After an end at 1000 with a
    // Duration of 100, 1099 fails and 1100 passes.
    return !last || Since(last->Time) >= Duration;
  }
};
REFLECT(EventGroupCooldownRestrictionDef, RestrictionDef, Duration, Tag)

struct EventGroupCooldownFromStartRestrictionDef : RestrictionDef {
  std::string Tag;
  int Duration = 0;
  bool IsPasses() const override {
    auto* last = History().GetLastStartedEventForTag(Tag);
    // Counts from the start, so it may pass while that event is still running.
    return !last || Since(last->Time) >= Duration;
  }
};
REFLECT(EventGroupCooldownFromStartRestrictionDef, RestrictionDef, Duration, Tag)

// Counts from the date on which the last one could have begun.
struct EventGroupCooldownFromPossibleDatesRestrictionDef : RestrictionDef {
  std::string Tag;
  int Duration = 0;
  // In seconds of UTC, in any order, as all are looked through.
  std::vector<std::int64_t> PossibleDates;
  bool IsPasses() const override {
    auto* last = History().GetLastStartedEventForTag(Tag);
    if (!last) return true;
    // Takes the latest date that isn't after the last start: of 100, 200 and 300 with a start at
    // 250 that is 200, so a Duration of 80 is over at 280 and not at 330. When no date fits it
    // stays 0, and the wait counts as long over.
    std::int64_t date = 0;
    for (auto possible : PossibleDates)
      if (possible <= last->Time) date = std::max(date, possible);
    return Since(date) >= Duration;
  }
};
REFLECT(EventGroupCooldownFromPossibleDatesRestrictionDef, RestrictionDef, Duration, PossibleDates, Tag)

// ---- of one that runs now ----

struct HasEventRestrictionDef : RestrictionDef {
  std::string EventId;
  bool IsPasses() const override { return Events().GetEvent(EventId) != nullptr; }
};
REFLECT(HasEventRestrictionDef, RestrictionDef, EventId)

struct EventWasNeverOpenedRestrictionDef : RestrictionDef {
  std::string EventId;
  bool IsPasses() const override {
    // Null when the event isn't running, or when its data don't count openings. Neither passes, so
    // this asks for a running event that is still unopened.
    auto* counter = dynamic_cast<IHasNumOpenings*>(Events().GetEvent(EventId).get());
    return counter && counter->NumOpenings() < 1;
  }
};
REFLECT(EventWasNeverOpenedRestrictionDef, RestrictionDef, EventId)

struct HasEventTypeRestrictionDef : RestrictionDef {
  std::string EventType;
  bool IsPasses() const override { return Events().GetEventOfType(EventType) != nullptr; }
};
REFLECT(HasEventTypeRestrictionDef, RestrictionDef, EventType)

struct EventTypeTimePassedSinceStartRestrictionDef : RestrictionDef {
  std::string EventType;
  int Time = 0;
  bool IsPasses() const override {
    auto event = Events().GetEventOfType(EventType);
    // A StartTime of 0 is unknown; without this check it would count as a start in 1970 and pass.
    return event && event->StartTime > 0 && Since(event->StartTime) >= Time;
  }
};
REFLECT(EventTypeTimePassedSinceStartRestrictionDef, RestrictionDef, EventType, Time)

// ---- of one that could run now ----

struct EventMinDurationRestrictionDef : RestrictionDef {
  std::string EventId;
  int Duration = 0;
  bool IsPasses() const override {
    auto record = Events().GetRecord(EventId);
    // Asks the schedule about this moment, whether or not the event runs. A missing record, a
    // record without a schedule and a closed window all fail. With 3600 seconds left, a Duration
    // of 7200 fails too.
    auto window = record && record->Schedule ? record->Schedule->IsPasses(Since(0)) : std::nullopt;
    return window && window->TimeToEnd >= Duration;
  }
};
REFLECT(EventMinDurationRestrictionDef, RestrictionDef, EventId, Duration)

struct FromEventStartTimeRestrictionDef : RestrictionDef {
  std::string EventId;
  bool IsPasses() const override {
    auto record = Events().GetRecord(EventId);
    // IScheduleWithStart is no base of ScheduleDef, so the cast looks across the object for it. It
    // gives null for schedules without a start and for a record that has none.
    auto* schedule = record ? dynamic_cast<IScheduleWithStart*>(record->Schedule.get()) : nullptr;
    auto start = schedule ? schedule->GetStartTime() : std::nullopt;
    // Tests whether there is a start, not its value. Once reached it keeps passing, even after the
    // event is over.
    return start && Since(*start) >= 0;
  }
};
REFLECT(FromEventStartTimeRestrictionDef, RestrictionDef, EventId)

}  // namespace live_events
