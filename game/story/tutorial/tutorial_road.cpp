/*
 * Defines the command that tries to start one lesson by ID, then advances a tenth of a second.
 */
#include "game/foundation/container.h"
#include "game/story/tutorial/tutorial_controller.h"
#include "tools/player/command.h"

namespace {

const ::Command lesson("lesson ID", [](TestGame& game, Words& words) {
  foundation::Get<story::TutorialController>().TryPlaySpecificTutorial(words.Next());
  game.Advance(.1);
});

}  // namespace
