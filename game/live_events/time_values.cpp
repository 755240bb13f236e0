#include "game/live_events/events_controller.h"
#include "game/model/values.h"

// Seconds until events begin and end, for content that depends on them, such as notifications. -1 when there is nothing
// to wait for.
namespace live_events {

using model::IntDef;

namespace {

int FromNow(std::int64_t time) {
  std::int64_t least = std::numeric_limits<int>::min();
  return static_cast<int>(std::max(time - Get<TimeProvider>().GetUtcTime(), least));
}

std::optional<std::int64_t> StartOf(const EventRecord& record) {
  auto* schedule = record ? dynamic_cast<IScheduleWithStart*>(record->Schedule.get()) : nullptr;
  return schedule ? schedule->GetStartTime() : std::nullopt;
}

}  // namespace

struct EventStartTimeDef : IntDef {
  std::string EventId;
  int Get() const override {
    auto start = StartOf(foundation::Get<EventsController>().GetRecord(EventId));
    return start ? FromNow(*start) : -1;
  }
};
REFLECT(EventStartTimeDef, IntDef, EventId)

struct EventEndTimeDef : IntDef {
  std::string EventId;
  int Get() const override {
    auto event = foundation::Get<EventsController>().GetEvent(EventId);
    return event ? FromNow(event->EndTime) : -1;
  }
};
REFLECT(EventEndTimeDef, IntDef, EventId)

// Of the next one of its kind; 0 when all have begun.
struct EventTypeStartTimeDef : IntDef {
  std::string EventType;
  int Get() const override {
    int next = 0;
    for (auto& record : foundation::Get<EventsController>().GetRecordsOfType(EventType))
      if (auto start = StartOf(record))
        if (int time = FromNow(*start); time > 0 && (next == 0 || time < next)) next = time;
    return next;
  }
};
REFLECT(EventTypeStartTimeDef, IntDef, EventType)

// These two take the id of an event, whatever their member is called.
struct EventTypeEndTimeDef : IntDef {
  std::string EventType;
  int TimeBeforeEnd = 0;
  int Get() const override {
    auto event = foundation::Get<EventsController>().GetEvent(EventType);
    return event ? FromNow(event->EndTime) - TimeBeforeEnd : -1;
  }
};
REFLECT(EventTypeEndTimeDef, IntDef, EventType, TimeBeforeEnd)

struct EventTypeIdleTimeDef : IntDef {
  std::string EventType;
  int MinTimeBeforeEnd = 0, IdleTime = 0;
  int Get() const override {
    auto event = foundation::Get<EventsController>().GetEvent(EventType);
    return event && FromNow(event->EndTime) >= MinTimeBeforeEnd ? IdleTime : -1;
  }
};
REFLECT(EventTypeIdleTimeDef, IntDef, EventType, MinTimeBeforeEnd, IdleTime)

}  // namespace live_events
