#include "game/live_events/events_controller.h"
#include "game/model/continual_queue.h"
#include "tools/player/command.h"

namespace live_events {
namespace {

EventsController& Events() { return Get<EventsController>(); }

// Whatever its conditions say. Without a schedule that is open now it lasts for a day.
void Begin(const std::string& id) {
  auto record = Events().GetRecord(id);
  if (!record || !record->Event) throw std::runtime_error("there is no event " + id);
  if (Events().GetEvent(id)) return;
  auto now = Get<TimeProvider>().GetUtcTime();
  auto schedule = record->Schedule ? record->Schedule->IsPasses(now) : std::nullopt;
  Events().Tree().AddEvent(record->Event->CreateEvent(now, record, schedule.value_or(ScheduleResult{0, 86400})));
}

const ::Command event("event ID|all [ends]", [](TestGame& game, Words& words) {
  while (!Find<EventsController>()) game.Advance(.1);
  auto id = words.Next();
  if (id == "all") {
    for (auto& record : Get<EventsDef>().Events) Begin(record->Id);
    return;
  }
  if (words.Rest().empty()) {
    Begin(id);
    return Get<model::ContinualQueueWatcher>().Restart();  // home looks again for what is there
  }
  auto run = Events().GetEvent(id);
  if (!run) throw std::runtime_error(id + " does not run");
  run->EndTime = Get<TimeProvider>().GetUtcTime() - 1;
  Events().UpdateExisting();
});

}  // namespace
}  // namespace live_events
