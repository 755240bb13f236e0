#pragma once
#include <set>

#include "game/play/booster_model.h"
#include "game/play/lobby/game_mode.h"

namespace play {

// One start of a picture: does it go on or begin anew, and what does it cost?
class GameModeLauncher {
public:
  explicit GameModeLauncher(std::shared_ptr<IGameMode> mode, analytics::EventParams params = {})
      : mode(std::move(mode)), params(std::move(params)) {}

  const std::shared_ptr<IGameMode>& GetGameMode() const { return mode; }
  analytics::EventParams GetEventParams() const;  // the mode's, and the launcher's own over them

  bool IsPaid() const;  // it was begun: neither going on nor beginning anew costs anything
  bool IsContinuingGame() const { return !startsAnew && IsPaid(); }
  bool IsReplayingGame() const { return mode->IsAlreadyCompleted(); }
  int RequiredEnergy() const { return IsPaid() ? 0 : mode->RequiredEnergy(); }
  GameCheckResult Check() const;

  void ResetGame() { startsAnew = true; }  // what was painted goes when the game starts, not before
  LevelData StartGame();

  std::set<BoosterType> Preboosters;  // switched on for all of it: the start takes one of each

private:
  std::shared_ptr<IGameMode> mode;
  analytics::EventParams params;
  bool startsAnew = false;
};

}  // namespace play
