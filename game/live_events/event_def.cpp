/*
 * Creates runs from their records, names what has to be fetched before an event opens, and puts
 * saved runs right after the clock has jumped. The reflected type name of a definition ties much
 * together: windows, view folder and section are all derived from it. On restoring, a saved run
 * goes through FollowClock first, then Make creates the data that it is poured into.
 */
#include "game/live_events/event_def.h"

#include <set>

#include "engine/assets/needs.h"
#include "engine/core/json.h"
#include "game/live_events/nodes.h"
#include "game/model/game_def.h"
#include "game/model/section_files.h"
#include "game/state/definitions/definitions.h"
#include "game/state/past_moments.h"

namespace live_events {

// SavedRun in the header lists the same six names by hand, so a field added here is needed there
// too.
REFLECT(EventSave, void, DefId, EndTime, StartTime, IsEnded, IsSettled, Moved)

REFLECT(ScheduleDef, void)
REFLECT(EventDef, void)
REFLECT(IEventData, Context, EndTime, StartTime, IsEnded)
REFLECT(EventRecordDef, void, Id, Schedule, LaunchRestriction, LivingRestriction, PendingRestriction, Icon, Tags,
        RequiredResources, IsTracking, Event)
REFLECT(EventsDef, void, Schema, Events)
REFLECT(EventItem, Context, Id, EndTime, OnClick)
SECTION(EventsDef, "Events")
SECTION_FILES(.Section = "Events", .Folder = "eventdefs", .Keys = {{"Events", "Id"}, {"Schema.Children", "Id"}})
CHECK_IDS("EventId", "Events", "Events")

std::string_view EventRecordDef::Kind() const {
  // Looks at the object and not at the pointer's type, so the name is that of the derived kind. It
  // is empty without an event or for a type that isn't reflected.
  auto* type = Event ? FindType(typeid(*Event)) : nullptr;
  return type ? type->name : "";
}

std::shared_ptr<IEventData> EventDef::CreateEvent(std::int64_t currentTime, const EventRecord& record,
                                                  const std::optional<ScheduleResult>& schedule) const {
  auto data = NewData(record);
  // At time 1000 with 600 seconds left in the window, the run ends at 1600. Its start is the
  // moment it begins, not that of the window.
  data->EndTime = schedule ? currentTime + schedule->TimeToEnd : -1;
  data->StartTime = currentTime;
  return data;
}

std::shared_ptr<Context> EventDef::CreateEventItem(const std::shared_ptr<IEventData>& eventData) const {
  return eventData->RecordDef->Icon.empty() ? nullptr : std::make_shared<EventItem>(eventData);
}

static std::set<std::string> NamesInJson(const std::string& json) {
  auto names = engine::NamesIn(json);
  return {std::make_move_iterator(names.begin()), std::make_move_iterator(names.end())};
}

// Collects every name that might be a resource, from the icon, the windows, the definition and the
// section of the same name, and keeps those that have files. So strings that mean something else
// do no harm.
std::vector<std::string> EventDef::GetRequiredResources(const EventRecordDef& record) const {
  auto kind = std::string(record.Kind());
  // "TeaEventDef" becomes "Tea". Without that ending rfind gives npos, the largest number, and min
  // keeps the whole name.
  kind.resize(std::min(kind.rfind("EventDef"), kind.size()));
  std::set<std::string> names{record.Icon};
  for (auto* window : {"EventWindow", "StartWindow"}) names.insert("UI/" + kind + window + "/" + kind + window);
  names.merge(NamesInJson(Write(*this)));
  for (auto& section : Get<model::GameDef>().All())
    if (section.type->name == kind) names.merge(NamesInJson(WriteValue(*section.type->value, section.object.get())));

  std::vector<std::string> keys{"views/UI/" + kind};
  for (auto& name : names) {
    // A bare name is looked up as furniture; one with a slash is a key already.
    auto key = name.find('/') == name.npos ? "Furniture/" + name : name;
    if (!engine::FilesOf(key).empty()) keys.push_back(key);
  }
  return keys;
}

// EndTime points into the run but shares ownership of all of it, so whoever holds the property
// keeps the run alive.
EventItem::EventItem(std::shared_ptr<IEventData> event)
    : IPageContext(event->RecordDef->Icon), Event(event), Id(event->RecordDef->Id), EndTime(event, &event->EndTime) {}

EventRecord EventsDef::GetRecord(std::string_view id) const {
  auto found = std::ranges::find_if(Events, [&](auto& record) { return record && record->Id == id; });
  return found == Events.end() ? nullptr : *found;
}

void detail::FollowClock(EventSave& run, std::int64_t now) {
  if (!run.IsEnded && !run.IsSettled) {
    auto by = state::MoveToClock(run.StartTime, run.Moved, now);
    // The end moves along with the start; an endless run has to keep its -1.
    if (run.EndTime >= 0) run.EndTime += by;
  } else if (run.StartTime <= now && now <= run.EndTime) {
    // A run from 100 to 200 that was over goes on when the clock says 150. An endless one never
    // gets here, as its end of -1 lies before any start.
    run.IsEnded = run.IsSettled = false;
  }
}

// The data are of the kind that content names today, which may differ from the saved one, so the
// caller checks the type before it fills them.
std::shared_ptr<IEventData> detail::RestoredEvents::Make(const std::string& id) const {
  auto record = def.GetRecord(id);
  return record && record->Event ? record->Event->NewData(record) : nullptr;
}

}  // namespace live_events
