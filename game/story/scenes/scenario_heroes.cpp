#include "game/story/scenes/scenario_heroes.h"

#include "game/foundation/service.h"
#include "game/story/scenes/clips.h"
#include "game/story/scenes/scenario_player.h"

namespace story {

SERVICE(ScenarioHeroesController)

void ScenarioHeroesController::SetNonScenarioHeroesEnabled(bool isEnabled) {
  if (isEnabled) heroesController.Root().SetActive(true);
  std::vector<world::HeroView*> exceptions;
  for (auto& hero : scenarioHeroes) {
    auto* own = hero ? heroesController.GetHeroView(hero->Type) : nullptr;
    if (!own) continue;
    exceptions.push_back(own);
    if (own != hero.Get()) own->Object().SetActive(false);
  }
  heroesController.SetEnabled(isEnabled, exceptions);
}

namespace {

// A scene brings its own cast. Whoever lives in the room, or comes to live there now, waits until it is over.
struct PeopleAway {
  PeopleAway() {
    Get<ScenarioHeroesController>().ClearScenarioHeroes();
    auto& heroes = Get<world::HeroesController>();
    heroes.SavePositions();
    heroes.Root().SetActive(false);
  }
  PeopleAway(const PeopleAway&) = delete;
  ~PeopleAway() {
    if (auto* scenario = Find<ScenarioHeroesController>()) scenario->ClearScenarioHeroes();
    auto* heroes = Find<world::HeroesController>();
    if (!heroes) return;
    heroes->Root().SetActive(true);
    heroes->SetEnabled(true);
    heroes->RestorePositions();
  }
};
ASIDE(30, "People", [] { return PeopleAway(); })

}  // namespace

struct SetAllHeroesActiveBehaviour : SignalBehaviour {
  bool IsEnabled = true;
  void ExecuteImpl() override { Get<ScenarioHeroesController>().SetNonScenarioHeroesEnabled(IsEnabled); }
};
REFLECT(SetAllHeroesActiveBehaviour, SignalBehaviour, IsEnabled)

}  // namespace story
