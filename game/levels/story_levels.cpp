#include "game/levels/story_levels.h"

#include "game/analytics/resources.h"
#include "game/foundation/service.h"
#include "game/model/sections.h"

namespace levels {

REFLECT(StoryLevelsDef, void, Levels)
SECTION(StoryLevelsDef, "StoryLevels", 4)
REFLECT(StoryLevelsSave, void, LastCompletedLevelIdx)
SAVED_SECTION(StoryLevelsSave, "StoryLevels", 5)
SERVICE(StoryLevelsController)

namespace {
struct StoryLevelsGameMode : play::IGameMode {
  const int index;
  const model::LevelDef def;

  StoryLevelsGameMode(int index, model::LevelDef def) : index(index), def(std::move(def)) {}
  std::string GameModeType() const override { return "Story"; }
  const model::LevelDef& GetDef() const override { return def; }
  bool IsMainMode() const override { return true; }
  int RequiredEnergy() const override { return def.RequiredEnergy; }
  play::LevelData StartGame() override { return {.Idx = index, .Def = def}; }
  std::shared_ptr<play::EndGameResult> EndGame(bool isCompleted) override {
    auto result = std::make_shared<play::EndGameResult>();
    result->IsCompleted = isCompleted;
    if (!isCompleted) return result;
    for (auto* part : model::Unpack({def.Reward})) result->Rewards.push_back(Clone(*part));
    Get<model::RewardsController>().ApplyAll(result->Rewards, model::ResourceChangedReason::LevelCompleted);
    Get<StoryLevelsController>().MoveNext();
    return result;
  }
};
}  // namespace

std::shared_ptr<play::IGameMode> StoryLevelsController::CreateMode() {
  int index = GetNextPlayingLevelIdx();
  return std::make_shared<StoryLevelsGameMode>(index, def.Levels.at(index));
}

}  // namespace levels
