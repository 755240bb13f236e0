/*
 * Checks the cameras of the world against results that can be worked out by hand. The RoomCameras
 * tests call one camera node directly, while the rail and parallax tests build their objects from
 * template text and let Loop::Step pass the time. Scene, screen size and gyroscope are shared by
 * the whole program, so what a test sets there it also puts back, and each ends with the scene
 * cleared.
 */
#include <gtest/gtest.h>

#include "engine/assets/template.h"
#include "engine/core/testing.h"
#include "engine/device/gyroscope.h"
#include "engine/device/input.h"
#include "engine/loop.h"
#include "engine/scene/scene.h"
#include "game/world/camera/slot_cameras.h"

using namespace world;

namespace {

// At 90 degrees on a square screen, half the width seen equals the distance to the plane, which
// keeps the expected numbers whole.
struct PlainCamera : Component, ICamera {
  float OrthographicSize() const override { return 5; }
  void SetOrthographicSize(float) override {}
  float FieldOfView() const override { return 90; }
  void SetFieldOfView(float) override {}
  bool IsLive() const override { return true; }
  Camera& RealCamera() const override { return *Get<Camera>(); }
};

struct RoomCameras : testing::Test {
  LocationCamera* camera = nullptr;
  CameraRectBounds* bounds = nullptr;

  void SetUp() override {
    Screen::SetSize({100, 100});
    Node& node = Scene::Root().AddChild("Room").AddChild("Camera");
    // CompoundCamera::OnWake hands the camera only to the behaviours it finds then, so the node
    // stays off until all of them are added.
    node.SetActive(false);
    auto* real = node.Add<Camera>();
    real->Orthographic = false;
    // Rays go through the real camera and not through PlainCamera, so both need the same angle.
    real->FieldOfView = 90;
    node.Add<PlainCamera>();
    node.Add<CompoundCamera>();
    node.Add<CameraRaycastMover>()->LayerMask = 1 << 24;
    bounds = node.Add<CameraRectBounds>();
    bounds->HorizontalRange = {-10, 10};
    bounds->VerticalRange = {-6, 6};
    bounds->DepthRange = {0, 8};
    bounds->PlaneDistance = 10;
    camera = node.Add<LocationCamera>();
    node.SetActive(true);
  }
  void TearDown() override {
    Scene::Clear();
    Screen::SetSize({1920, 1080});
  }
};

TEST_F(RoomCameras, SeeNothingBesideTheRoom) {
  // So near, four metres of the plane are seen to each side.
  EXPECT_EQ(bounds->ClampLocalPosition({20, -20, 6}), Vec3(6, -2, 6));
  // At depth 0 the view reaches 10 to each side. That just fills the width of 20 but exceeds the
  // height of 12, so neither axis leaves any play.
  EXPECT_EQ(bounds->ClampLocalPosition({20, 3, -9}), Vec3(0, 0, 0)) << "a room narrower than the view is in its middle";
  // Half the zoom is depth 4, from where 6 are seen to each side: x may reach 10 - 6 = 4, y only
  // 0.
  EXPECT_EQ(camera->Clamp({20, 20, 99}, .5f), Vec3(4, 0, 4)) << "the depth is that of the zoom";
}

TEST_F(RoomCameras, MoveUndisturbed) {
  bool first = false, second = false;
  camera->MoveTo({0, 0, 0}, 1, 8, [&] { first = true; });
  EXPECT_FALSE(camera->Get<CompoundCamera>()->IsEnabled());
  // Zoom 1 is depth 8, where x may go to 8. The way from the origin is about 11.3 long and takes
  // 1.4 seconds at speed 8, well within the 5 seconds stepped below.
  camera->MoveTo({8, 0, 0}, 1, 8, [&] { second = true; });
  for (int i = 0; i < 100; ++i) Loop::Step(.05f, false);
  EXPECT_FALSE(first);
  EXPECT_TRUE(second);
  EXPECT_TRUE(camera->Get<CompoundCamera>()->IsEnabled());
  EXPECT_EQ(camera->GetWorldPosition(), Vec3(8, 0, 8));
}

TEST_F(RoomCameras, FollowTheFinger) {
  Node& plane = Scene::Root().AddChild("Plane");
  plane.SetLocalPosition({0, 0, 10});
  // Must be the layer in the LayerMask of the mover, or the ray passes through the plane.
  plane.SetLayer(24);
  plane.Add<BoxCollider>()->Size = {100, 100, .01f};
  camera->Get<CompoundCamera>()->Move({50, 50}, {-10, 0});  // a tenth of twenty metres
  EXPECT_NEAR(camera->GetWorldPosition().x, -2, .01f);
  plane.SetActive(false);
  camera->Get<CompoundCamera>()->Move({50, 50}, {-10, 0});
  EXPECT_NEAR(camera->GetWorldPosition().x, -2, .01f) << "where there is nothing to hold on to it stays";
}

TEST(WorldCameras, TakeNoTouchesWhileLocked) {
  Node& node = Scene::Root().AddChild("World");
  auto* picker = node.Add<Picker>();
  auto* camera = node.Add<WorldCamera>();
  camera->SetLocked(true);
  camera->SetLocked(true);
  camera->SetLocked(false);
  EXPECT_FALSE(picker->IsEnabled());
  // Locks are counted: two were set, so only the second unlock turns the picker on again.
  camera->SetLocked(false);
  EXPECT_TRUE(picker->IsEnabled());
  EXPECT_THROW(camera->SetLocked(false), std::logic_error);
  camera->SetLocked(true);
  EXPECT_FALSE(picker->IsEnabled()) << "one unlock too many must not make the next lock void";
  camera->SetFilter(WorldRaycasterFilter::None);
  EXPECT_EQ(picker->Layers, 0);
  Scene::Clear();
}

TEST(CameraRails, BendWithWhereTheCameraIs) {
  auto& room = Instantiate(*ParseTemplate(R"(<Object Position="200,0,500">
      <Object Name="Stand"><CameraRailMover rail="../Rail" positionProvider="Eye"/><Object Name="Eye"/></Object>
      <Object Name="Rail"><CameraRail/><Object Position="0,2,0"/><Object Position="10,4,1"/></Object></Object>)",
                                          "test"));
  // Each step covers 10 * .05 = half of what is left, and the mover snaps to its target at the
  // end, so exact comparison works.
  auto stand = [&](float x) {
    room.Find("Stand/Eye")->SetLocalPosition({x, 0, 0});
    for (int i = 0; i < 60; ++i) Loop::Step(.05f, false);
    return room.Find("Stand")->LocalPosition();
  };
  // Halfway between the two points of the rail. The room stands at x 200, so a rail read in world
  // space would give its last point instead.
  EXPECT_EQ(stand(5), Vec3(0, 3, .5f));
  EXPECT_EQ(stand(-3), Vec3(0, 2, 0));
  EXPECT_EQ(stand(25), Vec3(0, 4, 1));
  Scene::Clear();
}

TEST(Parallax, FollowsTheDeviceOrElseACurve) {
  constexpr const char* View =
      R"(<Object Rect="center 400x300"><ParallaxController Components="Layer" Behaviours="Held Plays"/>
      <Object Name="Held"><GyroParallaxBehaviour/></Object> <Object Name="Plays"><AnimatedParallaxBehaviour YCurve="0,.2 9,.2"/></Object>
      <Object Name="Layer" Rect="fill"><ParallaxDisplacementComponent DisplacementPower="1,1"/></Object></Object>)";
  auto shift = [](Node& view, int tenths) {
    Input::Push({InputEvent::MouseMove, {1, 1}});
    for (; tenths > 0; --tenths) Loop::Step(.1f, false);
    return view.Find("Layer")->LocalPosition().x;
  };
  // The curve stays at .2 and half the width of the view is 200, which makes 40.
  EXPECT_NEAR(shift(Instantiate(*ParseTemplate(View, "test")), 5), 40, .1);  // there is no gyroscope here
  Vec3 rate{0, -15 * ToRadians, 0};
  // Must come before the next view is made, since a behaviour looks for the gyroscope only when it
  // is enabled.
  Gyroscope::Use([&] { return rate; });
  auto& view = Instantiate(*ParseTemplate(View, "test"));
  // One step shifts the layer by 10, so the tolerance allows for one step more or less.
  EXPECT_NEAR(shift(view, 10), 100, 15) << "half of the 30 degrees at which it ends";
  EXPECT_NEAR(shift(view, 40), 200, .1);
  rate.y = 15 * ToRadians;
  EXPECT_LT(shift(view, 5), 190) << "it comes back at once, however far it was turned";
  // The function refers to a local variable and must not outlive this test.
  Gyroscope::Use(nullptr);
  Scene::Clear();
}

}  // namespace
