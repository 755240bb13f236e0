/*
 * Sets up one turned box and one scaled triangle and checks rays, closest points, overlaps and
 * touches against distances worked out by hand. Both objects carry a scale other than 1, so an
 * answer given in unscaled lengths would fail. The scene is cleared after each test, since the
 * shapes hang below its root.
 */
#include "engine/space/collider.h"

#include <gtest/gtest.h>

#include "engine/render/camera.h"
#include "engine/scene/scene.h"

using namespace engine;

namespace {

// A box of 2 x 4 x 2 that lies on its side, and before it a flat triangle, which its object makes twice as large.
struct Spaces : testing::Test {
  BoxCollider& box = *Scene::Root().AddChild("Box").Add<BoxCollider>();
  MeshCollider& sail = *Scene::Root().AddChild("Sail").Add<MeshCollider>();

  Spaces() {
    box.Size = {2, 2, 2};
    box.Object().SetLocalScale({1, 2, 1});
    // Scaled to 2 x 4 x 2 and then turned, the box reaches from -2 to 2 in x and from -1 to 1 in y
    // and z.
    box.Object().SetLocalRotation(Quat::Around({0, 0, 1}, 90));
    sail.Mesh = std::make_shared<Mesh>();
    sail.Mesh->vertices = {{{0, 0, 0}, {0, 0}}, {{0, 1, 0}, {0, 1}}, {{1, 0, 0}, {1, 0}}};
    sail.Mesh->triangles = {0, 1, 2};
    sail.Object().SetLocalScale({2, 2, 2});
    sail.Object().SetPosition({0, 0, -3});
  }
  ~Spaces() override { Scene::Clear(); }
};

}  // namespace

TEST_F(Spaces, RaysMeetTheNearestShapeFirst) {
  auto hits = Space::CastAll({{.5f, .5f, -10}, {0, 0, 1}});
  ASSERT_EQ(hits.size(), 2u);
  EXPECT_EQ(hits[0].Of, &sail);
  EXPECT_FLOAT_EQ(hits[0].Distance, 7);
  // The ray meets the sail at .5, which is a quarter of its doubled side of 2.
  EXPECT_TRUE(hits[0].Uv == Vec2(.25f, .25f));
  EXPECT_EQ(hits[1].Of, &box);
  EXPECT_TRUE(hits[1].Point == Vec3(.5f, .5f, -1));

  // The long side runs where x + y = 2, and 1.5 + .9 is beyond it, though still within the sail's
  // bounds.
  EXPECT_EQ(Space::Cast({{1.5f, .9f, -10}, {0, 0, 1}})->Of, &box) << "beside the sail's long side";
  EXPECT_FALSE(Space::Cast({{-1.5f, 1.5f, -10}, {0, 0, 1}})) << "the box lies on its side";
  sail.Object().SetLayer(3);
  EXPECT_EQ(Space::Cast({{.5f, .5f, -10}, {0, 0, 1}}, ~(1 << 3))->Of, &box);
  box.SetEnabled(false);
  EXPECT_FALSE(Space::Cast({{.5f, .5f, -10}, {0, 0, 1}}, ~(1 << 3)));
}

TEST_F(Spaces, ABallTouchesWhatIsNearEnough) {
  EXPECT_TRUE(box.Closest({5, 0, 0}) == Vec3(2, 0, 0));
  EXPECT_TRUE(box.Closest({.5f, .5f, 0}) == Vec3(.5f, .5f, 0));
  EXPECT_TRUE(sail.Closest({2, 2, -3}) == Vec3(1, 1, -3));
  // From 2, 2 to the nearest point 1, 1 it is 1.414: within 1.5 but not within 1.4.
  EXPECT_EQ(Space::Overlap({2, 2, -3}, 1.5f), std::vector<Collider*>{&sail});
  EXPECT_TRUE(Space::Overlap({2, 2, -3}, 1.4f).empty()) << "only its box is as near as that";
  // Both are exactly 1 away, and a distance equal to the radius counts.
  EXPECT_EQ(Space::Overlap({0, 0, -2}, 1), (std::vector<Collider*>{&box, &sail}));
}

TEST_F(Spaces, TouchesReachTheShapesThatACameraPicks) {
  Screen::SetSize({100, 100});
  auto& camera = *Scene::Root().AddChild("Camera").Add<Camera>();
  camera.Object().SetPosition({0, 0, -50});
  // Without a picker beside the camera, colliders take no touches.
  EXPECT_TRUE(EventSystem::HitAll({55, 55}).empty());
  camera.Object().Add<Picker>();
  auto hits = EventSystem::HitAll({55, 55});
  ASSERT_EQ(hits.size(), 2u);
  EXPECT_EQ(hits[0].Object, &sail.Object());
  EXPECT_TRUE(hits[1].Point == Vec3(.5f, .5f, -1));
}
