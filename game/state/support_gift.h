#pragma once
#include "engine/async/task.h"

namespace state {

// Gives what support has sent through the server, once, even if the game ends in between. False: there was nothing.
Task<bool> TakeSupportGift();

}  // namespace state
