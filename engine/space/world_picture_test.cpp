/*
 * Draws small scenes into a window of 64 by 64 and reads pixels back, to check how a room's
 * picture is kept, refined, covered by people and passed through effects. The fixture puts camera,
 * rig and picture on one node; the tests add walls or virtual cameras, let frames pass and look at
 * single pixels. Colours tell who is in front, so the places of the walls and the pixels that are
 * read belong together: whoever moves one must work out the other again.
 */
#include "engine/space/world_picture.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/async/worker.h"
#include "engine/audio/audio.h"
#include "engine/core/testing.h"
#include "engine/core/time.h"
#include "engine/device/window.h"
#include "engine/loop.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/player.h"
#include "engine/scene/scene.h"
#include "engine/space/camera_rig.h"
#include "engine/space/room_light.h"

using namespace engine;

namespace {

// The eye stands at the origin and looks along z with 60 degrees. At a distance of 5 it sees 5 *
// tan(30°), about 2.9 units, to each side of the middle, so a unit there is about 11 pixels wide.
class WorldPictures : public testing::Test {
protected:
  // The catalogue has to be open before a test calls Wall, which loads its material at once.
  void SetUp() override {
    Window::Open("Test", {64, 64}, false);
    Player::Open();
    Catalogue::Open("build/content");
    Screen::SetSize({64, 64});
    Node& eye = Scene::Root().AddChild("Eye");
    auto* camera = eye.Add<Camera>();
    camera->Orthographic = false;
    camera->FieldOfView = 60;
    camera->Near = .5f;
    camera->Far = 60;
    rig = eye.Add<CameraRig>();
    picture = eye.Add<WorldPicture>();
    Scene::Root().AddChild("Room").Add<RoomLight>();
  }
  // The scene goes first, while player and window are still open. Time and screen size outlive a
  // test, so they are put back for the next one.
  void TearDown() override {
    Scene::Clear();
    Time::Reset();
    Player::Close();
    Window::Close();
    Screen::SetSize({1920, 1080});
  }
  // A wall across the view that gives light of its own.
  static Node& Wall(Vec3 at, Vec3 size, std::uint32_t color, int layer = 0) {
    Node& node = Scene::Root().AddChild("Wall");
    node.SetLocalPosition(at);
    node.SetLayer(layer);
    auto mesh = std::make_shared<Mesh>();
    // The quad lies around the node's middle and is flat: only x and y of the size count.
    mesh->AddQuad(Vec2(size) * -.5f, Vec2(size) * .5f, {0, 0}, {1, 1}, color);
    // Towards the eye, which looks along positive z.
    for (auto& vertex : mesh->vertices) vertex.normal = {0, 0, -1};
    auto* renderer = node.Add<MeshRenderer>();
    renderer->Mesh = mesh;
    renderer->Material = LoadNow<Material>("Room");
    return node;
  }
  // Want is called before every step, as somebody who shows the picture would do. A frame lasts
  // .02 seconds, so 50 of them make one second.
  void Pass(int frames) {
    for (int i = 0; i < frames; ++i) {
      picture->Want();
      FinishWorkers();  // shadows come from there, and with them the room is drawn anew
      Loop::Step(.02f);
    }
  }
  Color At(int x, int y) { return picture->Image()->Pixel(x, y); }
  WorldPicture* picture = nullptr;
  CameraRig* rig = nullptr;
};
// Red is in the lowest byte and alpha in the highest, so 0xFF0000FF is opaque red.
constexpr std::uint32_t Red = 0xFF0000FF, Green = 0xFF00FF00;
bool IsRed(Color c) { return c.r > .8f && c.g < .4f; }
bool IsGreen(Color c) { return c.g > .8f && c.r < .4f; }

TEST_F(WorldPictures, AreHeardWhileTheyAreSeen) {
  auto* ears = picture->Object().Add<AudioListener>();
  Pass(3);
  EXPECT_TRUE(ears->IsActive());
  // These steps go without Want: nobody shows the picture, and the ears must fall silent.
  for (int i = 0; i < 3; ++i) Loop::Step(.02f);
  EXPECT_FALSE(ears->IsActive());
}

// One that stands behind a wall is hidden by it, also when the wall is only a picture by now.
TEST_F(WorldPictures, PeopleMoveBehindWhatWasKept) {
  // It reaches from x = -5 to 0 and so covers the left half of the picture. The person, 8 away,
  // fills about the pixels 39 to 52 to the right of it.
  Wall({-2.5f, 0, 5}, {5, 9, 0}, Red);
  Node& person = Wall({2, 0, 8}, {2, 2, 0}, Green, PeopleLayer);
  // The fine picture takes 18 steps, so 3 frames are too few for it and 40 are enough.
  Pass(3);
  EXPECT_FALSE(picture->IsKept());
  EXPECT_TRUE(IsRed(At(10, 32)));
  EXPECT_TRUE(IsGreen(At(46, 32)));
  Pass(40);
  ASSERT_TRUE(picture->IsKept());
  EXPECT_TRUE(IsRed(At(10, 32)));
  EXPECT_TRUE(IsGreen(At(46, 32)));

  // Now at about the pixels 11 to 25, but 3 units behind the wall: pixel 20 must stay red.
  person.SetLocalPosition({-2, 0, 8});
  Pass(1);
  EXPECT_TRUE(picture->IsKept()) << "the room is not drawn for people";
  EXPECT_TRUE(IsRed(At(20, 32)));
  EXPECT_FALSE(IsGreen(At(46, 32))) << "nobody leaves anything behind";
  // Nearer than the wall, the same person covers pixel 8.
  person.SetLocalPosition({-2, 0, 3});
  Pass(1);
  EXPECT_TRUE(IsGreen(At(8, 32)));

  // This wall is on the room's layer, not the people's, so what was kept no longer holds.
  Wall({2.5f, 0, 5}, {5, 9, 0}, Red);
  Pass(1);
  EXPECT_FALSE(picture->IsKept());
  EXPECT_TRUE(IsRed(At(50, 32)));
  EXPECT_TRUE(IsGreen(At(8, 32)));
}

TEST_F(WorldPictures, PeopleLeaveNoLineBesideOthers) {
  Screen::SetSize({512, 64});
  Wall({0, 0, 9}, {99, 99, 0}, Red);
  // It stands still at about the pixels 79 to 167, with 123 in its middle.
  Wall({-12, 0, 5}, {8, 3, 0}, Green, PeopleLayer);
  Node& other = Wall({}, {4, 3, 0}, Red, PeopleLayer);
  Pass(60);
  ASSERT_TRUE(picture->IsKept());
  // Each step moves the other by about .28 of a pixel, so that its edges fall on many different
  // parts of a pixel. It is red before red: whatever is greener than red to the right of 300 is a
  // line that doesn't belong there.
  for (int step = 0; step < 8; ++step) {
    other.SetLocalPosition({18 + .025f * static_cast<float>(step), 0, 5});
    // Taken before the frame, so that only what this frame draws is counted.
    Change before = NewChange();
    Pass(1);
    auto drawn = Player::ChangedSince(*picture->Image(), before);
    ASSERT_FALSE(drawn.empty());
    for (auto& part : drawn) ASSERT_GT(part.x, 256) << "who stands still is not drawn anew";
    ASSERT_TRUE(IsGreen(At(123, 32)));
    for (int x = 300; x < 512; ++x) ASSERT_GT(At(x, 32).r, At(x, 32).g) << x;
  }
}

TEST_F(WorldPictures, BecomeFineSoftlyAndStaySo) {
  Wall({0, 0, 5}, {9, 9, 0}, Red);
  std::set<float> seen;
  for (int i = 0; i < 60; ++i) {
    Pass(1);
    seen.insert(At(32, 32).r);
  }
  // A sudden change would show two or three values; a soft one goes through more.
  EXPECT_GT(seen.size(), 3u);
  float fine = At(32, 32).r;
  // Too small a move to be seen: the colour must not fall back to the plainer picture in any of
  // the frames.
  picture->Object().SetPosition({0, 0, .0001f});  // as a camera that comes to rest
  for (int i = 0; i < 60; ++i) {
    Pass(1);
    EXPECT_NEAR(At(32, 32).r, fine, .01f);
  }
}

TEST_F(WorldPictures, EffectsComeOneAfterTheOther) {
  Wall({0, 0, 5}, {9, 9, 0}, Red);
  auto add = [&](const char* fragment) {
    auto* effect = picture->Object().Add<CameraMaterialPostEffect>();
    effect->Material = std::make_shared<Material>(Shader::Parse(
        "Effect", "", std::string("#state opaque\n#fragment\nvec4 Fragment() { return ") + fragment + "; }"));
    return effect;
  };
  // Red (1, 0, 0) becomes (0, 0, 1) here, and the second effect turns that into (1, 1, 0).
  auto* first = add("Main(uv).gbra");
  add("vec4(1.0 - Main(uv).rgb, 1.0)");
  Pass(3);
  Color both = At(32, 32);  // red becomes blue, and that yellow
  EXPECT_GT(both.r, .6f);
  EXPECT_GT(both.g, .6f);
  EXPECT_LT(both.b, .2f);
  // Without the first, red itself is inverted to (0, 1, 1).
  first->Destroy();
  Pass(3);
  EXPECT_LT(At(32, 32).r, .2f);
}

TEST_F(WorldPictures, TheLatestCameraIsLive) {
  auto add = [](float x) {
    Node& node = Scene::Root().AddChild("Virtual");
    node.SetLocalPosition({x, 0, 0});
    return node.Add<VirtualCamera>();
  };
  auto* first = add(0);
  Pass(1);
  EXPECT_FALSE(rig->IsBlending()) << "there is nothing to come from";
  auto* second = add(10);
  // 26 frames are .52 seconds, and the rig is about halfway between 0 and 10.
  Pass(26);  // half a second
  EXPECT_EQ(rig->Live(), second);
  EXPECT_EQ(rig->From(), first);
  EXPECT_NEAR(rig->Object().Position().x, 5, .1f);
  Pass(30);
  EXPECT_EQ(rig->Object().Position(), Vec3(10, 0, 0));
  // With the latest gone, the one before it is live again and the rig goes back to it.
  second->Object().SetActive(false);
  Pass(60);
  EXPECT_EQ(rig->Live(), first);
  EXPECT_EQ(rig->Object().Position(), Vec3());
  add(200);
  Pass(1);
  EXPECT_EQ(rig->Object().Position(), Vec3(200, 0, 0)) << "nothing is between two rooms";
}

}  // namespace
