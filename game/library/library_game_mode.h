#pragma once
#include "game/library/library_window.h"
#include "game/play/lobby/game_mode.h"

namespace library {

// After a picture of the library: where it opens again.
struct IPineEndGameResult : play::EndGameResult {
  library::PineConfigurator PineConfigurator;
};

// Painting a picture of the library. Finished for the first time, it counts and pays, from whatever page it is.
class LibraryGameMode : public play::IGameMode {
public:
  explicit LibraryGameMode(model::LevelDef level);

  const model::LevelDef& GetDef() const override { return level; }
  bool NeedToShowAd() const override { return true; }
  bool IsAlreadyCompleted() const override { return isAlreadyCompleted; }
  model::Rewards GetExpectedRewards() const override;
  play::LevelData StartGame() override;
  std::shared_ptr<play::EndGameResult> EndGame(bool isCompleted) override;
  analytics::EventParams GetEventParams() const override;

protected:
  virtual PinePageType Page() const = 0;
  virtual PineConfigurator WayBack(bool hasCounted) = 0;
  const model::LevelDef level;

private:
  const bool isAlreadyCompleted;
};

}  // namespace library
