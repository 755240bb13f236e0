#pragma once
#include <optional>

#include "engine/scene/component.h"

namespace world {

// Keeps a piece of the interface over something in the room, and on the screen.
struct WidgetTargetFollower : engine::Component {
  engine::Ref<engine::Node> target;
  std::optional<engine::Vec3> point;  // of the room, where there is no target
  bool RestrictByScreen = true;

  void OnLateUpdate() override;
};

}  // namespace world
