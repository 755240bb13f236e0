#include "engine/loop.h"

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
#include "engine/scene/scene.h"
#include "engine/ui/layout.h"
#include "engine/ui/pointers.h"

namespace engine {

void Loop::Step(float seconds, bool draw) {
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
  if (draw) Camera::RenderAll();
  else Camera::PrepareAll();
  RunEndOfFrame();
  Scene::EndFrame();
  FrameEnded()();
}

void Loop::Run() {
  auto focus = Window::Focused().Subscribe([](bool focused) {
    Scene::Focus(focused);
    if (!focused) EventSystem::Pointers().ReleaseAll();
  });
  auto pause = Window::Paused().Subscribe([](bool paused) { Scene::Pause(paused); });
  using Clock = std::chrono::steady_clock;
  auto last = Clock::now();
  while (!Device::WantsToQuit()) {
    Window::Update();
    Screen::SetSize(Window::Size());
    auto now = Clock::now();
    Step(std::chrono::duration<float>(now - std::exchange(last, now)).count());
    Window::Swap();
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
