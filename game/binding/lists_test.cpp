/*
 * Runs the list bindings against real views built from XML, without a window. The fixture writes
 * small templates into a temporary catalogue and hangs a page over one shared shelf of things; a
 * test then shows a view on that page, changes the shelf and compares label texts, child counts,
 * names or positions. Some bindings answer within the change itself, others need frames, so a
 * check right after a change is as deliberate as one behind a frame. Views shown in the same test
 * follow the same shelf.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "engine/assets/catalogue.h"
#include "engine/core/testing.h"
#include "engine/device/testing.h"
#include "engine/loop.h"
#include "engine/scene/scene.h"
#include "engine/ui/canvas.h"
#include "engine/ui/pointers.h"
#include "game/binding/lists/animated_grids.h"
#include "game/binding/lists/page_columns.h"
#include "game/binding/lists/ring.h"
#include "game/binding/lists/scroll_grids.h"
#include "game/binding/lists/snap_scroll.h"

// Lists as views write them, over a model that changes.
namespace {

// The second argument names the template that shows the thing where a binding doesn't fix one, so
// a test can mix views in one list, or ask for one that doesn't exist.
struct Thing : binding::Context, IPageContext {
  Property<std::string> Name;
  explicit Thing(std::string name, std::string view = "Page") : IPageContext(std::move(view)), Name(std::move(name)) {}
};
REFLECT(Thing, Context, Name)
struct OtherThing : Thing {
  using Thing::Thing;
};
REFLECT(OtherThing, Thing)

struct Shelf : binding::Context {
  Collection<Thing> Things;
  Property<std::shared_ptr<Thing>> Page;
  VariableContext<Thing> Best;
  Property<float> Count = 0;
  Property<Vec2> Place;
  Property<bool> IsDragging = false;
};
// The paths in the XML below are the names given here; a member that a view is to follow has to be
// in this list.
REFLECT(Shelf, Context, Things, Page, Best, Count, Place, IsDragging)

// Says what it shows, and how often something was made for it.
int made = 0;
struct Label : ValueBinding<std::string> {
  Label() { ++made; }
  std::string Shown;

protected:
  void OnChange() override { Shown = Value() ? *Value() : "?"; }
};
REFLECT(Label, Binding)

struct Drags : Component {
  std::string Said;
  void OnBeginDrag(PointerEvent&) override { Said += "begin "; }
  void OnDrag(PointerEvent&) override { Said += "drag "; }
  void OnEndDrag(PointerEvent&) override { Said += "end "; }
};
REFLECT(Drags, Component)

class Lists : public testing::Test {
protected:
  // The templates have to be in the catalogue before the first view is shown, and the shelf on the
  // page before a binding looks for its context.
  void SetUp() override {
    std::ofstream index(files.path.string() + "/index.txt");
    // Writes a template and its line in the index together; the key is both the name that the
    // bindings ask for and the name of the file.
    auto add = [&](const std::string& key, const std::string& xml) {
      index << "view\t" << key << '\t' << key << ".xml\n";
      std::ofstream(files.path.string() + "/" + key + ".xml") << xml;
    };
    add("Row", R"(<Object Rect="top 100x100"> <Label Path="Name"/> </Object>)");
    add("Page", R"(<Object Rect="center 100x50"> <Label Path="Name"/> </Object>)");
    add("Line", R"(<Object Rect="center 300x100"/>)");
    add("Cell", R"(<Object Rect="left 100x100"/>)");
    add("Block", R"(<Object Rect="left 100x100"> <RowLayout/> <FitContent/> </Object>)");
    add("Column",
        R"(<Object Rect="center 100x50"> <Label Path="Name"/> <ColumnPriority/> <ColumnVisibility isVisible="true"/> </Object>)");
    add("Animated", R"(
      <Object Rect="center 100x100">
        <ClipPlayer PlayOnEnable="false"> <Clip Name="Showing"> <Track Field="Scale" Keys="0,0 0.5,1"/> </Clip> </ClipPlayer>
        <SimpleAnimatedItem/>
      </Object>)");
    add("Clipless", R"(<Object Rect="center 100x50"> <Label Path="Name"/> <SimpleAnimatedItem/> </Object>)");
    // Closed before the catalogue opens, or lines still in the stream's buffer would be missing
    // from what it reads.
    index.close();
    Catalogue::Open(files.path.string());
    page = &Scene::Root().AddChild("Page");
    page->SetRectAnchors({.Size = {1000, 1000}});
    page->Add<ItemDataContext>()->Context = shelf;
    // The counter is global and outlives a test, so each one starts it again from zero.
    made = 0;
  }
  void TearDown() override { Scene::Clear(); }

  // The parsed template stays in the fixture for the whole test, not just for the call. One frame
  // has run when the view is returned, so the first check sees it filled.
  Node& Show(const std::string& xml) {
    views.push_back(ParseTemplate(xml, "test.xml"));
    Node& view = Instantiate(*views.back(), page);
    Frame();
    return view;
  }
  // Names start at "a" in each call and wrap after "z": Fill(3) and then Fill(7) gives a b c a b c
  // d e f g, and thing 27 of a single fill is "b".
  void Fill(int count) {
    for (int i = 0; i < count; ++i)
      shelf->Things.Add(std::make_shared<Thing>(std::string(1, static_cast<char>('a' + i % 26))));
  }
  static void Frame(float seconds = .02f) { Loop::Step(seconds, false); }
  // Rounded, since a float such as .24f divided by .02 can come out just under 12 and would lose a
  // frame.
  static void Frames(float seconds) {
    for (int i = ToInt(Round(seconds / .02)); i > 0; --i) Frame();
  }
  // What the views below say, in their order: "a b (c)", hidden ones in brackets.
  static std::string Said(const Node& view) {
    std::string said;
    for (auto* label : view.AllBelow<Label>(true))
      said += (said.empty() ? "" : " ") + (label->Object().IsActive() ? label->Shown : "(" + label->Shown + ")");
    return said;
  }

  TempFolder files;
  std::vector<std::unique_ptr<Node>> views;
  std::shared_ptr<Shelf> shelf = std::make_shared<Shelf>();
  Node* page = nullptr;
};

}  // namespace

// "Clipless" has the animated item but no clip to play. The log line is announced before the view
// is shown, and the second thing has to get its view in spite of the first.
TEST_F(Lists, GoOnBehindAnItemWhoseViewFails) {
  shelf->Things.Add(std::make_shared<Thing>("a", "Clipless"));
  shelf->Things.Add(std::make_shared<Thing>("b"));
  ExpectLog("there is no clip Showing");
  Node& view = Show(R"(<Object> <AnimatedGridBinding Path="Things"/> </Object>)");
  EXPECT_EQ(Said(view), "a b");
}

// No frame runs between a change and its check: this grid follows at once. Insert(99) on three
// things appends, and the names of the children are their places in the list.
TEST_F(Lists, FollowWhatHappensToTheModel) {
  Fill(2);
  Node& grid =
      Show(R"(<Object Rect="fill"> <GridBinding Path="Things" Template="Row" RespectSorting="true"/> </Object>)");
  EXPECT_EQ(Said(grid), "a b");
  shelf->Things.Insert(0, std::make_shared<Thing>("first"));
  shelf->Things.Insert(99, std::make_shared<Thing>("last"));
  EXPECT_EQ(Said(grid), "first a b last");
  EXPECT_EQ(grid.Child(0)->Name, "0");
  EXPECT_EQ(grid.Child(3)->Name, "3");
  // The list is first a b last here: "a" gets a new name in place, then Remove(2) takes "b".
  shelf->Things[1]->Name = "new";
  shelf->Things.Remove(2);
  EXPECT_EQ(Said(grid), "first new last");
  shelf->Things.Clear();
  EXPECT_EQ(grid.ChildCount(), 0);
  Fill(1);
  EXPECT_EQ(Said(grid), "a");
}

// A tab that is no longer chosen goes to the end of the rest, not back to its place in the model:
// with "b" chosen the rest is a c, and choosing "a" makes it c b.
TEST_F(Lists, PutTheChosenTabInAPlaceOfItsOwn) {
  Fill(3);
  Node& view = Show(R"(<Object Rect="fill"> <Object Name="Rest"/> <Object Name="Chosen"/> <Object Name="Tabs">
      <TabsCollectionBinding Path="Things" Template="Row" NotSelectedParent="../Rest" SelectedParent="../Chosen"/>
    </Object> </Object>)");
  auto said = [&] { return Said(*view.Find("Rest")) + "|" + Said(*view.Find("Chosen")); };
  EXPECT_EQ(said(), "a b c|");
  shelf->Things.SelectItem(1);
  EXPECT_EQ(said(), "a c|b");
  shelf->Things.SelectItem(0);
  EXPECT_EQ(said(), "c b|a");
  shelf->Things.Remove(1);
  EXPECT_EQ(said(), "c|a");
  // The selection is an index and stays 0, so the new thing takes over the chosen place and "a"
  // moves to the end of the rest.
  shelf->Things.Insert(0, std::make_shared<Thing>("new"));  // where the chosen one was
  EXPECT_EQ(said(), "c a|new");
  shelf->Things.Clear();
  EXPECT_EQ(said(), "|");
}

// "b" has no page, and by type neither "a" nor "b" has a template, so views and things don't line
// up one to one.
TEST_F(Lists, KeepTheirPlacesWhenAnItemHasNoView) {
  shelf->Things.Add(std::make_shared<Thing>("a"));
  shelf->Things.Add(std::make_shared<Thing>("b", "Missing"));
  shelf->Things.Add(std::make_shared<OtherThing>("c"));
  ExpectLog("there is no view Missing");
  Node& pages = Show(R"(<Object Rect="fill"> <PageCollectionBinding Path="Things"/> </Object>)");
  Node& byType = Show(
      R"(<Object Rect="fill"> <GridBindingByType Path="Things"> <Type Type="OtherThing" Template="Row"/> </GridBindingByType> </Object>)");
  EXPECT_EQ(Said(pages), "a c");
  EXPECT_EQ(Said(byType), "c");
  // This takes "b", which has no view: neither list may drop "c" in its stead. The second
  // Remove(1) then has to find "c", so the gap must have closed too.
  shelf->Things.Remove(1);
  EXPECT_EQ(Said(pages), "a c");
  EXPECT_EQ(Said(byType), "c");
  shelf->Things.Remove(1);
  EXPECT_EQ(Said(pages), "a");
  EXPECT_EQ(Said(byType), "");
}

TEST_F(Lists, SpreadOverRowsAndColumns) {
  Fill(5);
  auto lines = [](Node& view) {
    std::string said;
    for (auto& line : view.Children()) said += "[" + Said(*line) + "]";
    return said;
  };
  Node& rows = Show(R"(<Object Rect="fill"> <RowsBinding Path="Things" Template="Row" Rows="A B" ItemsPerRow="2"/>
                         <Object Name="A" Rect="fill"/> <Object Name="B" Rect="fill"/> </Object>)");
  // With two to a row, A takes a b; B is the last one and takes c d and also e.
  EXPECT_EQ(lines(rows), "[a b][c d e]") << "the last row takes what is too much";
  Node& columns = Show(R"(<Object Rect="fill"> <Canvas/> <ColumnsBinding Path="Things" Template="Row" Columns="A B"/>
                            <Object Name="A" Rect="fill"> <Object Rect="top 9x9"/> </Object> <Object Name="B" Rect="fill"/> </Object>)");
  for (auto& column : columns.Children()) column->SetRectAnchors({.Size = {100, 0}});
  EXPECT_EQ(lines(columns), "[a b c d e][]") << "of equal ones the first";
  Node& dynamic =
      Show(R"(<Object Rect="fill"> <DynamicRowBinding Path="Things" Template="Row" RowTemplate="Line"/> </Object>)");
  EXPECT_EQ(lines(dynamic), "[a b][c d][e]");
  // Rows that the view brought along stay and are merely empty, hence two pairs of brackets; lines
  // that the binding made from its template go with their items.
  shelf->Things.Clear();
  EXPECT_EQ(lines(rows), "[][]");
  EXPECT_EQ(lines(dynamic), "");
}

TEST_F(Lists, SomethingStandsBetweenNeighbours) {
  Fill(3);
  Node& row = Show(
      R"(<Object Rect="fill"> <SeparatedGridBinding Path="Things" Template="Row" SeparatorTemplate="Line"/> </Object>)");
  // Three things and the two separators between them; child 1 is a separator, known by the 300
  // width of "Line".
  EXPECT_EQ(row.ChildCount(), 5);
  EXPECT_EQ(row.Child(1)->Size().x, 300);
  // Removing the last thing has to take the separator before it along, or four children would be
  // left.
  shelf->Things.Remove(2);
  EXPECT_EQ(row.ChildCount(), 3);
  EXPECT_EQ(Said(row), "a b");
  shelf->Things.Clear();
  EXPECT_EQ(row.ChildCount(), 0);
}

TEST_F(Lists, ColumnsHavePlacesForTheMostImportant) {
  Node& view = Show(R"(<Object Rect="fill"> <PageColumnsBinding Path="Things" Template="Column">
      <Columns> <Column Transform="A" MaxAmount="2"/> <Column Transform="B" MaxAmount="1"/> </Columns> </PageColumnsBinding>
      <Object Name="A"/> <Object Name="B"/> </Object>)");
  auto* binding = view.Get<PageColumnsBinding>();
  // Filled only after the view is shown, so the columns have to take in things that arrive one by
  // one.
  Fill(4);
  struct {
    int column;
    float priority;
  } wishes[] = {{0, 5}, {0, 3}, {0, 3}, {1, 1}};
  std::vector<ColumnPriority*> all = view.AllBelow<ColumnPriority>(true);
  ASSERT_EQ(all.size(), 4u);
  for (auto* priority : all) {
    // The wish is found by the letter on the label, so the order in which the views are found
    // doesn't matter: "c" gets wishes[2].
    auto& wish = wishes[priority->Get<Label>()->Shown[0] - 'a'];
    priority->ColumnIndex = wish.column;
    priority->Priority = wish.priority;
  }
  // Column A has two places: "a" with 5 and "b" with 3 get them. "c" has 3 as well but comes
  // later, so it moves to B and pushes out "d" with 1, which waits hidden in A.
  binding->RearrangeItems();
  EXPECT_EQ(Said(*view.Find("A")), "a b (d)");
  EXPECT_EQ(Said(*view.Find("B")), "c");
  // Hiding "a" frees a place without a call to RearrangeItems: "c" returns to the column it wished
  // for, and "d" gets the one place in B.
  view.Find("A")->Child(0)->Get<ColumnVisibility>()->SetVisible(false);
  EXPECT_EQ(Said(*view.Find("A")), "b c (a)");
  EXPECT_EQ(Said(*view.Find("B")), "d");
}

// Each row takes 110 units, 100 of its own and 10 of space. The viewport of 250 touches three rows
// at the start, and a fourth is kept ready below, at 3 * 110 = 330.
TEST_F(Lists, RecycledOnesHaveViewsOnlyForWhatIsInSight) {
  Fill(1000);
  Node& view = Show(R"(
    <Object Rect="center 300x250">
      <ScrollView Content="Content"/>
      <RecycableList ItemTemplate="Row" ViewportRect="." ContentRect="Content" Space="10"/>
      <RecycableListBinding Path="Things"/>
      <Object Name="Content" Rect="top 300x0"/>
    </Object>)");
  Node& content = *view.Find("Content");
  // There is a space between rows but none behind the last, hence the 10 taken off.
  EXPECT_EQ(content.Size().y, 1000 * 110 - 10);
  EXPECT_EQ(Said(content), "a b c d");
  EXPECT_EQ(content.Child(3)->LocalPosition(), Vec3(0, -330, 0));

  auto scroll = [&](float to) {
    Anchors anchors = content.RectAnchors();
    anchors.Position.y = to;
    content.SetRectAnchors(anchors);
    Frame();
  };
  // Row 0 ends at 100 and is out of sight at 120, so its view now shows row 4 and keeps its place
  // among the children.
  scroll(120);
  EXPECT_EQ(content.Child(0)->Name, "4") << "the view that left is the one that came";
  // Small steps first, then a jump so far that no row stays in sight; neither way may make another
  // view.
  for (float at = 120; at < 5000; at += 37) scroll(at);
  scroll(90000);
  EXPECT_EQ(made, 5) << "the template's and four more";

  // At 90000 the first row in sight is 818, as 90000 / 110 is a little over 818, so thing 820 has
  // a view that must follow its name.
  shelf->Things[820]->Name = "now";
  EXPECT_NE(Said(content).find("now"), std::string::npos);
  shelf->Things.Clear();
  Fill(2);
  Frame();
  // Views left over are switched off and kept for later, so the active ones are counted and not
  // the children.
  EXPECT_EQ(std::ranges::count_if(content.Children(), [](auto& row) { return row->IsActive(); }), 2);
  page->Get<ItemDataContext>()->SetContext(std::make_shared<Shelf>());
  Frame();
  EXPECT_EQ(std::ranges::count_if(content.Children(), [](auto& row) { return row->IsActive(); }), 0);
}

// Three things make a round of 330 units. Four steps of 110 forward are one round and one step,
// which puts "b" first; 31 steps back are ten rounds and one step, which puts "c" first.
TEST_F(Lists, BehindTheLastItemOfARingComesTheFirst) {
  Fill(3);
  Node& view = Show(R"(
    <Object Rect="center 300x250">
      <RingRecycleList ItemTemplate="Row" ViewportRect="." ContentPivot="Tape" Axis="Vertical" Space="10"/>
      <RingRecycleListBinding Path="Things"/>
      <Object Name="Tape" Rect="top 0x0"/>
    </Object>)");
  auto& ring = *view.Get<binding::RingRecycleList>();
  auto inSight = [&](float moved) {
    ring.SetContentPosition(moved);
    Frame();
    std::string all;
    for (auto* item : ring.GetVisibleItems()) all += item->GetBelow<Label>()->Shown;
    return all;
  };
  EXPECT_EQ(inSight(0), "abc");
  EXPECT_EQ(inSight(-110 * 4), "bca");
  EXPECT_EQ(inSight(110 * 31), "cab");
  shelf->Things.Remove(2);
  Frame();
  // Two things fill only 220 of the 250 units, so the first comes round again below them.
  EXPECT_EQ(inSight(0), "aba") << "a short one is seen twice";
  shelf->Things.Clear();
  Frame();
  EXPECT_EQ(inSight(0), "");
}

TEST_F(Lists, CellsInSightScrollToTheSelectedItem) {
  Fill(30);
  const char* parts = R"(CellTemplate="Cell" RecycableCells="/Cells" ContentRect="." ViewportRect="/" Path="Things")";
  auto show = [&](const std::string& binding) -> Node& {
    Node& root = Show(
        R"(<Object Name="Grid" Rect="center 300x100"> <Object Name="Cells"> <RecycableCells bounds="/" poolTransform="." itemTemplate="Row"/> </Object>
      <Object Name="Content" Rect="left 0x100"> <RowLayout/> <FitContent/> <)" +
        binding + " " + parts + "/> </Object> </Object>");
    return *root.Find("Content");
  };
  // References from "/" lead to the top of the page's tree, which is this view's own template.
  Node& chunks = show(R"(ChunkGridBinding ChunkSize="10" ChunkBlockTemplate="Block" SeparatorBlockTemplate="Cell")");
  // Thirty things make three blocks of ten with two separators between them: five children, and 30
  // * 100 + 2 * 100 = 3200 wide.
  EXPECT_EQ(chunks.ChildCount(), 5);
  EXPECT_EQ(chunks.Size().x, 3200);
  EXPECT_EQ(Said(chunks), "a b c");
  // The content moves left as the list scrolls on, so the sign is turned to give the distance
  // scrolled.
  auto at = [](Node& content) { return -content.RectAnchors().Position.x; };
  // Thing 10 is the first of the second block: ten cells and a separator lie before it, which
  // makes 1100. No selection leads back to the start.
  for (auto [selected, to] : {std::pair(5, 0), {10, 1100}, {24, 2500}, {-1, 0}}) {
    shelf->Things.SelectItem(selected);
    EXPECT_EQ(at(chunks), to) << selected;
  }
  Node& cells = show(
      R"(RecycableCellsBinding ScrollDuration="0" ClampScrolling="true" IgnoreNegativeIndex="true" Alignment="Center" EndScrollBorder="0")");
  shelf->Things.SelectItem(10);
  // Cell 10 starts at 1000; centred in a viewport of 300 it has 100 on either side, so the content
  // moves by 900.
  EXPECT_EQ(at(cells), 900);
  shelf->Things.SelectItem(-1);
  // With IgnoreNegativeIndex the list stays where it is when the selection goes, unlike the chunks
  // above.
  EXPECT_EQ(at(cells), 900);
  shelf->Things.SelectItem(29);
  Frame();
  // Centring cell 29 would take 2800, but 3000 of content in a viewport of 300 ends at 2700.
  // Things 27 to 29 are in sight there, named b c d.
  EXPECT_EQ(at(cells), 2700) << "no further than the end";
  EXPECT_EQ(Said(cells), "b c d");
  auto other = std::make_shared<Shelf>();
  other->Things.Add(std::make_shared<Thing>("other"));
  page->Get<ItemDataContext>()->SetContext(other);
  Frame();
  EXPECT_EQ(Said(chunks), "other");
  // A new context replaces everything: one thing needs one block and no separator.
  EXPECT_EQ(chunks.ChildCount(), 1);
}

TEST_F(Lists, ACarouselSelectsWhatGlidesIntoTheMiddle) {
  Fill(3);
  Node& view = Show(R"(
    <Object Rect="center 1000x300">
      <ScrollView Content="Content" Horizontal="true" Vertical="false"/> <SnapScroll/> <SnapSrollBinding Path="Things" Template="Page"/>
      <Object Name="Content" Rect="center 0x300"/>
    </Object>)");
  Node& content = *view.Find("Content");
  EXPECT_EQ(shelf->Things.SelectedIndex, 0);
  // Item i is in the middle when the content is at -400 * i. So -600 and -200 lie halfway between
  // two items and pin down which one wins, while -390 is just short of item 1 and leaves a glide
  // of 10.
  for (auto [x, index] : {std::pair(-600.f, 2), {-200.f, 0}, {-390.f, 1}}) {
    content.SetLocalPosition({x, 0, 0});
    Frame();
    EXPECT_EQ(shelf->Things.SelectedIndex, index) << x;
  }
  Frames(2);
  EXPECT_EQ(content.LocalPosition().x, -400);
  EXPECT_EQ(content.Child(1)->LocalScale().x, 1);
  // The neighbour is 400 from the middle and its scale is ScaleDistance over that, .625, which is
  // above MinScale. The item in the middle is held at MaxScale.
  EXPECT_NEAR(content.Child(0)->LocalScale().x, 250 / 400.f, .01);
  EXPECT_NEAR(content.Child(1)->Position().x, view.Position().x, .01);
  shelf->Things.Clear();
  Frame();
  EXPECT_EQ(shelf->Things.SelectedIndex, -1);
}

TEST_F(Lists, AnimatedViewsComeInTurnAndLeaveWithTheirExit) {
  Fill(3);
  Node& view =
      Show(R"(<Object> <PresentationGridBinding Path="Things" Template="Animated" Interval="0.2"/> </Object>)");
  auto isPlaying = [&](int i) { return view.Child(i)->Get<ClipPlayer>()->IsPlaying(); };
  Frame();
  // Only .04 seconds have gone by, so the first is alone. At .28 the second has started, at .2,
  // and the third has to wait until .4.
  EXPECT_TRUE(isPlaying(0));
  EXPECT_FALSE(isPlaying(1));
  Frames(.24f);
  EXPECT_TRUE(isPlaying(1));
  EXPECT_FALSE(isPlaying(2));
  Frames(1);
  // A Ref turns false once its node is destroyed, so the test can ask whether the exit is over
  // without touching a dead node.
  Ref<Node> leaving = view.Child(1);
  shelf->Things.Remove(1);
  Frames(.3f);
  ASSERT_TRUE(leaving);
  // The clip takes .5 seconds from scale 0 to 1 and runs backwards as the exit: after .3 seconds
  // about .4 is left, and after another .3 the view is gone.
  EXPECT_LT(leaving->LocalScale().x, .6f);
  shelf->Things.Insert(1, std::make_shared<Thing>("new"));
  // The children are now a, the leaving b, new and c; the new view takes its name from the model,
  // where the leaving one no longer counts.
  EXPECT_EQ(view.Child(2)->Name, "1") << "before the next item, whoever is leaving there";
  Frames(.3f);
  EXPECT_FALSE(leaving);
  shelf->Things.Remove(0);
  view.SetActive(false);
  Frame();
  view.SetActive(true);
  EXPECT_EQ(view.ChildCount(), 2) << "an exit that nobody can see is over";
}

TEST_F(Lists, NotificationsStayForAWhile) {
  Node& view = Show(R"(<Object> <NotificationQueueBinding Path="Things" Template="Animated"/> </Object>)");
  Fill(2);
  // Taking a thing out of the model doesn't shorten its stay: both views are there after 1.4
  // seconds and gone after 1.6.
  shelf->Things.Remove(0);
  Frames(1.4f);
  EXPECT_EQ(view.ChildCount(), 2);
  Frames(.2f);
  EXPECT_EQ(view.ChildCount(), 0);
}

TEST_F(Lists, GlidingLayoutsHaveAPlaceForEach) {
  Fill(3);
  auto places = [&](const std::string& layout) {
    Node& view = Show("<Object> <GridBinding Path=\"Things\" Template=\"Page\"/> <" + layout + "/> </Object>");
    // Long enough for the items to come to rest, so the places can be compared exactly.
    Frames(5);
    std::vector<Vec2> at;
    for (auto& child : view.Children()) at.emplace_back(child->LocalPosition());
    return at;
  };
  // Counted from the last item at 0, the first gap is 10 and the next is 10 * .5 = 5, which puts
  // the first item at 15.
  EXPECT_EQ(places(R"(SmoothGrid Spacing="10,0" SpacingMultiplier="0.5")"),
            (std::vector<Vec2>{{15, 0}, {10, 0}, {0, 0}}));
  EXPECT_EQ(places(R"(FanGrid OffsetY="0,1" Rotation="0,0")"), (std::vector<Vec2>{{-10, 10}, {0, 10}, {10, 10}}));
  Fill(7);
  auto table = places("TableGrid");
  // Ten things now, in five columns and two rows 10 apart, centred: x runs from -20 to 20 and y
  // from -5 to 5. Limiting the rows instead swaps the two axes.
  EXPECT_EQ(table[0], Vec2(-20, -5));
  EXPECT_EQ(table[9], Vec2(20, 5));
  table = places(R"(TableGrid AxisLimitation="Rows")");
  EXPECT_EQ(table[0], Vec2(-5, -20));
}

TEST_F(Lists, ADelayedViewThatIsNoLongerWantedDoesNotCome) {
  Node& view = Show(R"(<Object> <DelayedSmoothGridBinding Path="Things" Template="Row"/> </Object>)");
  Fill(3);
  // No frame has run, so "a" is still waiting for its view and has to be struck from the queue,
  // not from the children.
  shelf->Things.Remove(0);
  EXPECT_EQ(Said(view), "");
  Frames(.24f);
  EXPECT_EQ(Said(view), "b c");
  Fill(1);
  // Clears both kinds at once: b and c, which are shown, and the new thing, which is still
  // waiting.
  shelf->Things.Clear();
  Frames(.24f);
  EXPECT_EQ(Said(view), "");
}

TEST_F(Lists, PagesFollowTheModelInAPropertyOrAPlace) {
  Node& byProperty = Show(R"(<Object> <PageBinding Path="Page"/> </Object>)");
  Node& byPlace = Show(R"(<Object> <ItemBinding Path="Best" Template="Row"/> </Object>)");
  shelf->Page = std::make_shared<Thing>("old", "Row");
  shelf->Page = std::make_shared<Thing>("new");
  shelf->Best = std::make_shared<Thing>("good");
  shelf->Best = std::make_shared<Thing>("better");
  // A page may load in real time, which stepping the loop doesn't pass, so each try also sleeps a
  // millisecond. After 200 tries it gives up and the check below reports it.
  for (int i = 0; i < 200 && Said(byProperty).empty(); ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    Frame();
  }
  // Gives the page asked for first a chance to turn up late, which would show as "old".
  Frames(.1f);
  EXPECT_EQ(Said(byProperty), "new") << "what was asked for before does not come later";
  EXPECT_EQ(Said(byPlace), "better");
  shelf->Page = nullptr;
  shelf->Best = nullptr;
  EXPECT_EQ(Said(byProperty) + Said(byPlace), "");
}

TEST_F(Lists, PlacesAndNumbersShapeTheView) {
  shelf->Place = Vec2(.5f, 2);
  shelf->Count = 2.7f;
  Node& placed = Show(R"(<Object Rect="center 9x9"> <RelativePositionBinding Path="Place" Max="100,50"/> </Object>)");
  Node& repeated =
      Show(R"(<Object> <RepeatTemplateBinding Path="Count" Template="Line" Additive="1" Multiplayer="2"/> </Object>)");
  // x is .5 * 100 = 50; y is 2, held at 1, so it gets the whole 50 of Max.
  EXPECT_EQ(placed.RectAnchors().Position, Vec2(50, 50));
  // The count is cut to 2 before it is used: 2 * 2 + 1 = 5. With -1 the sum is -1, which gives no
  // children.
  EXPECT_EQ(repeated.ChildCount(), 5);
  shelf->Count = -1;
  EXPECT_EQ(repeated.ChildCount(), 0);
}

TEST_F(Lists, ADragIsToldToTheModelAndToWhoeverIsAbove) {
  Node& view =
      Show(R"(<Object> <Drags/> <Object Name="Card"> <IsDraggingBinding Path="IsDragging"/> </Object> </Object>)");
  // The handlers are called directly, with no pointer involved, so the parent hears of the drag
  // only if the binding passes each event on.
  Component* card = view.Child(0)->Components()[0].get();
  PointerEvent event;
  card->OnBeginDrag(event);
  EXPECT_TRUE(shelf->IsDragging);
  card->OnDrag(event);
  card->OnEndDrag(event);
  EXPECT_FALSE(shelf->IsDragging);
  EXPECT_EQ(view.Get<Drags>()->Said, "begin drag end ");
  card->OnBeginDrag(event);
  view.SetActive(false);  // nobody tells it of the end
  EXPECT_FALSE(shelf->IsDragging);
}
