#pragma once
#include <cmath>

#include "engine/scene/node.h"

namespace foundation {

template <class T>
T& GetOrAdd(engine::Node& node) {
  T* found = node.Get<T>();
  return found ? *found : *node.Add<T>();
}

// An object that goes on every way out of a task: a finger that points, a film.
struct Shown {
  engine::Ref<engine::Node> node;
  explicit Shown(engine::Node* node) : node(node) {}
  Shown(const Shown&) = delete;
  ~Shown() {
    if (node) node->Destroy();
  }
};

// At once, so that those who take their place are alone there.
template <class Test>
void DestroyChildren(engine::Node& node, Test test) {
  for (int index = node.ChildCount(); index-- > 0;)
    if (auto* child = node.Child(index); child && test(*child)) child->DestroyNow();  // a hook may take others with it
}
inline void DestroyChildren(engine::Node& node) {
  DestroyChildren(node, [](engine::Node&) { return true; });
}

inline engine::Rect GetWorldRect(const engine::Node& node) {
  auto corners = node.WorldCorners();
  return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
}

// As the hand of a clock points: 0 is up, 90 to the right.
inline float DirectionToAngle(engine::Vec2 way) {
  float degrees = std::atan2(way.x, way.y) * 180 / engine::Pi;
  return degrees < 0 ? degrees + 360 : degrees;
}

constexpr float CalculateBrightness(engine::Color color) { return .299f * color.r + .587f * color.g + .114f * color.b; }

}  // namespace foundation
