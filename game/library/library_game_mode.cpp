#include "game/library/library_game_mode.h"

#include "game/foundation/container.h"
#include "game/library/library_controller.h"

namespace library {

static PineStoryController& Story() { return Get<PineStoryController>(); }

LibraryGameMode::LibraryGameMode(model::LevelDef def)
    : level(std::move(def)), isAlreadyCompleted(Story().IsLevelCompleted(level.Id)) {}

model::Rewards LibraryGameMode::GetExpectedRewards() const {
  return isAlreadyCompleted ? model::Rewards() : Story().CalculateAndCacheRewards(level);
}

play::LevelData LibraryGameMode::StartGame() { return {.Idx = Story().GetNumCompletedLevels(), .Def = level}; }

std::shared_ptr<play::EndGameResult> LibraryGameMode::EndGame(bool isCompleted) {
  auto result = std::make_shared<IPineEndGameResult>();
  result->IsCompleted = isCompleted;
  bool counts = isCompleted && !isAlreadyCompleted;
  if (counts) result->Rewards = Story().CompleteLevel(level.Id);
  result->PineConfigurator = WayBack(counts);
  return result;
}

analytics::EventParams LibraryGameMode::GetEventParams() const {
  return {{"LevelIdx", Story().GetNumCompletedLevels()}, {"Section", static_cast<int>(Page())}};
}

}  // namespace library
