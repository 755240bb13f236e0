/*
 * Tests how logics listen, how bindings show properties, how tabs report changes and which cells
 * of a row get views. The views come from XML fragments. All tests but the one for bindings write
 * what they hear to a string and compare it whole, so the order of calls is checked along with
 * their number.
 */
#include "game/ui/elements/view_logic.h"

#include <gtest/gtest.h>

#include "engine/core/format.h"
#include "engine/core/testing.h"
#include "engine/scene/scene.h"
#include "game/binding/testing.h"
#include "game/foundation/container.h"
#include "game/ui/elements/elements.h"
#include "game/ui/elements/recycable_cells_element.h"
#include "game/ui/elements/tab_items.h"
#include "game/ui/elements/view_binding.h"

namespace ui {
namespace {

struct LogicTest : binding::ViewTest {
  void TearDown() override {
    ViewTest::TearDown();
    // The container is emptied last, so the base's teardown still finds the services, and none is
    // left for the next test.
    Container::Clear();
  }
  static Node& Show(const std::string& xml) { return *ViewTest::Show(nullptr, xml).Child(0); }
};

// Shared by all cells. It is taken or cleared between checks, as old marks would otherwise stay in
// front.
std::string trace;

struct CellView : ViewFacade {};
REFLECT(CellView, ViewFacade)
class CellLogic;
struct Cell : MvvmElement<CellLogic> {
  int number;
  Cell(std::shared_ptr<ViewPool> pool, int number) : MvvmElement(std::move(pool)), number(number) {}
};
// Writes +n when the logic of cell n starts and -n when it ends, so "-0+2" means that 0 went
// before 2 came.
class CellLogic : public ViewLogic<CellView, Cell> {
  void InitializeInternal() override { trace += "+" + std::to_string(Model->number); }
  void DeInitializeInternal() override { trace += "-" + std::to_string(Model->number); }
};

}  // namespace

TEST_F(LogicTest, ATutorialMutesButtonsButNotModels) {
  auto& tutorial = Container::Register<ITutorialController>();
  Node& view = Show(R"(<Object><Object><Button/></Object><Object><Button/><UnlockedTag/></Object></Object>)");
  auto &muted = *view.Child(0)->Get<Button>(), &pointedAt = *view.Child(1)->Get<Button>();
  Property<int> price;
  std::string heard;
  SubscribeAggregator aggregator(true);
  aggregator.ListenEvent(muted, [&] { heard += "m"; }, true);
  aggregator.ListenEvent(pointedAt, [&] { heard += "p"; });
  aggregator.ListenEvent(price, [&] { heard += "$"; });
  // Sets off all three sources in a fixed order and hands back what was heard, leaving it empty
  // for the next round.
  auto all = [&] {
    muted.Clicked();
    pointedAt.Clicked();
    price += 1;
    return std::exchange(heard, {});
  };
  // The first m comes from subscribing, as this button's handler was to be invoked at once; its
  // click gives the second.
  EXPECT_EQ(all(), "mmp$");
  {
    // Holds the lead until the block ends. The tagged button and the model's change still get
    // through.
    auto leads = tutorial.Leads.Hold();
    EXPECT_EQ(all(), "p$");
  }
  EXPECT_EQ(all(), "mp$");
  aggregator.Unsubscribe();
  EXPECT_EQ(all(), "");
}

TEST_F(LogicTest, PartsOfViewsFollowProperties) {
  Node& view = Show(R"(<Object Rect="center 10x10"><Image Color="#FFFFFF"/><CanvasGroup/></Object>)");
  auto& image = *view.Get<Image>();
  auto& group = *view.Get<CanvasGroup>();
  Property<bool> isOn{true}, isBroken{false}, isSeen{false};
  Property<int> mood{7};
  auto lit = ActiveBinding(view).Follow([](bool on, bool broken) { return on && !broken; }, isOn, isBroken);
  auto wide = SizeBinding(view, {20, 10}, {5, 5}).Follow(isOn);
  auto tinted = ColorBinding(image, {{"1", {1, 0, 0, 1}}, {"3", {0, 1, 0, 1}}, {"3", {0, 0, 1, 1}}}).Follow(mood);
  auto faded = FadeBinding(group).Follow(isSeen);
  EXPECT_EQ(image.Color, Color(1, 1, 1, 1));  // none is for 7
  EXPECT_EQ(group.Alpha, 0);
  mood = 3;
  EXPECT_EQ(image.Color, Color(0, 1, 0, 1));  // the first that fits
  EXPECT_EQ(view.Size(), Vec2(20, 10));
  isSeen = true;
  // Half of the default .5 seconds at a linear pace, so alpha is about .5.
  Wait(.25f);
  EXPECT_NEAR(group.Alpha, .5f, .05f);
  isSeen = false;
  // Hiding has no fade under the default options; one that took .5 seconds from here would still
  // be on its way.
  Wait(.25f);
  EXPECT_EQ(group.Alpha, 0);
  isBroken = true;
  EXPECT_FALSE(view.IsActive());
  isOn = false;
  EXPECT_EQ(view.Size(), Vec2(5, 5));
  // Lets go of both properties. They soon say on and not broken again, yet the view stays as it
  // was last told.
  lit = nullptr;
  isBroken = false;
  isOn = true;
  EXPECT_FALSE(view.IsActive());
  // The colour and the fade still follow mood and isSeen, so the changes below reach bindings
  // whose targets are gone.
  view.DestroyNow();
  mood = 1;
  isSeen = true;  // nobody is there to show it
  Step();
}

TEST_F(LogicTest, TabsTellOfChangesBeforeTheyCount) {
  Node& view = Show(R"(<Object><TabItemsElementView TabsContainer="."/></Object>)");
  TabItemsElementModel<int> tabs(
      {{1, "One", "Gallery/CollectionWindow/Tab"}, {2, "Two", "Gallery/CollectionWindow/Tab"}}, 0);
  tabs.Set(view);
  std::string heard;
  auto hear = [&](const char* what) {
    return [&, what](int) { heard += what + std::to_string(tabs.CurrentTab) + " "; };
  };
  auto set = tabs.OnSetTab.Subscribe(hear("set"));
  auto change = tabs.OnChangeActiveTab.Subscribe([&](int from, int to) { heard += Format("{0}>{1} ", from, to); });
  auto click = tabs.OnTabClick.Subscribe(hear("click"));
  tabs.SetCurrentTab(1);
  tabs.SetCurrentTab(1);
  view.Child(1)->Get<Button>()->Clicked();
  view.Child(1)->Get<Button>()->Clicked();
  tabs.SetCurrentTab(0);
  tabs.SetCurrentTab(2);
  // From 0, SetCurrentTab fires OnSetTab, whose listener still reads the old tab: set0. Leaving 1
  // or 2 fires OnChangeActiveTab instead: 1>2, 2>0. Setting the present tab again is silent, but a
  // click on it still tells OnTabClick.
  EXPECT_EQ(heard, "set0 1>2 click2 click2 2>0 set0 ");
  tabs.Destroy();
  EXPECT_EQ(view.ChildCount(), 0);
}

TEST_F(LogicTest, OnlyCellsInSightHaveViews) {
  Container::Register<ElementManager>();
  Node& view = Show(R"(<Object Rect="center 280x100">
    <RecycableCellsElementView Bounds="Bounds" CellsContainer="Bounds/Cells" CellTemplate="Gallery/CollectionWindow/Place" ElementMargin="1"/>
    <Object Name="Bounds" Rect="fill">
      <ScrollView Content="Cells" Horizontal="true" Vertical="false"/> <ScrollerElementView ScrollRect="." ElementContainer="Cells" Bounds="."/>
      <Object Name="Cells" Anchors="0,0,0,1" Pivot="0,0.5" Size="100,0"><RowLayout/><FitContent Height="false"/></Object>
    </Object>
    <Object Name="Pool" Rect="center 0x0"/></Object>)");
  auto facade = ParseTemplate("<Object Rect=\"center 10x10\"><CellView/></Object>", "cell.xml");
  auto pool = std::make_shared<ViewPool>(*facade->Get<ViewFacade>(), *view.Find("Pool"));
  RecycableCellsElementModel cells;
  ScrollerElementModel scroller;
  cells.Set(view);
  scroller.Set(*view.Find("Bounds"));
  auto show = [&](int count) {
    RecycableCellsElementModel::Elements elements;
    for (int i = 0; i < count; ++i) elements.push_back(std::make_shared<Cell>(pool, i));
    cells.SetElements(std::move(elements));
    Step();
    return std::exchange(trace, {});
  };
  // Ten cells, but only the first two are in sight and have logics.
  EXPECT_EQ(show(10), "+0+1");
  scroller.ScrollToElement(5, .5f, ScrollBorderType::Center);
  Step();
  // Cell 2 is missing: a jump makes no view for what it passes.
  EXPECT_EQ(std::exchange(trace, {}), "-0-1+3+4+5+6");
  float fifth = view.Find("Bounds")->Get<ScrollView>()->Position().x;
  scroller.ScrollToElement(99, .5f, ScrollBorderType::Center);  // there is none: back to the start
  EXPECT_EQ(view.Find("Bounds")->Get<ScrollView>()->Position().x, 0);
  // Scrolling by this id must stop exactly where scrolling to index 5 did.
  view.Find("Bounds/Cells")->Child(5)->Add<BehaviourElement>()->Id = "Shelf/5";
  Step();
  scroller.ScrollToElement("Shelf/5", .5f, ScrollBorderType::Center);
  EXPECT_EQ(view.Find("Bounds")->Get<ScrollView>()->Position().x, fifth);
  scroller.ScrollTo(0);
  auto slow = scroller.ScrollTo(1, .2f);
  // The second scroll ends the first at once, before its .2 seconds are over, and the view must
  // settle at .5, not at 1.
  auto next = scroller.ScrollTo(.5f, .2f);
  EXPECT_TRUE(slow.IsOver());
  Wait(.3f);
  EXPECT_TRUE(next.IsOver());
  EXPECT_NEAR(view.Find("Bounds")->Get<ScrollView>()->Position().x, .5f, 1e-4f);
  trace.clear();
  scroller.ScrollTo(0);
  Step();
  trace.clear();
  // The numbers are the same but the cells are new, so the old logics end before the new ones
  // start.
  EXPECT_EQ(show(2), "-0-1+0+1");
  EXPECT_EQ(view.Find("Bounds/Cells")->ChildCount(), 2);
  EXPECT_EQ(show(0), "-0-1");
  // The marks it returns are dropped, so that only those of Destroy are compared.
  show(1);
  cells.Destroy();
  EXPECT_EQ(trace, "-0");
  EXPECT_EQ(view.Find("Pool")->ChildCount(), 5);  // the most that were out at once
  trace.clear();
}

}  // namespace ui
