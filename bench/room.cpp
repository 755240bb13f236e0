// What a room costs in a frame, in software at 1920 x 1080: while it rests and two people move in it, while the camera
// moves, and while nothing does: then nothing is drawn.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/assets/template.h"
#include "engine/async/worker.h"
#include "engine/core/time.h"
#include "engine/device/window.h"
#include "engine/loop.h"
#include "engine/render/player.h"
#include "engine/scene/scene.h"
#include "engine/space/camera_rig.h"
#include "engine/space/world_picture.h"
#include "game/foundation/container.h"
#include "game/startup/game.h"
#include "game/world/rooms/scene_visibility.h"

namespace {

using namespace engine;

void Room(benchmark::State& state, const char* view, void (*move)(float)) {
  Player::Close();  // an earlier benchmark's
  Window::Close();
  std::filesystem::remove_all("/tmp/vantorell-benchmark");
  startup::Game::Open({.View = view, .Data = "/tmp/vantorell-benchmark", .Size = {1920, 1080}, .Visible = false});
  auto pass = [](int frames) {
    for (; frames > 0; --frames) FinishWorkers(), Loop::Step(.05f);
  };
  pass(20);
  // The drop over a parcel would move, too.
  foundation::Get<world::SceneVisibilityManager>().SetInvisible(world::SceneVisibilityCategory::WorldUi);
  for (int i = 0; i < 2; ++i) {  // as large as people, and of as many triangles
    Node& one = Instantiate(*LoadNow<Template>("Furniture/HomeArmchairTub")->Root, nullptr,
                            {.Position = SecondPlace + Vec3{i * 2.f - 1, 0, -2}});
    one.Tag = "Person";
    one.SetLayer(PeopleLayer);
  }
  pass(60);
  float time = 0;
  int drawn = 0;
  for (auto _ : state) {
    move(time += .05f);
    drawn += Loop::Step(.05f);
    Player::Finish();
  }
  state.counters["drawn"] = benchmark::Counter(drawn, benchmark::Counter::kAvgIterations);
  startup::Game::Close();
  Player::Close();
  Window::Close();
  Time::Reset();
}

void MovePeople(float time) {
  for (auto* person : Scene::AllByTag("Person"))
    person->SetPosition(person->Position() + Vec3{std::sin(time) * .02f, 0, 0});
}
void MoveCamera(float time) {
  auto* camera = Scene::First<CameraRig>()->Live();
  camera->Object().SetLocalPosition({std::sin(time) * .3f, 0, 1});
}

void RoomAtRest(benchmark::State& state) {
  Room(state, "Gallery/Room", [](float) {});
}
BENCHMARK(RoomAtRest)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();
void RoomWithPeople(benchmark::State& state) { Room(state, "Gallery/Room", MovePeople); }
BENCHMARK(RoomWithPeople)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();
void RoomCameraMoves(benchmark::State& state) { Room(state, "Gallery/Room", MoveCamera); }
BENCHMARK(RoomCameraMoves)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();
void StopCameraMoves(benchmark::State& state) { Room(state, "Gallery/Rooms/Stop", MoveCamera); }
BENCHMARK(StopCameraMoves)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();

}  // namespace
