/*
 * Adds a test command that marks common pictures outside Animals as completed until the wanted
 * number is reached.
 */
#include "game/foundation/container.h"
#include "game/library/levels_provider.h"
#include "game/library/library_controller.h"
#include "tools/player/command.h"

// The player has finished so many pictures, and has had what they brought.
static const ::Command finished("finished N", [](TestGame& game, Words& words) {
  while (!Find<library::PineStoryData>()) game.Advance(.1);
  auto& completed = Get<library::PineStoryData>().CompletedLevels;
  auto wanted = std::stoul(words.Next());
  // Only appends: a player who has that many already keeps them, and too few pictures leave the
  // number short.
  for (auto& level : Get<library::LevelsProvider>().GetAllThematicLevels())
    if (completed.size() < wanted && level.Def.GetRarity() == model::LevelRarity::Common &&
        !level.Def.Id.starts_with("Animals"))
      completed.push_back(level.Def.Id);
});
