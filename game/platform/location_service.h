#pragma once
#include <string>
#include <string_view>

#include "engine/async/task.h"

namespace platform {

// The country that the player is in. It is asked for once an installation, at the address in the setting
// "Servers.Location"; without one the device's own region counts.
class LocationService {
public:
  std::string GetCountryCode() const;          // "de"; empty while unknown
  bool SetCountryCode(std::string_view code);  // false for what is no code
  engine::Task<bool> RefreshLocation();        // false when the server that should know it doesn't tell
};

}  // namespace platform
