#pragma once
#include <map>

#include "engine/scene/component.h"

namespace platform {

enum class KeyPressResult { Processed, Skip };

// Gives each pressed key to those who have asked for it, the first to ask first, until one has used it. Nobody hears of
// a key while an InputLock lives or the player writes into a field.
struct InputService : Component {
  // From the next frame on: what a key opens does not get that key, too.
  Subscription SubscribeOnKeyPress(int key, std::function<KeyPressResult()> action);
  void OnWake() override;
  void OnUpdate() override;

private:
  std::map<int, Event<KeyPressResult()>> subscriptions;
};

}  // namespace platform
