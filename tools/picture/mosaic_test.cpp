/*
 * Checks that regions made from drawings tile the canvas, with neither gaps nor doubled borders.
 * One test rounds the outlines of drawings on purpose and has Mosaic join them again; the other
 * takes finished pictures through Import, on a thread for each. Both gather the resulting contours
 * as rings in canvas coordinates and hand them to ExpectFit, which compares corners without any
 * tolerance.
 */
#include "tools/picture/mosaic.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <future>

#include "engine/core/random.h"
#include "tools/picture/import.h"

namespace painting {
namespace {

std::string ReadDrawing(const std::string& key) {
  auto path = std::filesystem::path(__FILE__).parent_path() / "../../content/pictures" / (key + ".svg");
  std::ifstream file(path);
  // A file that can't be opened reads as empty text.
  return {std::istreambuf_iterator<char>(file), {}};
}

// Each piece of a border belongs to two regions, which run along it in opposite directions, or lies on the frame.
void ExpectFit(const std::vector<std::vector<Vec2>>& rings) {
  Rect canvas = Drawing::Canvas;
  std::map<std::array<float, 4>, int> edges;
  double area = 0;
  for (auto& ring : rings)
    for (std::size_t i = 0; i < ring.size(); ++i) {
      Vec2 a = ring[i], b = ring[(i + 1) % ring.size()];
      // Clockwise rings count as positive with y upwards, so holes, which run the other way, are
      // subtracted: (0,0), (0,1), (1,1), (1,0) gives 1.
      area += (double(a.y) * b.x - double(a.x) * b.y) / 2;
      EXPECT_EQ(++edges[(std::array{a.x, a.y, b.x, b.y})], 1) << "two regions at " << a.x << "," << a.y;
    }
  for (auto& [edge, count] : edges) {
    auto [ax, ay, bx, by] = edge;
    // The canvas is centred on the origin, so its frame lies at plus and minus half its size.
    bool isFrame = (ax == bx && std::abs(ax) == canvas.width / 2) || (ay == by && std::abs(ay) == canvas.height / 2);
    EXPECT_EQ(edges.contains({bx, by, ax, ay}), !isFrame) << ax << "," << ay << " to " << bx << "," << by;
  }
  EXPECT_NEAR(area, canvas.width * canvas.height, 1e-6);
}

TEST(Mosaics, RegionsFitWhateverWasRounded) {
  for (std::string key : {"Transport/LastTram", "Abstraction/RoseWindow", "Fantasy/TeapotTown"}) {
    Drawing drawing(ReadDrawing(key));
    ASSERT_FALSE(drawing.Shapes.empty());
    for (float rounding : {.1f, .25f, .5f}) {
      SCOPED_TRACE(key + " rounded to " + std::to_string(rounding));
      std::vector<Silhouette> shapes;
      for (auto& shape : drawing.Shapes) {
        shapes.push_back(shape.Outline);
        Vec2 off{Random::Value() * rounding, Random::Value() * rounding};  // each has a raster of its own
        // With a rounding of .5, an offset of .2 takes 1 to .8 while an offset of 0 leaves it at
        // 1, so a border that two shapes shared comes apart.
        auto round = [&](float x, float off) { return std::round((x + off) / rounding) * rounding - off; };
        for (auto& ring : shapes.back().Rings)
          for (auto& point : ring) point = {round(point.x, off.x), round(point.y, off.y)};
      }
      Mosaic mosaic(shapes, Drawing::Canvas);
      EXPECT_TRUE(mosaic.Overlaps.empty());
      EXPECT_TRUE(mosaic.Uncovered.empty());
      EXPECT_EQ(mosaic.Regions.size(), shapes.size());
      std::vector<std::vector<Vec2>> rings;
      for (auto& region : mosaic.Regions)
        for (auto& contour : region.Place.Contours) rings.push_back(contour.Points);
      ExpectFit(rings);
    }
  }
}

void ExpectSegmentsFit(const std::string& key) {
  SCOPED_TRACE(key);
  Import import(ReadDrawing(key));
  EXPECT_TRUE(import.Faults.empty() && import.Notes.empty());
  std::vector<std::vector<Vec2>> rings;
  for (auto& segment : import.Image.Segments) {
    std::vector<Contour> contours;
    for (auto& contour : segment.Shape.PackedPolygon) {
      contours.emplace_back(contour.Points);
      rings.push_back(contour.Points);
      // Only this copy moves, so that neighbours meet in one system; the mesh below is built from
      // points relative to the segment.
      for (auto& point : rings.back()) point += segment.Shape.Position;
    }
    EXPECT_NO_THROW(PolygonUtils::CreateMeshByPolygon(Polygon(std::move(contours)), {}, ""));
  }
  ExpectFit(rings);
}

TEST(Mosaics, SegmentsOfPicturesFit) {
  std::vector<std::future<void>> pictures;
  for (auto key : {"Nature/NewButterfly", "Fantasy/TeapotTown", "Seasons/OneTreeFourTimes"})
    pictures.push_back(std::async(std::launch::async, ExpectSegmentsFit, key));
  // Waits for the thread and rethrows what it threw.
  for (auto& picture : pictures) picture.get();
}

}  // namespace
}  // namespace painting
