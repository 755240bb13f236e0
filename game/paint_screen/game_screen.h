#pragma once
#include "game/ui/windows/window.h"

namespace paint_screen {

struct PaintingScreen;

// The page on which one picture is painted. All that it does is its view's: a PaintingScreen.
struct GameScreen : ui::Window {
  const std::string Picture;
  explicit GameScreen(std::string picture = {});

  // Workers load: what the player sees meanwhile goes on moving. Null when the picture is damaged; the player is told.
  static Task<std::shared_ptr<GameScreen>> Open(std::string picture);
  bool OnBackButtonClick() override;

protected:
  void OnRequest(bool isActive) override;

private:
  PaintingScreen* Painting() const;
};

}  // namespace paint_screen
