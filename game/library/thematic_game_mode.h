#pragma once
#include "game/library/library_game_mode.h"
#include "game/library/thematic_page.h"

namespace library {

// Pictures for subscribers that an ad has opened: they stay open.
struct LevelByRewardData {
  std::vector<std::string> OpenedLevels;
};
bool NeedsSubscription(const model::LevelDef& level);  // the player can't open it yet

// Painting a picture that was chosen by topic.
class PineThematicGameMode : public LibraryGameMode {
public:
  PineThematicGameMode(model::LevelDef level, ThematicPlace place)
      : LibraryGameMode(std::move(level)), place(std::move(place)) {}

  std::string GameModeType() const override { return "PineThematic"; }
  int RequiredEnergy() const override;
  play::GameCheckResult Check() const override;
  analytics::EventParams GetEventParams() const override;

private:
  PinePageType Page() const override { return PinePageType::Thematic; }
  PineConfigurator WayBack(bool hasCounted) override;
  ThematicPlace place;
};

}  // namespace library
