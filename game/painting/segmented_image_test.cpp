/*
 * Unpacks small handmade pictures into a scene and checks what comes of them: the same data when
 * packed again, files that load whole or throw, numbers, groups, label scales, shared normals and
 * the refusal of faulty data. The picture tests start from one sample of three segments and change
 * the values they are about. One of them also reads built pictures, so the content has to be built
 * first. The palette test needs no scene and makes its segments directly.
 */
#include "game/painting/segmented_image.h"

#include <gtest/gtest.h>

#include "engine/core/codec.h"
#include "engine/core/json.h"
#include "engine/core/testing.h"
#include "engine/scene/scene.h"

using namespace engine;

namespace painting {
namespace {

// The order of the corners matters to the tests of normals: 1 is (-side, side) and 2 is (side,
// side).
PackedContour Square(float side) { return {{{-side, -side}, {-side, side}, {side, side}, {side, -side}}}; }

// Two neighbours and one with a hole; the first two are painted together.
PackedSegmentedImage2 ThreeSegments() {
  Color red{1, 0, 0}, blue{0, 0, 1};
  PackedSegmentedImage2 image{.colors = {red, blue}};
  // The first two are 20 wide with their middles at -10 and 10, so they touch along x = 0. The
  // third has an area of 60 * 60 - 10 * 10 = 3500, and its hole runs the opposite way round to its
  // outer edge.
  image.Segments = {
      {{{-10, 0}, {Square(10)}}, red, red, {1, 2}, .5f, 400},
      {{{10, 0}, {Square(10)}}, red, {0, 1, 0, .5f}, {}, 1, 400},
      {{{0, 50}, {Square(30), {{{5, 5}, {-5, 5}, {-5, -5}, {5, -5}}}}, 7}, blue, blue, {20, 0}, .25f, 3500}};
  image.Palettes = {{1, {0, 1}, {red}}, {2, {2}, {blue}}};
  image.Groups = {{1, 1, {0, 1}}};
  image.UnitedSegmentsData = {{{0, 1}}};
  return image;
}

class Pictures : public testing::Test {
protected:
  static void SetUpTestSuite() { Catalogue::Open("build/content"); }
  void TearDown() override { Scene::Clear(); }
  // Each call adds a picture of its own to the scene, which owns it until TearDown; a test can
  // unpack several.
  SegmentedImage& Unpack(PackedSegmentedImage2 data) {
    auto& root = Scene::Root().AddChild("Picture");
    auto& image = *root.Add<SegmentedImage>();
    image.segmentsRoot = root.AddChild("Segments");
    image.packedData2 = std::make_shared<PackedSegmentedImage2>(std::move(data));
    image.Unpack();
    return image;
  }
};

}  // namespace

TEST_F(Pictures, PackTheSameDataAsTheyWereUnpackedFrom) {
  auto data = ThreeSegments();
  // The sample's half transparent original colour would come back as the paint colour, and the
  // comparison would fail.
  data.Segments[1].OriginalColor = data.Segments[1].Color;
  EXPECT_EQ(Write(Unpack(data).Pack()), Write(data));
  for (auto key : {"Fantasy/TeapotTown", "Transport/LastTram"}) {
    auto built = LoadNow<PackedSegmentedImage2>(key);
    ASSERT_TRUE(built) << key << ": the content is not built";
    EXPECT_EQ(Write(Unpack(*built).Pack()), Write(*built)) << key;
  }
}

TEST_F(Pictures, FilesHoldAllOfThemOrAreRefused) {
  auto data = ThreeSegments();
  // The lowest value of a signed byte, to see that its sign survives the file.
  data.Segments[2].Shape.SortingOrder = -128;
  auto file = ToFile(data);
  EXPECT_EQ(Write(FromFile(file)), Write(data));
  EXPECT_THROW(FromFile(file.substr(0, file.size() / 2)), std::runtime_error);
  // Here the compression is intact and the content ends too early, at each possible length from
  // nothing to one byte less than all.
  auto bytes = Gunzip(file);
  for (std::size_t length = 0; length < bytes.size(); ++length)
    EXPECT_THROW(FromFile(Gzip(bytes.substr(0, length))), std::runtime_error) << length;
}

TEST_F(Pictures, SegmentsKnowTheirNumberGroupAndColours) {
  auto& image = Unpack(ThreeSegments());
  EXPECT_FALSE(image.packedData2);
  ASSERT_EQ(image.segments.size(), 3u);
  auto &first = *image.segments[0], &second = *image.segments[1], &third = *image.segments[2];
  EXPECT_EQ(third.Text->Value, "2");
  EXPECT_EQ(third.PaletteItemId, 2);
  EXPECT_EQ(second.GroupId, 1);
  EXPECT_EQ(third.GroupId, 0);
  EXPECT_EQ(second.OriginalColor, second.Color);  // it was not opaque
  EXPECT_EQ(third.Object().LocalPosition(), (Vec3{0, 50, 0}));
  // The first corner is the lowest of the square in both directions, so it is at 0, 0.
  EXPECT_EQ(third.Shape->Mesh->vertices[0].uv, Vec2());

  first.SetText("123");  // shrinks to make room
  EXPECT_FLOAT_EQ(first.Text->Object().LocalScale().x, .25f);
  // The scales are now .25, 1 and .25: the second segment gets 1, the others 0.
  image.SetUpVisibilityDistances();
  EXPECT_EQ(second.Text->Color.a, 1);
  EXPECT_EQ(third.Text->Color.a, 0);
  // The alpha of 1 in this colour must not make the hidden number visible.
  first.SetTextColor({1, 0, 0, 1});
  EXPECT_EQ(first.Text->Color.a, 0);
}

TEST_F(Pictures, UnitedSegmentsHaveOneOutline) {
  auto& image = Unpack(ThreeSegments());
  auto normal = [&](int segment, int vertex) {
    return Vec2(image.segments[segment]->Shape->Mesh->vertices[vertex].normal);
  };
  // A corner leads away from both its edges by 1 each, so its vector is longer than 1.
  EXPECT_EQ(normal(0, 1), (Vec2{-1, 1}));
  EXPECT_EQ(normal(0, 2), (Vec2{0, 1}));  // on the border between the two
  EXPECT_EQ(normal(1, 1), (Vec2{0, 1}));
  EXPECT_EQ(normal(2, 1), (Vec2{-1, 1}));
}

TEST_F(Pictures, FaultyDataIsRefused) {
  auto data = ThreeSegments();
  // The ids end at 2, so this is the first one out of range.
  data.Palettes[0].segments.push_back(3);
  EXPECT_THROW(Unpack(data), std::runtime_error);
  data = ThreeSegments();
  data.Groups[0].paletteId = 2;
  // Both members have palette 1 and are refused, each with two messages; unpacking itself goes on.
  for (int i = 0; i < 2; ++i) {
    ExpectLog("Can't add segment from palette 1");
    ExpectLog("Group 1 contains segments only from palette 2");
  }
  EXPECT_TRUE(Unpack(data).segmentsGroups[0].segments.empty());
  data = ThreeSegments();
  data.Segments[1].Shape.PackedPolygon.clear();
  EXPECT_THROW(Unpack(data).Pack(), std::runtime_error);  // or all later segments would get other ids
}

TEST(Palettes, ShowTheirMostCommonColours) {
  Color red{1, 0, 0}, green{0, 1, 0}, blue{0, 0, 1};
  auto colors = [](std::vector<std::pair<Color, float>> members) {
    std::vector<Segment> segments(members.size());
    LevelEditor::PaletteItem palette;
    for (std::size_t i = 0; i < members.size(); ++i) {
      segments[i].Color = members[i].first;
      segments[i].Area = members[i].second;
      palette.segments.push_back(&segments[i]);
    }
    return palette.GetMainColors();
  };
  // Red leads with two segments. Blue and green are equal in number and area, so the earlier one
  // wins.
  EXPECT_EQ(colors({{red, 1}, {red, 1}, {blue, 1}, {green, 1}}), (std::vector{red, blue}));
  // One segment each, so the areas decide by their size: 5, then 3, then 1.
  EXPECT_EQ(colors({{red, 1}, {blue, -5}, {green, 3}}), (std::vector{blue, green}));
  EXPECT_EQ(colors({{red, 1}}), (std::vector{red}));
}

}  // namespace painting
