/*
 * Turns template text into bodies and looks at the meshes that come out: their form, when they are
 * built and who shares them. The fixture opens the built content first, since bodies take their
 * material, textures and some templates from it, and clears the scene afterwards, so that one test
 * does not meet the things of another. Mesh pointers are compared as well as contents, so a copy
 * that builds a mesh of its own fails.
 */
#include "engine/space/body.h"

#include <gtest/gtest.h>

#include "engine/assets/catalogue.h"
#include "engine/assets/template.h"
#include "engine/scene/scene.h"

using namespace engine;

namespace {

struct Bodies : testing::Test {
  Bodies() { Catalogue::Open("build/content"); }
  ~Bodies() override { Scene::Clear(); }
  Body& Read(const std::string& solids) {
    auto root = ParseTemplate("<Object><Body>" + solids + "</Body></Object>", "test");
    return *Instantiate(*root).Get<Body>();
  }
};

// How often one goes from a corner to another along a triangle, less how often back: nothing where a surface is closed.
int OpenEdges(const Mesh& mesh) {
  using Place = std::array<int, 3>;
  // Corners at one spot may be separate vertices, with other normals for instance, so they are
  // matched by place, rounded to 1/5000 of a unit, and not by index.
  auto place = [&](int corner) {
    Vec3 p = mesh.vertices[corner].position * 5000;
    return Place{static_cast<int>(std::lround(p.x)), static_cast<int>(std::lround(p.y)),
                 static_cast<int>(std::lround(p.z))};
  };
  std::map<std::pair<Place, Place>, int> ways;
  for (std::size_t i = 0; i < mesh.triangles.size(); i += 3)
    for (int k = 0; k < 3; ++k) {
      auto from = place(mesh.triangles[i + k]), to = place(mesh.triangles[i + (k + 1) % 3]);
      // Both directions share one entry, the smaller place first: a triangle that goes from 1 to 2
      // adds one, a neighbour that goes from 2 to 1 takes it away. An edge whose ends round to one
      // place counts for nothing.
      if (from < to) ++ways[{from, to}];
      if (to < from) --ways[{to, from}];
    }
  return static_cast<int>(std::ranges::count_if(ways, [](auto& way) { return way.second != 0; }));
}

}  // namespace

TEST_F(Bodies, AreClosedAndAsLargeAsTheirSolids) {
  struct Case {
    std::string solid;
    Vec3 min, max;
  };
  // The limits follow from the text. Three boxes of height 1 with steps of 2 end at 4 + 1 = 5; the
  // group doubles 1 x 2 x 3 to 2 x 4 x 6, and its quarter turn swaps width and depth, which gives
  // 6 x 4 x 2.
  for (auto& [solid, min, max] : std::initializer_list<Case>{
           {R"(<Box At="1,0,0" Size="1,2,3" Round=".1"/>)", {.5f, 0, -1.5f}, {1.5f, 2, 1.5f}},
           {R"(<Box At="1,0,0" Size="1,2,3" Mirror="true"/>)", {-1.5f, 0, -1.5f}, {1.5f, 2, 1.5f}},
           {R"(<Box Size="1,1,1" Repeat="3" Step="0,2,0"/>)", {-.5f, 0, -.5f}, {.5f, 5, .5f}},
           {R"(<Rod Radius=".5" Height="2"/>)", {-.5f, 0, -.5f}, {.5f, 2, .5f}},
           {R"(<Ball Radius="1,2,3"/>)", {-1, -2, -3}, {1, 2, 3}},
           {R"(<Slab Outline="0,0 2,0 2,1 0,1" Thick=".2"/>)", {0, 0, -.1f}, {2, 1, .1f}},
           {R"(<Group Scale="2,2,2" Rotation="0,90,0"><Box Size="1,2,3"/></Group>)", {-3, 0, -1}, {3, 4, 1}}}) {
    SCOPED_TRACE(solid);
    auto& mesh = *Read(solid).Mesh;
    EXPECT_EQ(OpenEdges(mesh), 0);
    EXPECT_LT(Distance(mesh.Bounds().min, min), .06f);
    EXPECT_LT(Distance(mesh.Bounds().max, max), .06f);
    for (std::size_t i = 0; i < mesh.triangles.size(); i += 3) {
      auto &a = mesh.vertices[mesh.triangles[i]], &b = mesh.vertices[mesh.triangles[i + 1]],
           &c = mesh.vertices[mesh.triangles[i + 2]];
      // The order of the corners has to agree with the normals, which a mirrored solid breaks
      // unless its triangles are turned round too. A triangle without area fails as well, for its
      // product is 0.
      ASSERT_GT(Dot(Cross(b.position - a.position, c.position - a.position), a.normal + b.normal + c.normal), 0);
    }
  }
}

TEST_F(Bodies, ThatWaitToBeSeenAreReadThen) {
  auto root = ParseTemplate(R"(<Object><Object Name="Rug" Active="false">
      <Body Texture="Textures/rug"><Sheet Right="1,0,0" Up="0,0,1"/></Body></Object></Object>)",
                            "test");
  // Prepared while it is switched off, the template holds an empty mesh with the solids beside it,
  // and both instances below get that same mesh.
  root->Find("Rug")->Get<Body>()->Prepare();
  auto &rug = *Instantiate(*root).Find("Rug"), &other = *Instantiate(*root).Find("Rug");
  auto& mesh = *rug.Get<Body>()->Mesh;
  std::vector<AssetOperation> held;
  LoadTextures(rug, held);
  EXPECT_EQ(held.size(), 1u);
  // Asking for the texture ahead must not build anything.
  EXPECT_TRUE(mesh.vertices.empty() && !mesh.texture);
  rug.SetActive(true);  // the worker may still be at it
  EXPECT_FALSE(mesh.vertices.empty());
  ASSERT_TRUE(mesh.texture);
  EXPECT_TRUE(mesh.texture->Repeat);
  held.clear();
  EXPECT_EQ(LoadNow<Texture>("Textures/rug").Get(), mesh.texture.get());  // one for all
  EXPECT_EQ(other.Get<Body>()->Mesh.get(), &mesh);
}

TEST_F(Bodies, OfATemplateAreBuiltOnceAndTakeColoursFromWhoeverUsesIt) {
  auto tea = LoadNow<Template>("Furniture/HomeTea");
  ASSERT_TRUE(tea);
  auto &one = *Instantiate(*tea->Root).Get<Body>(), &other = *Instantiate(*tea->Root).Get<Body>();
  ASSERT_TRUE(one.Mesh);
  EXPECT_EQ(one.Mesh, other.Mesh);
  // Red lies in the lowest byte, so #102030 is read back below as 0x302010; the mask drops the
  // highest byte.
  EXPECT_EQ(one.Mesh->vertices.front().color & 0xFFFFFF, 0x6E56E5u);
  auto blue = ParseTemplate(R"(<Object><Use Template="Furniture/HomeTea" Pot="#102030"/></Object>)", "test");
  EXPECT_EQ(Instantiate(*blue).AllBelow<Body>().front()->Mesh->vertices.front().color & 0xFFFFFF, 0x302010u);
}
