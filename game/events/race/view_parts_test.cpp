/*
 * Builds small views from markup, binds them to one Stand, then changes that model and reads the
 * nodes back. Tweens and late updates need frames, so those tests wait between a change and its
 * check, while the tests of cells and texts look at once.
 */
#include "engine/ui/layout.h"
#include "game/binding/testing.h"

namespace {

struct Prize : Context {};
REFLECT(Prize, Context)

struct Stand : Context {
  Collection<Prize> Prizes;
  Property<float> Bars{.25f};
  Property<bool> IsHidden{true}, IsOwnLeft;
  Property<Ref<Node>> Own;
};
REFLECT(Stand, Context, Prizes, Bars, IsHidden, IsOwnLeft, Own)

struct FenceViews : binding::ViewTest {
  std::shared_ptr<Stand> stand = std::make_shared<Stand>();
};

TEST_F(FenceViews, EachPrizeTakesTheFirstFreePlace) {
  Node& view = *Show(stand, R"(<Object Name="Stand"> <Object Name="A"/> <Object Name="B"/>
    <CellsBinding Path="Prizes" Template="UI/Common/Then" Cells="A B" DeactivateUnusedCells="true"/> </Object>)")
                    .Find("Stand");
  // One piece for each cell: its name, or "-" when it is switched off, then its child count.
  // "A1-0" means that A holds one view and B is off and empty.
  auto places = [&] {
    std::string text;
    for (auto& cell : view.Children())
      text += (cell->IsActiveSelf() ? cell->Name : "-") + std::to_string(cell->ChildCount());
    return text;
  };
  EXPECT_EQ(places(), "-0-0");
  for (int i = 0; i < 3; ++i) stand->Prizes.Add(std::make_shared<Prize>());
  EXPECT_EQ(places(), "A1B1");  // one has no place
  // Views stay in their cells: B keeps its own, and the third prize, which found no place before,
  // doesn't move up into A. Only the next Add fills it.
  stand->Prizes.Remove(0);
  EXPECT_EQ(places(), "-0B1");
  stand->Prizes.Add(std::make_shared<Prize>());
  EXPECT_EQ(places(), "A1B1");
  // The old views must have left their cells before the new one looks for a place, hence
  // DestroyNow in OnItemsClear.
  stand->Prizes.SetItems({std::make_shared<Prize>()});  // within one frame
  EXPECT_EQ(places(), "A1-0");
}

TEST_F(FenceViews, ABarBeginsAnewWhenItIsFull) {
  Node& bar = *Show(stand, R"(<Object Name="Bar" Rect="left 0x10">
    <TweenModulusRectSizeBinding Path="Bars" minSize="0,10" maxSize="100,10" duration="0.2"/> </Object>)")
                   .Find("Bar");
  EXPECT_FLOAT_EQ(bar.Size().x, 25);
  // The value runs from 0.25 to 1.25 in 0.2 seconds, so halfway it is near 0.75 and the bar near
  // 75. Past 1 it starts from 0 again and ends at 25, where it began; only the check on the way
  // shows that it moved.
  stand->Bars = 1.25f;
  Wait(.1f);
  EXPECT_GT(bar.Size().x, 30);
  Wait(.2f);
  EXPECT_FLOAT_EQ(bar.Size().x, 25);
}

TEST_F(FenceViews, BoardsMakeRoomAndKnowWhereTheyAre) {
  Node& view = Show(stand, R"xml(<Object Name="Mark" Rect="center 0,0 1x1">
      <TransformIsRelativeToTargetBinding Path="Own" ResultPath="IsOwnLeft" Type="IsRight"/> </Object>
    <Object Name="Board" Rect="center -50,0 136x100"> <LayoutElement Preferred="136,100"/> <ObjectBinding Path="Own"/>
      <PreferredSizeTweenSetter/> <BoolFloatEventBinding Path="IsHidden" FalseValue="136"
        Event=".:PreferredSizeTweenSetter.SetTargetSize"/>
      <ClipPlayer> <Clip Name="Standing"> <Event Time="0.1" Call=".:PreferredSizeTweenSetter.SetDuration(0.3)"/> </Clip>
      </ClipPlayer> </Object>)xml");
  auto width = [&] { return PreferredSize(*view.Find("Board"), 0); };
  EXPECT_FLOAT_EQ(width(), 0);  // at once, at first
  // Long enough for the clip's event at 0.1 seconds, which sets the duration to 0.3. Until then it
  // is 0 and sizes change at once. The mark lies at 0 and the board at -50, so apart.x is 50 and
  // IsRight holds.
  Wait(.2f);
  EXPECT_TRUE(stand->IsOwnLeft);
  stand->IsHidden = false;
  Wait(.1f);
  EXPECT_GT(width(), 0);
  EXPECT_LT(width(), 136);
  Wait(.4f);
  EXPECT_FLOAT_EQ(width(), 136);
}

TEST_F(FenceViews, NamesTakeASecondLineBeforeTheyEndInDots) {
  Node& view = Show(stand, R"(<Object Name="Who" Rect="center 132x66">
      <TextWithEllipsis Style="Bar" Size="27" Fit="true" LeastSize="24"/> </Object>)");
  auto& text = *view.Find("Who")->Get<Text>();
  auto shown = [&](std::string name) {
    text.Value = std::move(name);
    text.Refresh();
    return text.Value;
  };
  EXPECT_EQ(shown("Nearly Straight"), "Nearly Straight");
  EXPECT_EQ(shown("Player_71086823"), "Player_71086823");
  EXPECT_EQ(shown("WWWWWWWWWWWWWWW"), "WWWWWWWWW...");
  // On one line the width at size 27 may be 132 * 27 / 24 = 148.5, as the text can still shrink to
  // 24. HasChanged compares only text and size, so it is the new name that brings the new cut.
  text.Wrap = false;
  EXPECT_EQ(shown("Nearly Straight by now"), "Nearly St...");
}

}  // namespace
