#pragma once
#include <string>
#include <string_view>

#include "engine/async/task.h"

namespace platform {

// Text as support's own tools unpack it.
std::string EncodeReport(std::string_view text);

// Brings a player's letter to those who help, with all that they will ask for: the device, the state of the game and
// its log. The setting "Servers.Support" has their address; without one letters lie in the player's folder "Support".
class SupportService {
public:
  engine::Task<bool> Send(std::string message);  // false: it went nowhere
  engine::Scope scope;
};

}  // namespace platform
