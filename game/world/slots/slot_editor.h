#pragma once
#include "engine/scene/node.h"
#include "game/world/camera/world_camera.h"

namespace world {

// While it is on, a brush hangs over each slot that offers a choice, and a tap on it opens that choice.
class SlotEditorController {
public:
  void Enable();
  void Disable();
  bool IsEnabled() const { return isEnabled; }

private:
  bool isEnabled = false;
  WorldRaycasterFilter previousFilter{};
  std::vector<engine::Ref<engine::Node>> bubbles;
};

}  // namespace world
