/*
 * Measures an events controller with many definitions and a long history: its update, the writing
 * of its save as text, and its restoring. Years prepares all of it in order: settings in a
 * temporary folder, definitions from JSON put together in code, the game's state, then a made-up
 * save and a first update.
 */
#include <benchmark/benchmark.h>

#include "engine/core/json.h"
#include "engine/device/settings.h"
#include "engine/device/testing.h"
#include "engine/scene/scene.h"
#include "game/foundation/application_event_provider.h"
#include "game/live_events/events_controller.h"
#include "game/model/game_def.h"
#include "game/state/restore.h"

// 200 events, of which 20 run and all others wait for what has been, after some years: 3,000 lines of history.
namespace {

using namespace live_events;

struct Years {
  TempFolder folder;
  Years() {
    Settings::Open(folder.path);
    std::string events, leaves;
    for (int i = 0; i < 200; ++i) {
      auto id = "Event" + std::to_string(i), comma = std::string(i ? "," : "");
      leaves += comma + R"({"$Type": "EventNodeDef", "EventId": ")" + id + "\"}";
      // Events 0 to 19 get an empty list of restrictions. Each later one names itself as the event
      // that must never have started.
      events += comma + R"({"Id": ")" + id + R"(", "Tags": ["Offer"], "Event": {"$Type": "OfferEventDef"}, )" +
                R"("Schedule": {"$Type": "FixedTimeScheduleDef", "Duration": 86400}, "LaunchRestriction": [)" +
                (i < 20 ? "" : R"({"$Type": "EventNeverStartedRestrictionDef", "EventId": ")" + id + "\"}") + "]}";
    }
    Fill(Container::Register<model::GameDef>().Get<EventsDef>(),
         ParseJson(R"({"Schema": {"$Type": "ParallelNodeDef", "Children": [)" + leaves + R"(]}, "Events": [)" + events +
                   "]}"));
    Detach(state::Restore());
    EventsSave save;
    // The ids repeat after 200 entries, so each event has 15 of them, and each restriction has
    // entries of its own event to look through. The times rise with the entries.
    for (int i = 0; i < 3000; ++i)
      save.Get<EventHistorySave>().Entries.emplace_back("Event" + std::to_string(i % 200), 1'700'000'000 + i * 10'000,
                                                        EventLogAction::EventExpired);
    Events().Restore(save);
    Events().Update();
  }
  // The folder is a member, so it goes only after this body, when the settings are closed.
  ~Years() {
    Scene::Clear();
    Container::Clear();
    Settings::Close();
  }
  EventsController& Events() { return Get<EventsController>(); }
};

void EventsUpdate(benchmark::State& state) {
  Years years;
  for (auto _ : state) years.Events().Update();
  // Shown beside the time, to tell whether the intended 20 were running.
  state.counters["running"] = years.Events().GetEvents().Count();
}
BENCHMARK(EventsUpdate)->Unit(benchmark::kMicrosecond);

void EventsWrite(benchmark::State& state) {
  Years years;
  std::string text;
  // Both making the save and writing it are timed; the last text is kept for its size.
  for (auto _ : state) text = Write(years.Events().Save());
  state.counters["KB"] = static_cast<double>(text.size()) / 1000;
}
BENCHMARK(EventsWrite)->Unit(benchmark::kMicrosecond);

void EventsRestore(benchmark::State& state) {
  Years years;
  auto save = years.Events().Save();
  for (auto _ : state) years.Events().Restore(save);
}
BENCHMARK(EventsRestore)->Unit(benchmark::kMicrosecond);

}  // namespace
