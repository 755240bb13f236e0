/*
 * Sets the terms for painting a picture chosen by topic: whether it may start, what energy it
 * costs and where the player returns. The mode carries the place on the page where the picture was
 * picked and gives it back to a new page model through WayBack.
 */
#include "game/library/thematic_game_mode.h"

#include "game/foundation/container.h"
#include "game/library/library_controller.h"
#include "game/model/economy/subscription.h"
#include "game/model/sections.h"
#include "game/painting/levels_progress.h"

namespace library {

REFLECT(LevelByRewardData, void, OpenedLevels)
SAVED_SECTION(LevelByRewardData, "LevelByReward")

bool NeedsSubscription(const model::LevelDef& level) {
  // A legendary picture is held back only while a subscription is found, the player lacks it and
  // the picture isn't among the opened ones.
  return level.GetRarity() == model::LevelRarity::Legendary && model::FindSubscription() && !model::HasSubscription() &&
         std::ranges::count(Get<LevelByRewardData>().OpenedLevels, level.Id) == 0;
}

int PineThematicGameMode::RequiredEnergy() const {
  // Energy is asked just for a common picture that is neither finished nor begun.
  bool isFree = level.GetRarity() != model::LevelRarity::Common || IsAlreadyCompleted() ||
                Get<painting::LevelsProgressController>().IsLevelInProgress(level);
  return isFree ? 0 : Get<PineStoryController>().GetThematicCommonLevelCost();
}

play::GameCheckResult PineThematicGameMode::Check() const {
  return NeedsSubscription(level) ? play::GameCheckResult::NoSubscription : play::GameCheckResult::Success;
}

PineConfigurator PineThematicGameMode::WayBack(bool hasCounted) {
  // Added before the copy below is made, so the page that opens next knows of this picture too.
  if (hasCounted) place.Finished.push_back(level.Id);
  // The place is captured by value, so the configurator still works when the mode is gone.
  return [place = place](PineWindowModel& window) {
    window.SetCurrentPage(PinePageType::Thematic, std::make_unique<PineThematicPageModel>(place));
  };
}

analytics::EventParams PineThematicGameMode::GetEventParams() const {
  auto params = LibraryGameMode::GetEventParams();
  params["Topic"] = static_cast<int>(place.Topic);
  return params;
}

}  // namespace library
