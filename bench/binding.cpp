/*
 * Measures what it costs to bring a model's values into views through bindings, with the same text
 * written by hand as a baseline. Each benchmark builds a Shown, which turns a piece of XML into
 * scene objects and gives the outer one a CounterModel as its data context. The loop then writes a
 * property, or sets the context once more. Shown clears the scene when it goes, so the next
 * benchmark does not find these objects.
 */
#include "game/binding/binding.h"

#include <benchmark/benchmark.h>

#include "engine/assets/catalogue.h"
#include "engine/assets/template.h"
#include "engine/core/format.h"
#include "engine/scene/scene.h"
#include "engine/ui/text.h"

// What it costs to let views follow a model, beside writing the text by hand.
namespace {

struct CounterModel : Context {
  Property<int> Count;
  Property<std::string> Name;
  VariableContext<CounterModel> Next;
};
REFLECT(CounterModel, Context, Count, Name, Next)

struct Shown {
  std::shared_ptr<CounterModel> model = std::make_shared<CounterModel>();
  Node* view;
  explicit Shown(const std::string& xml) {
    Catalogue::Open("build/content");
    // The outer object gives the pieces of XML one root, and a node to carry the data context.
    auto root = ParseTemplate("<Object Name=\"View\">" + xml + "</Object>", "view.xml");
    view = &Instantiate(*root);
    view->Add<ItemDataContext>()->SetContext(model);
  }
  ~Shown() { Scene::Clear(); }
};

void WriteTextByHand(benchmark::State& state) {
  Shown shown("<Text/>");
  auto* text = shown.view->Get<Text>();
  int count = 0;
  for (auto _ : state) text->Value = Format("{0:N0}", ++count);
}
BENCHMARK(WriteTextByHand);

void WriteShownProperty(benchmark::State& state) {
  Shown shown(R"(<Text/><TextBinding Path="Count"/>)");
  int count = 0;
  for (auto _ : state) shown.model->Count = ++count;
  // Checked once, after the loop, so that it adds nothing to the time. The binding names no
  // format, so its default must give the same text as N0.
  if (shown.view->Get<Text>()->Value != Format("{0:N0}", count)) state.SkipWithError("it is not shown");
}
BENCHMARK(WriteShownProperty);

void WriteSameValue(benchmark::State& state) {
  Shown shown(R"(<Text/><TextBinding Path="Count"/>)");
  for (auto _ : state) {
    // From the second pass on the value is surely the one already there, so this is the cost of a
    // write that changes nothing.
    shown.model->Count = 0;
    benchmark::ClobberMemory();
  }
}
BENCHMARK(WriteSameValue);

void FormatTextByHand(benchmark::State& state) {
  Shown shown("<Text/>");
  auto* text = shown.view->Get<Text>();
  int count = 0;
  for (auto _ : state) text->Value = Format("{0:N0} of {1}", ++count, "it");
}
BENCHMARK(FormatTextByHand);

void WriteFormattedProperty(benchmark::State& state) {
  Shown shown(
      R"(<Text/><TextBinding Format="{0:N0} of {1}"><Argument Path="Count"/><Argument Path="Name"/></TextBinding>)");
  int count = 0;
  for (auto _ : state) shown.model->Count = ++count;
}
BENCHMARK(WriteFormattedProperty);

// 200 bindings on 100 objects, three levels deep; one in four looks through a model that can be replaced.
void BindView(benchmark::State& state) {
  std::string xml;
  for (int row = 0; row < 10; ++row) {
    xml += "<Object Name=\"Row\">";
    // 10 rows of 10 cells with two bindings each make the 200. The odd cells, 5 in a row, read
    // Next.Count with their second one: 50 of 200.
    for (int cell = 0; cell < 10; ++cell)
      xml +=
          R"(<Object Name="Cell"><Text/><TextBinding Path="Count"/>)" +
          std::string(cell % 2 ? R"(<FloatEventBinding Path="Next.Count"/>)" : R"(<FloatEventBinding Path="Count"/>)") +
          "</Object>";
    xml += "</Object>";
  }
  Shown shown(xml);
  auto* context = shown.view->Get<ItemDataContext>();
  // The objects are built once, before the loop, so only the setting of the context is timed.
  for (auto _ : state) context->SetContext(shown.model);
}
BENCHMARK(BindView)->Unit(benchmark::kMicrosecond);

}  // namespace
