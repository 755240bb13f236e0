#pragma once
#include <optional>

#include "engine/async/task.h"
#include "game/binding/context.h"
#include "game/model/restrictions.h"
#include "game/model/sections.h"

// Everything that is there for a while: offers, passes, races, a week of red. Content says what and when; a feature
// adds a kind from its own folder:
//
//   struct TeaEventSave : EventSave { int Cups = 0; };                                     what is kept of a run
//   struct TeaEventData : IEventData {                                                     what windows show of it
//     Property<int> Cups;
//     using IEventData::IEventData;
//     TeaEventSave Save() const { return {{}, Cups}; }
//     void Restore(const TeaEventSave& save) { Cups = save.Cups; }
//   };
//   struct TeaEventDef : EventKind<TeaEventData> { int Sugar = 0; … };                     what content sets
//   REFLECT(TeaEventDef, EventDef, Sugar)
//   REFLECT(TeaEventSave, EventSave, Cups)
//   SAVED_EVENTS(TeaEventData, "TeaEvents", 40)          its list among those of the saved state, and its place there
namespace live_events {

struct ScheduleResult {
  std::int64_t TimeFromStart = 0, TimeToEnd = 0;  // of the window that is open, in seconds
};

// When an event may run. Times are seconds of UTC.
struct ScheduleDef {
  virtual ~ScheduleDef() = default;
  virtual std::optional<ScheduleResult> IsPasses(std::int64_t currentTimeUtc) const = 0;
};
using Schedule = std::shared_ptr<ScheduleDef>;

struct IScheduleWithStart {
  virtual ~IScheduleWithStart() = default;
  virtual std::optional<std::int64_t> GetStartTime() const = 0;
};

struct EventDef;

struct EventRecordDef {
  std::string Id;
  live_events::Schedule Schedule;          // without one it may always run, and does not end by itself
  model::Restrictions LaunchRestriction;   // to begin
  model::Restrictions LivingRestriction;   // to begin and to go on
  model::Restrictions PendingRestriction;  // it has its turn, and waits for these
  std::string Icon;                        // the view of its entry on the main screen
  std::vector<std::string> Tags;
  std::vector<std::string> RequiredResources;  // what its views need
  bool IsTracking = false;                     // reports tell that it runs
  std::shared_ptr<EventDef> Event;

  bool HasTag(std::string_view tag) const { return std::ranges::find(Tags, tag) != Tags.end(); }
  std::string_view Kind() const;  // "OfferEventDef"
};
using EventRecord = std::shared_ptr<EventRecordDef>;

// One run of an event.
struct IEventData : Context {
  const EventRecord RecordDef;
  Property<std::int64_t> EndTime{-1};  // the last second; -1 when it is endless

  explicit IEventData(EventRecord record) : RecordDef(std::move(record)) {}
};
// Which event a run is of and when it ends: saved and restored for all kinds.
struct EventSave {
  std::string DefId;
  std::int64_t EndTime = 0;
};
struct IHasNumOpenings {
  virtual ~IHasNumOpenings() = default;
  virtual int NumOpenings() const = 0;  // of its window
};
struct IHasStartTime {
  virtual ~IHasStartTime() = default;
  virtual std::int64_t StartTime() const = 0;
};

struct EventDef {
  virtual ~EventDef() = default;
  virtual std::shared_ptr<IEventData> NewData(const EventRecord& record) const = 0;
  // A run begins. No schedule: it is endless.
  virtual std::shared_ptr<IEventData> CreateEvent(std::int64_t currentTime, const EventRecord& record,
                                                  const std::optional<ScheduleResult>& schedule) const;
  // What brings it to its end early, such as buying what it offers. False: it goes on.
  virtual Task<bool> TryCompleteEvent(std::shared_ptr<IEventData> eventData) const = 0;
  // Its entry on the main screen and in the shop; null when it has none.
  virtual std::shared_ptr<Context> CreateEventItem(const std::shared_ptr<IEventData>& eventData) const = 0;
  virtual void OnEventStarted(IEventData& eventData) const {}  // not when it is there again after a restart
  virtual void OnEventRemoved(IEventData& eventData) const {}
  virtual std::vector<std::string> GetRequiredResources(const EventRecordDef& record) const { return {}; }
};

template <class Data>
struct EventKind : EventDef {
  std::shared_ptr<IEventData> NewData(const EventRecord& record) const override {
    return std::make_shared<Data>(record);
  }
};

struct NodeDef;

struct EventsDef {
  std::shared_ptr<NodeDef> Schema;  // whose turn it is
  std::vector<EventRecord> Events;
  EventRecord GetRecord(std::string_view id) const;  // null when there is none
};

// What is saved of all events: a list for each kind, and what the others of these files add.
struct EventsSave : model::Sections<EventsSave> {
  EventsSave() = default;
};

namespace detail {

struct RestoredEvents {
  const EventsDef& def;
  std::vector<std::shared_ptr<IEventData>> events;
  std::shared_ptr<IEventData> Make(const std::string& id) const;  // null when content has no such event any more
};

template <class Data>
bool AddSavedEvents(const char* name, double place) {
  using Saves = std::vector<std::remove_cvref_t<decltype(std::declval<const Data&>().Save())>>;
  auto list = model::detail::Describe<Saves>(name, place);
  list.value = &valueType<Saves>;
  list.save = [](const void* events, void* saves) {
    for (auto event : *static_cast<const Collection<IEventData>*>(events))
      if (auto* data = dynamic_cast<const Data*>(event.get())) {
        auto& save = static_cast<Saves*>(saves)->emplace_back(data->Save());
        save.DefId = data->RecordDef->Id;
        save.EndTime = data->EndTime;
      }
  };
  list.restore = [](void* restored, const void* saves) {
    auto& all = *static_cast<RestoredEvents*>(restored);
    for (auto& save : *static_cast<const Saves*>(saves)) {
      auto event = all.Make(save.DefId);
      if (auto* data = dynamic_cast<Data*>(event.get())) {
        data->EndTime = save.EndTime;
        data->Restore(save);
        all.events.push_back(std::move(event));
      } else if (event) {
        Console::Error("The saved event " + save.DefId + " is now one of another kind");
      }
    }
  };
  return model::detail::AddSection<EventsSave>(list);
}

}  // namespace detail

}  // namespace live_events

#define SAVED_EVENTS(Data, Name, Place) \
  ENGINE_SECTION((::live_events::detail::AddSavedEvents<Data>(Name, Place)), __COUNTER__)
