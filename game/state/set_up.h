#pragma once
#include "engine/async/task.h"

namespace state {

// Makes the player's data, as a new player has it, and the services around it; the definitions are loaded already. The
// address of the server stands in the setting "Servers.UserState": without it all stays on the device.
void SetUp();
// Then comes what was saved. False: that needs a newer version of the game, and nothing will be saved.
Task<bool> Restore();

}  // namespace state
