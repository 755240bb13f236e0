#pragma once
#include "game/paint_screen/level.h"
#include "game/play/lobby/lobby_controller.h"

namespace paint_screen {

play::GameStats StatsOf(const Level& level);

}  // namespace paint_screen
