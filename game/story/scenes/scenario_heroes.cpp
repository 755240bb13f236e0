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
  Ref<Node> root;  // gone when the game ends in the middle of a scene

  PeopleAway() {
    Get<ScenarioHeroesController>().ClearScenarioHeroes();
    auto& heroes = Get<world::HeroesController>();
    heroes.SavePositions();
    root = heroes.Root();
    root->SetActive(false);
  }
  PeopleAway(const PeopleAway&) = delete;
  ~PeopleAway() {
    if (!root) return;
    Get<ScenarioHeroesController>().ClearScenarioHeroes();
    root->SetActive(true);
    auto& heroes = Get<world::HeroesController>();
    heroes.SetEnabled(true);
    heroes.RestoreSkins();  // the story may have changed them
    heroes.RestorePositions();
  }
};
ASIDE("People", [] { return PeopleAway(); })

}  // namespace

struct SetAllHeroesActiveBehaviour : SignalBehaviour {
  bool IsEnabled = true;
  void ExecuteImpl() override { Get<ScenarioHeroesController>().SetNonScenarioHeroesEnabled(IsEnabled); }
};
REFLECT(SetAllHeroesActiveBehaviour, SignalBehaviour, IsEnabled)

}  // namespace story
