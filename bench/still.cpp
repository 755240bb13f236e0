// What a screen costs that nobody touches: processor time of all threads in a second, of which the loop then makes 20
// frames, after what moves has come to rest. Target: 3 % of a core.
#include <benchmark/benchmark.h>

#include "engine/device/window.h"
#include "engine/loop.h"
#include "engine/render/player.h"
#include "game/story/quests/testing.h"
#include "game/testing.h"

namespace {

void Rest(benchmark::State& state, void (*open)(TestGame& game)) {
  Player::Close();  // an earlier benchmark's
  Window::Close();
  {
    constexpr Int2 Size{1600, 900};
    TestGame game({.View = std::nullopt, .Size = Size});
    game.WaitFor("LaunchScreen/Start");
    story::Tell();
    game.Tap("LaunchScreen/Start");
    game.WaitFor("MainScreen");
    game.Advance(3);
    open(game);
    Window::Open("Benchmark", Size, false);
    Player::Open();
    game.Advance(60);
    for (int i = 0; i < 40; ++i) Loop::Step(1 / 20.f);
    int drawn = 0;
    for (auto _ : state)
      for (int i = 0; i < 20; ++i) drawn += Loop::Step(1 / 20.f);
    state.counters["drawn"] = benchmark::Counter(drawn, benchmark::Counter::kAvgIterations);
  }
  Player::Close();
  Window::Close();
}

void RestingHome(benchmark::State& state) {
  Rest(state, [](TestGame&) {});
}
BENCHMARK(RestingHome)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(30);

// Where people pass by, birds peck and a sign flickers.
void RestingStop(benchmark::State& state) {
  Rest(state, [](TestGame& game) {
    Detach(world::GoTo("Stop"));
    game.Advance(4);
  });
}
BENCHMARK(RestingStop)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(30);

void RestingWindow(benchmark::State& state) {
  Rest(state, [](TestGame& game) { game.Tap("Settings"); });
}
BENCHMARK(RestingWindow)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(30);

void OpenLibrary(TestGame& game) {
  game.Tap("Play");
  game.WaitFor("PineWindow");
}
void RestingLibrary(benchmark::State& state) { Rest(state, OpenLibrary); }
BENCHMARK(RestingLibrary)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(30);

void RestingPicture(benchmark::State& state) {
  Rest(state, [](TestGame& game) {
    OpenLibrary(game);
    game.Tap("PineThematicPage/Place[0]");
    game.Tap("StartGameWindow/Start");
    game.WaitFor("PaintingScreen");
  });
}
BENCHMARK(RestingPicture)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(30);

}  // namespace
