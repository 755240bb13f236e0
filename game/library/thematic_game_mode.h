#pragma once
#include "game/analytics/analytics.h"
#include "game/library/pine_window.h"
#include "game/library/thematic_page.h"
#include "game/model/rewards.h"

namespace library {

enum class GameCheckResult { Success, NotEnoughEnergy, NoSubscription };

// How a picture ended, and where the library opens again.
struct PineEndGameResult {
  bool IsCompleted = false;
  model::Rewards Rewards;  // they are the player's already
  library::PineConfigurator PineConfigurator;
};

// Painting a picture that was chosen by topic.
class PineThematicGameMode {
public:
  PineThematicGameMode(model::LevelDef level, ThematicPlace place);

  std::string GameModeType() const { return "PineThematic"; }
  const model::LevelDef& GetDef() const { return level; }
  bool NeedToShowAd() const { return true; }
  bool IsAlreadyCompleted() const { return isAlreadyCompleted; }
  int RequiredEnergy() const;
  GameCheckResult Check() const;
  std::shared_ptr<PineEndGameResult> EndGame(bool isCompleted);
  analytics::EventParams GetEventParams() const;

private:
  model::LevelDef level;
  ThematicPlace place;
  bool isAlreadyCompleted;
};

}  // namespace library
