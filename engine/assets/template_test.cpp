/*
 * Checks how view XML becomes nodes with components: fields are filled in, paths turn into
 * references and calls, faults are logged with file and line, and templates are filled in where
 * others use them. The small reflected types give the parser different kinds of fields to fill,
 * from plain numbers to lists of polymorphic objects. Log lines are announced with ExpectLog
 * before the call that causes them.
 */
#include "engine/assets/template.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/assets/catalogue.h"
#include "engine/core/testing.h"
#include "engine/device/testing.h"
#include "engine/scene/callbacks.h"
#include "engine/scene/scene.h"
#include "engine/ui/graphic.h"

using namespace engine;

namespace {

struct Step {
  float Time = 0;
  Ref<Node> At;
};
REFLECT(Step, void, Time, At)

struct Rule {
  virtual ~Rule() = default;
  virtual int Answer() const = 0;
};
struct Fixed : Rule {
  int Value = 0;
  int Answer() const override { return Value; }
};
REFLECT(Rule, void)
REFLECT(Fixed, Rule, Value)

struct Sample : Component {
  int Count = 0;
  std::string Title;
  Ref<Image> Icon;
  Ref<Component> Part;
  std::vector<Ref<Node>> Others;
  std::vector<Step> Steps;
  // Held through the base, so the element name in the XML, such as Fixed, has to pick the type
  // that is made.
  std::vector<std::shared_ptr<Rule>> Rules;
  Callbacks OnDone;
  void Add(int by) { Count += by; }
};
REFLECT(Sample, Component, Count, Title, Icon, Part, Others, Steps, Rules, OnDone, Add)

struct Neighbour : Component {};
REFLECT(Neighbour, Component)

struct Templates : testing::Test {
  // Instantiate hands back a plain reference, so the tests delete nothing themselves; this keeps
  // their objects out of the next test.
  ~Templates() override { Scene::Clear(); }
};

}  // namespace

TEST_F(Templates, BecomeObjectsWithFieldsReferencesAndCalls) {
  auto root = ParseTemplate(R"xml(
    <Object Name="Window" Rect="top 0,-20 400x90">
      <Sample Count="3" Title="Hello" Icon="Panel/Icon" Part="Panel:Sample" Others="Panel . /" OnDone="Panel:Sample.Add(4); Sample.Add(-1)">
        <Step Time="0.5" At="Panel"/> <Step Time="1" At="Panel/Icon"/>
        <Rules> <Fixed Value="7"/> </Rules>
      </Sample>
      <Object Name="Panel" Rect="fill 10,20,30,40" Active="false">
        <Neighbour/> <Sample/>
        <Object Name="Icon" Scale="2"> <Image Color="#FF000080"/> </Object>
      </Object>
    </Object>)xml",
                            "window.xml");
  ASSERT_TRUE(root);
  Node& window = Instantiate(*root);
  auto* sample = window.Get<Sample>();
  Node* panel = window.Find("Panel");
  EXPECT_EQ(sample->Title, "Hello");
  EXPECT_EQ(sample->Icon, panel->Find("Icon")->Get<Image>());
  // Neighbour stands before Sample on the panel and is a Component too, so only the type name
  // after the colon picks the right one.
  EXPECT_EQ(sample->Part, panel->Get<Sample>());
  ASSERT_EQ(sample->Others.size(), 3u);
  EXPECT_EQ(sample->Others[0], panel);
  // The path "/" leads to the root, which is the window itself.
  EXPECT_EQ(sample->Others[2], &window);
  ASSERT_EQ(sample->Steps.size(), 2u);
  EXPECT_EQ(sample->Steps[1].At, panel->Find("Icon"));
  ASSERT_EQ(sample->Rules.size(), 1u);
  EXPECT_EQ(sample->Rules[0]->Answer(), 7);
  EXPECT_FALSE(panel->IsActive());
  // The parent is 400x90 and fill takes left, top, right, bottom off it: 400-10-30 = 360 and
  // 90-20-40 = 30.
  EXPECT_EQ(panel->Size(), Vec2(360, 30));
  sample->OnDone();
  EXPECT_EQ(panel->Get<Sample>()->Count, 4);
  // Count was 3 in the XML and the second call adds -1; the first call went to the panel's Sample,
  // from 0 to 4.
  EXPECT_EQ(sample->Count, 2);
}

TEST_F(Templates, SayWhereAFaultIsAndLoadTheRest) {
  ExpectLog("bad.xml:3: there is no component Nonsense");
  ExpectLog("bad.xml:4: Sample has no field Size");
  ExpectLog("bad.xml:4: Icon: \"Nowhere\" leads to nothing that fits");
  ExpectLog("bad.xml:5: Rect: there is no anchor \"middle\"");
  ExpectLog("bad.xml:6: there is no template \"UI/None\"");
  auto root = ParseTemplate(R"xml(<Object Name="A">

    <Nonsense/>
    <Sample Size="3" Icon="Nowhere" Count="5"/>
    <Object Name="B" Rect="middle"/>
    <Use Template="UI/None"/>
  </Object>)xml",
                            "bad.xml");
  ASSERT_TRUE(root);
  EXPECT_EQ(root->Get<Sample>()->Count, 5);
  // B stays although its Rect is unreadable; the Use without a template leaves no child.
  EXPECT_EQ(root->ChildCount(), 1);
  ExpectLog("cut.xml:1: ");
  EXPECT_FALSE(ParseTemplate("<Object Name=", "cut.xml"));
}

TEST_F(Templates, AreUsedByOthersThatFillTheirPlaceholders) {
  TempFolder folder;
  std::ofstream(folder.path / "index.txt") << "view\tButton\tbutton.xml\nview\tLoop\tloop.xml\n";
  std::ofstream(folder.path / "loop.xml") << R"xml(<Object><Use Template="Loop"/></Object>)xml";
  std::ofstream(folder.path / "button.xml") << R"xml(
    <Object Name="Button" Rect="center 100x50">
      <Sample Title="A ${Kind:small} ${Title:thing}" Count="$Count"/>
      <Object Name="Content"/>
    </Object>)xml";
  Catalogue::Open(folder.path);
  auto root = ParseTemplate(R"xml(
    <Object>
      <Use Template="Button"/>
      <Use Template="Button" Name="Buy" Rect="top 200x80" Title="Now"> <Sample Count="9"/> <Object Name="Price"/> </Use>
    </Object>)xml",
                            "page.xml");
  ASSERT_EQ(root->ChildCount(), 2);
  EXPECT_EQ(root->Child(0)->Get<Sample>()->Title, "A small thing");
  Node* buy = root->Find("Buy");
  EXPECT_EQ(buy->Size(), Vec2(200, 80));
  // A component written inside Use fills the one the template has already, here Count, and adds no
  // second.
  EXPECT_EQ(buy->GetAll<Sample>().size(), 1u);
  EXPECT_EQ(buy->Get<Sample>()->Count, 9);
  EXPECT_EQ(buy->Get<Sample>()->Title, "A small Now");
  EXPECT_TRUE(buy->Find("Content/Price"));
  ExpectLog("page.xml:2: the template Button has no place for Titel");
  ParseTemplate("<Object>\n<Use Template=\"Button\" Titel=\"Now\"/></Object>", "page.xml");
  ExpectLog("uses itself");
  ParseTemplate(R"xml(<Object><Use Template="Loop"/></Object>)xml", "page.xml");
}
