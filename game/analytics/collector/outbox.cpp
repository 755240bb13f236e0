/*
 * Holds reports in memory and in a JSON file that the next start reads back. First hands out
 * copies and leaves the events here until Remove names them by cedid, so a failed sending loses
 * nothing. Changes only set isDirty; the file follows at Save.
 */
#include "game/analytics/collector/outbox.h"

#include <set>

#include "engine/async/worker.h"
#include "game/state/file_wish.h"

namespace analytics {

REFLECT(EventData::StringPair, void, key, value)
REFLECT(EventData, void, id, parameters, createdAtTimestamp, sessionId, nonce, cedid, timeSpent)
struct CacheStorage {
  std::vector<EventData> events;
};
REFLECT(CacheStorage, void, events)

constexpr auto File = "AnalyticsCache/cache.json";

Outbox::Outbox() {
  try {
    CacheStorage kept;
    if (auto text = state::FileWish::Read(File)) Fill(kept, ParseJson(*text));
    events = std::move(kept.events);
  } catch (const std::exception& error) {
    Console::Important("Old reports can't be read, and are dropped: " + std::string(error.what()));
  }
}

void Outbox::Add(EventData event) {
  events.push_back(std::move(event));
  // With 10,000 kept, one more drops the oldest and 10,000 stay.
  if (events.size() > Most) events.erase(events.begin());
  isDirty = true;
}

std::vector<EventData> Outbox::First(std::size_t count) const {
  return {events.begin(), events.begin() + static_cast<std::ptrdiff_t>(std::min(count, events.size()))};
}

void Outbox::Remove(const std::vector<EventData>& taken) {
  std::set<std::string_view> ids;
  for (auto& event : taken) ids.insert(event.cedid);
  isDirty |= std::erase_if(events, [&](auto& event) { return ids.contains(event.cedid); }) > 0;
}

void Outbox::Clear() {
  events.clear();
  isDirty = false;
  state::FileWish(File).Delete();
}

void Outbox::Save() {
  if (!std::exchange(isDirty, false)) return;
  // The worker gets a copy of the events, so Add and Remove can go on meanwhile.
  WriteOnWorker([file = state::FileWish(File), all = CacheStorage{events}] { file.Write(Write(all)); });
}

}  // namespace analytics
