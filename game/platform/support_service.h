#pragma once
#include <string>
#include <string_view>

#include "engine/async/task.h"

namespace platform {

// Text as support's own tools unpack it.
std::string EncodeReport(std::string_view text);
std::string DecodeReport(std::string_view report);  // throws when it is none; in a road: decode FILE

// Brings a player's letter to those who help, with all that they will ask for: the device, the state of the game and
// its log. The setting "Servers.Support" has their address; without one letters lie in the player's folder "Support".
// Where it is a mailbox, as "mailto:help@…", the player writes in his own mail program.
class SupportService {
public:
  static bool OpenMail();                        // false: it is no mailbox
  engine::Task<bool> Send(std::string message);  // false: it went nowhere
  engine::Scope scope;
};

}  // namespace platform
