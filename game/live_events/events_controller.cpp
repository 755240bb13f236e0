#include "game/live_events/events_controller.h"

#include "game/analytics/resources.h"
#include "game/foundation/list_utils.h"
#include "game/foundation/moments.h"
#include "game/live_events/leftovers.h"
#include "game/live_events/settled_events.h"
#include "game/live_events/token_reward.h"
#include "game/model/economy/purchases.h"
#include "game/platform/warm_up.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/state/game_state_controller.h"

namespace live_events {

SAVED_SECTION(EventsController, "Events")

using PendingEvents = std::vector<std::string>;
using RotatingNodes = std::vector<SequentalSelectorNodeSave>;
TABLE_SECTION(EventsSave, PendingEvents, "PendingEvents")
TABLE_SECTION(EventsSave, RotatingNodes, "SequentalSelectorNodes")
TABLE_SECTION(EventsSave, EventHistorySave, "History")

COMMON_PARAM("TrackingEvents", [] {
  auto* events = Find<EventsController>();
  return events ? Join(events->GetTrackingEvents(), ",") : "";
})

EventsController::EventsController(const EventsDef& eventsDef, TimeProvider& timeProvider, TimeScheduler& timeScheduler)
    : eventsDef(eventsDef),
      timeProvider(timeProvider),
      timeScheduler(timeScheduler),
      eventHistory(eventsDef),
      eventTree(eventsDef, timeProvider) {
  eventTree.Rebuild(eventsDef.Schema);
  eventTree.EventStarted.Always([this](const std::string& id) {
    GiveKeptTokens();
    Register(id, EventLogAction::EventStarted, this->timeProvider.GetUtcTime());
  });
  eventTree.EventFinished.Always([this](const std::shared_ptr<IEventData>& data, bool isCompleted) {
    auto& id = data->RecordDef->Id;
    bool wasMet = isCompleted || data->RecordDef->Event->IsAtHome(*data);  // else he may come again
    this->timeScheduler.RemoveTask(id);
    if (!isCompleted && data->RecordDef->Event->WaitsForPlayer(*data)) {
      data->IsEnded = true;
      Ended.Add(data);
    } else {
      Settle(data);
    }
    if (isCompleted) RegisterCompleted(data);
    else if (wasMet) Register(id, EventLogAction::EventExpired, data->EndTime);
    // Another reason than its time ends it for good, too.
    if (data->IsEnded) data->EndTime = std::min(data->EndTime.Value(), this->timeProvider.GetUtcTime() - 1);
  });
}

REFLECT(SettledEvent, void, DefId, Rewards, IsFarewell)
REFLECT(SettledEvents, void, Events)
SAVED_SECTION(SettledEvents, "SettledEvents")

static SettledEvent& Settled(const std::string& eventId) {
  auto& events = Get<SettledEvents>().Events;
  auto own = std::ranges::find(events, eventId, &SettledEvent::DefId);
  return own == events.end() ? events.emplace_back(eventId) : *own;
}
void TellOfEnd(const std::string& eventId) { Settled(eventId).IsFarewell = true; }

// What a reward stands for may change with it: the player sees what it was when he got it.
void GiveAtEnd(const std::string& eventId, const model::Rewards& left, model::ResourceChangedReason reason,
               const std::string& params) {
  model::Rewards given;
  auto give = [&](const model::RewardDef& part) {
    given.push_back(Clone(part));
    Get<model::RewardsController>().ApplyAll({given.back()}, reason, params);
  };
  for (auto& reward : left)
    if (reward) reward->Unpack(give);
  if (given.empty()) return;
  auto& all = Settled(eventId).Rewards;
  all.insert(all.end(), given.begin(), given.end());
  all = model::Group(all);
}

static void GiveWhatIsLeft(IEventData& run) {
  auto& id = run.RecordDef->Id;
  GiveAtEnd(id, run.RecordDef->Event->Settle(run), model::ResourceChangedReason::StoryEventCompleted, id);
}
void SettleAgain(const std::shared_ptr<IEventData>& run) {
  auto& events = Get<EventsController>();
  if (!events.IsRunning(*run) && events.Ended.IndexOf(run.get()) < 0) GiveWhatIsLeft(*run);
}

void EventsController::Finish(const std::shared_ptr<IEventData>& run) {
  if (!Ended.Remove(run)) return;
  Settle(run);
  Get<state::GameStateController>().Save("EventSettled:" + run->RecordDef->Id, true);
}

// It is saved together with the end of the event.
void EventsController::Settle(const std::shared_ptr<IEventData>& run) {
  constexpr int Kept = 30;
  try {
    GiveWhatIsLeft(*run);
  } catch (...) {
    LogCurrentException(run->RecordDef->Id);
  }
  if (run->EndTime < 0 || run->EndTime >= timeProvider.GetUtcTime() || run->Moved > 0) return;  // not by the clock
  run->IsSettled = true;
  over.Add(run);
  if (over.Count() > Kept) over.Remove(0);
}

AT(Init, After("QuestPlayer"), "Events", [] { Get<EventsController>().Start(); })
AT(QuitCore, After("Pictures"), "Events", [] { Get<EventsController>().Update(); })

static std::vector<std::string> ResourcesOf(const std::vector<EventRecord>& records) {
  std::vector<std::string> needed;
  if (!ContentServer::IsOpen()) return needed;  // all is here
  for (auto& record : records) {
    std::ranges::copy(record->RequiredResources, std::back_inserter(needed));
    std::ranges::copy(record->Event->GetRequiredResources(*record), std::back_inserter(needed));
  }
  return needed;
}
REQUIRED_RESOURCES("Events", [] {
  std::vector<EventRecord> running;
  for (auto event : Get<EventsController>().GetEvents()) running.push_back(event->RecordDef);
  return ResourcesOf(running);
})
// The next ones begin when the player comes back from a picture. He shouldn't wait for them then.
AT(Init, After("RequiredResources"), "NextEvents", [] {
  auto keys = ResourcesOf(Get<EventsController>().Tree().GetNext());
  if (!keys.empty()) Get<platform::LoadAddressablesQueueManager>().AddLoadRemoteToQueue(std::move(keys));
})

// Saved at once: an offer that begins anew after each kill would never end.
void EventsController::Register(const std::string& id, EventLogAction action, std::int64_t time) {
  eventHistory.Register(id, action, time);
  Get<state::GameStateController>().Save(EnumName(action) + ":" + id, action == EventLogAction::EventCompleted);
}

void EventsController::RegisterCompleted(const std::shared_ptr<IEventData>& run) {
  over.Remove(run);
  Register(run->RecordDef->Id, EventLogAction::EventCompleted, timeProvider.GetUtcTime());
}

EventsSave EventsController::Save() const {
  EventsSave save;
  for (auto& section : save.All())
    for (auto* events : {&Ended, &over, &std::as_const(eventTree.Events)})
      if (section.type->save) section.type->save(events, section.object.get());
  for (auto& run : others) run.save(save);
  save.Get<PendingEvents>() = eventTree.SavePendings();
  save.Get<RotatingNodes>() = eventTree.SaveNodes();
  save.Get<EventHistorySave>() = eventHistory.Save();
  return save;
}

void EventsController::Restore(const EventsSave& save) {
  auto now = timeProvider.GetUtcTime();
  detail::RestoredEvents restored{eventsDef, now};
  for (auto& section : save.All())
    if (section.type->restore) section.type->restore(&restored, section.object.get());
  others = std::move(restored.others);
  std::map<std::string, std::shared_ptr<IEventData>> running;
  for (auto& run : restored.events) {
    if (run->IsSettled) {  // also one that lies ahead: the clock may be behind now
      over.Add(run);
      continue;
    }
    if (run->IsEnded) {
      Ended.Add(run);  // beside those that other sections have added (EndedRuns)
      continue;
    }
    if (run->EndTime >= 0 && run->EndTime < now) justOver.push_back(run);
    auto& goesOn = running.try_emplace(run->RecordDef->Id, run).first->second;
    if (goesOn == run) continue;
    // One of two began while the clock was ahead: the player has what is in it at once.
    auto other = run->Moved > 0 ? run : std::exchange(goesOn, run);
    other->IsEnded = true;
    other->EndTime = now - 1;
    Ended.Add(other);
  }
  std::erase_if(restored.events, [](auto& run) { return run->IsEnded || run->IsSettled; });
  eventTree.Restore(restored.events, save.Get<RotatingNodes>(), save.Get<PendingEvents>());

  auto history = save.Get<EventHistorySave>();
  auto& entries = history.Entries;
  for (auto& [id, run] : running) {  // the end of what goes on
    auto last = std::ranges::find(entries.rbegin(), entries.rend(), id, &EventLogEntry::Id);
    if (last != entries.rend() && last->Action == EventLogAction::EventExpired) entries.erase(last.base() - 1);
  }
  eventHistory.Restore(history, now);
}

bool EventsController::MayGoOn(const std::type_info& kind) const {
  auto now = timeProvider.GetUtcTime();
  return std::ranges::any_of(justOver, [&](auto& run) { return typeid(*run) == kind; }) ||
         std::ranges::any_of(others,
                             [&](auto& run) { return *run.data == kind && (run.endTime < 0 || run.endTime >= now); });
}

void EventsController::Start() {
  for (auto& event : Get<SettledEvents>().Events)  // nobody says good-bye who is still here
    event.IsFarewell = event.IsFarewell && !GetEvent(event.DefId);
  for (int i = Ended.Count(); i-- > 0;)
    if (auto run = Ended[i]; !run->RecordDef->Event->WaitsForPlayer(*run)) Finish(run);
  // Nobody knows when a run from an older version began. It counts as begun now, and lasts no longer: the jar of the
  // oldest versions would stand in the way of all seasons until 2035.
  auto now = timeProvider.GetUtcTime();
  for (auto run : eventTree.Events) {
    if (run->StartTime != 0) continue;
    run->StartTime = now;
    auto& schedule = run->RecordDef->Schedule;
    if (auto open = schedule ? schedule->IsPasses(now) : std::nullopt)
      run->EndTime = std::min(run->EndTime.Value(), now + open->TimeToEnd);
  }
  purchasesRestored = Get<model::InAppsController>().PurchasesRestored.Subscribe([this] { UpdateExisting(); });
  UpdateExisting();  // what has ended meanwhile makes room for others
  Update();
}

void EventsController::Update() {
  eventTree.Update(AreOn);
  UpdateTimers();
  SettleLeftovers();
}
// What an event has promised for the picture that is open is kept: it ends when the player leaves that.
void EventsController::UpdateExisting() {
  if (Get<play::LobbyController>().GetPlayingLevel()) return;
  eventTree.Update(false);
  UpdateTimers();
  SettleLeftovers();
}

void EventsController::UpdateTimers() {
  auto now = timeProvider.GetUtcTime();
  for (auto event : eventTree.Events) {
    auto& id = event->RecordDef->Id;
    timeScheduler.RemoveTask(id);
    if (event->EndTime > 0)
      timeScheduler.AddTask(id, static_cast<double>(event->EndTime - now), [this] { UpdateExisting(); });
  }
}

bool EventsController::TryStartParallelEvent(const std::string& eventId) {
  if (!eventTree.TryStartParallelEvent(eventId)) return false;
  UpdateTimers();
  return true;
}

void EventsController::RunAnyway(const std::string& eventId, std::optional<std::int64_t> seconds) {
  auto record = GetRecord(eventId);
  if (!record || !record->Event) throw std::out_of_range("There is no event " + eventId);
  if (eventTree.Get(eventId)) return;  // two of one event would share what is saved
  auto now = timeProvider.GetUtcTime();
  auto schedule = record->Schedule && !seconds ? record->Schedule->IsPasses(now) : std::nullopt;
  if (!schedule) schedule = ScheduleResult{0, seconds.value_or(86400)};
  eventTree.AddEvent(record->Event->CreateEvent(now, record, schedule));
  UpdateTimers();
}

std::shared_ptr<IEventData> EventsController::RequireEvent(const std::string& eventId) const {
  if (auto data = eventTree.Get(eventId)) return data;
  throw std::out_of_range("Can't find event " + eventId);
}

void EventsController::MakeEndless(const std::string& eventId) {
  RequireEvent(eventId)->EndTime = -1;
  Get<state::GameStateController>().Save("MakeEventEndless");
}

Task<bool> EventsController::TryCompleteEvent(std::string eventId) {
  auto data = RequireEvent(eventId);
  if (!co_await data->RecordDef->Event->TryCompleteEvent(data)) co_return false;
  // Its time may have run out meanwhile. Whoever has paid has completed it all the same.
  if (eventTree.Get(eventId) == data) eventTree.Complete(eventId);
  else RegisterCompleted(data);
  UpdateTimers();  // another one may have begun in its place
  co_return true;
}

std::shared_ptr<IEventData> EventsController::GetEventOfType(std::string_view kind) const {
  for (auto event : eventTree.Events)
    if (event->RecordDef->Kind() == kind) return event;
  return nullptr;
}

std::vector<EventRecord> EventsController::GetRecordsOfType(std::string_view kind) const {
  std::vector<EventRecord> found;
  std::ranges::copy_if(eventsDef.Events, std::back_inserter(found),
                       [&](auto& record) { return record && record->Kind() == kind; });
  return found;
}

}  // namespace live_events
