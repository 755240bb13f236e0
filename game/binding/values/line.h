#pragma once
#include "engine/scene/node.h"

namespace binding {

// The straight way between two objects, wherever they are by now.
struct Line : engine::Component {
  engine::Ref<engine::Node> p1, p2;
  engine::Vec3 GetPoint(float part) const { return Lerp(p1->Position(), p2->Position(), engine::Clamp01(part)); }
};

}  // namespace binding
