// A window of 300 objects and 200 bindings, from the call that opens it up to the finished draw list of its first
// frame: CPU time of the main thread. Targets: 16 ms the first time, when its view and some letters are new to a
// running game, 4 ms again.
#include <benchmark/benchmark.h>

#include <ctime>
#include <filesystem>
#include <fstream>

#include "engine/async/worker.h"
#include "engine/core/time.h"
#include "engine/device/window.h"
#include "engine/loop.h"
#include "engine/render/player.h"
#include "engine/scene/scene.h"
#include "game/startup/game.h"
#include "game/ui/windows/window.h"

namespace {

struct LargeWindow : ui::Window {
  Property<int> Count{7};
  Property<std::string> Name{"Star"};
  Property<bool> IsOpen{true};
};
REFLECT(LargeWindow, ui::Window, Count, Name, IsOpen)

// The game's content and this one view.
std::string MakeContent() {
  std::filesystem::path folder = "build/benchmark";
  std::filesystem::remove_all(folder);
  std::filesystem::create_directories(folder);
  for (auto& entry : std::filesystem::directory_iterator("build/content"))
    if (entry.path().filename() == "index.txt") std::filesystem::copy(entry, folder);
    else std::filesystem::create_symlink(std::filesystem::absolute(entry), folder / entry.path().filename());
  std::ofstream(folder / "index.txt", std::ios::app) << "view\tUI/LargeWindow/LargeWindow\tLargeWindow.xml\n";
  std::ofstream view(folder / "LargeWindow.xml");
  view
      << R"(<Use Template="UI/Common/Window" Name="LargeWindow"><Use Template="UI/Common/Dialog" Rect="center 1500x900" Title="Large">
    <Object Name="Rows" Rect="fill 60,90,60,60"> <GridLayout CellSize="130,70" Spacing="4,4"/>)";
  for (int i = 0; i < 71; ++i)  // with the frame 300 objects
    view
        << R"(<Object Name="Cell" Rect="center 130x70"> <Image Sprite="Parts/well" TakesTouches="false"/> <BoolActiveBinding Path="IsOpen"/>
      <Object Name="Icon" Rect="left 0,0 50x50"> <Image Sprite="Icons/star" TakesTouches="false"/> </Object>
      <Object Name="Name" Rect="top-right 0,0 80x35"> <Text Style="Small"/> <TextBinding Path="Name"/> </Object>
      <Object Name="Count" Rect="bottom-right 0,0 80x35"> <Text Style="Number"/> <TextBinding Path="Count" Format="{0:N0}"/> </Object> </Object>)";
  view << "</Object></Use></Use>";
  return folder;
}

double OwnTime() {
  timespec now;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

void Run(benchmark::State& state) {
  Player::Close();  // an earlier benchmark's: what lies below the window would be drawn for its blur
  Window::Close();
  std::string content = MakeContent();
  std::filesystem::remove_all("/tmp/vantorell-benchmark");
  startup::Game::Open({.Data = "/tmp/vantorell-benchmark",
                       .Content = content,
                       .Size = {1920, 1080},
                       .Draws = false,
                       .View = "Gallery/Windows"});
  for (int i = 0; i < 30; ++i) {  // until the page below is there, with its letters
    FinishWorkers();
    Loop::Step(.016f, false);
  }
  double objects = 0, bindings = 0;
  for (auto _ : state) {
    double begin = OwnTime();
    auto window = ui::Make<LargeWindow>();
    window->SetActive(true);
    while (!window->IsAssetReady()) {
      double waits = OwnTime();
      FinishWorkers();
      begin += OwnTime() - waits;
      Loop::Step(.016f, false);
    }
    Loop::Step(.016f, false);
    state.SetIterationTime(OwnTime() - begin);
    window->SceneObject()->EachBelow([&](Node&) { ++objects; }, true);
    bindings += static_cast<double>(window->SceneObject()->AllBelow<BaseBinding>(true).size());
    window->Destroy();
    while (!window->WhenDestroyed().IsOver()) Loop::Step(.05f, false);
    Loop::Step(.05f, false);
  }
  state.counters["objects"] = objects / static_cast<double>(state.iterations());
  state.counters["bindings"] = bindings / static_cast<double>(state.iterations());
  startup::Game::Close();
  Time::Reset();
}

void OpenWindowFirst(benchmark::State& state) { Run(state); }
BENCHMARK(OpenWindowFirst)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(1);
void OpenWindowAgain(benchmark::State& state) { Run(state); }
BENCHMARK(OpenWindowAgain)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
