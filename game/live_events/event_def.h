#pragma once
#include <optional>

#include "engine/async/task.h"
#include "game/binding/lists/collection_binding.h"
#include "game/model/restrictions.h"
#include "game/model/rewards.h"
#include "game/model/sections.h"

// Everything that is there for a while: offers, passes, races, a week of red. Content says what and when; a feature
// adds a kind from its own folder:
//
//   struct TeaEventData : IEventData { using IEventData::IEventData; Property<int> Cups; };        one run of it
//   struct TeaEventDef : EventKind<TeaEventData> { int Sugar = 0; … };                             what content sets
//   REFLECT(TeaEventData, IEventData, Cups)                                                        seen, and saved
//   REFLECT(TeaEventDef, EventDef, Sugar)
//   SAVED_EVENTS(TeaEventData, "TeaEvents")                                                        its saved list
//
// Where the record differs from the data, it is a struct below EventSave, and the data have
// `TeaEventSave Save() const` and `void Restore(const TeaEventSave&)`.
namespace model {
struct LevelDef;
}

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
  std::vector<std::string> RequiredResources;  // what its views need beyond EventDef::GetRequiredResources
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
  std::int64_t StartTime = 0;          // 0: nobody knows
  Property<bool> IsEnded;              // it only waits for the player
  bool IsSettled = false;              // it is over, unless the clock was ahead
  std::int64_t Moved = 0;              // its own time lies so many seconds later

  explicit IEventData(EventRecord record) : RecordDef(std::move(record)) {}
};
// Below records that differ from their data. Which event a run is of, and when, is saved for all kinds.
struct EventSave {
  std::string DefId;
  std::int64_t EndTime = 0, StartTime = 0;
  bool IsEnded = false, IsSettled = false;
  std::int64_t Moved = 0;
};
struct IHasNumOpenings {
  virtual ~IHasNumOpenings() = default;
  virtual int NumOpenings() const = 0;  // of its window
};
// Below data whose PopupCounter is stored as NumOpenings.
struct StoresNumOpenings {};

struct EventDef {
  virtual ~EventDef() = default;
  virtual std::shared_ptr<IEventData> NewData(const EventRecord& record) const = 0;
  // A run begins. No schedule: it is endless.
  virtual std::shared_ptr<IEventData> CreateEvent(std::int64_t currentTime, const EventRecord& record,
                                                  const std::optional<ScheduleResult>& schedule) const;
  // What brings it to its end early, such as buying what it offers. False: it goes on.
  virtual Task<bool> TryCompleteEvent(std::shared_ptr<IEventData> eventData) const { co_return true; }
  // Its entry on the main screen and in the shop: an EventItem, when its record names an icon.
  virtual std::shared_ptr<Context> CreateEventItem(const std::shared_ptr<IEventData>& eventData) const;
  virtual void Open(const std::shared_ptr<IEventData>& eventData) const {}  // a tap on that
  // Whether that entry is there already: some runs begin only when the player has read what they are about.
  virtual bool IsAtHome(const IEventData& eventData) const { return true; }
  // What a finished picture brings, on top: the player sees it in the chest and on a card. Not new: he has finished it
  // before.
  virtual model::Rewards GetPictureRewards(const IEventData& eventData, const model::LevelDef& picture,
                                           bool isNew) const {
    return {};
  }
  // Whether the player still has something to open when its time is over. Then it stays, before newer ones of its kind,
  // until EventsController::Finish.
  virtual bool WaitsForPlayer(const IEventData& eventData) const { return false; }
  // What the player has earned and not taken when it is over. It is given, and shown at home. The run no longer has it
  // then: after a wrong clock it may go on, and end again.
  virtual model::Rewards Settle(IEventData& eventData) const { return {}; }
  // Whether it has anything that the player lacks. Else it doesn't begin, and ends: content needn't remember it. No
  // run: before it begins.
  virtual bool IsWorthwhile(const IEventData* run) const { return true; }
  virtual void OnEventStarted(IEventData& eventData) const {}  // not when it is there again after a restart
  virtual void OnEventRemoved(IEventData& eventData) const {}
  // What the player sees of it first, and what it gives: fetched before it is opened. All that is named after its kind
  // (UI/TeaEventWindow, UI/TeaStartWindow, the folder UI/Tea, the section "Tea") or stands in its record is known.
  virtual std::vector<std::string> GetRequiredResources(const EventRecordDef& record) const;
};

template <class Data>
struct EventKind : EventDef {
  std::shared_ptr<IEventData> NewData(const EventRecord& record) const override {
    return std::make_shared<Data>(record);
  }
};

// Its icon at home. A tap opens the event.
struct EventItem : Context, IPageContext {
  const std::shared_ptr<IEventData> Event;
  std::string Id;
  std::shared_ptr<Property<std::int64_t>> EndTime;
  explicit EventItem(std::shared_ptr<IEventData> event);
  void OnClick() { Event->RecordDef->Event->Open(Event); }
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

// What is saved of all runs beside their event, from either to the other.
template <class From, class To>
void CopyTimes(const From& from, To& to) {
  to.EndTime = from.EndTime;
  to.StartTime = from.StartTime;
  to.IsEnded = from.IsEnded;
  to.IsSettled = from.IsSettled;
  to.Moved = from.Moved;
}

// A wrong clock can't be told from a long absence when it strikes, only when it is right again. So a run that was over
// goes on when its end lies ahead. One that lies ahead as a whole (the clock was ahead when it began, or is behind now)
// is moved to begin now, until its own time is there.
void FollowClock(EventSave& run, std::int64_t now);

struct OtherRun {  // its event isn't there now, or is one of another kind
  const std::type_info* data;
  std::int64_t endTime;
  std::function<void(EventsSave&)> save;
};
struct RestoredEvents {
  const EventsDef& def;
  std::int64_t now;
  std::vector<std::shared_ptr<IEventData>> events;
  std::vector<OtherRun> others;
  std::shared_ptr<IEventData> Make(const std::string& id) const;  // null when content has no such event any more
};

// A run as it is stored: which event it is of, and all that its data list.
template <class Run>
struct SavedRun : EventSave {
  using Data = Run;
  model::LiveRecord Record{typeid(Data)};
};
template <class Data>
auto SaveRun(const Data& data) {
  if constexpr (requires { data.Save(); }) {
    return data.Save();
  } else {
    SavedRun<Data> save;
    save.Record.Take(&data);
    return save;
  }
}
template <class Data, class Save>
void RestoreRun(Data& data, const Save& save) {
  if constexpr (requires { data.Restore(save); }) data.Restore(save);
  else save.Record.Give(&data);
  CopyTimes(save, data);
}

template <class Data>
using RunSave = decltype(SaveRun(std::declval<const Data&>()));

template <class Data>
bool AddSavedEvents(const char* name) {
  using Saves = std::vector<RunSave<Data>>;
  static const char* const listName = name;
  auto list = model::detail::Describe<Saves>(name);
  list.value = &valueType<Saves>;
  list.save = [](const void* events, void* saves) {
    for (auto event : *static_cast<const Collection<IEventData>*>(events))
      if (auto* data = dynamic_cast<const Data*>(event.get()); data && typeid(*data) == typeid(Data)) {
        auto& save = static_cast<Saves*>(saves)->emplace_back(SaveRun(*data));
        save.DefId = data->RecordDef->Id;
        CopyTimes(*data, save);
      }
  };
  list.restore = [](void* restored, const void* saves) {
    auto& all = *static_cast<RestoredEvents*>(restored);
    for (auto save : *static_cast<const Saves*>(saves)) {
      FollowClock(save, all.now);
      auto event = all.Make(save.DefId);
      if (auto* data = dynamic_cast<Data*>(event.get())) {
        RestoreRun(*data, save);
        all.events.push_back(std::move(event));
      } else if (!save.IsSettled) {
        all.others.push_back({&typeid(Data), save.EndTime,
                              [save](EventsSave& to) { static_cast<Saves*>(to.Find(listName))->push_back(save); }});
      }
    }
  };
  return model::detail::AddSection<EventsSave>(list);
}

}  // namespace detail

using detail::RunSave;  // as a run of such data is stored

}  // namespace live_events

template <class Data>
struct engine::ValueTypeFor<live_events::detail::SavedRun<Data>> {
  using T = live_events::detail::SavedRun<Data>;
  struct Type : detail::Valued<T, TableType> {
    constexpr Type() : detail::Valued<T, TableType>(typeid(T), sizeof(T)) {}
    std::size_t Count(const void* run) const override { return 3 + static_cast<const T*>(run)->Record.Count(); }
    TableType::Member At(const void* run, std::size_t index) const override {
      auto* save = const_cast<T*>(static_cast<const T*>(run));
      if (index == 0) return {"DefId", &valueType<std::string>, &save->DefId};
      if (index == 1) return {"EndTime", &valueType<std::int64_t>, &save->EndTime};
      if (index == 2) return {"StartTime", &valueType<std::int64_t>, &save->StartTime};
      if (index == 3) return {"IsEnded", &valueType<bool>, &save->IsEnded};
      if (index == 4) return {"IsSettled", &valueType<bool>, &save->IsSettled};
      if (index == 5) return {"Moved", &valueType<std::int64_t>, &save->Moved};
      auto member = save->Record.At(index - 3);  // its first three are those of IEventData
      if (std::is_base_of_v<live_events::StoresNumOpenings, Data> && member.name == "PopupCounter")
        member.name = "NumOpenings";
      return member;
    }
  };
};

#define SAVED_EVENTS(Data, Name) ENGINE_SECTION((::live_events::detail::AddSavedEvents<Data>(Name)), __COUNTER__)
