#pragma once
#include "game/paint_screen/level.h"
#include "game/play/lobby/lobby_controller.h"

namespace paint_screen {

play::GameStats StatsOf(const Level& level);
// The player has got something on the way, as "BattlePassScoreTotal". Reports tell it with the picture.
void CountEarned(const Level& level, const std::string& name, int amount);

}  // namespace paint_screen
