// A picture of 2,000 regions, all painted and half of them in motion. Targets: 2 ms of our own time for the frame after
// a touch; 5 draw calls, and at most 1.5 times a plain draw of the same triangles (256 x 256); 20 µs to find the region
// under a finger; 1 ms of the main thread to save. While one pans over all of them, painted and at rest, a frame takes
// at most 1.6 times a plain draw of the same triangles into the same window.
#include <benchmark/benchmark.h>

#include "bench/large_picture.h"
#include "bench/plain_draw.h"
#include "engine/assets/template.h"
#include "engine/async/worker.h"
#include "engine/core/time.h"
#include "engine/device/files.h"
#include "engine/device/window.h"
#include "engine/loop.h"
#include "engine/render/camera.h"
#include "engine/render/draw_list.h"
#include "engine/render/player.h"
#include "engine/scene/scene.h"
#include "game/paint_screen/game_screen.h"
#include "game/painting/level_saver.h"
#include "game/startup/game.h"

using namespace painting;

namespace {

struct Stage {
  std::shared_ptr<RenderTexture> target = std::make_shared<RenderTexture>(Int2{256, 256});
  Camera* camera;
  DrawingImage* image;

  explicit Stage(Int2 window = {}) {
    if (window.x > 0) {
      Player::Close();  // an earlier benchmark's
      Window::Close();
      Window::Open("Benchmark", window, false);
      Player::Open();
      Screen::SetSize(window);
      target = nullptr;
    }
    if (!Window::IsOpen()) {
      Window::Open("Benchmark", {256, 256}, false);
      Player::Open();
    }
    Catalogue::Open("build/content");
    Files::Open("/tmp/vantorell-benchmark");
    Node& eye = Scene::Root().AddChild("Camera");
    eye.SetPosition({0, 0, -50});
    camera = eye.Add<Camera>();
    camera->Target = target;
    Node& picture = Instantiate(*LoadNow<Template>("Painting/Picture")->Root);
    auto& segmented = *picture.Get<SegmentedImage>();
    segmented.packedData2 = MakePicture();
    segmented.Unpack();
    picture.SetLocalScale({10 / 800.f, 10 / 800.f, 1});
    image = picture.Add<DrawingImage>();
    image->Initialize(segmented);
    for (auto* segment : image->Segments())
      if (segment->Id % 2) image->Restore(*segment);
    Loop::Step(1 / 60.f, false);
  }
  ~Stage() {
    FinishWorkers();
    Scene::Clear();
  }
  void PaintRest() {
    for (auto* segment : image->Segments()) image->Paint(*segment, segment->Center());
  }
};

// The whole frame, but for drawing: half of the regions fill.
void FrameWhilePainting(benchmark::State& state) {
  Stage stage;
  stage.PaintRest();
  for (auto _ : state) {
    Loop::Step(1e-6f, false);  // the paint never ends
  }
}
BENCHMARK(FrameWhilePainting)->Unit(benchmark::kMicrosecond);

void FrameWithTouch(benchmark::State& state) {
  Stage stage;
  auto& segments = stage.image->Segments();
  std::size_t next = 1;
  for (auto _ : state) {
    if (next >= segments.size()) {
      state.SkipWithError("all is painted");
      break;
    }
    auto under = stage.image->SegmentsAt(segments[next]->Center(), .05f);
    stage.image->Paint(*under[0], segments[next]->Center());
    Loop::Step(1e-6f, false);
    next += 2;
  }
}
BENCHMARK(FrameWithTouch)->Unit(benchmark::kMicrosecond)->Iterations(900);

void FindRegion(benchmark::State& state) {
  Stage stage;
  float at = -4;
  for (auto _ : state) {
    at = at > 4 ? -4 : at + .01f;
    benchmark::DoNotOptimize(stage.image->SegmentsAt({at, at * .7f, 0}, .1f));
  }
}
BENCHMARK(FindRegion)->Unit(benchmark::kMicrosecond);

void SaveProgress(benchmark::State& state) {
  Stage stage;
  stage.PaintRest();
  LevelSaver saver({.Id = "Benchmark"}, *stage.image);
  for (auto _ : state) {
    saver.SaveByWorker();
    state.PauseTiming();
    FinishWorkers();
    state.ResumeTiming();
  }
}
BENCHMARK(SaveProgress)->Unit(benchmark::kMicrosecond)->Iterations(200);

// From the tap on its card to a board that can be painted, for our richest one.
void OpenPicture(benchmark::State& state) {
  startup::Game::Open({.Data = "/tmp/vantorell-benchmark", .Draws = false, .View = ""});
  for (auto _ : state) {
    std::shared_ptr<paint_screen::GameScreen> screen;
    Detach(
        [](auto& screen) -> Task<> { screen = co_await paint_screen::GameScreen::Open("Fantasy/TeapotTown"); }(screen));
    while (!screen) Loop::Step(1 / 60.f, false);
    state.PauseTiming();
    screen->SceneObject()->DestroyNow();
    FinishWorkers();
    Loop::Step(1 / 60.f, false);
    UnloadUnused();
    state.ResumeTiming();
  }
  startup::Game::Close();
}
BENCHMARK(OpenPicture)->Unit(benchmark::kMillisecond);

void DrawBoard(benchmark::State& state) {
  Stage stage;
  stage.PaintRest();
  Loop::Step(1e-6f);  // translates the shaders
  for (auto _ : state) {
    Player::Forget();  // it is drawn whether anything has changed or not
    Loop::Step(1e-6f);
    Player::Finish();
  }
  state.counters["draw calls"] = static_cast<double>(stage.camera->Prepare(stage.target.get()).calls.size());
}
BENCHMARK(DrawBoard)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

// Exactly what the board draws, strips along the outlines included, but placed beforehand as Segment.glsl does it.
PlainDraw Plainly(Stage& stage) {
  auto& list = stage.camera->Prepare(stage.target.get());
  auto& store = Stores().vertices;
  std::vector<Vertex> vertices(store.size);
  auto add = [&](const CardVertex& from, Vertex& placed) {
    auto& [vertex, row] = from;
    auto* lines = &Stores().rows.texels[row * RowStore::Texels];
    auto place = [&](Vec3 at, float whole) {
      auto along = [&](const Vec4& line) { return line.x * at.x + line.y * at.y + line.z * at.z + line.w * whole; };
      return Vec3{along(lines[0]), along(lines[1]), along(lines[2])};
    };
    Vec3 away = place({vertex.normal.x, vertex.normal.y, 0}, 0);
    float size = Length(place({1, 0, 0}, 0)), outwards = vertex.normal.z < .5f ? -1.75f * 10 / 1080 : list.pixel;
    placed = vertex;
    placed.position = place(vertex.position, 1);
    if (size > 0)
      placed.position += away * (std::min(1.f, 4 * size / std::max(Length(away), .0001f)) * outwards / size);
  };
  for (auto& [first, part] : store.fresh)
    for (std::size_t i = 0; i < part.size(); ++i) add(part[i], vertices[first + i]);
  return PlainDraw(vertices, list.indices, list.camera);
}

void DrawPlainly(benchmark::State& state) {
  Stage stage;
  stage.camera->Render(*stage.target);  // makes it current
  stage.PaintRest();
  ++Stores().vertices.losses;  // all are made once more, and stay here until they are drawn
  Loop::Step(1e-6f, false);
  auto plain = Plainly(stage);
  for (auto _ : state) plain.Draw();
}
BENCHMARK(DrawPlainly)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

// ---- all of it painted and at rest, in a window ----

struct PaintedStage : Stage {
  PaintedStage() : Stage({1920, 1080}) {
    for (auto* segment : image->Segments()) image->Restore(*segment);
    for (int i = 0; i < 30; ++i) Loop::Step(.1f);  // until the paint is dry
  }
  ~PaintedStage() {
    Player::Close();
    Window::Close();
  }
};

void PanBoard(benchmark::State& state) {
  PaintedStage stage;
  float time = 0;
  for (auto _ : state) {
    time += 1 / 60.f;
    stage.image->Object().SetLocalPosition({std::sin(time), std::cos(time)});
    Loop::Step(1 / 60.f);
    Player::Finish();
  }
}
BENCHMARK(PanBoard)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

void PanPlainly(benchmark::State& state) {
  PaintedStage stage;
  ++Stores().vertices.losses;  // else they lie on the card only, and nothing would be drawn
  Loop::Step(1e-6f, false);
  auto plain = Plainly(stage);
  for (auto _ : state) plain.Draw();
}
BENCHMARK(PanPlainly)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
// Beside screens: processor time of all threads.
void BarePicture(benchmark::State& state) { PanPlainly(state); }
BENCHMARK(BarePicture)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

}  // namespace
