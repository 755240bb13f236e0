#include "engine/loop.h"

#include <malloc.h>

#include <chrono>
#include <fstream>

#include "engine/async/waits.h"
#include "engine/async/worker.h"
#include "engine/audio/audio.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/device/input.h"
#include "engine/device/window.h"
#include "engine/motion/motion.h"
#include "engine/render/camera.h"
#include "engine/render/particles.h"
#include "engine/render/player.h"
#include "engine/scene/scene.h"
#include "engine/ui/layout.h"
#include "engine/ui/pointers.h"

namespace engine {
namespace {

// How long the next frame may wait when this one has changed nothing. A screen that has been still for a while only
// looks whether something is due; what begins then, begins at full pace. `lastMoved`: a single picture now and then is
// a clock that ticks, and no movement.
float PauseAfter(double lastMoved) {
  constexpr double Patience = 1;
  constexpr float Pause = .05f;
  return Time::Real() - std::max({lastMoved, Input::LastUse(), Motion::LastStart()}) > Patience ? Pause : 0;
}

// One heap for all threads: with pieces of its own for each, home would take 25 MB more.
[[maybe_unused]] const int heaps = mallopt(M_ARENA_MAX, 1);

using Clock = std::chrono::steady_clock;
Clock::time_point hurryUntil;

void Update(float seconds) {
  Time::Advance(seconds);
  RunPosts();  // also answers from the web
  Input::BeginFrame();
  EventSystem::Process();
  Scene::RunStarts();
  Scene::RunUpdates();
  RunTasks();
  Motion::Run();
  Particles::StepAll();
  Scene::RunStarts();
  LayoutAll();
  Scene::RunRectChanges();
  Scene::RunLateUpdates();
  LayoutAll();
  Audio::Run();
}

void EndFrame() {
  RunEndOfFrame();
  Scene::EndFrame();
  Loop::FrameEnded()();
}

}  // namespace

bool Loop::Step(float seconds, bool draw) {
  Update(seconds);
  bool drawn = draw && Camera::RenderAll();
  if (!draw) Camera::PrepareAll();
  EndFrame();
  return drawn;
}

void Loop::Hurry(double seconds) {
  hurryUntil = Clock::now() + std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(seconds));
}

void Loop::Run() {
  auto focus = Window::Focused().Subscribe([](bool focused) {
    Scene::Focus(focused);
    if (!focused) EventSystem::Pointers().ReleaseAll();
  });
  auto exposed = Window::Exposed().Subscribe([] { Player::Forget(); });
  auto pause = Window::Paused().Subscribe([](bool paused) { Scene::Pause(paused); });
  constexpr auto BetweenPictures = std::chrono::milliseconds(16);
  auto last = Clock::now(), lastPicture = last;
  std::array<double, 5> drawn{};  // when the last pictures were
  double lastTidied = -60;
  while (!Device::WantsToQuit()) {
    Window::Update();
    Screen::SetSize(Window::Size(), Window::Corner());
    auto now = Clock::now();
    float passed = std::chrono::duration<float>(now - std::exchange(last, now)).count();
    if (now < hurryUntil && now - lastPicture < BetweenPictures) {
      Update(passed);
      EndFrame();
      continue;
    }
    lastPicture = now;
    if (Step(passed)) {
      Window::Swap();
      std::ranges::rotate(drawn, drawn.begin() + 1);
      drawn.back() = Time::Real();
      // Whoever plays on for an hour never gets to the rest below, where free memory goes back to the system.
      constexpr double Busy = 180;
      if (Time::Real() > lastTidied + Busy) {
        RunOnWorker([] { malloc_trim(0); });
        lastTidied = Time::Real();
      }
    } else {
      // Memory that loading has used goes back to the system.
      if (Time::Real() > std::max(drawn.front() + 1, lastTidied + 60)) {
        malloc_trim(0);
        lastTidied = Time::Real();
      }
      Window::Rest(PauseAfter(drawn.front()));
    }
  }
  Scene::Quit();
}

Event<>& Loop::FrameEnded() {
  static Event<> event;
  return event;
}

void Loop::SavePicture(const std::string& file) {
  RenderTexture picture(Screen::Size());
  Camera::RenderAll(&picture);
  std::ofstream(file, std::ios::binary) << picture.ToPng();
}

}  // namespace engine
