// What a frame of the real screens costs at 1920 x 1080, drawn by the processor: processor time of all threads. Most of
// it are pixels, so this is what bounds a phone, too. BarePicture draws the same regions by nothing but OpenGL.
#include <benchmark/benchmark.h>

#include "bench/large_picture.h"
#include "engine/assets/template.h"
#include "engine/async/worker.h"
#include "engine/device/input.h"
#include "engine/device/window.h"
#include "engine/loop.h"
#include "engine/render/player.h"
#include "engine/scene/scene.h"
#include "game/library/library_page.h"
#include "game/library/library_window.h"
#include "game/paint_screen/game_screen.h"
#include "game/painting/content_scaler.h"
#include "game/painting/segmented_image.h"
#include "game/startup/game.h"
#include "game/story/quests/testing.h"
#include "game/story/scenes/scenario_player.h"
#include "game/testing.h"

namespace {

constexpr float FrameTime = 1 / 60.f;

// In a window, once what opens has come to rest. `move` is called before each frame.
template <class Open, class Move>
void Frames(benchmark::State& state, TestGameOptions options, Open open, Move move) {
  Player::Close();  // an earlier benchmark's
  Window::Close();
  {
    options.Size = {1920, 1080};
    TestGame game(options);
    open(game);
    Window::Open("Benchmark", options.Size, false);
    Player::Open();
    int drawn = 0, number = 0;
    auto frame = [&] {
      Input::Push({InputEvent::MouseMove, {1, 1}});  // else what moves by itself comes to rest
      move(number++);
      FinishWorkers();
      drawn += Loop::Step(FrameTime);
      Window::Swap();
      Player::Finish();
    };
    for (int i = 0; i < 40; ++i) frame();
    drawn = 0;
    for (auto _ : state) frame();
    state.counters["drawn"] = benchmark::Counter(drawn, benchmark::Counter::kAvgIterations);
  }
  Player::Close();
  Window::Close();
}
constexpr auto Nothing = [](auto&&...) {};

void GoHome(TestGame& game) {
  game.WaitFor("LaunchScreen/Start");
  story::Tell(3);
  game.Tap("LaunchScreen/Start");
  game.WaitFor("MainScreen");
  game.Advance(10);
  game.Tap("LetterWindow/Close");  // else it lies over all that is measured
  game.Advance(5);
}

void HomeScreen(benchmark::State& state) { Frames(state, {.View = std::nullopt}, GoHome, Nothing); }
BENCHMARK(HomeScreen)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(60);

// Four people stand near while the camera goes to the table.
void SceneScreen(benchmark::State& state) {
  auto open = [](TestGame& game) {
    GoHome(game);
    Get<story::ScenarioPlayer>().Play("Scenes/Breakfast", [](bool) {});
    game.Advance(.5);
  };
  Frames(state, {.View = std::nullopt}, open, Nothing);
}
BENCHMARK(SceneScreen)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(40);

void LibraryScreen(benchmark::State& state) {
  library::PinePageView* page = nullptr;
  auto open = [&](TestGame& game) {
    GoHome(game);
    library::ShowLibrary();
    game.WaitFor("PineWindow");
    game.Advance(2);
    page = Scene::First<library::PinePageView>();
  };
  auto scroll = [&](int frame) {
    page->Scroller->SetPosition({0, .5f + .5f * std::cos(static_cast<float>(frame) * .02f)});
  };
  Frames(state, {.View = std::nullopt}, open, scroll);
}
BENCHMARK(LibraryScreen)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(60);

void PictureScreen(benchmark::State& state) {
  constexpr const char* Any = "Nature/NewButterfly";
  std::shared_ptr<Template> picture;
  painting::ContentScaler* scaler = nullptr;
  auto open = [&](TestGame&) {
    picture = LoadNow<Template>(Any);
    picture->Root->Get<painting::SegmentedImage>()->packedData2 = MakePicture();
    Detach([]() -> Task<> { co_await paint_screen::GameScreen::Open(Any); }());
    for (int i = 0; i < 300; ++i) {
      FinishWorkers();
      Loop::Step(FrameTime, false);
    }
    scaler = Scene::First<painting::ContentScaler>();
  };
  auto pan = [&](int frame) {
    float turn = static_cast<float>(frame) * FrameTime;
    scaler->FocusOut(Vec2{std::sin(turn), std::cos(turn)} * 100, 1, 0);
  };
  Frames(state, {}, open, pan);
}
BENCHMARK(PictureScreen)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(60);

void EventScreen(benchmark::State& state) {
  auto open = [](TestGame& game) { game.Advance(3); };
  Frames(state, {.View = "UI/LeftLuggage/Page"}, open, Nothing);
}
BENCHMARK(EventScreen)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(60);

}  // namespace
