// What a room costs in a frame, in software at 1920 x 1080: while it rests and two people move in it, while the camera
// moves, and while nothing does: then nothing is drawn.
#include <benchmark/benchmark.h>

#include <chrono>
#include <filesystem>

#include "engine/assets/template.h"
#include "engine/async/worker.h"
#include "engine/core/time.h"
#include "engine/device/input.h"
#include "engine/device/window.h"
#include "engine/loop.h"
#include "engine/render/player.h"
#include "engine/scene/scene.h"
#include "engine/space/camera_rig.h"
#include "engine/space/world_picture.h"
#include "game/foundation/container.h"
#include "game/startup/game.h"
#include "game/story/quests/testing.h"
#include "game/testing.h"
#include "game/ui/elements/tutorial_state.h"
#include "game/world/rooms/location_manager.h"
#include "game/world/rooms/scene_visibility.h"

namespace {

using namespace engine;

void Room(benchmark::State& state, const char* view, void (*move)(float)) {
  Player::Close();  // an earlier benchmark's
  Window::Close();
  std::filesystem::remove_all("/tmp/vantorell-benchmark");
  ui::ITutorialController::AreOn = false;  // else the first picture is opened above the room
  startup::Game::Open({.Data = "/tmp/vantorell-benchmark", .Size = {1920, 1080}, .Visible = false, .View = view});
  auto pass = [](int frames) {
    for (; frames > 0; --frames) {
      FinishWorkers();
      Loop::Step(.05f);
    }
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
  pass(500);  // after 20 seconds whatever moves by itself has come to rest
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

// Our own time for a frame at home while everybody is about: CPU time of the main thread up to the draw list.
void FrameAtHome(benchmark::State& state) {
  TestGame game({.View = std::nullopt, .Size = {1920, 1080}});
  game.WaitFor("LaunchScreen/Start");
  story::Tell(3);
  game.Tap("LaunchScreen/Start");
  game.WaitFor("MainScreen");
  game.Advance(10);
  auto now = [] {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
  };
  for (auto _ : state) {
    Input::Push({InputEvent::MouseMove, {1, 1}});  // else they come to rest
    double begin = now();
    Loop::Step(.016f, false);
    state.SetIterationTime(now() - begin);
  }
}
BENCHMARK(FrameAtHome)->Unit(benchmark::kMillisecond)->UseManualTime();

// The parlour, seen before, from the call up to its first picture with everything in it: all threads.
void OpenRoomAgain(benchmark::State& state) {
  Player::Close();  // an earlier benchmark's
  Window::Close();
  {
    TestGame game({.View = std::nullopt, .Size = {1920, 1080}});
    game.WaitFor("LaunchScreen/Start");
    story::Tell();
    game.Tap("LaunchScreen/Start");
    game.WaitFor("MainScreen");
    Window::Open("Benchmark", {1920, 1080}, false);
    Player::Open();
    bool isThere = false;
    auto& rooms = Get<world::LocationManager>();
    game.Advance(1);
    for (auto _ : state) {
      rooms.Unload();
      for (int i = 0; i < 3; ++i) Loop::Step(.016f, false);
      auto begin = std::chrono::steady_clock::now();
      auto loading = rooms.LocationLoaded.Subscribe([&] { isThere = true; });
      isThere = false;
      Detach(rooms.ShowViewingLocation());
      while (!isThere) {
        FinishWorkers();
        Loop::Step(.016f, false);
      }
      FinishWorkers();
      Loop::Step(.016f);
      Player::Finish();
      state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count());
    }
  }
  Player::Close();
  Window::Close();
}
BENCHMARK(OpenRoomAgain)->Unit(benchmark::kMillisecond)->UseManualTime()->MeasureProcessCPUTime();

}  // namespace
