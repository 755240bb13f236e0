// The library with 1,000 pictures: from the call that opens it up to the finished draw list of its first frame, and a
// frame while it scrolls. CPU time of the main thread. Goals: 100 ms, 2 ms, and at most 60 MB of previews. From there
// into a picture of some 600 regions and back: 0.5 s of loading, and after 50 pictures no more memory than after two.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <chrono>
#include <ctime>
#include <filesystem>

#include "engine/async/worker.h"
#include "engine/core/time.h"
#include "engine/device/window.h"
#include "engine/loop.h"
#include "engine/render/player.h"
#include "game/foundation/container.h"
#include "game/library/library_def.h"
#include "game/library/library_page.h"
#include "game/library/library_window.h"
#include "game/library/packs/level_packs.h"
#include "game/library/packs/shelf.h"
#include "game/library/thematic_game_mode.h"
#include "game/paint_screen/game_commands.h"
#include "game/paint_screen/level.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/startup/game.h"
#include "game/ui/elements/tutorial_state.h"
#include "game/ui/windows/window_manager.h"

namespace {

// Seconds of processor time of the calling thread alone. Sleep and the work of other threads do
// not count.
double OwnTime() {
  timespec now;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

// Lets the workers finish before each frame, so that what a frame finds ready does not depend on
// how fast they are.
void Pass(int frames) {
  for (; frames > 0; --frames) {
    FinishWorkers();
    Loop::Step(.016f, false);
  }
}

// A game opened on an empty data folder, with its first pool of levels filled up to 1,000. It
// closes the game when it goes, so only one may exist at a time.
struct Library {
  Library() {
    Player::Close();  // an earlier benchmark's
    Window::Close();
    std::filesystem::remove_all("/tmp/vantorell-benchmark");
    ui::ITutorialController::AreOn = false;
    startup::Game::Open(
        {.Data = "/tmp/vantorell-benchmark", .Size = {1920, 1080}, .Draws = false, .View = "Gallery/Windows"});
    Pass(30);
    auto& levels = Get<library::PineStoryDef>().RandomLevels.Pools[0].Levels;
    // Copies levels from the front until there are 1,000, and goes on into the copies if the pool
    // is short. With 600 at first, i runs from 0 to 399. The index at the end of the id tells
    // copies of one level apart. The pool must hold at least one level.
    for (std::size_t i = 0; levels.size() < 1000; ++i) {
      auto level = levels[i];
      level.Id += "-" + std::to_string(i);
      // Taken from the source level, so the copy's new id has no say in which picture it shows.
      level.Image = levels[i].GetImage();
      levels.push_back(level);
    }
  }
  ~Library() {
    startup::Game::Close();
    Time::Reset();
  }
  // Empty while the library is not open; the loops that wait for the window rely on this.
  static std::shared_ptr<library::PineWindowModel> Find() {
    return Get<ui::WindowManager>().GetWindow<library::PineWindowModel>();
  }
};

void OpenLibrary(benchmark::State& state) {
  Library game;
  for (auto _ : state) {
    double begin = OwnTime();
    library::ShowLibrary();
    while (!game.Find()) {
      double waits = OwnTime();
      FinishWorkers();
      // Moves the start forward by what the wait itself cost this thread. If it took 5 ms, the
      // result is 5 ms smaller and holds only the calls and frames of the main thread.
      begin += OwnTime() - waits;
      Loop::Step(.016f, false);
    }
    Loop::Step(.016f, false);
    state.SetIterationTime(OwnTime() - begin);
    auto window = game.Find();
    // The time is already set, so closing is not measured. The pointer keeps the model alive while
    // the loop asks whether its end is over.
    window->Destroy();
    while (!window->WhenDestroyed().IsOver()) Loop::Step(.05f, false);
    Loop::Step(.05f, false);
  }
}
BENCHMARK(OpenLibrary)->UseManualTime()->Unit(benchmark::kMillisecond);

// Shared by the list of pictures and the list of packs. The library must have been asked for
// before, and its window must be there after the first 60 frames, as it is used without a check.
void Scroll(benchmark::State& state, const Library& game) {
  Pass(60);
  auto* page = game.Find()->SceneObject()->GetBelow<library::PinePageView>();
  float at = 1, step = -.004f;
  std::size_t bytes = 0;
  for (auto _ : state) {
    FinishWorkers();
    // Turns round before the position would leave 0 to 1. A way from one end to the other takes
    // about 250 frames.
    if (at + step < 0 || at + step > 1) step = -step;
    page->Scroller->SetPosition({0, at += step});
    double begin = OwnTime();
    Loop::Step(.016f, false);
    state.SetIterationTime(OwnTime() - begin);
    std::size_t now = 0;
    // Counts four bytes for each pixel of the previews the cards hold now: one of 256 x 256 adds
    // 262,144. The greatest sum of all frames is reported, and the count lies outside the measured
    // time.
    for (auto* card : page->Object().AllBelow<library::LevelElementView>(true))
      if (auto& sprite = card->Preview->Sprite) now += 4ull * sprite->Size().x * sprite->Size().y;
    bytes = std::max(bytes, now);
  }
  state.counters["MB"] = static_cast<double>(bytes) / 1e6;
}

void ScrollLibrary(benchmark::State& state) {
  Library game;
  library::ShowLibrary();
  Scroll(state, game);
}
BENCHMARK(ScrollLibrary)->UseManualTime()->Unit(benchmark::kMillisecond);

void ScrollPacks(benchmark::State& state) {
  Library game;
  auto& defs = Get<library::LevelPacksDef>().Packs;
  auto& known = Get<library::PinePacksData>().DiscoveredPacks;
  for (std::size_t i = 0; defs.size() < 200; ++i) {
    auto pack = defs[i];
    // The longer id goes to the discovered packs as well as to the definition, and before the pack
    // is moved away.
    known.push_back(pack.Id += "-" + std::to_string(i));
    defs.push_back(std::move(pack));
  }
  // Runs after the packs are added, so that the controller starts with all 200.
  Get<library::PinePacksController>().Initialize();
  library::ShowLibrary(library::AtPacks());
  Scroll(state, game);
}
BENCHMARK(ScrollPacks)->UseManualTime()->Unit(benchmark::kMillisecond);

// By the clock, with all that workers do; the waits of the curtain pass in no time here.
double Open(const model::LevelDef& level) {
  auto begin = std::chrono::steady_clock::now();
  auto& lobby = Get<play::LobbyController>();
  lobby.StartGame(
      play::GameModeLauncher(std::make_shared<library::PineThematicGameMode>(level, library::ThematicPlace())));
  while (!lobby.GetLevel()) Loop::Step(.016f, false);
  // One frame more, so that the first one with the level counts as well.
  Loop::Step(.016f, false);
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
}

// Returns only when the game has ended and the library is back, with 60 more frames for it to
// settle.
void Leave(Library& game) {
  paint_screen::AbortGame();
  while (Get<play::LobbyController>().IsInGame() || !game.Find()) Pass(10);
  Pass(60);
}

// Free to begin.
std::vector<model::LevelDef> Pictures() {
  // A copy, so the changed rarity does not reach the game's definitions.
  auto levels = Get<library::PineStoryDef>().RandomLevels.Pools[0].Levels;
  for (auto& level : levels) level.Rarity = model::LevelRarity::Rare;
  return levels;
}

void PlayPicture(benchmark::State& state) {
  Library game;
  auto levels = Pictures();
  // Takes the level whose count is nearest to 600: 580 wins over 640. The real count is reported
  // with the result.
  auto level = *std::ranges::min_element(levels, {}, [](auto& level) { return std::abs(level.SegmentsCount - 600); });
  for (auto _ : state) {
    state.SetIterationTime(Open(level));
    Leave(game);
  }
  state.counters["regions"] = level.SegmentsCount;
}
BENCHMARK(PlayPicture)->UseManualTime()->Unit(benchmark::kMillisecond);

// Each is painted to its end. So many different ones.
void FiftyPictures(benchmark::State& state) {
  Library game;
  auto levels = Pictures();
  for (auto _ : state) {
    double second = 0;
    for (std::size_t i = 0; i < 50; ++i) {
      // With the argument 50 each picture is a different one; with 2 the same two take turns.
      // Growth in the first run alone would thus come from the number of different pictures.
      Open(levels[i % static_cast<std::size_t>(state.range(0))]);
      auto& image = Get<play::LobbyController>().GetLevel()->Image;
      for (auto& segment : image.Segments()) image.Paint(*segment, {});
      // 400 frames of 16 ms are 6.4 s of game time for the paint to finish.
      Pass(400);
      Leave(game);
      auto memory = mallinfo2();
      double now = static_cast<double>(memory.uordblks + memory.hblkhd) / 1e6;  // small pieces and large ones
      // The second picture sets the mark, as the first ones also fill what is kept for good. The
      // counter is overwritten in each round, so what remains is the growth from picture 2 to
      // picture 50.
      if (i == 1) second = now;
      state.counters["MB"] = now - second;
    }
    state.counters["MB after two"] = second;
  }
}
BENCHMARK(FiftyPictures)->Arg(50)->Arg(2)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
