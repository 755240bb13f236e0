#pragma once
#include <optional>

#include "engine/scene/component.h"

namespace world {

// Keeps a piece of the interface over something in the room, and on the screen.
struct WidgetTargetFollower : engine::Component {
  engine::Ref<engine::Node> target;
  std::optional<engine::Vec3> point;  // of the room, where there is no target
  bool RestrictByScreen = true;
  bool AvoidsFaces = false;        // lies above those that it would cover
  engine::Ref<engine::Node> tail;  // points at the target, also where the edge of the screen holds the rest back

  void OnLateUpdate() override;

private:
  float Above(engine::Vec2 at, const engine::Rect& own, const engine::Node& parent) const;
};

}  // namespace world
