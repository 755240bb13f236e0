/*
 * Adds a command that opens the start window for a named picture, and supplies the examples with a
 * mode and a picture. RoadMode serves both: it sets the price and the reward, and remembers what
 * was completed. The command picks the window by the state of the picture: begun, completed or
 * new.
 */
#include "game/analytics/resources.h"
#include "game/model/reward_kinds.h"
#include "game/painting/preview.h"
#include "game/play/start/start_game_windows.h"
#include "game/ui/windows/window_examples.h"
#include "tools/player/command.h"

namespace play {
namespace {

// What a page of pictures does: it costs energy to begin one, and brings gold the first time.
struct RoadMode : IGameMode {
  // Static because each command makes a new RoadMode; it lives in memory and ends with the
  // process.
  static inline std::set<std::string> completed;
  model::LevelDef def;

  explicit RoadMode(const std::string& picture) : def(painting::LevelOf(picture)) {
    auto gold = std::make_shared<model::ResourceRewardDef>();
    gold->ResourceType = model::ResourceType::Gold;
    gold->Amount = 120;
    def.Reward = gold;
  }
  std::string GameModeType() const override { return "Road"; }
  const model::LevelDef& GetDef() const override { return def; }
  bool IsAlreadyCompleted() const override { return completed.contains(def.Id); }
  int RequiredEnergy() const override { return IsAlreadyCompleted() ? 0 : 5; }
  std::shared_ptr<EndGameResult> EndGame(bool isCompleted) override {
    auto result = std::make_shared<EndGameResult>();
    result->IsCompleted = isCompleted;
    // insert gives false for an id already in the set, so the first completion pays 120 gold and a
    // later one returns without rewards.
    if (!isCompleted || !completed.insert(def.Id).second) return result;
    result->Rewards = {def.Reward};
    Get<model::RewardsController>().Apply(result->Rewards, model::ResourceChangedReason::LevelCompleted);
    return result;
  }
};

const ::Command choose("choose PICTURE", [](TestGame& game, Words& words) {
  while (!Find<LobbyController>()) game.Advance(.1);
  auto mode = std::make_shared<RoadMode>(words.Next());
  LevelDataExt data{.Idx = 0, .Def = mode->def};
  std::shared_ptr<ui::Window> window;
  // Asked before completion, so a finished picture that was begun again gets the continue window
  // and not the restart one.
  if (GameModeLauncher(mode).IsContinuingGame()) window = ui::Make<StartGameContinueWindowModel>(mode, data);
  else if (mode->IsAlreadyCompleted()) window = ui::Make<StartGameRestartWindowModel>(mode, data);
  else window = ui::Make<StartGameForEnergyWindowModel>(mode, data);
  window->SetActive(true);
  game.WaitFor("StartGameWindow");
});

const std::string Picture = "Nature/NewButterfly";
const ui::Example<std::shared_ptr<IGameMode>> mode([] { return std::make_shared<RoadMode>(Picture); });
const ui::Example<LevelDataExt> picture([] { return LevelDataExt{.Idx = 0, .Def = RoadMode(Picture).def}; });

}  // namespace
}  // namespace play
