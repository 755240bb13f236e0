/*
 * Parses small views against two reflected models and compares what the bindings check logs with
 * what is expected. The models offer a property, a list, a replaceable model, and commands with
 * and without a value; the bindings ask for a number, a text or a command. The last test runs the
 * same check over the built content.
 */
#include "game/binding/check.h"

#include <gtest/gtest.h>

#include "engine/assets/catalogue.h"
#include "engine/assets/check.h"
#include "engine/core/testing.h"
#include "game/binding/binding.h"

namespace {

struct CheckedItem : Context {
  Property<std::string> Name;
};
REFLECT(CheckedItem, Context, Name)

struct CheckedModel : Context {
  Property<int> Count;
  Collection<CheckedItem> Items;
  VariableContext<CheckedItem> Owner;
  void OnBuy() {}
  void OnTake(int) {}
};
// Methods are listed beside the fields, as commands are looked up by name in the same description.
REFLECT(CheckedModel, Context, Count, Items, Owner, OnBuy, OnTake)

struct CheckedNumber : ValueBinding<int> {};
REFLECT(CheckedNumber, Binding)
struct CheckedText : ValueBinding<std::string> {};
REFLECT(CheckedText, Binding)
struct CheckedCommand : CommandBinding {};
REFLECT(CheckedCommand, CommandBinding)

}  // namespace

TEST(ContentChecks, FollowThePathsOfBindingsByType) {
  TemplateNotes notes;
  auto root = ParseTemplate(R"xml(<Object Model="CheckedModel">
    <CheckedNumber Path="Count"/> <CheckedText Path="Items.0.Name"/> <CheckedText Path="Items.SelectedItem.Name"/>
    <CheckedText Path="Owner.Name"/> <CheckedCommand Path="OnBuy"/> <CheckedNumber Path="Items.ItemsCount"/>
    <CheckedNumber Path="Amount"/>
    <CheckedText Path="Count"/>
    <CheckedText Path="Items.0.Nam"/>
    <CheckedCommand Path="OnSell"/>
    <CheckedCommand Path="OnTake"/>
    <Object> <MasterPath Path="Owner"/> <CheckedText Path="Name"/> </Object>
    <Object Model="CheckedItem"> <CheckedText Path="Name"/> <CheckedNumber Path="Count"/> </Object>
    <Object Model="None"/>
    <FillAmountProgressBinding Path="Owner.Name"/> <FillAmountProgressBinding Path="Count" MaxPath="Owner.Name"/>
    <BoolActiveBinding Path="Count"/> <TimeSpanBinding Path="Owner.Name"/> <BoolActiveBinding Path="Count" CheckType="GREATER_THAN_REFERENCE"/>
    <BoolActiveBinding Path="Count > 1 &amp;&amp; Owner.Name" EvaluateExpression="true"/>
  </Object>)xml",
                            "page.xml", &notes);
  ASSERT_TRUE(root);
  for (auto part :
       {"page.xml:4: CheckedNumber: CheckedModel has no Amount",
        "page.xml:5: CheckedText: CheckedModel has another kind", "page.xml:6: CheckedText: CheckedItem has no Nam",
        "page.xml:7: CheckedCommand: CheckedModel has no command OnSell",
        "page.xml:8: CheckedCommand: CheckedModel wants a value",
        "page.xml:10: CheckedNumber: CheckedItem has no Count", "page.xml:11: there is no model None",
        "page.xml:12: FillAmountProgressBinding: CheckedModel has another kind",
        "page.xml:12: FillAmountProgressBinding: CheckedModel has another kind",
        "page.xml:13: BoolActiveBinding: CheckedModel has another kind",
        "page.xml:13: TimeSpanBinding: CheckedModel has another kind",
        "page.xml:14: BoolActiveBinding: CheckedModel has another kind"})
    ExpectLog(part);
  BindingsCheck().Check(*root, notes);
}

// A part is checked where it is used; a view that nobody checks is reported.
TEST(ContentChecks, ReportBindingsWithoutAModel) {
  BindingsCheck check;
  auto read = [&](const char* file, const std::string& model) {
    TemplateNotes notes;
    auto root = ParseTemplate("<Object" + model + "><CheckedNumber Path=\"Count\"/></Object>", file, &notes);
    check.Check(*root, notes);
  };
  // Both reads of part.xml share the place part.xml:1, first without a model, then with one, so it
  // ends as followed. Only stray.xml:1 is left.
  read("part.xml", "");
  read("part.xml", " Model=\"CheckedModel\"");
  read("stray.xml", "");
  ExpectLog("stray.xml:1: no Model");
  check.ReportStrays();
}

// The net under all content: whatever it logs fails this test.
TEST(Content, IsSound) {
  Catalogue::Open("build/content");
  BindingsCheck bindings;
  // One check goes through all views, as a part may get its model only in a later one.
  CheckContent([&](Node& root, const TemplateNotes& notes) { bindings.Check(root, notes); });
  bindings.ReportStrays();
}
