#pragma once
#include "game/painting/polygon.h"

namespace painting {

// The point of a polygon that lies farthest from its outline: where its number has most room.
struct PolyCenter {
  Vec2 Position;
  float DistanceToPolygon = 0;  // negative outside
};

struct PolyLabel {
  // At most `precision` farther would have been possible. Looks within the bounds of the first contour.
  static PolyCenter GetPolyLabel(const Polygon& polygon, float precision);
};

}  // namespace painting
