/*
 * Connects the painting of one picture to the library: it promises the rewards beforehand and, at
 * the end, has the controller count and pay a first finish.
 */
#include "game/library/library_game_mode.h"

#include "game/foundation/container.h"
#include "game/library/library_controller.h"

namespace library {

static PineStoryController& Library() { return Get<PineStoryController>(); }

// The member level is declared before isAlreadyCompleted and so is ready when its Id is read. The
// answer is fixed here, so finishing the picture doesn't change it for this mode.
LibraryGameMode::LibraryGameMode(model::LevelDef def)
    : level(std::move(def)), isAlreadyCompleted(Library().IsLevelCompleted(level.Id)) {}

model::Rewards LibraryGameMode::GetExpectedRewards() const {
  return isAlreadyCompleted ? model::Rewards() : Library().CalculateAndCacheRewards(level);
}

play::LevelData LibraryGameMode::StartGame() { return {.Idx = Library().GetNumCompletedLevels(), .Def = level}; }

std::shared_ptr<play::EndGameResult> LibraryGameMode::EndGame(bool isCompleted) {
  auto result = std::make_shared<IPineEndGameResult>();
  result->IsCompleted = isCompleted;
  bool counts = isCompleted && !isAlreadyCompleted;
  if (counts) result->Rewards = Library().CompleteLevel(level.Id);
  // Asked for after CompleteLevel, so the way back is chosen with this picture already counted.
  result->PineConfigurator = WayBack(counts);
  return result;
}

analytics::EventParams LibraryGameMode::GetEventParams() const {
  return {{"LevelIdx", Library().GetNumCompletedLevels()}, {"Section", static_cast<int>(Page())}};
}

}  // namespace library
