// How long a frame takes. Targets: a full screen of the interface in which nothing changes takes at most 1 ms of our
// own time and 20 draw calls; 2,000 meshes with colours of their own take at most 3 times as long as one plain draw of
// the same triangles.
#include <benchmark/benchmark.h>

#include "bench/plain_draw.h"
#include "engine/device/window.h"
#include "engine/render/camera.h"
#include "engine/render/draw_list.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/player.h"
#include "engine/scene/scene.h"
#include "engine/ui/text.h"

using namespace engine;

namespace {

// The scene that a benchmark draws: a camera 50 units before the origin and an image of 256 x 256
// as its target. A benchmark makes its Stage first and adds its objects to the same root; the
// destructor clears them all, so that the next benchmark begins with an empty scene.
struct Stage {
  RenderTexture image{{256, 256}};
  Camera* camera;
  Stage() {
    // Window and player stay open when a Stage goes, so a later one finds the window and skips
    // both calls.
    if (!Window::IsOpen()) {
      Window::Open("Benchmark", {256, 256}, false);
      Player::Open();
    }
    Catalogue::Open("build/content");
    Node& eye = Scene::Root().AddChild("Camera");
    eye.SetPosition({0, 0, -50});
    camera = eye.Add<Camera>();
  }
  // The camera belongs to its node under the root, so the pointer is dead after this.
  ~Stage() { Scene::Clear(); }
};

// 300 images, 100 texts and a list of 20 cells, below panels as they come in views.
std::vector<Node*> FillInterface() {
  // Gathers the graphics but not the canvas, panels, list or cells: 400 from the panels and 40
  // from the list. The first entry is the frame of the first panel.
  std::vector<Node*> all;
  auto add = [&](Node& parent, Vec2 at, Vec2 size) -> Node& {
    Node& node = parent.AddChild("Graphic");
    node.SetRectAnchors({.Position = at, .Size = size});
    all.push_back(&node);
    return node;
  };
  auto image = [&](Node& parent, Vec2 at, Vec2 size, std::string_view sprite) {
    add(parent, at, size).Add<Image>()->Sprite = LoadNow<Sprite>(sprite);
  };
  auto text = [&](Node& parent, Vec2 at, int number) {
    auto* text = add(parent, at, {170, 40}).Add<Text>();
    text->Value = "Picture number " + std::to_string(number);
    text->Style = "Small";
  };
  Node& canvas = Scene::Root().AddChild("Canvas");
  canvas.SetRectAnchors({.Size = {1920, 1080}});
  // Brings the 1,080 units of the canvas's height down to 10 units of the scene.
  canvas.SetLocalScale({10 / 1080.f, 10 / 1080.f, 1});
  canvas.Add<CanvasOrder>();
  canvas.Add<CanvasGroup>();
  for (int i = 0; i < 100; ++i) {
    Node& panel = canvas.AddChild("Panel");
    // Ten columns and ten rows. Panel 37 is in column 7 and row 3, at 7 * 190 - 850 = 480 and 3 *
    // 105 - 480 = -165. The row needs the integer division before the cast.
    panel.SetRectAnchors(
        {.Position = {static_cast<float>(i % 10) * 190 - 850, static_cast<float>(i / 10) * 105 - 480}});
    image(panel, {}, {180, 100}, "Parts/frame");
    image(panel, {-60, 0}, {40, 40}, "Icons/gold");
    image(panel, {60, 0}, {40, 40}, "Icons/star");
    text(panel, {}, i);
  }
  Node& list = canvas.AddChild("List");
  list.SetRectAnchors({.Size = {600, 800}});
  // The 20 cells stand 100 apart, over 1,900 units, in a list 800 high, so many of them lie
  // outside the mask.
  list.Add<Mask>();
  for (int i = 0; i < 20; ++i) {
    Node& cell = list.AddChild("Cell");
    cell.SetRectAnchors({.Position = {0, static_cast<float>(i) * 100 - 500}});
    image(cell, {}, {500, 90}, "Parts/reward");
    text(cell, {}, i);
  }
  return all;
}

void InterfaceAtRest(benchmark::State& state) {
  Stage stage;
  FillInterface();
  // One whole frame before the clock starts, so that work done just once is not counted as rest.
  stage.camera->Render(stage.image);
  std::size_t calls = 0;
  for (auto _ : state) calls = stage.camera->Prepare(&stage.image).calls.size();
  state.counters["draw calls"] = static_cast<double>(calls);
}
BENCHMARK(InterfaceAtRest)->Unit(benchmark::kMicrosecond);

void InterfaceAllMoving(benchmark::State& state) {
  Stage stage;
  auto all = FillInterface();
  stage.camera->Render(stage.image);
  float at = 0;
  for (auto _ : state) {
    at += .001f;
    // The position grows from frame to frame, so that no node finds the value it already has.
    for (auto* node : all) node->SetLocalPosition({at, at});
    benchmark::DoNotOptimize(stage.camera->Prepare(&stage.image));
  }
}
BENCHMARK(InterfaceAllMoving)->Unit(benchmark::kMicrosecond);

void InterfaceOneOpensAndCloses(benchmark::State& state) {
  Stage stage;
  auto all = FillInterface();
  stage.camera->Render(stage.image);
  for (auto _ : state) {
    // Hides and shows by turns, so the mean covers both directions.
    all[0]->SetActive(!all[0]->IsActive());
    benchmark::DoNotOptimize(stage.camera->Prepare(&stage.image));
  }
}
BENCHMARK(InterfaceOneOpensAndCloses)->Unit(benchmark::kMicrosecond);

void InterfaceDrawn(benchmark::State& state) {
  Stage stage;
  FillInterface();
  stage.camera->Render(stage.image);  // translates the shaders
  for (auto _ : state) {
    stage.camera->Render(stage.image);
    Player::Finish();
  }
}
// CPU time is taken from the whole process, so that drawing on other threads counts, too; real
// time decides how many iterations are run.
BENCHMARK(InterfaceDrawn)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

// ---- many meshes ----

constexpr int Meshes = 2000, Corners = 40;

std::shared_ptr<Mesh> Disc(int number, Color color) {
  auto mesh = std::make_shared<Mesh>();
  Vec3 middle{static_cast<float>(number % 50) * .2f - 4.9f, static_cast<float>(number / 50) * .24f - 4.8f};
  for (int i = 0; i < Corners; ++i) {
    float angle = -2 * Pi * static_cast<float>(i) / Corners;
    mesh->vertices.push_back({middle + Vec3{std::cos(angle), std::sin(angle)} * .1f, {}, PackColor(color), {}});
    // A fan around corner 0: from the third corner on, each adds the triangle 0, i - 1, i, so 40
    // corners give 38 triangles.
    if (i > 1)
      for (int corner : {0, i - 1, i}) mesh->triangles.push_back(static_cast<std::uint16_t>(corner));
  }
  return mesh;
}

void MeshesInOnePlainDraw(benchmark::State& state) {
  Stage stage;
  stage.camera->Render(stage.image);  // makes the frame current
  std::vector<Vertex> vertices;
  // 2,000 discs of 40 corners are 80,000 vertices, more than 16 bits can number.
  std::vector<std::uint32_t> indices;
  for (int i = 0; i < Meshes; ++i) {
    auto mesh = Disc(i, {1, .5f, 0, 1});
    // Must come before the insertion below, as the size is then still the number of vertices of
    // the earlier discs: corner 2 of disc 1 becomes 42.
    for (auto corner : mesh->triangles) indices.push_back(static_cast<std::uint32_t>(vertices.size() + corner));
    vertices.insert(vertices.end(), mesh->vertices.begin(), mesh->vertices.end());
  }
  PlainDraw plain(vertices, indices, stage.camera->Prepare(&stage.image).camera);
  for (auto _ : state) plain.Draw();
}
BENCHMARK(MeshesInOnePlainDraw)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

// Draws the same discs as the plain draw, but with a renderer for each. With `changing` all get a
// new colour before each frame; without it they get one in the first pass and keep it.
void DrawMeshes(benchmark::State& state, std::shared_ptr<Material> material, bool changing) {
  Stage stage;
  std::vector<MeshRenderer*> all;
  for (int i = 0; i < Meshes; ++i) {
    auto* renderer = Scene::Root().AddChild("Mesh").Add<MeshRenderer>();
    renderer->Mesh = Disc(i, Color::White());
    renderer->Material = material;
    all.push_back(renderer);
  }
  float shade = 0;
  stage.camera->Render(stage.image);  // translates the shaders
  for (auto _ : state) {
    // While colours change, shade climbs by .01 and falls back to 0 once it has passed 1.
    // Otherwise it is 0 in the first pass, which sets the colours, and 1 from then on, which skips
    // them.
    if (changing) shade = shade > 1 ? 0 : shade + .01f;
    if (changing || shade == 0)
      for (auto* renderer : all) renderer->Set("_Color", Color{shade, .5f, 0, 1});
    if (!changing) shade = 1;
    stage.camera->Render(stage.image);
    Player::Finish();
  }
  // Counted by one more Prepare after the loop, outside the measured time.
  state.counters["draw calls"] = static_cast<double>(stage.camera->Prepare(&stage.image).calls.size());
}
// Measures the preparing alone, without drawing, when one number changes on each of 1,000
// renderers that share a material.
void ThousandSegmentsFill(benchmark::State& state) {
  Stage stage;
  auto material = std::make_shared<Material>("Segment");
  std::vector<MeshRenderer*> all;
  for (int i = 0; i < 1000; ++i) {
    auto* renderer = Scene::Root().AddChild("Segment").Add<MeshRenderer>();
    renderer->Mesh = Disc(i, Color::White());
    renderer->Material = material;
    all.push_back(renderer);
  }
  float progress = 0;
  for (auto _ : state) {
    progress += .001f;
    for (auto* renderer : all) renderer->Set("_PaintProgress", progress);
    benchmark::DoNotOptimize(stage.camera->Prepare(&stage.image));
  }
}
BENCHMARK(ThousandSegmentsFill)->Unit(benchmark::kMicrosecond);

void MeshesWithTheirOwnColours(benchmark::State& state) { DrawMeshes(state, nullptr, false); }
BENCHMARK(MeshesWithTheirOwnColours)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
void MeshesThatAllChangeColour(benchmark::State& state) { DrawMeshes(state, nullptr, true); }
BENCHMARK(MeshesThatAllChangeColour)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
void SegmentsOfAPicture(benchmark::State& state) { DrawMeshes(state, std::make_shared<Material>("Segment"), false); }
BENCHMARK(SegmentsOfAPicture)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

}  // namespace
