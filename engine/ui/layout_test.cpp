/*
 * Builds small views from templates, lets the loop or a direct call lay them out and compares the
 * resulting rectangles with numbers worked out by hand. Show makes a view with boxes of 50x20 and
 * runs one frame, and Places writes down where the children ended up. The fixture clears scene and
 * time after each test, so that no view takes part in the layout of the next.
 */
#include "engine/ui/layout.h"

#include <gtest/gtest.h>

#include "engine/assets/template.h"
#include "engine/core/testing.h"
#include "engine/core/time.h"
#include "engine/loop.h"
#include "engine/scene/scene.h"
#include "engine/ui/controls.h"

using namespace engine;

namespace {

// Stands for content that fails when asked for its size, to show how far such an error reaches.
struct Unmeasured : Component, Measured {
  float Preferred(int) const override { throw std::runtime_error("how large?"); }
};

struct Layouts : testing::Test {
  ~Layouts() override {
    Scene::Clear();
    Time::Reset();
  }
  static Node& Show(std::string attributes, std::string components, int boxes) {
    std::string children;
    for (int i = 0; i < boxes; ++i) children += R"(<Object Name="Box" Rect="center 50x20"/>)";
    auto view =
        ParseTemplate("<Object Name=\"View\" " + attributes + ">" + components + children + "</Object>", "view");
    Node& shown = Instantiate(*view);
    Loop::Step(.02f, false);
    return shown;
  }
  // Lower left corners, from that of the parent.
  static std::string Places(const Node& node) {
    std::string places;
    for (auto& child : node.Children()) {
      // Child scale is left out, so cells of a scaled grid are reported by their unscaled corners.
      Vec2 at = Vec2(child->LocalPosition()) + child->LocalRect().Min() - node.LocalRect().Min();
      places += std::to_string(ToInt(at.x)) + "," + std::to_string(ToInt(at.y)) + " ";
    }
    return places;
  }
};

}  // namespace

TEST_F(Layouts, PlaceTheirChildren) {
  // Boxes are 20 high in a view of 300x100, so a row at the top has y = 80, and the second box
  // after a spacing of 10 has x = 60. The disabled group leaves both in the middle, at (300 - 50)
  // / 2 = 125 and (100 - 20) / 2 = 40.
  struct {
    std::string group;
    int boxes;
    std::string places;
  } cases[] = {
      {R"(<RowLayout Spacing="10"/>)", 2, "0,80 60,80 "},
      {R"(<RowLayout Spacing="10" ChildAlign="BottomRight" Padding="5,15,0,1"/>)", 2, "175,1 235,1 "},
      {R"(<RowLayout ChildAlign="Center" Expand="true"/>)", 2, "0,40 150,40 "},
      {R"(<ColumnLayout Spacing="10" Padding="4,0,6,0"/>)", 2, "4,74 4,44 "},
      {R"(<ColumnLayout ChildAlign="Right"/>)", 2, "250,50 250,30 "},
      {R"(<GridLayout CellSize="90,30" Spacing="10,5"/>)", 4, "0,70 100,70 200,70 0,35 "},
      {R"(<GridLayout CellSize="90,30" Columns="2" ChildAlign="Bottom"/>)", 3, "60,30 150,30 60,0 "},
      {R"(<GridLayout CellSize="90,30" Columns="2" ChildAlign="Center"/>)", 3, "60,50 150,50 105,20 "},
      // Drawn at 75: their own corners lie a little outside.
      {R"(<GridLayout CellSize="80,20" Give="0.1"/>)", 5, "-2,80 72,80 147,80 222,80 -2,61 "},
      {R"(<FittingGrid CellSize="90,60" Spacing="10,10" ChildAlign="Center"/>)", 5,
       "28,46 105,46 181,46 66,-6 143,-6 "},
      {R"(<FittingGrid CellSize="100,20" Spacing="50,0" Most="1.2" ChildAlign="Center"/>)", 2, "10,40 190,40 "},
      {R"(<RowLayout Enabled="false"/>)", 2, "125,40 125,40 "},
  };
  for (auto& [group, boxes, places] : cases)
    EXPECT_EQ(Places(Show(R"(Rect="center 300x100")", group, boxes)), places) << group;
}

TEST_F(Layouts, FitContentAndKeepAspect) {
  Node& fitting = Show(R"(Rect="center 1x1")", R"(<FitContent/><ColumnLayout Spacing="5" Padding="1,2,3,4"/>)", 3);
  // The widest box and the paddings at the sides make 50 + 1 + 2; three boxes, two spacings and
  // the other paddings make 60 + 10 + 3 + 4.
  EXPECT_EQ(fitting.Size(), Vec2(53, 77));
  fitting.Child(0)->Add<LayoutElement>()->Ignore = true;
  fitting.Child(1)->Add<LayoutElement>()->Preferred = {80, -1};
  LayoutNow(fitting);
  // The ignored box counts no more and the second one asks for 80: 80 + 3 wide, and 2 * 20 + 5 + 7
  // high.
  EXPECT_EQ(fitting.Size(), Vec2(83, 52));

  fitting.Child(2)->Add<FitContent>();
  fitting.Child(2)->Add<Unmeasured>();
  // The box fails in its own FitContent, then once more in that of the view, whose column asks
  // every visible child, and a third time when the column places them.
  for (auto name : {"FitContent", "FitContent", "ColumnLayout"}) ExpectLog(name + std::string(": how large?"));
  LayoutAll();  // the others go on
  // Left in the scene, it would fail again in each layout that follows.
  fitting.DestroyNow();

  Node& room = Show(R"(Rect="center 300x100")", "", 1);
  auto* keep = room.Child(0)->Add<KeepAspect>();
  keep->Aspect = 2;
  LayoutAll();
  // The room is 300x100: at an aspect of 2 the height limits what fits inside, while covering it
  // takes the full width and a height of 150.
  EXPECT_EQ(room.Child(0)->Size(), Vec2(200, 100));
  keep->By = KeepAspect::Around;
  LayoutAll();
  EXPECT_EQ(room.Child(0)->Size(), Vec2(300, 150));
}

TEST_F(Layouts, AListStaysWhereItIsPutOnceItIsFilled) {
  Node& view = Show(R"(Rect="center 400x400")", R"(<ScrollView Content="Rows"/>
    <Object Name="Rows" Anchors="0,1,1,1" Pivot="0.5,1" Size="0,0"> <ColumnLayout/> <FitContent Width="false"/> </Object>)",
                    0);
  auto* scroll = view.Get<ScrollView>();
  for (float place : {.3f, .6f}) {
    for (int i = 0; i < 30; ++i) view.Find("Rows")->AddChild("Row").SetRectAnchors({.Size = {100, 50}});
    // The second round adds 30 rows to the first 30 and lays them out without a frame. Either way
    // the list must have its new height before SetPosition, as the place is a part of what can be
    // scrolled.
    if (place > .5f) LayoutNow(view);
    else Loop::Step(.02f, false);
    scroll->SetPosition({0, place});
    // Enough frames for any later layout or scrolling to show itself by moving the list.
    for (int i = 0; i < 20; ++i) Loop::Step(.02f, false);
    EXPECT_NEAR(scroll->Position().y, place, .001f);
  }
}
