/*
 * Runs mesh effects on a real Image made from a small XML template and checks the vertices,
 * colours and triangles that come out. Built creates the object, lets the Image build its geometry
 * with the effect beside it, destroys the object and hands back the geometry, so the first three
 * tests compare plain data. An unsliced Image gives one quad of 6 vertices, a sliced one nine
 * cells of 6. The last test steps the frame loop instead, as its component reacts to a group's
 * alpha.
 */
#include "engine/ui/mesh_effects.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/assets/template.h"
#include "engine/core/testing.h"
#include "engine/loop.h"
#include "engine/scene/scene.h"

using namespace engine;

namespace {

// What an image of 200 x 100 around its middle is made of.
Geometry Built(const std::string& effect, bool sliced = false) {
  // The rect is centred, so x runs from -100 to 100 and y from -50 to 50; the expected positions
  // below are measured from that middle.
  auto view = ParseTemplate("<Object Rect=\"center 200x100\"><Image/>" + effect + "</Object>", "effect.xml");
  Node& node = Instantiate(*view);
  auto& image = *node.Get<Image>();
  Sprite sprite;
  sprite.Place = {0, 0, 60, 60};
  // With borders of 20 the sliced picture has its inner edges at x = -80 and 80 and at y = -30 and
  // 30.
  sprite.Borders = {20, 20, 20, 20};
  sprite.Texture = std::make_shared<Texture>(Int2{60, 60}, Texture::Color, std::vector<std::uint8_t>(60 * 60 * 4, 255));
  // Without a sprite the Image is a plain quad, which has no borders for an effect to move.
  if (sliced) image.Sprite = std::make_shared<Sprite>(sprite);
  image.Refresh();
  Geometry geometry;
  image.Build(geometry);
  node.DestroyNow();
  return geometry;
}

}  // namespace

// In the vertical gradient cases the top of the picture is at 1, so an Offset of 0.2 leaves 0.8,
// and 0.8 x 255 = 204 is 0xCC. The bottom falls below 0 and keeps the first key's black.
TEST(MeshEffects, MoveAndColourWhatTheirGraphicDraws) {
  constexpr int LowerLeft = 0, UpperLeft = 1, UpperRight = 2;
  struct {
    const char* effect;
    int vertex;
    Vec3 at;
    std::uint32_t color;  // red lowest
  } cases[] = {
      {R"(<ConstantOffsetEffect offset="3,4,0"/>)", LowerLeft, {-97, -46, 0}, 0xFFFFFFFF},
      {R"(<TiltTextEffect TiltAmount="10"/>)", LowerLeft, {-105, -50, 0}, 0xFFFFFFFF},
      {R"(<TiltTextEffect TiltAmount="10"/>)", UpperRight, {105, 50, 0}, 0xFFFFFFFF},
      {R"(<CurvedTextEffect/>)", LowerLeft, {-100, -50, 0}, 0xFFFFFFFF},
      {R"(<CurvedTextEffect curveMultiplier="2"/>)", UpperRight, {100, 70, 0}, 0xFFFFFFFF},
      {R"(<ScaledTextEffect/>)", UpperLeft, {-100, 50, 0}, 0xFFFFFFFF},
      {R"(<ScaledTextEffect/>)", UpperRight, {100, 0, 0}, 0xFFFFFFFF},
      {R"(<GradientEffect gradient="0 #000, 1 #FFF" Offset="0.2"/>)", LowerLeft, {-100, -50, 0}, 0xFF000000},
      {R"(<GradientEffect gradient="0 #000, 1 #FFF" Offset="0.2"/>)", UpperLeft, {-100, 50, 0}, 0xFFCCCCCC},
      {R"(<GradientEffect gradient="0 #000, 1 #FFF" GradientType="Horizontal"/>)",
       UpperLeft,
       {-100, 50, 0},
       0xFF000000},
      {R"(<SimpleGradientEffect Top="#F00" Bottom="#00F"/>)", UpperLeft, {-100, 50, 0}, 0xFF0000FF},
      {R"(<CustomBorderEffect Left="5" Top="5"/>)", LowerLeft, {-100, -50, 0}, 0xFFFFFFFF},
  };
  for (auto& [effect, vertex, at, color] : cases) {
    auto geometry = Built(effect);
    // A wrong count ends the test here, before a vertex index could reach past the end.
    ASSERT_EQ(geometry.vertices.size(), 6u) << effect;
    EXPECT_LT(Distance(geometry.vertices[vertex].position, at), .01f) << effect << " " << vertex;
    EXPECT_EQ(geometry.vertices[vertex].color, color) << effect << " " << vertex;
  }

  // Three samples of 6 vertices make 18. Vertex 14 is 12 + 2, the upper right of the third copy:
  // 100 x 1.1 x 1.1 = 121. Half of 255 is 127.5, cut to 0x7F.
  auto glow = Built(R"(<BlurEffect samplesCount="3" sampleScaling="1.1,1.1,1" sampleAlpha="0.5"/>)");
  ASSERT_EQ(glow.vertices.size(), 18u);
  EXPECT_EQ(glow.triangles.back(), 17);
  EXPECT_NEAR(glow.vertices[14].position.x, 121, .01f) << "the largest comes last";
  EXPECT_EQ(glow.vertices[14].color, 0x7FFFFFFFu);
}

TEST(MeshEffects, GiveFramesOtherBorders) {
  // Collects the distinct coordinates on one axis, rounded so that float noise makes no extra
  // edges.
  auto edges = [](const Geometry& geometry, int axis) {
    std::set<int> all;
    for (auto& vertex : geometry.vertices) all.insert(ToInt(Round(axis ? vertex.position.y : vertex.position.x)));
    return all;
  };
  // Borders are measured inwards from the rect: Left 10 gives -90, Right 30 gives 70, Top 5 gives
  // 45 and Bottom 15 gives -35.
  auto custom = Built(R"(<CustomBorderEffect Left="10" Right="30" Top="5" Bottom="15"/>)", true);
  EXPECT_EQ(edges(custom, 0), (std::set{-100, -90, 70, 100}));
  EXPECT_EQ(edges(custom, 1), (std::set{-50, -35, 45, 50}));
  auto round = Built(R"(<RadiusEffect Raduis="25"/>)", true);
  EXPECT_EQ(edges(round, 0), (std::set{-100, -75, 75, 100}));
  EXPECT_EQ(edges(round, 1), (std::set{-50, -25, 25, 50}));
  // The sets of edges would also match if corners had swapped places, so vertices are compared one
  // by one with the unchanged frame.
  auto plain = Built("", true);
  for (std::size_t i = 0; i < 54; ++i) {  // each corner went where its edge went
    auto &was = plain.vertices[i].position, &is = round.vertices[i].position;
    EXPECT_EQ(std::abs(was.x) < 99, std::abs(is.x) < 99) << i;
    EXPECT_EQ(was.x < 0, is.x < 0) << i;
    EXPECT_EQ(was.y < 0, is.y < 0) << i;
  }
}

TEST(MeshEffects, LeaveTheMiddleOfAFrameOut) {
  auto isInside = [](const Geometry& geometry) {
    for (std::size_t i = 0; i < geometry.triangles.size(); i += 3) {
      Vec3 middle;
      for (std::size_t corner : {i, i + 1, i + 2}) middle += geometry.vertices[geometry.triangles[corner]].position / 3;
      if (std::abs(middle.x) < 80 && std::abs(middle.y) < 30) return true;  // beyond these are the borders
    }
    return false;
  };
  EXPECT_TRUE(isInside(Built("", true)));
  EXPECT_FALSE(isInside(Built("<HollowEffect/>", true)));
  // Eight cells of two triangles remain: 8 x 6 = 48 indices, where nine cells have 54.
  EXPECT_EQ(Built("<HollowEffect/>", true).triangles.size(), 48u);
}

TEST(MeshEffects, SomeFollowTheGroupAbove) {
  auto view = ParseTemplate(R"(<Object> <CanvasGroup/>
    <Object Name="Watch"> <TurnOffWhenAlphaLessThreshold Target="../Shown"/> </Object> <Object Name="Shown"/> </Object>)",
                            "group.xml");
  Node& node = Instantiate(*view);
  Loop::Step(.01f, false);
  // The comparison is strict: 0.5 itself still hides the target, 0.51 shows it.
  for (float alpha : {.5f, .51f}) {
    node.Get<CanvasGroup>()->Alpha = alpha;
    Loop::Step(.01f, false);
    EXPECT_EQ(node.Find("Shown")->IsActive(), alpha > .5f);
  }
  Scene::Clear();
}
