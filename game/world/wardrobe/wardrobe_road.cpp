#include "engine/core/convert.h"
#include "engine/figures/figure.h"
#include "game/analytics/resources.h"
#include "game/model/rewards.h"
#include "game/model/testing.h"
#include "game/world/heroes/hero_skins.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/heroes/heroes_controller.h"
#include "game/world/wardrobe/skins_preview.h"
#include "tools/player/command.h"

namespace world {

const ::Command earn("earn REWARD", [](TestGame&, Words& words) {
  auto reward = model::Read<model::RewardDef>(words.Rest());
  Get<model::RewardsController>().Apply(*reward, analytics::ResourceChangedReason::QuestDayFinished);
});

const ::Command dress("dress SLOT PREVIEW", [](TestGame&, Words& words) {
  auto slot = words.Next();
  Detach(PreviewSkins(slot, words.Next()));
});

// What somebody in the room really has on.
const ::Command wears("wears SKIN", [](TestGame& game, Words& words) {
  std::string wanted(words.Next()), seen = "nobody";
  for (int tries = 0; tries < 50; ++tries, game.Advance(.1)) {
    seen = "nobody";
    for (auto& hero : Get<HeroesController>().GetHeroesDef())
      if (auto* view = Get<HeroesController>().GetHeroView(hero.Id); view && wanted.starts_with(EnumName(hero.Id)))
        if (auto* figure = view->Get<Figure>()) seen = figure->Wears.Key();
    if (seen == wanted) return;
  }
  throw std::runtime_error("it is " + seen);
});

}  // namespace world
