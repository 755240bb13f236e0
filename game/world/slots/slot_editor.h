#pragma once
#include "engine/scene/node.h"
#include "game/world/camera/world_camera.h"
#include "game/world/rooms/scene_visibility.h"

namespace world {

// While it is on, a brush hangs over each slot that offers a choice, and a tap on it opens that choice.
class SlotEditorController {
public:
  void Enable();
  void Disable();
  bool IsEnabled() const { return isEnabled; }
  // It would hide what is being tried, and what is still wet.
  void SetBrushVisible(const std::string& slotId, bool isVisible, float delay = 0);

private:
  bool isEnabled = false;
  WorldRaycasterFilter previousFilter{};
  std::map<std::string, engine::Ref<engine::Node>> bubbles;  // by slot
  std::optional<Undisturbed> undisturbed;
};

}  // namespace world
