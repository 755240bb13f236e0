#pragma once
#include "engine/core/json.h"

namespace state {

// The members of an object whose text is damaged somewhere: all but the one that the damage lies in. Text as the game
// writes it, without spaces between its parts.
JsonObject ReadDamaged(std::string_view text);

}  // namespace state
