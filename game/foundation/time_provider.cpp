/*
 * Keeps a UTC time together with the time since boot at which it was set, and answers with the
 * first plus whatever has passed since the second.
 */
#include "game/foundation/time_provider.h"

#include "engine/core/time.h"
#include "game/foundation/dates.h"
#include "game/foundation/service.h"
#include "game/platform/developer_arguments.h"

namespace foundation {

SERVICE(TimeProvider,
        [] { return std::make_shared<TimeProvider>(platform::AppArgs::Get("--specificTime").value_or("")); })

TimeProvider::TimeProvider(const std::string& specificTime) {
  // Comes first because the two fields have no initial value, and an empty or unreadable text
  // leaves them as they are set here.
  Set(Time::Utc());
  if (specificTime.empty()) return;
  if (auto utc = ParseDate(specificTime, "%Y-%m-%d/%H:%M:%S")) {
    Console::Log("The game's time starts at " + specificTime);
    Set(*utc);
    // From now on SyncTime changes nothing.
    isSpecific = true;
  } else {
    Console::Error("\"" + specificTime + "\" is no time like 2021-03-22/07:00:00");
  }
}

void TimeProvider::SyncTime(std::int64_t utcServerTime) {
  if (!isSpecific) Set(utcServerTime);
}

std::int64_t TimeProvider::GetUtcTime() const {
  // Cuts off the fraction: 59.9 seconds after the last Set count as 59.
  return syncServerTime + static_cast<std::int64_t>(Time::SinceBoot() - syncLocalTime);
}

void TimeProvider::Set(std::int64_t utc) {
  syncServerTime = utc;
  syncLocalTime = Time::SinceBoot();
}

}  // namespace foundation
