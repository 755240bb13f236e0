#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "engine/async/task.h"

namespace engine {

// What time it is by a time server, "ntp.example" or "ntp.example:1123", in seconds of UTC. None: no answer in time.
Task<std::optional<std::int64_t>> AskTimeServer(std::string address, int secondsToWait);

}  // namespace engine
