/*
 * Finds places on the walk mesh for people to stand or walk to. Both searches try random
 * directions from OnCircle, at most Attempts of them, and keep the best find, so equal calls can
 * give different points.
 */
#include "game/world/heroes/nav_mesh_utils.h"

#include "engine/core/random.h"
#include "engine/walking/walk_mesh.h"

namespace world {

constexpr int Attempts = 50;

static Vec3 OnCircle(float radius) {
  Vec2 way = Normalized(Random::InCircle());
  return {way.x * radius, 0, way.y * radius};
}

Vec3 GetPointWithRadiusInBounds(Vec3 position, float radius) {
  std::optional<Vec3> best;
  float widest = -1;
  Vec3 offset;
  for (int i = 0; i < Attempts; ++i) {
    auto point = Walking::Nearest(position + offset, 50);
    auto edge = point ? Walking::ClosestEdge(*point) : std::nullopt;
    // One try without floor or edge ends the search, with the best point so far.
    if (!edge) break;
    if (edge->Distance >= radius) return *point;
    if (edge->Distance > widest) {
      widest = edge->Distance;
      best = point;
    }
    // Measured from position again, not from the last try: a radius of 2 looks 5 away.
    offset = OnCircle(radius * 2.5f);
  }
  return best.value_or(position);
}

Vec3 GetClosestPointOnRadius(Vec3 center, Vec2 desiredAngle, float radius) {
  Vec2 way = Normalized(desiredAngle);
  Vec3 target = center + Vec3{way.x * radius, 0, way.y * radius}, best = center;
  auto consider = [&](Vec3 wish) {
    auto point = Walking::Nearest(wish, 1);
    if (point && Distance(*point, target) < Distance(best, target)) best = *point;
  };
  consider(target);
  // A random find replaces best only when it is nearer to target.
  for (int i = 0; i < Attempts; ++i) consider(center + OnCircle(radius));
  return best;
}

REFLECT(NavigationPoint, Component)
REFLECT(NavigationArea, NavigationPoint, Size)

Vec3 NavigationArea::GetRandomPoint() const {
  // Size 4 by 2 gives x from -2 to 2 and z from -1 to 1.
  Vec2 half = Size * .5f;
  Vec3 point = Object().ToWorld({Random::Range(-half.x, half.x), 0, Random::Range(-half.y, half.y)});
  return Walking::Nearest(point, 999).value_or(point);
}

float GetPathRemainingDistance(const Agent& agent) { return agent.HasPath() ? agent.RemainingDistance() : -1; }

}  // namespace world
