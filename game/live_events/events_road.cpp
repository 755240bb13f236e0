/*
 * Adds a player command that starts one live event or all of them regardless of their calendar, or
 * ends one that runs, waiting first until the events controller is there.
 */
#include "game/live_events/events_controller.h"
#include "game/meta/main_screen/main_screen.h"
#include "game/model/continual_queue.h"
#include "tools/player/command.h"

namespace live_events {
namespace {

EventsController& Events() { return Get<EventsController>(); }

const ::Command event("event ID|all [ends]", [](TestGame& game, Words& words) {
  while (!Find<EventsController>()) game.Advance(.1);
  auto id = words.Next();
  if (id == "all") {
    for (auto& record : Get<EventsDef>().Events) Events().RunAnyway(record->Id);
    return;
  }
  if (words.Rest().empty()) {
    Events().RunAnyway(id);
    if (auto* home = Find<meta::MainScreen>()) home->UpdateComponents();  // its button is there at once
    return Get<model::ContinualQueueWatcher>().Restart();                 // home looks again for what is there
  }
  auto run = Events().GetEvent(id);
  if (!run) throw std::runtime_error(id + " does not run");
  // The end now lies a second back, so the update ends the run, unless a level is being played:
  // then it returns at once.
  run->EndTime = Get<TimeProvider>().GetUtcTime() - 1;
  Events().UpdateExisting();
});

}  // namespace
}  // namespace live_events
