/*
 * Shows the running events and the latest entries of the event log, read from the
 * EventsController. The page waits for that controller, subscribes to its tree, and from then on
 * rebuilds both lists from scratch in Show whenever an event starts, finishes or is restored.
 */
#include "engine/async/waits.h"
#include "game/binding/binding.h"
#include "game/foundation/dates.h"
#include "game/live_events/events_controller.h"

namespace gallery {
namespace {

using live_events::EventLogAction;
using live_events::EventsController;

std::string NameOf(const std::string& event) { return "event." + event + ".name"; }  // the key of the text

struct RunningEvent : Context {
  std::string Name;
  std::int64_t StartTime;
  // Shares ownership of the whole event but points at its EndTime, so the event stays alive as
  // long as this row and a changed end is seen here too.
  std::shared_ptr<Property<std::int64_t>> EndTime;
  Property<std::shared_ptr<Context>> Item;  // as on the main screen
  explicit RunningEvent(const std::shared_ptr<live_events::IEventData>& event)
      : Name(NameOf(event->RecordDef->Id)),
        StartTime(Get<EventsController>().History().GetLastStartedTime(event->RecordDef->Id)),
        EndTime(event, &event->EndTime),
        Item(event->RecordDef->Event->CreateEventItem(event)) {}
};
REFLECT(RunningEvent, Context, Name, StartTime, EndTime, Item)

struct PastEvent : Context {
  std::string Name, Time, Icon;
  explicit PastEvent(const live_events::EventLogEntry& entry)
      : Name(NameOf(entry.Id)), Time(FormatDate(entry.Time, "%d.%m. %H:%M")) {
    // A start gets "play", an expiry "close", and whatever else is logged "check".
    Icon = entry.Action == EventLogAction::EventStarted ? "play" : "check";
    if (entry.Action == EventLogAction::EventExpired) Icon = "close";
  }
};
REFLECT(PastEvent, Context, Name, Time, Icon)

struct EventsModel : Context {
  Collection<RunningEvent> Running;
  Collection<PastEvent> Past;  // the latest first
  // Does not touch the lists itself; they change only when the tree reports something and Show
  // runs.
  void ComeHome() { Get<EventsController>().Update(); }
};
REFLECT(EventsModel, Context, Running, Past, ComeHome)

// Which events run now, until when, and what has been.
struct EventsPage : DataContext {
  void OnWake() override { Context = model; }
  void OnStart() override { Run(Follow()); }

private:
  std::shared_ptr<EventsModel> model = std::make_shared<EventsModel>();
  std::vector<Subscription> subscriptions;

  Task<> Follow() {
    // The page may start before the controller exists, and the Get below needs it.
    co_await Until([] { return Find<EventsController>() != nullptr; });
    auto& tree = Container::Get<EventsController>().Tree();
    subscriptions.push_back(tree.EventStarted.Subscribe([this](const auto&) { Show(); }));
    subscriptions.push_back(tree.EventFinished.Subscribe([this](const auto&, bool) { Show(); }));
    subscriptions.push_back(tree.EventsRestored.Subscribe([this] { Show(); }));
    // Events that were already running before the subscriptions would otherwise be missing until
    // the next change.
    Show();
  }
  void Show() {
    auto& events = Container::Get<EventsController>();
    model->Running.Clear();
    for (auto event : events.GetEvents()) model->Running.Add(std::make_shared<RunningEvent>(event));
    model->Past.Clear();
    auto& entries = events.History().Entries();
    // Walks the log from its end and stops after eight rows.
    for (auto entry = entries.rbegin(); entry != entries.rend() && model->Past.Count() < 8; ++entry)
      model->Past.Add(std::make_shared<PastEvent>(*entry));
  }
};
REFLECT(EventsPage, DataContext)

}  // namespace
}  // namespace gallery
