#pragma once
#include "game/state/game_state_controller.h"

namespace state {

// Tells the player what has happened to the saved state, from now on.
[[nodiscard]] Subscription TellOfProblems();

}  // namespace state
