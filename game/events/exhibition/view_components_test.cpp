/*
 * Tests two of the exhibition's view parts on small views built from XML: the node that moves a
 * prize along its row, and the scaler that fits a grid to the screen. Time passes only through
 * Step, so the tests can look at a movement halfway.
 */
#include "engine/render/camera.h"
#include "engine/ui/layout.h"
#include "game/binding/testing.h"
#include "game/ui/tween_nodes/tween_node.h"

namespace events {
namespace {

// Its field names are what oldIndexField and newIndexField refer to in the template.
struct PrizeMoved {
  int From = 0, To = 0;
};
REFLECT(PrizeMoved, void, From, To)

struct ExhibitionViews : ViewTest {
  static Node& Make(const std::string& xml) { return Instantiate(*ParseTemplate(xml, "row.xml")); }
};

TEST_F(ExhibitionViews, MoveAPrizeToTheFront) {
  auto& view = Make(R"(<Object Name="View" Rect="center 500x100">
    <Object Name="Row" Rect="fill"> <RowLayout Spacing="10"/>
      <Object Name="A" Rect="center 100x100"/> <Object Name="B" Rect="center 100x100"/>
      <Object Name="C" Rect="center 100x100"/> <Object Name="D" Rect="center 100x100"/> </Object>
    <Object Name="Move"> <MoveHorizontalLayoutItemTweenNode oldIndexField="From" newIndexField="To" layout="../Row" duration="0.4"/> </Object>
  </Object>)");
  auto& row = *view.Find("Row");
  auto& layout = *row.Get<RowLayout>();
  auto play = [&](PrizeMoved moved) {
    auto run = ui::PlayNode(view.Find("Move")->Get<ui::TweenNode>(),
                            {{&valueType<PrizeMoved>, std::make_shared<PrizeMoved>(moved)}});
    run.Own();
    return run;
  };
  auto order = [&] {
    std::string names;
    for (auto& child : row.Children()) names += child->Name;
    return names;
  };
  // Lets the row place its children before the position of the first is noted.
  Step(.1f);
  float first = row.Find("A")->Position().x;

  auto run = play({.From = 2, .To = 0});
  Step(.2f);
  // Halfway through the 0.4 seconds the row's layout must be off, or it would put the moving items
  // back.
  EXPECT_FALSE(layout.IsEnabled());
  for (int i = 0; i < 5; ++i) Step(.1f);
  EXPECT_TRUE(run.IsOver());
  // C goes from 2 to 0, and A and B each make room by one place; D lies outside the move.
  EXPECT_EQ(order(), "CABD");
  EXPECT_TRUE(layout.IsEnabled());
  EXPECT_NEAR(row.Find("C")->Position().x, first, .01f);

  EXPECT_TRUE(play({.From = 1, .To = 1}).IsOver()) << "it is there already";
  run = play({.From = 3, .To = 1});
  Step(.1f);
  run.Stop();  // a tap hurries on, and it still arrives
  for (int i = 0; i < 5; ++i) Step(.1f);
  EXPECT_TRUE(layout.IsEnabled());
  // Starts from CABD: D goes from 3 to 1, and A and B move on.
  EXPECT_EQ(order(), "CDAB");
}

TEST_F(ExhibitionViews, FitTheirGridToTheScreen) {
  // The screen size is shared by the tests, so it is put back at the end.
  auto before = Screen::Size();
  auto& grid = Make(R"(<Object Name="Grid" Rect="center 500x100"> <GridLayout/>
    <GridScreenScaler Grid="." WidthHeightFactor="0">
      <MinSettings Resolution="1000,500" Size="100,50" Spacing="0,0"/> <MaxSettings Resolution="2000,500" Size="200,70" Spacing="10,0"/>
    </GridScreenScaler> </Object>)");
  auto& layout = *grid.Get<GridLayout>();
  // With factor 0 only the width counts. 800 lies below the least and 3000 above the most, so both
  // are held at the ends, while 1500 lies halfway.
  for (auto [width, cell, spacing] : {std::tuple(800, 100.f, 0.f), {1500, 150.f, 5.f}, {3000, 200.f, 10.f}}) {
    Screen::SetSize({width, 500});
    Step(.1f);
    EXPECT_FLOAT_EQ(layout.CellSize.x, cell) << width;
    EXPECT_FLOAT_EQ(layout.Spacing.x, spacing) << width;
  }
  Screen::SetSize(before);
}

}  // namespace
}  // namespace events
