#pragma once
#include "engine/scene/component.h"

namespace foundation {

// Tells services, which are no components, of frames and of what happens to the application.
struct ApplicationEventProvider : engine::Component {
  engine::Event<> ApplicationTick, ApplicationLateTick;  // every frame; after all updates
  engine::Event<bool> ApplicationPaused, ApplicationFocus;
  engine::Event<> ApplicationQuit;

  void OnUpdate() override { ApplicationTick(); }
  void OnLateUpdate() override { ApplicationLateTick(); }
  void OnPause(bool paused) override { ApplicationPaused(paused); }
  void OnFocus(bool focused) override { ApplicationFocus(focused); }
  void OnQuit() override { ApplicationQuit(); }
};

}  // namespace foundation
