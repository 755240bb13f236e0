#pragma once
#include "engine/async/task.h"

namespace state {

// Makes the player's data, as a new player has it, and fills them with what was saved; the definitions are loaded
// already. False: that needs a newer version of the game, and nothing will be saved.
Task<bool> Restore();

}  // namespace state
