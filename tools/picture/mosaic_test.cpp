#include "tools/picture/mosaic.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/core/random.h"
#include "tools/picture/drawing.h"

namespace painting {
namespace {

using Points = std::vector<Vec2>;

Drawing Read(const std::string& key) {
  auto path = std::filesystem::path(__FILE__).parent_path() / "../../content/pictures" / (key + ".svg");
  std::ifstream file(path);
  return Drawing(std::string(std::istreambuf_iterator<char>(file), {}));
}

// Each piece of a border belongs to two regions, which run along it in opposite directions, or lies on the frame.
void ExpectFit(const Mosaic& mosaic, Rect canvas) {
  std::map<std::array<float, 4>, int> edges;
  double area = 0;
  for (auto& region : mosaic.Regions) {
    for (auto& contour : region.Place.Contours)
      for (std::size_t i = 0; i < contour.Points.size(); ++i) {
        Vec2 a = contour.Points[i], b = contour.Points[(i + 1) % contour.Points.size()];
        area += (double(a.x) * b.y - double(a.y) * b.x) / 2;
        EXPECT_EQ(++edges[(std::array{a.x, a.y, b.x, b.y})], 1) << "two regions at " << a.x << "," << a.y;
      }
  }
  for (auto& [edge, count] : edges) {
    auto [ax, ay, bx, by] = edge;
    bool isFrame = (ax == bx && (ax == canvas.x || ax == canvas.Max().x)) ||
                   (ay == by && (ay == canvas.y || ay == canvas.Max().y));
    EXPECT_EQ(edges.contains({bx, by, ax, ay}), !isFrame) << ax << "," << ay << " to " << bx << "," << by;
  }
  EXPECT_NEAR(-area, canvas.width * canvas.height, 1e-6);
}

TEST(Mosaics, RegionsFitWhateverWasRounded) {
  Random::Seed(1);
  for (std::string key : {"Transport/LastTram", "Abstraction/RoseWindow", "Fantasy/TeapotTown"}) {
    auto drawing = Read(key);
    ASSERT_FALSE(drawing.Shapes.empty());
    for (float rounding : {0.f, .1f, .25f, .5f}) {
      SCOPED_TRACE(key + " rounded to " + std::to_string(rounding));
      std::vector<Silhouette> shapes;
      for (auto& shape : drawing.Shapes) {
        shapes.push_back(shape.Outline);
        // Each has its own raster.
        Vec2 off{Random::Value() * rounding, Random::Value() * rounding};
        auto round = [&](float x, float off) {
          return rounding ? std::round((x + off) / rounding) * rounding - off : x;
        };
        for (auto& ring : shapes.back().Rings)
          for (auto& point : ring) point = {round(point.x, off.x), round(point.y, off.y)};
      }
      Mosaic mosaic(shapes, Drawing::Canvas);
      ExpectFit(mosaic, Drawing::Canvas);
      EXPECT_TRUE(mosaic.Overlaps.empty());
      EXPECT_TRUE(mosaic.Uncovered.empty());
      EXPECT_EQ(mosaic.Regions.size(), shapes.size());
    }
  }
}

}  // namespace
}  // namespace painting
