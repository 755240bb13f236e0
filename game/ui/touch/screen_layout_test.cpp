/*
 * Tests the components and scroll helpers of screen_layout on small views made from XML. Each test
 * sets a size, a notch, a position or a selection, lets frames pass with Step or Wait, and then
 * reads the nodes. The steps matter, as most of these components react only in a later update.
 */
#include "game/ui/touch/screen_layout.h"

#include "engine/render/camera.h"
#include "engine/ui/text.h"
#include "game/binding/testing.h"

namespace ui {
namespace {

class ScreenLayout : public binding::ViewTest {
protected:
  void SetUp() override {
    ViewTest::SetUp();
    Screen::SetSize({1000, 2000});
  }
  // Size and notches belong to Screen and not to a test, so they are put back for whatever runs
  // next.
  void TearDown() override {
    Screen::SetSize({1920, 1080});
    Screen::SetNotches(0, 0, 0, 0);
    ViewTest::TearDown();
  }
  static Node& Make(const std::string& xml) {
    Node& made = Instantiate(*ParseTemplate(xml, "view.xml"));
    Step();
    return made;
  }
};

TEST_F(ScreenLayout, PanelsKeepClearOfNotches) {
  struct Case {
    const char* fields;
    Vec2 from, to;
  };
  // On 1000 x 2000, a notch of 100 at the left takes 100 / 1000 = .1 and one of 100 at the top
  // takes 100 / 2000 = .05. Half the offset gives .05 and .975.
  const Case cases[] = {{"", {.1f, 0}, {1, .95f}},
                        {R"(offsetFactor="0.5")", {.05f, 0}, {1, .975f}},
                        {R"(offsetFactor="0")", {0, 0}, {1, 1}},
                        {R"(ignoreVerticalOffsets="true")", {.1f, 0}, {1, 1}}};
  for (auto& [fields, from, to] : cases) {
    SCOPED_TRACE(fields);
    Screen::SetNotches(100, 100, 0, 0);
    Node& view = Make(R"(<Object Rect="center 1000x2000"> <SafeAreaFitter targetTransforms="Panel" )" +
                      std::string(fields) + R"(/> <Object Name="Panel" Rect="fill"/> </Object>)");
    auto& panel = view.Find("Panel")->RectAnchors();
    EXPECT_EQ(panel.Min, from);
    EXPECT_EQ(panel.Max, to);
    // The view stays enabled, so this shows that a change of the safe area alone fits the panel
    // again.
    Screen::SetNotches(0, 0, 0, 0);
    Step();
    EXPECT_EQ(panel.Min, Vec2());
    EXPECT_EQ(panel.Max, Vec2(1, 1));
  }
}

TEST_F(ScreenLayout, ViewsChangeWithTheirRoom) {
  Node& view = Make(R"(<Object Rect="center 500x100">
    <RectTrasformSizeSwitcher Axis="Horizontal" TargetSize="500" TrueSceneObject="Wide" FalseSceneObject="Narrow"/>
    <Object Name="Wide"/> <Object Name="Narrow"/> </Object>)");
  // Exactly 500 still counts as narrow, because the room must be larger than TargetSize.
  for (float width : {500.f, 501.f, 400.f}) {
    view.SetSize(0, width);
    Step();
    EXPECT_EQ(view.Find("Wide")->IsActive(), width > 500) << width;
    EXPECT_EQ(view.Find("Narrow")->IsActive(), width <= 500) << width;
  }
}

TEST_F(ScreenLayout, HintsGoWhileTheirFieldIsWritten) {
  Node& view = Make(R"(<Object Rect="center 400x100"> <InputField Placeholder="Hint"/> <DisablePlaceholderOnFocus/>
    <Object Name="Hint" Rect="fill"> <Text Value="Write"/> </Object> </Object>)");
  auto& field = *view.Get<InputField>();
  // The second selection shows that the handlers stay connected after their first call.
  for (bool isSelected : {true, false, true}) {
    if (isSelected) field.Select();
    else field.Deselect();
    Step();
    EXPECT_EQ(view.Find("Hint")->Get<Text>()->IsActive(), !isSelected);
  }
  view.DestroyNow();
}

TEST_F(ScreenLayout, ThingsInTheWorldFaceAndFitWhoLooks) {
  // The mark undoes its parent's scale: 1 / 2 and 1 / 4. A scale of 0 has no inverse, so 1 is
  // used.
  Node& room = Make(R"(<Object Scale="2,4,0"> <Object Name="Mark"> <ScaleSetter/> </Object> </Object>)");
  EXPECT_EQ(room.Find("Mark")->LocalScale(), Vec3(.5f, .25f, 1));

  Node& eye = Make(R"(<Object Position="0,0,-30"/>)");
  Node& bubble = Make("<Object> <ScaledCameraBillboard/> </Object>");
  auto& billboard = *bubble.Get<ScaledCameraBillboard>();
  billboard.distanceRange = {10, 50};
  billboard.scaleRange = {1, 3};
  billboard.targetTransform = eye;
  // The eye is 30 away, halfway from 10 to 50, so the scale is halfway from 1 to 3. It lies
  // towards negative z, and the bubble's forward direction turns there.
  Step();
  EXPECT_EQ(bubble.LocalScale(), Vec3(2, 2, 2));
  EXPECT_EQ(bubble.Rotation() * Vec3(0, 0, 1), Vec3(0, 0, -1));
  // 90 is beyond the range, so the scale stops at 3.
  eye.SetPosition({90, 0, 0});
  Step();
  EXPECT_EQ(bubble.LocalScale(), Vec3(3, 3, 3));
}

TEST_F(ScreenLayout, RowsScrollToItemsUnlessTheyAreNearAnEnd) {
  Node& view = Make(R"(<Object Rect="center 1000x100"> <ScrollView Content="Row"/>
    <Object Name="Row" Rect="center 4000x100"> <RowLayout Spacing="10"/> </Object> </Object>)");
  auto& scroll = *view.Get<ScrollView>();
  auto at = [&](float width, float item) {
    view.Find("Row")->SetSize(0, width);
    view.Find("Row")->SetLocalPosition({});
    ScrollTo(scroll, {item, 0}, 100);
    // Longer than the half second that the movement takes.
    Wait(.6f);
    return scroll.Content->LocalPosition().x;
  };
  // The ends take (2 * 10 + 100) * 3 = 360, so items nearer to the middle than 2000 - 360 = 1640
  // are centred: 900 is, 1700 is not. A row of 1900 is narrower than the screen width of 1920 and
  // stays.
  EXPECT_NEAR(at(4000, 900), -900, 1);
  EXPECT_NEAR(at(4000, 1700), 0, 1);
  EXPECT_NEAR(at(1900, 100), 0, 1);
  EXPECT_EQ(ForceUpdateContentLayout(scroll), Vec2(1900, 100));
  auto ready = WaitUntilContentReady(scroll);
  // The size does not change, so one frame is enough for the task to see it twice.
  Step();
  EXPECT_TRUE(ready.IsOver());
  scroll.Content = nullptr;
  EXPECT_EQ(ForceUpdateContentLayout(scroll), Vec2());
}

}  // namespace
}  // namespace ui
