/*
 * Compares a list that makes a view for each row with one that makes them for the visible rows
 * only, when it opens and while it scrolls. List holds the model and a page with the data context;
 * Open instantiates the parsed XML below that page, and ScrollTo moves the rows and runs a frame.
 * Both kinds go through the same benchmark code, which takes the XML as a template argument.
 */
#include <benchmark/benchmark.h>

#include "engine/assets/catalogue.h"
#include "engine/assets/template.h"
#include "engine/loop.h"
#include "engine/scene/scene.h"
#include "engine/ui/canvas.h"
#include "game/binding/binding.h"

// A list of 1,000 rows of the gallery: one view for each, and only those in sight. Counted are the views that exist and
// those that scrolling has made.
namespace {

struct RowModel : Context {
  Property<std::string> Icon{"star"}, Name{"Star"};
  Property<int> Number;
};
REFLECT(RowModel, Context, Icon, Name, Number)

struct RowsModel : Context {
  Collection<RowModel> Rows;
};
REFLECT(RowsModel, Context, Rows)

constexpr auto Plain = R"(<Object Name="List" Rect="center 368x400"> <ScrollView Content="Rows"/>
  <Object Name="Rows" Rect="top 368x0"> <ColumnLayout Spacing="8"/> <FitContent Width="false"/>
    <GridBinding Path="Rows" Template="Gallery/Lists/NumberedRow"/> </Object> </Object>)";
constexpr auto Recycled = R"(<Object Name="List" Rect="center 368x400"> <ScrollView Content="Rows"/>
  <RecycableList ItemTemplate="Gallery/Lists/NumberedRow" ViewportRect="." ContentRect="Rows" Space="8"/>
  <RecycableListBinding Path="Rows"/> <Object Name="Rows" Rect="top 368x0"/> </Object>)";

struct List {
  std::shared_ptr<RowsModel> model = std::make_shared<RowsModel>();
  std::unique_ptr<Node> view;
  Node* page;
  Node* rows = nullptr;

  explicit List(const char* xml) {
    Catalogue::Open("build/content");
    // Parsed once, so Open pays only for making the objects and for their first frame.
    view = ParseTemplate(xml, "list.xml");
    for (int i = 0; i < 1000; ++i) {
      auto row = std::make_shared<RowModel>();
      row->Number = i;
      model->Rows.Add(row);
    }
    page = &Scene::Root().AddChild("Page");
    page->SetRectAnchors({.Size = {1920, 1080}});
    page->Add<Canvas>();
    page->Add<ItemDataContext>()->Context = model;
  }
  ~List() { Scene::Clear(); }

  void Open() {
    rows = Instantiate(*view, page).Find("Rows");
    Loop::Step(.016f, false);
  }
  // The parent of the rows is the whole list. The page and the model stay for the next Open, and
  // until then rows must not be used.
  void Close() { rows->Parent()->DestroyNow(); }
  void ScrollTo(float y) {
    Anchors anchors = rows->RectAnchors();
    anchors.Position.y = y;
    rows->SetRectAnchors(anchors);
    Loop::Step(.016f, false);
  }
};

template <const char* const& xml>
void OpenList(benchmark::State& state) {
  List list(xml);
  for (auto _ : state) {
    list.Open();
    // Counting the views and destroying the list are kept out of the time.
    state.PauseTiming();
    state.counters["views"] = list.rows->ChildCount();
    list.Close();
    state.ResumeTiming();
  }
}
// A string literal cannot be a template argument, but a reference to a named pointer like these
// can.
constexpr const char *plain = Plain, *recycled = Recycled;
BENCHMARK(OpenList<plain>)->Name("OpenList/plain")->Unit(benchmark::kMillisecond);
BENCHMARK(OpenList<recycled>)->Name("OpenList/recycled")->Unit(benchmark::kMillisecond);

// A frame in which the list moves by half a row.
template <const char* const& xml>
void Scroll(benchmark::State& state) {
  List list(xml);
  list.Open();
  list.ScrollTo(20);
  const int before = list.rows->ChildCount();
  float y = 20;
  // A row takes 80 with its gap, so 1,000 rows reach 80,000 and the list turns back well before
  // its end.
  for (auto _ : state) list.ScrollTo(y = y > 70'000 ? 20 : y + 40);
  // At y = 1020 row 12 is cut by the upper edge, so the child named 13 must exist. This shows that
  // the views kept up with the scrolling.
  if (!list.rows->Find(std::to_string(static_cast<int>(y / 80) + 1))) state.SkipWithError("it does not follow");
  state.counters["views"] = before;
  state.counters["made"] = list.rows->ChildCount() - before;
}
BENCHMARK(Scroll<plain>)->Name("Scroll/plain")->Unit(benchmark::kMicrosecond);
BENCHMARK(Scroll<recycled>)->Name("Scroll/recycled")->Unit(benchmark::kMicrosecond);

}  // namespace
