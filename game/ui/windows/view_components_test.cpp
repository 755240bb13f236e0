/*
 * Checks small view components by what they leave on their nodes: scale, position, colour,
 * material. Most tests build a view from a line of markup, let a set time pass and compare. The
 * ripple test runs a whole game view instead and sends touches through the input queue. Expected
 * numbers follow from the sizes, speeds and waits in each test, so they change together.
 */
#include "engine/device/input.h"
#include "engine/render/camera.h"
#include "engine/render/mesh_renderer.h"
#include "engine/ui/graphic.h"
#include "engine/ui/pointers.h"
#include "game/binding/testing.h"
#include "game/testing.h"

namespace {

// The binding in the mesh test finds Shape by its reflected name.
struct MeshModel : Context {
  Property<std::shared_ptr<Mesh>> Shape;
};
REFLECT(MeshModel, Context, Shape)

// Small components of views, made from their text, as views do.
class ViewComponents : public ViewTest {
protected:
  static Node& Make(const std::string& xml) {
    // The clock starts anew, so waits count from the making of this view.
    Time::Reset();
    Node& view = Instantiate(*ParseTemplate(xml, "view.xml"));
    // A step of no length gives components their first run; the test of left-out parts checks
    // right after it.
    Step(0);
    return view;
  }
  // Calls the handlers of the node's components directly, without a search for what lies under the
  // finger.
  static void Press(Node& node, bool down) {
    PointerEvent event;
    for (auto& component : node.Components())
      if (down) component->OnPointerDown(event);
      else component->OnPointerUp(event);
  }
};

}  // namespace

TEST_F(ViewComponents, ButtonsAnswerAPressAndComeToRest) {
  for (const char* name : {"BounceButton", "DefaultAnimatedButton"}) {
    Node& button = Make("<Object Rect=\"center 100x100\"><Image Color=\"#FF0000\"/><" + std::string(name) +
                        " Target=\".\"/></Object>");
    auto& image = *button.Get<Image>();
    // Each press and release comes .02 s after the last, so animations are cut short. A button
    // that took its scale in mid-move as its resting one would drift away from 1.
    for (int press = 0; press < 3; ++press) {  // faster than it moves
      Press(button, true);
      Wait(.02f);
      EXPECT_LT(button.LocalScale().x, 1) << name;
      Press(button, false);
      Wait(.02f);
    }
    Wait(.2f);
    EXPECT_EQ(button.LocalScale(), Vec3(1, 1, 1)) << name;
    EXPECT_EQ(image.Color, Color(1, 0, 0, 1)) << name;
    EXPECT_FALSE(image.Material) << name;
    Press(button, true);
    Wait(.1f);
    // It is switched off while still held, so no release will come to bring it back.
    button.SetActive(false);
    EXPECT_EQ(button.LocalScale(), Vec3(1, 1, 1)) << name << " that goes is not left pressed";
    EXPECT_FALSE(image.Material) << name;
  }

  Node& shaking = Make("<Object Rect=\"center 100x100\"><ShakeAnimatedButton/></Object>");
  Press(shaking, true);
  Wait(.02f);
  EXPECT_NE(shaking.LocalPosition(), Vec3());
  Press(shaking, true);  // goes on with the first one
  // This ends .81 s after the first press but .79 s after the second, and the shake must be over
  // by then.
  Wait(.79f);
  EXPECT_EQ(shaking.LocalPosition(), Vec3());
}

// A disc grows from under the finger.
TEST(Ripples, BeginUnderTheFinger) {
  TestGame game({.View = "Gallery/Alive"});
  Node& pond = *game.Find("Pond");
  auto& image = *pond.Find("Ripple")->Get<Image>();
  // A little inside the corner, so that the touch hits the image; the camera then turns the place
  // into a pixel.
  auto corner = pond.Find("Ripple")->WorldCorners()[0] + Vec3(.1f, .1f);
  Vec2 pixel = Scene::FindByTag("MainCamera")->Get<Camera>()->WorldToScreen(corner);
  Input::Push({.Kind = InputEvent::TouchDown, .Position = pixel});
  game.Advance(.1);
  // Near 0 on both axes: the place is counted from that same corner, as a share of the image.
  EXPECT_NEAR(image.Value("_MousePos").x, .03f, .01f);
  EXPECT_NEAR(image.Value("_MousePos").y, .03f, .01f);
  EXPECT_GT(image.Color.r, .5f);
  Input::Push({.Kind = InputEvent::TouchUp, .Position = pixel});
  game.Advance(.3);
  EXPECT_EQ(image.Color.a, 0);
}

TEST_F(ViewComponents, ImagesBlinkOneAfterTheOther) {
  Node& view = Make(R"(<Object><AutoBlinking Images="a b c"/>
    <Object Name="a"><Image/></Object> <Object Name="b"><Image/></Object> <Object Name="c"><Image/></Object></Object>)");
  // Alphas in tenths, rounded, so that small errors of time don't matter.
  auto alphas = [&] {
    std::string text;
    for (const char* name : {"a", "b", "c"})
      text += std::to_string(ToInt(Round(view.Find(name)->Get<Image>()->Color.a * 10))) + " ";
    return text;
  };
  EXPECT_EQ(alphas(), "0 0 10 ");
  Wait(1);
  EXPECT_EQ(alphas(), "10 0 0 ");
  Wait(.5f);
  // At 1.5 s it is midway between the peak of a at 1 s and that of b at 2 s, so both are at half.
  EXPECT_EQ(alphas(), "5 5 0 ");
  Wait(1.5f);
  // At 3 s the round is complete and c is at its peak again, as at the start.
  EXPECT_EQ(alphas(), "0 0 10 ");
  // The first component of the view is the blinking itself; once it is off, all three images must
  // fade out.
  view.Get<Component>()->SetEnabled(false);
  Wait(.12f);
  EXPECT_EQ(alphas(), "0 0 0 ");
}

TEST_F(ViewComponents, CloudsComeBackFromTheOtherSide) {
  Node& view = Make(
      R"(<Object Rect="center 100x20"><Object Name="Cloud" Rect="center 40,0 10x10"><AutoHorizontalMovement Speed="100" Bounds=".."/></Object></Object>)");
  float least = 100, most = -100;
  // 200 steps of .01 s at speed 100 make 200 units, more than one round of about 110, so both ends
  // are reached.
  for (int i = 0; i < 200; ++i) {
    Step(.01f);
    least = std::min(least, view.Find("Cloud")->Position().x);
    most = std::max(most, view.Find("Cloud")->Position().x);
  }
  // The bounds reach from -50 to 50 and the cloud is 10 wide, so its middle is just outside at 55
  // to either side. The right end is looser by the 1 unit that a step covers.
  EXPECT_NEAR(least, -55.1f, .01f) << "just outside";
  EXPECT_NEAR(most, 55, 1.01f);
}

TEST_F(ViewComponents, MeshesFillTheirRoom) {
  auto model = std::make_shared<MeshModel>();
  Node& view = Show(
      model,
      R"(<Object Name="Shape" Rect="center 200x100"><MeshRenderer/><MeshBinding Path="Shape" Bounds="."/></Object>)");
  Node& shape = *view.Find("Shape");
  // No mesh has come yet, so the binding has left the scale alone.
  EXPECT_EQ(shape.LocalScale(), Vec3(1, 1, 1));
  auto mesh = std::make_shared<Mesh>();
  mesh->AddQuad({-50, -10}, {50, 10}, {0, 0}, {1, 1});
  model->Shape = mesh;
  EXPECT_EQ(shape.Get<MeshRenderer>()->Mesh, mesh);
  // The quad is 100x20 in a room of 200x100: 2 fits by width, 5 by height, and the smaller one
  // counts.
  EXPECT_EQ(shape.LocalScale(), Vec3(2, 2, 2));
  model->Shape = std::make_shared<Mesh>();
  EXPECT_EQ(shape.LocalScale(), Vec3(2, 2, 2)) << "nothing has no size";
}

TEST_F(ViewComponents, PlaceAndLeaveOut) {
  Node& view = Make(R"(<Object><DisableElementInChildrenByName elementNames="Shadow None"/>
    <Object Name="a" Rect="center 0,0 0x100"/> <Object Name="b" Rect="center 200,0 50x50"/>
    <Object Name="Shadow"/> <Object Name="Star" Rect="center 10x10"><RandomInAreasPositionOnEnable areas="../a ../b"/></Object></Object>)");
  // "None" names no node and must do no harm.
  EXPECT_FALSE(view.Find("Shadow")->IsActive());
  for (int i = 0; i < 20; ++i) {
    // Going off and on again makes the star choose a new place.
    view.Find("Star")->SetActive(false);
    view.Find("Star")->SetActive(true);
    Vec3 at = view.Find("Star")->LocalPosition();
    // Area b reaches from 175 to 225 and from -25 to 25. Area a has no width, so its weight is 0
    // and the star must not land there.
    EXPECT_TRUE((Rect{175, -25, 50.1f, 50.1f}.Contains(at))) << at.x << " " << at.y;
  }
}
