// Opens a window and ends, for bench/start.sh: "bare" after one cleared frame, "first" after the game's first drawn
// frame, "view" after that of its first view. "parts" does the last in parts and prints the time that each takes the
// main thread, in milliseconds. "button" prints how long the main thread works until the player can go on from the
// launch screen, without drawing. "home" prints how much more memory the player's home has than a bare window, in
// megabytes, and how much of that is ours (malloc), is mapped files, or is the driver's and all else.
#include <malloc.h>

#include <array>
#include <cstring>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <iostream>

#include "engine/async/worker.h"
#include "engine/device/window.h"
#include "engine/loop.h"
#include "engine/render/camera.h"
#include "engine/render/player.h"
#include "engine/space/world_picture.h"
#include "game/foundation/container.h"
#include "game/meta/launch/launch_screen.h"
#include "game/startup/game.h"
#include "game/story/quests/testing.h"
#include "game/ui/elements/tutorial_state.h"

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

// Megabytes: resident, ours, in mapped files.
std::array<double, 3> Memory() {
  malloc_trim(0);  // as the loop does at rest
  std::array<double, 3> memory{0, static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd) / 1e6, 0};
  std::ifstream status("/proc/self/status");
  for (std::string word; status >> word;) {
    double* to = word == "VmRSS:" ? &memory[0] : word == "RssFile:" ? &memory[2] : nullptr;
    if (to && status >> *to) *to /= 1e3;
  }
  return memory;
}

void Play(double seconds) {
  for (int i = 0; i < seconds * 60; ++i) {
    FinishWorkers();  // else what is there after so many frames depends on what else the machine does
    Loop::Step(1 / 60.f);
  }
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
  } else if (what == "home") {
    OpenWindow();
    Show();
    auto bare = Memory();
    ui::ITutorialController::AreOn = false;  // else the first picture is opened, and the first scene played
    startup::Game::Open(options);
    while (!Find<meta::LaunchScreen>()->IsReady) Play(.1);
    story::Tell();
    Find<meta::LaunchScreen>()->OnStartButtonClick();
    Play(5);
    while (!WorldPicture::Find().IsKept()) Play(.1);  // for some frames it needs twice as much
    auto home = Memory();
    for (int i = 0; i < 3; ++i) std::cout << home[i] - bare[i] << ' ';
    std::cout << std::endl;
    if (count > 2) std::ofstream(arguments[2]) << std::ifstream("/proc/self/smaps").rdbuf();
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
