#pragma once
#include "game/world/heroes/hero_view.h"
#include "game/world/heroes/heroes_controller.h"

namespace story {

// Who acts in the present scene, and what becomes of those who live in the room meanwhile.
class ScenarioHeroesController {
public:
  explicit ScenarioHeroesController(world::HeroesController& heroes) : heroesController(heroes) {}
  void AddScenarioHero(world::HeroView& hero) { scenarioHeroes.emplace_back(&hero); }
  // All who live here but don't act. Of whom an actor plays, the one who lives here stays away: he would be there
  // twice.
  void SetNonScenarioHeroesEnabled(bool isEnabled);
  void ClearScenarioHeroes() { scenarioHeroes.clear(); }

private:
  world::HeroesController& heroesController;
  std::vector<engine::Ref<world::HeroView>> scenarioHeroes;
};

}  // namespace story
