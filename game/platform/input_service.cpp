/*
 * Keeps handlers by key and asks them in OnUpdate, once a frame, for the keys that went down.
 */
#include "game/platform/input_service.h"

#include "engine/core/time.h"
#include "engine/device/input.h"
#include "engine/ui/controls.h"
#include "game/binding/input_lock.h"
#include "game/foundation/container.h"

namespace platform {

REFLECT(InputService, Component)

void InputService::OnWake() { Container::Register(*this); }

Subscription InputService::SubscribeOnKeyPress(int key, std::function<KeyPressResult()> action) {
  // Remembers the frame of subscribing: a handler added in frame 7 skips whatever comes in frame 7
  // and is first really asked in frame 8.
  return subscriptions[key].Subscribe([action = std::move(action), asked = Time::Frame()] {
    return asked == Time::Frame() ? KeyPressResult::Skip : action();
  });
}

void InputService::OnUpdate() {
  auto* selected = EventSystem::Selected();
  if (InputLock::IsLocked() || (selected && selected->Get<InputField>())) return;
  for (auto& [key, handlers] : subscriptions)
    if (Input::KeyDown(key)) handlers.Ask([](KeyPressResult result) { return result == KeyPressResult::Processed; });
}

}  // namespace platform
