#include "engine/scene/scene.h"
#include "game/world/heroes/hero_view.h"
#include "tools/player/command.h"

namespace world {

// Nobody is in the furniture, beside the floor or inside of somebody else.
const ::Command standing("standing", [](TestGame&, Words&) {
  std::vector<HeroView*> stand;
  for (auto* hero : Scene::All<HeroView>()) {
    if (!hero->Agent || hero->Animator->Value("IsSitting") || !hero->Agent->IsEnabled()) continue;
    if (!hero->Agent->IsOnMesh()) throw std::runtime_error(hero->GetName() + " stands where nobody can stand");
    if (hero->Agent->IsMoving()) continue;  // he passes by
    for (auto* other : stand)
      if (Distance(other->Object().Position(), hero->Object().Position()) < .3f)
        throw std::runtime_error(hero->GetName() + " stands inside of " + other->GetName());
    stand.push_back(hero);
  }
  if (!Scene::First<HeroView>()) throw std::runtime_error("nobody is at home");
});

}  // namespace world
