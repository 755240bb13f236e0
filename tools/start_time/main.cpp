// Opens a window and ends: "bare" after one cleared frame, "first" after the game's first drawn frame. For
// bench/start.sh.
#include <cstring>
#include <filesystem>

#include "engine/device/window.h"
#include "engine/loop.h"
#include "engine/render/player.h"
#include "game/startup/game.h"

int main(int count, char** arguments) {
  if (count > 1 && !std::strcmp(arguments[1], "bare")) {
    Window::Open("Vantorell", {1600, 900}, false);
    Player::Open();
    Window::Swap();
    Player::Finish();
    std::_Exit(0);
  }
  auto data = std::filesystem::temp_directory_path() / "vantorell-start";
  startup::Game::Open({.Data = data, .Visible = false});
  Loop::Step(1 / 60.f);
  Window::Swap();
  Player::Finish();
  std::_Exit(0);
}
