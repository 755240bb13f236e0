/*
 * Keeps a short log of how events began and ended, and maps with the latest entry for each event
 * and each tag. Register is the one place that fills both. Only the log is saved: Restore replays
 * it through Register to rebuild the maps, so the order of entries matters, as later ones
 * overwrite earlier ones.
 */
#include "game/live_events/event_history.h"

#include <set>

#include "game/foundation/dictionary_utils.h"

namespace live_events {

REFLECT_ENUM(EventLogAction, EventStarted, EventExpired, EventCompleted)
REFLECT(EventLogEntry, void, Id, Time, Action)
REFLECT(EventHistorySave, void, Entries)

void EventHistory::Register(const std::string& id, EventLogAction action, std::int64_t time) {
  bool isStart = action == EventLogAction::EventStarted;
  constexpr int Kept = 2;  // all ask for the last one, and a wrong clock may take that back
  auto isSame = [&](auto& old) { return old.Id == id && old.Action == action; };
  // Drops the oldest of its kind before adding: starts at 10, 20 and 30 leave 20 and 30 in the
  // log.
  if (std::ranges::count_if(entries, isSame) >= Kept) entries.erase(std::ranges::find_if(entries, isSame));
  // The maps take copies of this entry, so they stay right when the log grows or drops it.
  auto& entry = entries.emplace_back(id, time, action);
  (isStart                                    ? lastStartedEvents
   : action == EventLogAction::EventCompleted ? lastCompletedEvents
                                              : lastExpiredEvents)[id] = entry;
  // Tags are those that content has now, also on restoring. An event that content no longer knows
  // counts by its id alone.
  if (auto record = eventsDef.GetRecord(id))
    for (auto& tag : record->Tags) (isStart ? lastStartedActionPerTag : lastFinishingActionPerTag)[tag] = entry;
}

void EventHistory::Restore(const EventHistorySave& save, std::int64_t now) {
  entries.clear();
  for (auto* last : {&lastStartedEvents, &lastCompletedEvents, &lastExpiredEvents, &lastFinishingActionPerTag,
                     &lastStartedActionPerTag})
    last->clear();
  std::set<std::string> ahead;  // began so
  for (auto& [id, time, action] : save.Entries) {
    // The mark follows the latest start of each event: a later one that isn't ahead takes it away
    // again.
    if (action == EventLogAction::EventStarted) time > now ? void(ahead.insert(id)) : void(ahead.erase(id));
    // What had to end early keeps the end that it should have had.
    bool isEnd = action == EventLogAction::EventExpired && !ahead.contains(id);
    // With now at 100, an expiry at 150 stays 150 after a normal start, but becomes 100 when the
    // start was at 120. Starts and completions never stay ahead of now.
    Register(id, action, isEnd ? time : std::min(time, now));
  }
}

std::int64_t EventHistory::GetLastStartedTime(const std::string& id) const {
  auto* entry = FindValue(lastStartedEvents, id);
  return entry ? entry->Time : -1;
}
std::int64_t EventHistory::GetLastCompletedTime(const std::string& id) const {
  auto* entry = FindValue(lastCompletedEvents, id);
  return entry ? entry->Time : 0;
}
std::int64_t EventHistory::GetLastExpiredTime(const std::string& id) const {
  auto* entry = FindValue(lastExpiredEvents, id);
  return entry ? entry->Time : 0;
}
std::int64_t EventHistory::GetLastFinishedTime(const std::string& id) const {
  return std::max(GetLastCompletedTime(id), GetLastExpiredTime(id));
}

// Points into the map: the next end with this tag overwrites what it shows, and Restore makes it
// invalid.
const EventLogEntry* EventHistory::GetLastFinishedEventForTag(const std::string& tag) const {
  return FindValue(lastFinishingActionPerTag, tag);
}
const EventLogEntry* EventHistory::GetLastStartedEventForTag(const std::string& tag) const {
  return FindValue(lastStartedActionPerTag, tag);
}

}  // namespace live_events
