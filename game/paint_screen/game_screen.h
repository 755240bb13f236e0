#pragma once
#include "game/model/levels.h"
#include "game/ui/windows/window.h"

namespace paint_screen {

struct PaintingScreen;

// The page on which one picture is painted. All that it does is its view's: a PaintingScreen.
struct GameScreen : ui::Window {
  const model::LevelDef Def;
  explicit GameScreen(model::LevelDef def = {});

  // Any picture: it costs nothing and brings nothing. Null when it can't be shown; the player is told.
  static Task<std::shared_ptr<GameScreen>> Open(std::string picture);
  // For the lobby. Workers load: what the player sees meanwhile goes on moving.
  static Task<std::shared_ptr<GameScreen>> Load(model::LevelDef def);
  PaintingScreen* Painting() const;  // null before its view has come, and when it has gone
  bool OnBackButtonClick() override;

protected:
  void OnRequest(bool isActive) override;
};

}  // namespace paint_screen
