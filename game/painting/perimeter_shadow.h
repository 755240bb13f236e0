#pragma once
#include <vector>

#include "engine/core/math.h"

namespace painting {

// A closed outline, to be walked along.
class Contour {
public:
  explicit Contour(const std::vector<Vec2>& points);
  float Perimeter() const { return points.back().Distance; }
  Vec2 GetPoint(float t) const;  // 0 is its first point, 1 as well

private:
  struct ControlPoint {
    Vec2 Position;
    float Distance;  // from the first
  };
  std::vector<ControlPoint> points;  // the first stands at the end, too
};

}  // namespace painting
