#pragma once
#include <set>

#include "game/model/restrictions.h"
#include "game/state/game_state_controller.h"
#include "game/story/scenes/scenario_player.h"
#include "game/ui/motion/emoji_store.h"

namespace story {

// Who can speak in scenes, by the name that plays call him.
struct SpeakerDef {
  std::string Id, Name;  // Name: the key of a text
  engine::Color Color;
  ui::HeroGender Gender{};
};

// A scene that belongs to no quest. Each is played once.
struct ScenarioDef {
  std::string Id, Path;
  model::Restrictions Restriction;
  std::vector<std::string> Tags;
  std::vector<std::string> RequiredResources;  // fetched beforehand, besides the scene itself
  bool HasTag(std::string_view tag) const { return std::ranges::find(Tags, tag) != Tags.end(); }
};

struct ScenariosDef {
  std::vector<SpeakerDef> Speakers;
  std::vector<ScenarioDef> Scenarios;
};

struct ScenariosSave {
  std::optional<std::vector<std::string>> CompletedScenarios;
};
struct ScenariosData {
  std::set<std::string> CompletedScenarios;
  ScenariosSave Save() const;
  void Restore(const ScenariosSave& save);
};

class ScenariosController {
public:
  using Filter = std::function<bool(const ScenarioDef&)>;

  ScenariosController(ScenariosDef& def, ScenariosData& data, ScenarioPlayer& player, state::GameStateController& state)
      : def(def), data(data), player(player), state(state) {}

  std::vector<const ScenarioDef*> GetScheduledScenarios(const Filter& filter = {}) const;
  std::vector<const ScenarioDef*> GetScenariosWithTag(std::string_view tag) const;
  bool IsPlaying() const { return !playing.empty(); }
  const std::string& GetPlayingScenarioId() const { return playing; }  // empty when none is played

  // One after the other; each may open the way for the next. False when there is none to play.
  bool PlayScheduledScenarios(Filter filter = {});
  void SkipScheduledScenarios(const Filter& filter = {});  // as if they had been played

private:
  ScenariosDef& def;
  ScenariosData& data;
  ScenarioPlayer& player;
  state::GameStateController& state;
  std::string playing;
};

}  // namespace story
