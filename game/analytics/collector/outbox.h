#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace analytics {

// A report on its way. The names are those of its file.
struct EventData {
  struct StringPair {
    std::string key, value;
  };
  std::string id;
  std::vector<StringPair> parameters;
  std::int64_t createdAtTimestamp = 0;  // milliseconds of UTC
  std::string sessionId, nonce, cedid;  // the last one tells it from all others
  int timeSpent = 0;                    // in this session, in seconds
};

// What nobody has taken yet, the oldest first. It outlives the program; of too much the newest stays.
class Outbox {
public:
  static constexpr std::size_t Most = 10'000;

  Outbox();
  void Add(EventData event);
  std::vector<EventData> First(std::size_t count) const;
  void Remove(const std::vector<EventData>& taken);
  void Clear();
  bool IsEmpty() const { return events.empty(); }
  void Save();  // if anything has changed

private:
  std::vector<EventData> events;
  bool isDirty = false;
};

}  // namespace analytics
