#pragma once
#include "game/library/thematic_game_mode.h"

namespace library {

// Opens a picture in place of the library, which comes back where the picture was chosen.
void Play(std::shared_ptr<PineThematicGameMode> mode);

}  // namespace library
