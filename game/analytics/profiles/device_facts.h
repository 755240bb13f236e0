#pragma once
#include "game/analytics/analytics.h"

namespace analytics {

// What a table may name, though no report tells it by itself: "device_model", "total_ram_at_device" … Memory is in
// megabytes, storage in bytes.
std::optional<EventValue> GetDeviceFact(std::string_view name);

}  // namespace analytics
