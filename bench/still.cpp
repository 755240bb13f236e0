// What a screen costs that nobody touches: processor time of all threads in a second, of which the loop then makes 20
// frames, after what moves has come to rest. Target: 3 % of a core.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/async/worker.h"
#include "engine/core/time.h"
#include "engine/device/window.h"
#include "engine/loop.h"
#include "engine/render/player.h"
#include "game/library/pine_window.h"
#include "game/ui/windows/window.h"
#include "game/paint_screen/game_screen.h"
#include "game/startup/game.h"

namespace {

void Pass(float seconds) {
  for (; seconds > 0; seconds -= .1f) {
    FinishWorkers();
    Loop::Step(.1f);
  }
}

void Rest(benchmark::State& state, void (*open)()) {
  Player::Close();  // an earlier benchmark's
  Window::Close();
  std::filesystem::remove_all("/tmp/vantorell-benchmark");
  startup::Game::Open({.Data = "/tmp/vantorell-benchmark", .Size = {1600, 900}, .Visible = false});
  Pass(3);
  open();
  Pass(60);
  int drawn = 0;
  for (auto _ : state)
    for (int i = 0; i < 20; ++i) drawn += Loop::Step(1 / 20.f);
  state.counters["drawn"] = benchmark::Counter(drawn, benchmark::Counter::kAvgIterations);
  startup::Game::Close();
  Player::Close();
  Window::Close();
  Time::Reset();
}

void RestingLibrary(benchmark::State& state) {
  Rest(state, [] { library::ShowPineWindow(); });
}
BENCHMARK(RestingLibrary)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

void RestingPicture(benchmark::State& state) {
  Rest(state, [] { Detach(paint_screen::GameScreen::Open("Fantasy/TeapotTown")); });
}
BENCHMARK(RestingPicture)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

void RestingWindow(benchmark::State& state) { Rest(state, [] { ui::Window::Open("LanguageWindow"); }); }
BENCHMARK(RestingWindow)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

}  // namespace
