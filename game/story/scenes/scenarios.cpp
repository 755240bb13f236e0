/*
 * Works out which scenarios are due and plays them one after another. The list is made afresh each
 * time from the definitions, the completed ids and the restrictions. PlayScheduledScenarios plays
 * the first of it and calls itself from the player's callback, until none is left or one wasn't
 * played.
 */
#include "game/story/scenes/scenarios.h"

#include "engine/async/waits.h"
#include "game/foundation/service.h"
#include "game/model/actions.h"
#include "game/model/sections.h"
#include "game/platform/warm_up.h"

namespace story {

REFLECT(SpeakerDef, void, Id, Name, Color, Gender)
REFLECT(ScenarioDef, void, Id, Path, RequiredResources, Restriction, Tags)
REFLECT(ScenariosDef, void, Speakers, Scenarios)
SECTION(ScenariosDef, "Scenarios")
REFLECT(ScenariosSave, void, CompletedScenarios)
SAVED_SECTION(ScenariosData, "Scenarios")
SERVICE(ScenariosController)

ScenariosSave ScenariosData::Save() const {
  return {.CompletedScenarios = std::vector(CompletedScenarios.begin(), CompletedScenarios.end())};
}
void ScenariosData::Restore(const ScenariosSave& save) {
  // A save without the list leaves the present set alone, while one with an empty list clears it.
  if (auto& ids = save.CompletedScenarios) CompletedScenarios = std::set(ids->begin(), ids->end());
}

// Keeps the order of the definitions, and without a filter lets all pass that are neither
// completed nor restricted. The pointers lead into def, so they hold only as long as its list
// isn't changed.
std::vector<const ScenarioDef*> ScenariosController::GetScheduledScenarios(const Filter& filter) const {
  std::vector<const ScenarioDef*> scheduled;
  for (auto& scenario : def.Scenarios)
    if (!data.CompletedScenarios.contains(scenario.Id) && (!filter || filter(scenario)) &&
        IsPasses(scenario.Restriction))
      scheduled.push_back(&scenario);
  return scheduled;
}

std::vector<const ScenarioDef*> ScenariosController::GetScenariosWithTag(std::string_view tag) const {
  std::vector<const ScenarioDef*> tagged;
  for (auto& scenario : def.Scenarios)
    if (scenario.HasTag(tag)) tagged.push_back(&scenario);
  return tagged;
}

// Answers false only when nothing is playing and nothing is due.
bool ScenariosController::PlayScheduledScenarios(Filter filter) {
  if (IsPlaying()) return true;  // whoever asks waits for the same
  auto scheduled = GetScheduledScenarios(filter);
  if (scheduled.empty()) return false;
  playing = scheduled.front()->Id;
  // Shared, because std::function may copy the callback, and all copies must end the same lock.
  // The id is captured by value, as playing is cleared before it is used for the last time.
  auto lock = std::make_shared<Subscription>(state.Lock(playing));
  player.Play(scheduled.front()->Path, [this, filter, lock, id = playing](bool wasPlayed) {
    if (wasPlayed) data.CompletedScenarios.insert(id);
    playing.clear();
    lock->End();
    if (!wasPlayed) return;                                // it stays scheduled for another time
    Detach(state.SaveAndWait("ScenarioCompleted:" + id));  // inside the call: the next one locks the state
    PlayScheduledScenarios(filter);
  });
  return true;
}

// Completes them without playing, in passes: if B requires A, the first pass takes A, the second
// B, and the third finds none. It comes to an end because completed ones are no longer due.
void ScenariosController::SkipScheduledScenarios(const Filter& filter) {
  // One may open the way for others.
  for (auto scheduled = GetScheduledScenarios(filter); !scheduled.empty(); scheduled = GetScheduledScenarios(filter))
    for (auto* scenario : scheduled) data.CompletedScenarios.insert(scenario->Id);
}

REQUIRED_RESOURCES("Scenarios", [] {
  std::vector<std::string> keys;
  for (auto* scenario : Get<ScenariosController>().GetScheduledScenarios()) {
    keys.push_back(scenario->Path);
    keys.insert(keys.end(), scenario->RequiredResources.begin(), scenario->RequiredResources.end());
  }
  return keys;
})

struct PlayScenariosActionDef : model::ActionDef {
  std::string ScenarioTag;

  std::string GetDescription() const override { return "Проиграть все сценарии с тэгом " + ScenarioTag; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto& controller = Get<ScenariosController>();
    auto filter = [tag = ScenarioTag](const ScenarioDef& scenario) { return scenario.HasTag(tag); };
    if (!controller.PlayScheduledScenarios(filter)) co_return model::ActionResult::Skipped;
    // The next scenario is started inside the callback of the last, so this waits for the whole
    // row, or until one wasn't played.
    co_await Until([&controller] { return !controller.IsPlaying(); });
    co_return model::ActionResult::Completed;
  }
};
REFLECT(PlayScenariosActionDef, model::ActionDef, ScenarioTag)

}  // namespace story
