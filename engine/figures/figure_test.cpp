/*
 * Builds a figure from a small skeleton and the real content, runs it frame by frame and checks
 * where its bones are and which shapes show. Time moves on in Step, at 30 frames a second, so 40
 * frames are 1.33 seconds. The content has to be in build/content, seen from where the tests run.
 */
#include "engine/figures/figure.h"

#include <gtest/gtest.h>

#include "engine/core/time.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/scene.h"

using namespace engine;

namespace {

struct Figures : testing::Test {
  Figures() {
    Catalogue::Open("build/content");
    Time::Reset();
  }
  ~Figures() override { Scene::Clear(); }
  // Has the bones that the tests ask for. The chest's .62 is its height when standing, and ../..
  // leads from the face past the head to the neck.
  Figure& Make(const char* skin = "PainterDefaultSkin") {
    auto root = ParseTemplate(R"(<Object><Animator/><Figure Moves="People/Moves" Wears=")" + std::string(skin) + R"("/>
      <Object Name="Body"><Object Name="Skirt"/><Object Name="Lap"/><Object Name="Shoes"/><Object Name="Chest" Position="0,.62,0">
        <Object Name="ArmRight"><Object Name="HandRight"><Object Name="HoldRight"/></Object></Object>
        <Object Name="Neck"><Object Name="Head"><Use Template="People/Face" Name="Face"><Face Neck="../.."/></Use></Object></Object>
      </Object></Object></Object>)",
                              "test");
    return *Instantiate(*root).Get<Figure>();
  }
  void Step(int frames = 1) {
    while (frames--) {
      Time::Advance(1 / 30.f);
      Scene::RunStarts();
      Scene::RunUpdates();
      // Figure and Face do their work in the late updates, so motion has to run before those.
      Motion::Run();
      Scene::RunLateUpdates();
      Scene::EndFrame();
    }
  }
};

int Parts(const Figure& figure, const char* bone) {
  return static_cast<int>(std::ranges::count(figure.Bone(bone)->Children(), "Worn", [](auto& n) { return n->Name; }));
}

}  // namespace

TEST_F(Figures, WearPartsOnTheirBonesAndChangeThem) {
  auto& figure = Make();
  EXPECT_EQ(Parts(figure, "Head"), 1);
  EXPECT_EQ(Parts(figure, "Chest"), 1);
  EXPECT_EQ(Parts(figure, "HandRight"), 2);  // a cuff and a wet finger
  figure.Wear(LoadNow<Template>("GustavDefaultSkin"));
  EXPECT_EQ(Parts(figure, "Head"), 1);
  // No frame has run since Wear: the old parts have to go at once.
  EXPECT_EQ(Parts(figure, "Chest"), 0);
}

TEST_F(Figures, SitWhileTheirArmsDoSomethingElse) {
  auto& figure = Make();
  auto& animator = *figure.Get<Animator>();
  animator.Set("IsSitting", true);
  animator.Set("IsTalking", true);
  Step(40);
  // Sitting is a layer here and not the animator's state, which is free to be Talk while the chest
  // is down at .2.
  EXPECT_EQ(animator.Present().Name, "Talk");
  EXPECT_NEAR(figure.Bone("Chest")->LocalPosition().y, .2f, .01f);
  figure.Lay("Hold");
  Step(20);
  // Angles may come back a full turn away: 282 is as good as -78, and the remainder of 282 + 78 is
  // 0.
  EXPECT_NEAR(std::remainder(figure.Bone("HandRight")->LocalRotation().ToEuler().x + 78, 360.f), 0, 1);
  animator.Set("IsSitting", false);
  animator.Set("IsTalking", false);
  figure.Lift("Hold");
  Step(40);
  EXPECT_NEAR(figure.Bone("Chest")->LocalPosition().y, .62f, .01f);
}

TEST_F(Figures, DoNotSlideWhileTheirFeetAreOnTheGround) {
  auto& figure = Make();
  figure.Get<Animator>()->Set("IsWalking", true);
  Step(10);
  Node& body = *figure.Bone("Body");
  std::optional<float> touched;
  float most = 0;
  int steps = 0;
  for (int frame = 0; frame < 120; ++frame) {
    // 1.5 a second makes .05 a frame, which the body has to make up for while it is down.
    figure.Object().SetPosition(figure.Object().Position() + Vec3{0, 0, 1.5f / 30});
    Step();
    // Higher than this it counts as in the air, and the next landing is measured from a new place.
    if (body.LocalPosition().y > .004f) {
      touched.reset();
      continue;
    }
    if (!touched) {
      touched = body.Position().z;
      ++steps;
    }
    most = std::max(most, std::abs(body.Position().z - *touched));
  }
  EXPECT_GE(steps, 12);
  EXPECT_LT(most, .04f);  // a frame is 5 cm long
}

TEST_F(Figures, ShowMoodsAndLookAtSomebody) {
  auto& figure = Make();
  auto& face = *figure.Object().GetBelow<Face>();
  // A hidden shape keeps its renderer and only loses its mesh.
  auto shows = [&](const char* shape) { return face.Object().Find(shape)->Get<MeshRenderer>()->Mesh != nullptr; };
  Step();
  EXPECT_TRUE(shows("Mouth/Smile") && !shows("Mouth/Frown") && !shows("Signs/Tear"));
  face.Mood = "worried";
  face.Open = 1;
  Step();
  EXPECT_TRUE(shows("Mouth/Round") && shows("Signs/Tear") && !shows("Mouth/Smile"));
  auto& other = Scene::Root().AddChild("Other");
  // 3 to the side and 3 ahead make 45 degrees, within the 62 that a head turns.
  other.SetPosition({3, .62f, 3});
  face.LooksAt = other;
  Step(60);
  EXPECT_NEAR(face.Neck->LocalRotation().ToEuler().y, 45, 3);
  other.SetPosition({0, 0, -5});  // behind: out of sight
  Step(60);
  EXPECT_NEAR(std::remainder(face.Neck->LocalRotation().ToEuler().y, 360.f), 0, 1);
}
