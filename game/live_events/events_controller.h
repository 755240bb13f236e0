#pragma once
#include "game/foundation/time_scheduler.h"
#include "game/live_events/event_history.h"
#include "game/live_events/event_tree.h"

namespace live_events {

// The one owner of all events: begins and ends them, remembers them, and brings them back after a restart.
//
//   for (auto event : Get<EventsController>().GetEvents()) …
//   if (co_await Get<EventsController>().TryCompleteEvent("TobisToolbox")) …
class EventsController {
public:
  static inline bool AreOn = true;  // else none begins by itself: for players of tests that are about something else

  EventsController(const EventsDef& eventsDef, TimeProvider& timeProvider, TimeScheduler& timeScheduler);
  EventsSave Save() const;
  void Restore(const EventsSave& save);

  void Start();           // once the player's state is there
  void Update();          // others may begin, too: when the player comes back from a picture
  void UpdateExisting();  // what is over ends
  bool TryStartParallelEvent(const std::string& eventId);
  // Whatever its calendar and conditions say, for testers and for what was paid: for so long, else as its schedule
  // says, or for a day.
  void RunAnyway(const std::string& eventId, std::optional<std::int64_t> seconds = {});
  void MakeEndless(const std::string& eventId);

  // Does what the event is about, such as buying what it offers. True: it is over. Both throw when it does not run.
  Task<bool> TryCompleteEvent(std::string eventId);

  Collection<IEventData> Ended;                         // runs that wait for the player
  void Finish(const std::shared_ptr<IEventData>& run);  // … who has opened all of it

  std::shared_ptr<IEventData> GetEvent(std::string_view eventId) const { return eventTree.Get(eventId); }
  bool IsRunning(const IEventData& run) const { return GetEvent(run.RecordDef->Id).get() == &run; }
  // Older versions set aside a run that had ended. It waits for the player here, as others do.
  template <class Save>
  void AddEnded(const Save& save) {
    using Data = typename Save::Data;
    auto record = GetRecord(save.DefId);
    auto run = record && record->Event ? std::dynamic_pointer_cast<Data>(record->Event->NewData(record)) : nullptr;
    if (!run) return;
    detail::RestoreRun(*run, save);
    run->IsEnded = true;
    Ended.Add(std::move(run));
  }
  Collection<IEventData>& GetEvents() { return eventTree.Events; }
  template <class T>
  std::vector<std::shared_ptr<T>> GetEvents() const {
    std::vector<std::shared_ptr<T>> found;
    for (auto* events : {&std::as_const(Ended), &eventTree.Events})
      for (auto event : *events)
        if (auto data = std::dynamic_pointer_cast<T>(event)) found.push_back(std::move(data));
    return found;
  }
  template <class T>
  std::shared_ptr<T> GetEvent() const {
    auto found = GetEvents<T>();
    return found.empty() ? nullptr : found[0];
  }
  std::shared_ptr<IEventData> GetEventOfType(std::string_view kind) const;  // by the name of its EventDef

  EventRecord GetRecord(std::string_view eventDefId) const { return eventsDef.GetRecord(eventDefId); }
  std::vector<EventRecord> GetRecordsOfType(std::string_view kind) const;
  // Whether the next start may bring back a run with such data: its time had run out before this one, and the clock may
  // be ahead; or content doesn't have its event now.
  bool MayGoOn(const std::type_info& data) const;
  std::vector<std::string> GetTrackingEvents() const { return eventTree.GetTrackingEvents(); }
  const EventHistory& History() const { return eventHistory; }
  EventTree& Tree() { return eventTree; }

private:
  std::shared_ptr<IEventData> RequireEvent(const std::string& eventId) const;
  void Register(const std::string& id, EventLogAction action, std::int64_t time);
  void RegisterCompleted(const std::shared_ptr<IEventData>& run);
  void Settle(const std::shared_ptr<IEventData>& run);
  void UpdateTimers();

  const EventsDef& eventsDef;
  TimeProvider& timeProvider;
  TimeScheduler& timeScheduler;
  EventHistory eventHistory;
  EventTree eventTree;
  Collection<IEventData> over;  // the last whose time has run out: the next start looks whether the clock was ahead
  std::vector<std::shared_ptr<IEventData>> justOver;  // … before this start
  std::vector<detail::OtherRun> others;
  Subscription purchasesRestored;

public:
  Scope scope;
};

// Where older versions set aside a run that had ended:
//
//   struct TeaSave { std::vector<RunSave<TeaEventData>> EndedEvents; };
//   REFLECT(TeaSave, void, EndedEvents)
//   SAVED_SECTION(EndedRuns<TeaSave>, "Tea")
template <class Section>
struct EndedRuns {
  Section Save() const { return {}; }
  void Restore(const Section& section) {
    for (auto& run : section.EndedEvents) Get<EventsController>().AddEnded(run);
  }
};

}  // namespace live_events
