/*
 * Measures regions bounded by outlines and converts them to meshes and back. Contour and Polygon
 * compute their bounds when they are built, from points that are not looked at again, so later
 * changes to the points leave Bounds and Contour::Area stale. PolygonUtils relies on
 * ContourCalculator for the way from a mesh and on Triangulate for the way to one. NormalGenerator
 * gives each point of an outline the vector by which it moves when the outline is widened.
 */
#include "game/painting/polygon.h"

#include <limits>

#include "game/painting/contour_calculator.h"
#include "game/painting/triangulation.h"

namespace painting {
namespace {

constexpr float Infinity = std::numeric_limits<float>::max();

// Grows around points.
struct Box {
  // Starts inside out, so that the first point sets both corners.
  Vec2 min{Infinity, Infinity}, max{-Infinity, -Infinity};
  void Add(Vec2 p) {
    min = {std::min(min.x, p.x), std::min(min.y, p.y)};
    max = {std::max(max.x, p.x), std::max(max.y, p.y)};
  }
  Rect ToRect() const { return {min.x, min.y, max.x - min.x, max.y - min.y}; }
};

template <class Call>
void EachEdge(const std::vector<Vec2>& points, const Call& call) {
  // The last edge leads back to the first point.
  for (std::size_t i = 0; i < points.size(); ++i) call(points[i], points[i + 1 < points.size() ? i + 1 : 0]);
}

Vec2 OutlineVector(Vec2 before, Vec2 at, Vec2 after, Vec2& last) {
  Vec2 back = Normalized(before - at), on = Normalized(after - at);
  // An edge without length has no direction, so the last point that differed is used. `last` is
  // handed on from call to call, which is why points must be visited in order.
  if (Length(back) < .01f) back = Normalized(last - at);  // two points at one place
  else last = before;
  Vec2 middle = Normalized((back + on) * .5f);
  float bend = Cross(at - last, after - last);
  bool isStraight = std::abs(bend) < .01f || Length(middle) == 0;  // long edges may bend by next to nothing
  Vec2 away = isStraight ? Vec2{back.y, -back.x} : bend < 0 ? middle : -middle;
  // The divisor is the share of `away` along the left normal of the edge that arrives, so that
  // edge moves by exactly 1 and the sign comes out right. At (0, 0), between (2, 0) and (0, 1),
  // back is (1, 0), away (.707, .707) and the divisor -.707: the result is (-1, -1).
  return away * (1 / (back.y * away.x - back.x * away.y));
}

}  // namespace

Contour::Contour(std::vector<Vec2> points) : Points(std::move(points)) {
  Box box;
  float one = 0, other = 0;
  EachEdge(Points, [&](Vec2 from, Vec2 to) {
    box.Add(from);
    one += from.x * to.y;
    other += from.y * to.x;
  });
  Bounds = box.ToRect();
  // Half the sum of the cross products; a counter-clockwise square of side 4 gives (32 - 0) / 2 =
  // 16.
  Area = (one - other) * .5f;
}

Polygon::Polygon(std::vector<Contour> contours) : Contours(std::move(contours)) {
  Box box;
  for (auto& contour : Contours) {
    box.Add(contour.Bounds.Min());
    box.Add(contour.Bounds.Max());
  }
  Bounds = box.ToRect();
}

float Polygon::Area() const {
  float area = 0;
  // The areas carry signs, so a hole that runs the other way is subtracted: 16 - 4 = 12.
  for (auto& contour : Contours) area += contour.Area;
  return area;
}

bool Polygon::IsContains(Vec2 point) const {
  bool inside = false;
  for (auto& contour : Contours)
    EachEdge(contour.Points, [&](Vec2 from, Vec2 to) {
      // An end at the very height of the point counts as below it, so a corner shared by two edges
      // is not counted twice.
      if (from.y > point.y == to.y > point.y) return;
      float side = Cross(to - from, point - from);  // positive when the point lies to the left
      // Counts only edges to the left of the point, whether they run down or up.
      if (from.y > to.y ? side > 0 : side < 0) inside = !inside;
    });
  return inside;
}

Polygon PolygonUtils::CreatePolygonByMesh(const Mesh& mesh) {
  std::vector<Contour> contours;
  for (auto& points : ContourCalculator::CalculateContours(mesh)) contours.emplace_back(std::move(points));
  return Polygon(std::move(contours));
}

std::shared_ptr<Mesh> PolygonUtils::CreateMeshByPolygon(const Polygon& polygon, Color color, std::string name) {
  auto mesh = std::make_shared<Mesh>();
  mesh->Name = std::move(name);
  for (auto& contour : polygon.Contours)
    for (Vec2 point : contour.Points) mesh->vertices.push_back({point, point, PackColor(color), {0, 0, 1}});
  mesh->triangles = Triangulate(polygon);
  return mesh;
}

std::vector<std::vector<Vec2>> NormalGenerator::GenerateNormals(const std::vector<std::vector<Vec2>>& contours) {
  std::vector<std::vector<Vec2>> all;
  for (auto& points : contours) {
    auto& vectors = all.emplace_back();
    vectors.reserve(points.size());
    Vec2 last = points.back();
    for (std::size_t i = 0; i < points.size(); ++i)
      vectors.push_back(OutlineVector(points[i ? i - 1 : points.size() - 1], points[i],
                                      points[i + 1 < points.size() ? i + 1 : 0], last));
  }
  return all;
}

void NormalGenerator::GenerateNormals(Mesh& mesh) {
  auto loops = ContourCalculator::CalculateContourEdges(mesh);
  std::vector<std::vector<Vec2>> contours;
  for (auto& loop : loops) {
    auto& contour = contours.emplace_back();
    for (auto& edge : loop) contour.push_back(mesh.vertices[edge.v1].position);
  }
  auto vectors = GenerateNormals(contours);
  // Vertices that no loop reaches keep this zero. One that several loops pass through keeps the
  // vector written last.
  for (auto& vertex : mesh.vertices) vertex.normal = {};
  for (std::size_t loop = 0; loop < loops.size(); ++loop)
    for (std::size_t i = 0; i < loops[loop].size(); ++i) mesh.vertices[loops[loop][i].v1].normal = vectors[loop][i];
}

}  // namespace painting
