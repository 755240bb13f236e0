/*
 * TestEvents starts the game's model on a temporary folder, with definitions from JSON and a clock
 * set to Begin, and writes down each event that starts or finishes in one trace. Open and Close
 * are the two halves of a game's life, and Restart runs them one after the other on the same
 * folder, so the new game finds what the old one saved. The guest events are content to try this
 * with: one can be completed or fail when created, the other never completes.
 */
#include "game/live_events/testing.h"

#include "engine/async/worker.h"
#include "engine/core/json.h"
#include "engine/core/time.h"
#include "engine/device/files.h"
#include "engine/device/settings.h"
#include "engine/loop.h"
#include "engine/scene/scene.h"
#include "game/foundation/application_event_provider.h"
#include "game/foundation/events_manager.h"
#include "game/foundation/list_utils.h"
#include "game/model/game_def.h"
#include "game/model/start.h"
#include "game/state/game_state_controller.h"
#include "game/state/restore.h"

namespace live_events {

// Stays as long as it was asked to, or until somebody has made its tea.
struct GuestEventDef : EventKind<GuestEventData> {
  bool IsBroken = false;
  std::shared_ptr<IEventData> CreateEvent(std::int64_t currentTime, const EventRecord& record,
                                          const std::optional<ScheduleResult>& schedule) const override {
    if (IsBroken) throw std::runtime_error("the guest has missed the tram");
    return EventDef::CreateEvent(currentTime, record, schedule);
  }
  Task<bool> TryCompleteEvent(std::shared_ptr<IEventData> eventData) const override {
    // The answer comes a frame later at the earliest, so completing this event is never done
    // within the call that asks for it.
    co_await NextFrame();
    co_return static_cast<GuestEventData&>(*eventData).Cups > 0;
  }
  std::shared_ptr<Context> CreateEventItem(const std::shared_ptr<IEventData>&) const override { return nullptr; }
};
struct OtherGuestEventData : IEventData {
  using IEventData::IEventData;
};
struct OtherGuestEventDef : EventKind<OtherGuestEventData> {
  Task<bool> TryCompleteEvent(std::shared_ptr<IEventData>) const override { co_return false; }
  std::shared_ptr<Context> CreateEventItem(const std::shared_ptr<IEventData>&) const override { return nullptr; }
};
REFLECT(GuestEventSave, EventSave, Cups)
REFLECT(GuestEventDef, EventDef, IsBroken)
REFLECT(OtherGuestEventDef, EventDef)
SAVED_EVENTS(GuestEventData, "TestGuests")

TestEvents::TestEvents(std::string definitions) : definitions(std::move(definitions)) {
  Time::Reset();
  // The clock has to stand at Begin before Open, as the events are started there and measure their
  // time by it.
  Time::SetUtc(Begin);
  Open();
}
TestEvents::~TestEvents() {
  Close();
  Time::Reset();
}

void TestEvents::Open() {
  EventsController::AreOn = true;
  Files::Open(folder.path);
  Settings::Open(folder.path);
  auto document = ParseJson(definitions);
  // Only sections that the JSON has a member for are filled; the others stay as they were made.
  for (auto& section : Container::Register<model::GameDef>().All())
    if (auto* json = FindMember(document, section.type->name))
      FillValue(*section.type->value, section.object.get(), *json);
  Detach(state::Restore());
  model::Start();
  // The trace is shared by all tests, so what an earlier one left goes here. Restart comes by here
  // too: call Take before it to keep what was written.
  trace.clear();
  Events().Tree().EventStarted.Always([this](const std::string& id) {
    trace += id + std::to_string(Events().GetEvent(id)->EndTime - Get<TimeProvider>().GetUtcTime()) + "+ ";
  });
  Events().Tree().EventFinished.Always(
      [](const auto& data, bool isCompleted) { trace += data->RecordDef->Id + (isCompleted ? "! " : "- "); });
  // This comes last, so that the handlers above hear of events that begin at once.
  Events().Start();
}

void TestEvents::Close() {
  Scene::Clear();
  Container::Clear();
  // Work that is still going on is finished, and what it posted is run, before the settings close,
  // so that it doesn't run on into the next Open.
  FinishWorkers();
  RunPosts();
  Settings::Close();
}

void TestEvents::Restart(std::string other) {
  // Without other content the old definitions are used again.
  if (!other.empty()) definitions = std::move(other);
  Close();
  Open();
}

void TestEvents::Pass(double seconds) { Loop::Step(static_cast<float>(seconds), false); }
// Taking it also empties it, so the next call gives only what came since.
std::string TestEvents::Take() { return std::exchange(trace, {}); }
std::string TestEvents::Running() const {
  std::vector<std::string> ids;
  for (auto event : Events().GetEvents()) ids.push_back(event->RecordDef->Id);
  return Join(ids, " ");
}

}  // namespace live_events
