#pragma once
#include <cstdint>
#include <string>

namespace foundation {

// The time of the game: seconds of UTC. Set by the network, it goes on by itself, so that nobody moves it by changing
// the clock of the device. Until then it has the time of the device.
class TimeProvider {
public:
  // Given a time such as "2021-03-22/07:00:00", it starts there and keeps to it.
  explicit TimeProvider(const std::string& specificTime = {});

  void SyncTime(std::int64_t utcServerTime);
  std::int64_t GetUtcTime() const;

private:
  void Set(std::int64_t utc);
  std::int64_t syncServerTime;
  double syncLocalTime;
  bool isSpecific = false;
};

}  // namespace foundation
