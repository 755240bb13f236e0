/*
 * Finds the point with most room in a polygon by splitting squares. GetPolyLabel covers the bounds
 * of the first contour with cells, and SignedDistance measures each at its middle, against all
 * contours. A cell is split in four while it could still beat the best point by more than the
 * precision. Centroid and the middle of the box give the search a good start, so that many cells
 * can be dropped early.
 */
#include "game/painting/poly_label.h"

#include <limits>
#include <queue>

namespace painting {
namespace {

constexpr float Epsilon = 1e-8f;

float SquaredDistance(Vec2 point, Vec2 from, Vec2 to) {
  Vec2 way = to - from;
  // Points that coincide have no direction, and Dot(way, way) would be a division by zero.
  if (std::abs(way.x) >= Epsilon || std::abs(way.y) >= Epsilon)
    from = from + way * Clamp01(Dot(point - from, way) / Dot(way, way));
  return Dot(point - from, point - from);
}

float SignedDistance(const Polygon& polygon, Vec2 point) {
  bool inside = false;
  float nearest = std::numeric_limits<float>::infinity();
  for (auto& contour : polygon.Contours) {
    Vec2 before = contour.Points.back();
    for (Vec2 at : contour.Points) {
      // Each edge that crosses the level of the point to its right flips the side. The first
      // condition also keeps before.y - at.y from being zero.
      if ((point.y < before.y) != (point.y < at.y) &&
          point.x < at.x + (point.y - at.y) * (before.x - at.x) / (before.y - at.y))
        inside = !inside;
      nearest = std::min(nearest, SquaredDistance(point, at, before));
      before = at;
    }
  }
  return inside ? std::sqrt(nearest) : -std::sqrt(nearest);
}

Vec2 Centroid(const std::vector<Vec2>& points) {
  Vec2 sum, before = points.back();
  float area = 0;
  for (Vec2 at : points) {
    float part = Cross(at, before);
    sum += (at + before) * part;
    area += part * 3;
    before = at;
  }
  // An outline without area has no centroid; its first point stands in. Elsewhere the result may
  // lie outside or in a hole, which is fine for a first guess.
  return std::abs(area) < Epsilon ? points[0] : sum / area;
}

struct Cell {  // a square
  Vec2 middle;
  float half, distance, most;  // the greatest distance that any of its points can have
  int number;
  // No point of the square is farther from its middle than half the diagonal, and the distance
  // can't grow faster than the way walked. With half 5 and distance 5, most is 12.07.
  Cell(const Polygon& polygon, Vec2 middle, float half, int number)
      : middle(middle),
        half(half),
        distance(SignedDistance(polygon, middle)),
        most(distance + half * 1.4142135f),
        number(number) {}
  bool operator<(const Cell& other) const { return std::tie(other.most, other.number) < std::tie(most, number); }
};

}  // namespace

PolyCenter PolyLabel::GetPolyLabel(const Polygon& polygon, float precision) {
  auto& outer = polygon.Contours[0];
  Rect box = outer.Bounds;
  float size = std::min(box.width, box.height);
  if (size < Epsilon) return {box.Min(), 0};

  int count = 0;
  std::priority_queue<Cell> cells;  // the least promising first
  for (float x = box.x; x < box.x + box.width; x += size)
    for (float y = box.y; y < box.y + box.height; y += size)
      cells.emplace(polygon, Vec2{x + size / 2, y + size / 2}, size / 2, count++);

  Cell best(polygon, Centroid(outer.Points), 0, 0), middle(polygon, box.Center(), 0, 0);
  if (middle.distance > best.distance) best = middle;
  while (!cells.empty()) {
    Cell cell = cells.top();
    cells.pop();
    if (cell.distance > best.distance) best = cell;
    // Goes on instead of ending, since the cells still waiting may promise more than this one. In
    // a square of side 10 with precision 1, the whole cell is split (12.07 - 5 = 7.07), its
    // quarters as well (6.04 - 5), and the next ones are dropped (at most 5.52 - 5).
    if (cell.most - best.distance <= precision) continue;
    float half = cell.half / 2;
    for (Vec2 corner : {Vec2{-half, -half}, Vec2{half, -half}, Vec2{-half, half}, Vec2{half, half}})
      cells.emplace(polygon, cell.middle + corner, half, count++);
  }
  return {best.middle, best.distance};
}

}  // namespace painting
