#pragma once
#include "game/library/library_game_mode.h"

namespace library {

// Painting the picture of a day. What an old one costs is paid in the window before it.
class PineDailyGameMode : public LibraryGameMode {
public:
  using LibraryGameMode::LibraryGameMode;
  std::string GameModeType() const override { return "PineDaily"; }

private:
  PinePageType Page() const override { return PinePageType::Daily; }
  PineConfigurator WayBack(bool hasCounted) override;
};

}  // namespace library
