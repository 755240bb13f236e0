#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/async/task.h"

namespace platform {

constexpr int TimeLimit = 5;  // seconds

// What time it is elsewhere, in seconds of UTC, by the first of these pages that says so. None: no one did in time. One
// that begins with "ntp://" is a time server. The log has all answers, so that they can be compared.
engine::Task<std::optional<std::int64_t>> RequestTime(std::vector<std::string> pages);

// By the device's clock as it stood when the game first asked in this run of the machine. Turned forward since then, it
// brings nothing early. One that was wrong is believed once it is right. One from before the game was built is never
// believed: time goes on from where it was last known.
std::int64_t DeviceTime();

}  // namespace platform
