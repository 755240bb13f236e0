// Opens a window and ends, for bench/start.sh: "bare" after one cleared frame, "first" after the game's first drawn
// frame, "view" after that of its first view. "parts" does the last in parts and prints the time that each takes the
// main thread, in milliseconds. "button" prints how long the main thread works until the player can go on from the
// launch screen, without drawing.
#include <cstring>
#include <ctime>
#include <filesystem>
#include <iostream>

#include "engine/device/window.h"
#include "engine/loop.h"
#include "engine/render/camera.h"
#include "engine/render/player.h"
#include "game/foundation/container.h"
#include "game/meta/launch/launch_screen.h"
#include "game/startup/game.h"

namespace {

void OpenWindow() {
  Window::Open("Vantorell", {1600, 900}, false);
  Player::Open();
}

void Show() {
  Window::Swap();
  Player::Finish();
}

double Spent() {
  timespec now{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) / 1e6;
}

}  // namespace

int main(int count, char** arguments) {
  std::string what = count > 1 ? arguments[1] : "first";
  startup::GameOptions options{.Data = std::filesystem::temp_directory_path() / "vantorell-start", .Visible = false};
  if (what == "bare") {
    OpenWindow();
    Show();
  } else if (what == "first") {
    Loop::FrameEnded().Always([] {
      Show();
      std::_Exit(0);
    });
    startup::Game::Open(options);
  } else if (what == "view") {
    startup::Game::Open(options);
    Loop::Step(1 / 60.f);
    Show();
  } else if (what == "button") {
    OpenWindow();
    double window = Spent();
    startup::Game::Open(options);
    double open = Spent();
    int frames = 0;
    for (auto* launch = Find<meta::LaunchScreen>(); !launch->IsReady; ++frames) Loop::Step(1 / 60.f, false);
    std::cout << open - window << ' ' << Spent() - open << ' ' << frames << std::endl;
  } else {
    double start = Spent();
    OpenWindow();
    double window = Spent();
    startup::Game::Open(options);
    double open = Spent();
    Loop::Step(1 / 60.f, false);
    double list = Spent();
    Camera::RenderAll();
    Show();
    std::cout << start << ' ' << window - start << ' ' << open - window << ' ' << list - open << ' ' << Spent() - list
              << std::endl;
  }
  std::_Exit(0);
}
