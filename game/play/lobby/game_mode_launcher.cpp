#include "game/play/lobby/game_mode_launcher.h"

#include "game/foundation/container.h"
#include "game/model/economy/resources.h"
#include "game/painting/level_saver.h"
#include "game/painting/levels_progress.h"

namespace play {

analytics::EventParams GameModeLauncher::GetEventParams() const {
  auto all = mode->GetEventParams();
  for (auto& [name, value] : params) all[name] = value;
  return all;
}

bool GameModeLauncher::IsPaid() const {
  return Get<painting::LevelsProgressController>().IsLevelInProgress(mode->GetDef());
}

GameCheckResult GameModeLauncher::Check() const {
  if (!Get<model::ResourcesController>().HasEnough(model::ResourceType::Energy, RequiredEnergy()))
    return GameCheckResult::NotEnoughEnergy;
  return mode->Check();
}

LevelData GameModeLauncher::StartGame() {
  auto& def = mode->GetDef();
  auto saved = IsContinuingGame() ? std::nullopt : painting::LevelSaver::Read(def.Id);
  // A full one whose end is still to come would go on. This one was paid for, maybe in another mode. Authors, who open
  // a picture by its name, see it as it is.
  bool isOver = saved && saved->IsFinished() && mode->GameModeType() != "Cheat";
  if (saved && (startsAnew || isOver)) painting::LevelSaver::Clear(def);
  return mode->StartGame();
}

}  // namespace play
