/*
 * Plays library pictures from a script: each round picks the next common picture not completed
 * yet, pays its energy, starts it in the lobby, finishes it and waits until the game is left.
 */
#include "game/library/levels_provider.h"
#include "game/library/library_controller.h"
#include "game/library/thematic_game_mode.h"
#include "game/paint_screen/game_commands.h"
#include "game/play/lobby/lobby_controller.h"
#include "tools/player/command.h"

// The player paints so many pictures of the library, and has what each brings. Only the painting is left out.
static const ::Command pictures("pictures N", [](TestGame& game, Words& words) {
  auto& lobby = Get<play::LobbyController>();
  for (int left = ToInt(words.Number()); left > 0; --left) {
    // Read anew each round, as the last picture has been completed meanwhile.
    auto levels = Get<library::LevelsProvider>().GetAllThematicLevels();
    auto next = std::ranges::find_if(levels, [](auto& level) {
      return level.Def.GetRarity() == model::LevelRarity::Common &&
             !Get<library::PineStoryController>().IsLevelCompleted(level.Def.Id);
    });
    if (next == levels.end()) throw std::runtime_error("all pictures are painted");
    auto mode = std::make_shared<library::PineThematicGameMode>(next->Def, library::ThematicPlace{});
    Get<model::ResourcesController>().Charge(model::ResourceType::Energy, mode->RequiredEnergy(), {});
    lobby.StartGame(play::GameModeLauncher(mode));
    while (!lobby.GetLevel()) game.Advance(.1);
    paint_screen::FinishGame(*lobby.GetLevel());
    // Leaves the finished picture; the wait after it keeps the next round from starting while this
    // one is still closing.
    paint_screen::AbortGame();
    while (lobby.IsInGame() || game.Find("Curtains")) game.Advance(.1);
  }
});
