#include "game/library/thematic_game_mode.h"

#include "game/foundation/container.h"
#include "game/library/story_controller.h"
#include "game/painting/levels_progress.h"

namespace library {

using model::LevelRarity;

static PineStoryController& Story() { return Get<PineStoryController>(); }

PineThematicGameMode::PineThematicGameMode(model::LevelDef level, ThematicPlace place)
    : level(std::move(level)), place(std::move(place)), isAlreadyCompleted(Story().IsLevelCompleted(this->level.Id)) {}

int PineThematicGameMode::RequiredEnergy() const {
  bool isFree = level.GetRarity() != LevelRarity::Common || isAlreadyCompleted ||
                Get<painting::LevelsProgressController>().IsLevelInProgress(level);
  return isFree ? 0 : Story().GetThematicCommonLevelCost();
}

model::Rewards PineThematicGameMode::GetExpectedRewards() const {
  return isAlreadyCompleted ? model::Rewards() : Story().CalculateAndCacheRewards(level);
}

play::LevelData PineThematicGameMode::StartGame() { return {.Idx = Story().GetNumCompletedLevels(), .Def = level}; }

std::shared_ptr<play::EndGameResult> PineThematicGameMode::EndGame(bool isCompleted) {
  auto result = std::make_shared<IPineEndGameResult>();
  result->IsCompleted = isCompleted;
  if (isCompleted && !isAlreadyCompleted) {
    result->Rewards = Story().CompleteLevel(level.Id);
    place.Finished.push_back(level.Id);
  }
  result->PineConfigurator = [place = place](PineWindowModel& window) {
    window.SetCurrentPage(std::make_unique<PineThematicPageModel>(place));
  };
  return result;
}

analytics::EventParams PineThematicGameMode::GetEventParams() const {
  return {{"LevelIdx", Story().GetNumCompletedLevels()}, {"Section", 0}, {"Topic", static_cast<int>(place.Topic)}};
}

}  // namespace library
