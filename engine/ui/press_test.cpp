/*
 * Checks sinking and springing back, the disabled look and a row layout. The tests call the
 * pointer handlers themselves and let time pass in small steps through Wait, so tweens and late
 * updates run without an input device.
 */
#include "engine/ui/press.h"

#include <gtest/gtest.h>

#include "engine/assets/catalogue.h"
#include "engine/loop.h"
#include "engine/scene/scene.h"
#include "engine/ui/controls.h"
#include "engine/ui/layout.h"

using namespace engine;

// gtest builds the fixture anew for each test, so each gets a node of its own under the root, and
// TearDown empties the scene again.
struct Pressing : testing::Test {
  static void SetUpTestSuite() { Catalogue::Open("build/content"); }
  void TearDown() override { Scene::Clear(); }
  Node& node = Scene::Root().AddChild("Button");
  PointerEvent event;
  static void Wait(float seconds) {
    for (; seconds > 0; seconds -= .01f) Loop::Step(.01f, false);
  }
};

TEST_F(Pressing, SinksAndComesBackToWhereItWas) {
  node.SetRectAnchors({.Position = {30, 40}});
  auto* press = node.Add<PressAnimation>();
  press->OnPointerDown(event);
  Wait(.1f);
  // 40 less the Depth of 8; the wait of .1 s outlasts the .07 s of sinking.
  EXPECT_NEAR(node.RectAnchors().Position.y, 32, .01f);
  EXPECT_NEAR(node.LocalScale().x, .97f, .001f);
  press->OnPointerUp(event);
  Wait(.05f);
  press->OnPointerDown(event);  // again, on its way
  Wait(.02f);
  press->OnPointerUp(event);
  float largest = 0;
  // 30 steps of .01 s outlast the spring's .22 s, whose peak lies near .1 s.
  for (int i = 0; i < 30; ++i) {
    Wait(.01f);
    largest = std::max(largest, node.LocalScale().x);
  }
  EXPECT_NEAR(largest, 1.05f, .005f);
  EXPECT_NEAR(node.RectAnchors().Position.y, 40, .01f);
  EXPECT_NEAR(node.LocalScale().x, 1, .001f);
  press->OnPointerDown(event);
  Wait(.03f);
  node.SetActive(false);
  EXPECT_NEAR(node.RectAnchors().Position.y, 40, .01f);
}

TEST_F(Pressing, NeedsAButtonThatCanBePressed) {
  node.Add<Button>()->Interactable = false;
  auto* press = node.Add<PressAnimation>();
  press->OnPointerDown(event);
  Wait(.1f);
  // Exactly 1, as the refused press never reaches Show.
  EXPECT_EQ(node.LocalScale().x, 1);
}

TEST_F(Pressing, ShowsWhetherItIsPossible) {
  auto* button = node.Add<Button>();
  auto* look = node.Add<DisabledLook>();
  auto* label = node.AddChild("Label").Add<Text>();
  look->Label = label;
  label->Style = "Button-teal";
  for (bool interactable : {false, true}) {
    button->Interactable = interactable;
    Wait(.02f);
    EXPECT_EQ(label->Style, interactable ? "Button-teal" : "Button-off");
  }
}

TEST_F(Pressing, LetsTheLabelGiveWayWhereARowIsTooShort) {
  node.SetRectAnchors({.Size = {200, 100}});
  node.Add<RowLayout>()->Spacing = 10;
  node.AddChild("Icon").SetRectAnchors({.Size = {60, 60}});
  Node& label = node.AddChild("Label");
  label.SetRectAnchors({.Size = {180, 60}});
  label.Add<LayoutElement>()->Least = {100, -1};
  LayoutNow(node);
  // 200 less the icon's 60 and the spacing of 10.
  EXPECT_EQ(label.Size().x, 130);
  node.SetSize(0, 150);
  LayoutNow(node);
  // Only 80 would be left, so the least width of 100 holds.
  EXPECT_EQ(label.Size().x, 100);
}
