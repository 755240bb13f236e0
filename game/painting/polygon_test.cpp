/*
 * Checks outlines, triangles, normals and label points against each other. Shape builds a polygon
 * from rings and Circle makes rings, with corners pulled inwards at random if asked. ExpectCovered
 * sends a polygon through CreateMeshByPolygon and back through CalculateContours, and expects the
 * same contours in the same order. The later tests compare with values worked out by hand.
 */
#include "game/painting/polygon.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/core/random.h"
#include "game/painting/contour_calculator.h"
#include "game/painting/poly_label.h"

using namespace engine;

namespace painting {
namespace {

using Points = std::vector<Vec2>;

Polygon Shape(std::vector<Points> rings) {
  std::vector<Contour> contours;
  for (auto& ring : rings) contours.emplace_back(std::move(ring));
  return Polygon(std::move(contours));
}

// Clockwise, or the other way with a negative radius.
Points Circle(Vec2 middle, float radius, int corners, float wobble = 0) {
  Points points;
  for (int i = 0; i < corners; ++i) {
    float angle = (radius < 0 ? 2 : -2) * Pi * static_cast<float>(i) / static_cast<float>(corners);
    // A wobble of .9 leaves each corner between a tenth of the radius and all of it. The angles
    // still grow steadily, so the ring becomes spiky.
    float reach = std::abs(radius) * (1 - wobble * Random::Range(0.f, 1.f));
    // Rounded to 1/64, the grid on which sums and differences of points are exact.
    points.push_back(middle +
                     Vec2{std::round(std::cos(angle) * reach * 64), std::round(std::sin(angle) * reach * 64)} / 64);
  }
  return points;
}

// Areas of clockwise triangles are negative, as is that of a clockwise outline, so both sums can
// be compared with their signs. Overlaps or gaps would change the sum.
void ExpectCovered(const Polygon& polygon) {
  auto mesh = PolygonUtils::CreateMeshByPolygon(polygon, {}, "");
  double area = 0;
  for (std::size_t i = 0; i < mesh->triangles.size(); i += 3) {
    Vec2 a = mesh->vertices[mesh->triangles[i]].position, b = mesh->vertices[mesh->triangles[i + 1]].position,
         c = mesh->vertices[mesh->triangles[i + 2]].position;
    float twice = Cross(b - a, c - a);
    // Zero is allowed, because points on a straight line may give flat triangles.
    EXPECT_LE(twice, 0) << "not clockwise";
    area += twice / 2;
  }
  EXPECT_NEAR(area, polygon.Area(), 1e-3 * std::abs(polygon.Area()));

  auto contours = ContourCalculator::CalculateContours(*mesh);
  ASSERT_EQ(contours.size(), polygon.Contours.size());
  // Compared exactly and from the same first point, not just as equal shapes.
  for (std::size_t i = 0; i < contours.size(); ++i)
    EXPECT_EQ(contours[i], polygon.Contours[i].Points) << "contour " << i;
}

TEST(Polygons, TrianglesCoverThemAndGiveTheSameOutlinesBack) {
  ExpectCovered(Shape({{{0, 0}, {0, 1}, {1, 1}, {1, 0}}}));
  ExpectCovered(
      Shape({{{1, 0}, {0, 0}, {0, 1}, {0, 2}, {1, 2}, {2, 2}, {2, 1}, {1, 1}}}));  // an L, with points on its lines
  ExpectCovered(Shape({Circle({}, 100, 60), Circle({-30, 0}, -20, 12), Circle({30, 5}, -25, 40)}));
  for (int i = 0; i < 200; ++i) ExpectCovered(Shape({Circle({}, 90, 3 + i, .9f)}));
  for (int i = 0; i < 50; ++i) {
    std::vector<Points> rings{Circle({}, 200, 10 + i)};
    // The holes are 40 apart and reach at most 20 from their middles, so neighbours can come close
    // but hardly overlap; the farthest reach about 133, well within the outline of 200.
    for (int x = -2; x <= 2; ++x)
      for (int y = -2; y <= 2; ++y)
        rings.push_back(Circle({static_cast<float>(x) * 40, static_cast<float>(y) * 40}, -20, 5 + i / 4, .8f));
    ExpectCovered(Shape(rings));
  }
}

// Between petals that meet in one point, and around a hole that touches the outline.
TEST(Polygons, OutlinesMayTouchThemselves) {
  // Turning the shapes by 15 degrees at a time brings their edges into many directions, level and
  // upright ones among them.
  for (float turn = 0; turn < 360; turn += 15) {
    auto at = [&](float angle, float reach) {
      angle = (turn + angle) * ToRadians;
      return Vec2{std::round(std::cos(angle) * reach * 64), std::round(std::sin(angle) * reach * 64)} / 64;
    };
    Points petals;
    // Six petals, each beginning at the centre, which so appears six times in one contour.
    for (float start = 0; start < 350; start += 60)
      for (Vec2 point : {Vec2{}, at(start + 5, 30), at(start + 15, 40), at(start + 25, 30)}) petals.push_back(point);
    ExpectCovered(Shape({{{-50, -50}, {-50, 50}, {50, 50}, {50, -50}}, petals}));
    // The outline goes in from its first point, around a hole and back to that same point before
    // it runs around the outside.
    Points inward{at(0, 50)};
    for (Vec2 point : {at(20, 30), at(0, 10), at(-20, 30), at(0, 50), at(-90, 50), at(180, 50), at(90, 50)})
      inward.push_back(point);
    ExpectCovered(Shape({inward}));
  }
  // Here the hole touches the outline at (2, 4), a point that both contours list.
  ExpectCovered(Shape({{{0, 0}, {0, 4}, {2, 4}, {4, 4}, {4, 0}}, {{2, 4}, {1, 2}, {3, 2}}}));
}

// From 4 to 43 corners on a grid of ten by ten, so crossings, repeated points and edges on one
// line are frequent. A runtime_error is a fair answer; another exception fails the test.
TEST(Polygons, OutlinesThatCrossAreRefusedOrAtLeastHarmless) {
  for (int i = 0; i < 300; ++i) {
    Points points;
    for (int k = 0; k < 4 + i % 40; ++k)
      points.push_back({std::round(Random::Range(0.f, 9.f)), std::round(Random::Range(0.f, 9.f))});
    try {
      PolygonUtils::CreateMeshByPolygon(Shape({points}), {}, "");
    } catch (const std::runtime_error&) {}
  }
}

TEST(Polygons, MeasuresAndPoints) {
  // The outer contour runs counter-clockwise here, against the custom, and its hole clockwise: 16
  // - 4 = 12. IsContains counts crossings and doesn't depend on the direction.
  auto square = Shape({{{0, 0}, {4, 0}, {4, 4}, {0, 4}}, {{1, 1}, {1, 3}, {3, 3}, {3, 1}}});
  EXPECT_EQ(square.Contours[0].Area, 16);
  EXPECT_EQ(square.Area(), 12);
  EXPECT_EQ(square.Bounds, (Rect{0, 0, 4, 4}));
  EXPECT_TRUE(square.IsContains({.5f, 2}));
  EXPECT_FALSE(square.IsContains({2, 2}));  // in the hole
  EXPECT_FALSE(square.IsContains({5, 2}));
}

TEST(Normals, LeadAwayFromTheOutlineByOneForEachEdge) {
  auto vectors =
      NormalGenerator::GenerateNormals({{{0, 0}, {0, 1}, {0, 2}, {2, 2}, {2, 0}}, {{0, 0}, {0, 9}, {0, 9}, {9, 9}}});
  EXPECT_EQ(vectors[0], (Points{{-1, -1}, {-1, 0}, {-1, 1}, {1, 1}, {1, -1}}));
  // For this point the edge before has no length, so its direction is taken from (0, 0).
  EXPECT_EQ(vectors[1][2], (Vec2{-1, 1}));  // the second of two equal points
  // The bend at the second point is 1350.012 - 1350 = .012, just above the limit of .01 though the
  // line is almost straight. The vector must not grow long from it.
  Vec2 straight =
      NormalGenerator::GenerateNormals({{{0, 44}, {30, 15.09375f}, {46.703125f, -1}, {83, -36}, {-83, -36}}})[0][1];
  EXPECT_NEAR(Length(straight), 1, 1e-3);
}

TEST(Contours, SeveralMeshesHaveOneOutline) {
  auto left = PolygonUtils::CreateMeshByPolygon(Shape({{{0, 0}, {0, 1}, {1, 1}, {1, 0}}}), {}, "");
  auto right = PolygonUtils::CreateMeshByPolygon(Shape({{{0, 0}, {0, 1}, {1, 1}, {1, 0}}}), {}, "");
  // A gap of .00005 is closed, and one outline of six points remains of eight. With .001, below,
  // the squares stay apart.
  std::vector<RawContourCalculator::Placed> both{{left.get(), {}}, {right.get(), {1.00005f, 0}}};
  auto contours = RawContourCalculator::CalculateContours(both);
  ASSERT_EQ(contours.size(), 1u);
  EXPECT_EQ(contours[0].size(), 6u);
  both[1].Offset.x = 1.001f;
  EXPECT_EQ(RawContourCalculator::CalculateContours(both).size(), 2u);
}

// In the second shape the middle of the box lies deep in the hole, so the search has to leave it
// for the strip on the left, 10 wide with room for 5. The line has a box without height, and its
// lower corner is returned with distance 0.
TEST(Labels, StandWhereThereIsMostRoom) {
  auto square = PolyLabel::GetPolyLabel(Shape({{{0, 0}, {0, 10}, {10, 10}, {10, 0}}}), 1);
  EXPECT_LE(Distance(square.Position, {5, 5}), 1);
  EXPECT_NEAR(square.DistanceToPolygon, 5, 1);
  // Beside a hole in the middle of a wide box.
  auto beside =
      PolyLabel::GetPolyLabel(Shape({{{0, 0}, {0, 20}, {60, 20}, {60, 0}}, {{10, 1}, {59, 1}, {59, 19}, {10, 19}}}), 1);
  EXPECT_LT(beside.Position.x, 10);
  EXPECT_NEAR(beside.DistanceToPolygon, 5, 1);
  auto line = PolyLabel::GetPolyLabel(Shape({{{3, 1}, {9, 1}}}), 1);
  EXPECT_EQ(line.Position, (Vec2{3, 1}));
  EXPECT_EQ(line.DistanceToPolygon, 0);
}

}  // namespace
}  // namespace painting
