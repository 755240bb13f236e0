#include "game/library/thematic_game_mode.h"

#include "game/foundation/container.h"
#include "game/library/story_controller.h"
#include "game/model/subscription.h"
#include "game/painting/levels_progress.h"

namespace library {

int PineThematicGameMode::RequiredEnergy() const {
  bool isFree = level.GetRarity() != model::LevelRarity::Common || IsAlreadyCompleted() ||
                Get<painting::LevelsProgressController>().IsLevelInProgress(level);
  return isFree ? 0 : Get<PineStoryController>().GetThematicCommonLevelCost();
}

play::GameCheckResult PineThematicGameMode::Check() const {
  auto* subscription = level.GetRarity() == model::LevelRarity::Legendary ? model::FindSubscription() : nullptr;
  bool isMissing = subscription && !subscription->HasSubscription();
  return isMissing ? play::GameCheckResult::NoSubscription : play::GameCheckResult::Success;
}

PineConfigurator PineThematicGameMode::WayBack(bool hasCounted) {
  if (hasCounted) place.Finished.push_back(level.Id);
  return [place = place](PineWindowModel& window) {
    window.SetCurrentPage(PinePageType::Thematic, std::make_unique<PineThematicPageModel>(place));
  };
}

analytics::EventParams PineThematicGameMode::GetEventParams() const {
  auto params = PineGameMode::GetEventParams();
  params["Topic"] = static_cast<int>(place.Topic);
  return params;
}

}  // namespace library
