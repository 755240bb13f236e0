#pragma once
#include "game/live_events/event_def.h"

namespace live_events {

enum class EventLogAction { EventStarted, EventExpired, EventCompleted };

struct EventLogEntry {
  std::string Id;
  std::int64_t Time = 0;  // for what has expired the end that it had
  EventLogAction Action{};
};
struct EventHistorySave {
  std::vector<EventLogEntry> Entries;  // the oldest first
};

// When each event has begun and ended lately. Events wait for each other by it.
class EventHistory {
public:
  explicit EventHistory(const EventsDef& eventsDef) : eventsDef(eventsDef) {}
  void Register(const std::string& id, EventLogAction action, std::int64_t time);

  bool IsStarted(const std::string& id) const { return lastStartedEvents.contains(id); }
  bool IsCompleted(const std::string& id) const { return lastCompletedEvents.contains(id); }
  bool IsExpired(const std::string& id) const { return lastExpiredEvents.contains(id); }
  bool IsFinished(const std::string& id) const { return IsCompleted(id) || IsExpired(id); }
  bool InHistory(const std::string& id) const { return IsStarted(id) || IsFinished(id); }

  std::int64_t GetLastStartedTime(const std::string& id) const;    // -1 for never
  std::int64_t GetLastCompletedTime(const std::string& id) const;  // these answer 0 for never
  std::int64_t GetLastExpiredTime(const std::string& id) const;
  std::int64_t GetLastFinishedTime(const std::string& id) const;

  // Of any event with the tag; null for none.
  const EventLogEntry* GetLastFinishedEventForTag(const std::string& tag) const;
  const EventLogEntry* GetLastStartedEventForTag(const std::string& tag) const;

  const std::vector<EventLogEntry>& Entries() const { return entries; }
  EventHistorySave Save() const { return {entries}; }
  void Restore(const EventHistorySave& save, std::int64_t now);  // what lies ahead of the clock counts as of now

private:
  using Last = std::map<std::string, EventLogEntry>;  // by the id of an event, or by a tag
  const EventsDef& eventsDef;
  std::vector<EventLogEntry> entries;
  Last lastStartedEvents, lastCompletedEvents, lastExpiredEvents, lastFinishingActionPerTag, lastStartedActionPerTag;
};

}  // namespace live_events
