#pragma once
#include "game/play/lobby/lobby_controller.h"

// The two reports that frame each picture.
namespace play {

void SendLevelStart(const PlayingLevelData& playing);
// Without a result it was skipped.
void SendLevelEnd(const PlayingLevelData& playing, std::optional<LevelResult> result, const GameStats& stats);

}  // namespace play
