#pragma once
#include "game/library/pine_window.h"
#include "game/library/thematic_page.h"

namespace library {

// After a picture of the library: where it opens again.
struct IPineEndGameResult : play::EndGameResult {
  library::PineConfigurator PineConfigurator;
};

// Painting a picture that was chosen by topic.
class PineThematicGameMode : public play::IGameMode {
public:
  PineThematicGameMode(model::LevelDef level, ThematicPlace place);

  std::string GameModeType() const override { return "PineThematic"; }
  const model::LevelDef& GetDef() const override { return level; }
  bool NeedToShowAd() const override { return true; }
  bool IsAlreadyCompleted() const override { return isAlreadyCompleted; }
  int RequiredEnergy() const override;
  model::Rewards GetExpectedRewards() const override;
  play::LevelData StartGame() override;
  std::shared_ptr<play::EndGameResult> EndGame(bool isCompleted) override;
  analytics::EventParams GetEventParams() const override;

private:
  model::LevelDef level;
  ThematicPlace place;
  bool isAlreadyCompleted;
};

}  // namespace library
