/*
 * Ends, leaves or skips the picture being played. End tells the level's parts the reason and then
 * gives the lobby the result with the stats; AbortGame also unloads the page, while SkipGame
 * reloads without passing through End.
 */
#include "game/paint_screen/game_commands.h"

#include "game/foundation/container.h"
#include "game/paint_screen/boosters_manager.h"
#include "game/paint_screen/game_stats.h"

namespace paint_screen {

using play::LevelResult, play::LobbyController;

static void End(Level& level, LevelResult result) {
  auto& lobby = Get<LobbyController>();
  // A result that is already there stays. Leaving after FinishGame therefore only unloads.
  if (!lobby.IsInGame() || lobby.GetPlayingLevel()->Result) return;
  level.Tell(result == LevelResult::Completed ? GameEndReason::LevelCompleted
             : result == LevelResult::Failed  ? GameEndReason::LevelFailed
                                              : GameEndReason::LevelAborted);
  lobby.EndGame(result, StatsOf(level));
}

void FinishGame(Level& level) { End(level, LevelResult::Completed); }

void AbortGame(bool isLose) {
  auto& lobby = Get<LobbyController>();
  auto* level = lobby.IsInGame() ? lobby.GetLevel() : nullptr;
  if (!level) return;
  level->Boosters.Complete();
  // Read after the boosters are completed, so what that changes in the picture counts.
  bool isFinished = level->Image.IsFinished();  // whoever leaves during the end has won all the same
  End(*level, isFinished ? LevelResult::Completed : isLose ? LevelResult::Failed : LevelResult::Aborted);
  lobby.UnloadGame();
}

void SkipGame() {
  auto& lobby = Get<LobbyController>();
  auto* level = lobby.IsInGame() ? lobby.GetLevel() : nullptr;
  // A finished picture cannot be skipped, as that would pass over its result.
  if (!level || level->Image.IsFinished()) return;
  level->Tell(GameEndReason::LevelSkipped);
  lobby.ReloadGame(StatsOf(*level));
}

}  // namespace paint_screen
