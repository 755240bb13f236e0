/*
 * Registers commands with which a scripted run of the game can give rewards, start a try-on or a
 * scene and check what the heroes wear, along with examples of the wardrobe windows.
 */
#include "engine/figures/figure.h"
#include "engine/scene/scene.h"
#include "game/analytics/resources.h"
#include "game/model/rewards.h"
#include "game/model/testing.h"
#include "game/state/game_state_controller.h"
#include "game/story/scenes/scenario_player.h"
#include "game/ui/windows/window_examples.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/wardrobe/skins_preview.h"
#include "tools/player/command.h"

namespace world {

// The rest of the line is read as a reward definition. Saving right after puts what was earned
// into the saved state.
const ::Command earn("earn REWARD", [](TestGame&, Words& words) {
  auto reward = model::Read<model::RewardDef>(words.Rest());
  Get<model::RewardsController>().Apply(*reward, analytics::ResourceChangedReason::QuestDayFinished);
  Get<state::GameStateController>().Save("Earned");
});

const ::Command dress("dress SLOT PREVIEW", [](TestGame&, Words& words) {
  // Taken in a statement of its own because C++ doesn't fix the order in which arguments are
  // evaluated, and the slot has to be read before the preview.
  auto slot = words.Next();
  // Detached, since the task lasts until the player has decided and the script must be able to go
  // on.
  Detach(PreviewSkins(slot, words.Next()));
});

const ::Command scene("scene NAME",
                      [](TestGame&, Words& words) { Get<story::ScenarioPlayer>().Play("Scenes/" + words.Next()); });

// What somebody in sight really has on.
const ::Command wears("wears SKIN", [](TestGame& game, Words& words) {
  std::string wanted(words.Next()), seen;
  // Changing clothes takes time, so it looks up to 50 times, .1 seconds of game time apart, about
  // 5 seconds in all. Clearing the text each round makes the error name only what was seen last.
  for (int tries = 0; tries < 50; ++tries, game.Advance(.1)) {
    seen.clear();
    for (auto* hero : Scene::All<HeroView>())
      if (auto* figure = hero->Get<Figure>(); figure && hero->IsActive())
        seen += std::string(figure->Wears.Key()) + " ";
    // The added space makes the end of the name count: "red" isn't found in "redcoat ".
    if (seen.find(wanted + " ") != seen.npos) return;
  }
  throw std::runtime_error("in sight are " + seen);
});

const ui::Example<SkinPreviewDef> preview([] { return Get<SkinsPreviewDef>().SkinPreviews.at(0); });
const ui::WindowExample wardrobe("WardrobeWindow", nullptr);

}  // namespace world
