#pragma once
#include "engine/walking/agent.h"

namespace world {

// On the floor near a point, away from its edges by the radius or as far as can be; the point itself without a floor.
engine::Vec3 GetPointWithRadiusInBounds(engine::Vec3 position, float radius);
// On the floor, around the centre, as near as can be to that direction: x and z. The centre itself where there is none.
engine::Vec3 GetClosestPointOnRadius(engine::Vec3 center, engine::Vec2 desiredAngle, float radius);
// A place that rooms mark for people to come from and go to; an area is another point of it each time.
struct NavigationPoint : engine::Component {
  virtual engine::Vec3 GetRandomPoint() const { return Object().Position(); }
};
struct NavigationArea : NavigationPoint {
  engine::Vec2 Size{1, 1};  // along its x and z
  engine::Vec3 GetRandomPoint() const override;
};

float GetPathRemainingDistance(const engine::Agent& agent);  // -1 without a path

}  // namespace world
