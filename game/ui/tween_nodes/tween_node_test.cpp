#include "game/ui/tween_nodes/tween_node.h"

#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "game/binding/input_lock.h"
#include "game/binding/testing.h"
#include "game/foundation/events_manager.h"
#include "game/ui/motion/tween_target.h"

namespace ui {
namespace {

enum class Unit { Gold, Energy };
REFLECT_ENUM(Unit, Gold, Energy)
struct GraphItem : IEvent {
  int Amount = 0;
};
REFLECT(GraphItem, IEvent, Amount)
struct GraphMessage : IEvent {
  float Amount = 2.5f;
  bool IsBig = true;
  ui::Unit Unit = ui::Unit::Gold;
  std::vector<GraphItem> Items{{.Amount = 1}, {.Amount = 2}, {.Amount = 3}, {.Amount = 4}};
};
REFLECT(GraphMessage, IEvent, Amount, IsBig, Unit, Items)

std::string trace;

// Writes down when it starts, in tenths of a second, and a number of the message.
struct TracedNode : TweenNode {
  std::string Field;
  float Seconds = 0;
  bool Fails = false;
  Task<> Play(TweenArgs arg) override {
    trace += Object().Name + std::to_string(ToInt(Round(Time::Now() * 10)));
    if (!Field.empty()) trace += ":" + arg.GetString(Field);
    trace += " ";
    co_await Delay(Seconds);
    if (Fails) throw std::runtime_error(Object().Name + " fails");
  }
};
REFLECT(TracedNode, TweenNode, Field, Seconds, Fails)

class TweenNodes : public ViewTest {
protected:
  void SetUp() override {
    ViewTest::SetUp();
    Time::Reset();
    trace.clear();
  }
  void TearDown() override {
    ViewTest::TearDown();
    Container::Clear();
  }
  static Node& Make(const std::string& xml) { return Instantiate(*ParseTemplate(xml, "graph.xml")); }
  // What has run, when the run was over, and why it failed.
  static std::string Run(Node& graph, TweenArgs args) {
    trace.clear();
    Time::Reset();
    auto run = PlayNode(graph.Get<TweenNode>(), std::move(args));
    run.Own();
    for (int i = 0; i < 100 && !run.IsOver(); ++i) Step(.05f);
    std::string end = "=" + std::to_string(ToInt(Round(Time::Now() * 10)));
    try {
      run.Take();
    } catch (const std::exception& error) {
      end += " " + std::string(error.what());
    }
    return trace + end;
  }
  static TweenArgs Message() { return {{&valueType<GraphMessage>, std::make_shared<GraphMessage>()}}; }
};

}  // namespace

TEST_F(TweenNodes, DecideHowOthersRun) {
  const std::string children = R"(
    <Object Name="a"> <TracedNode Seconds="0.2"/> </Object>
    <Object Name="b"> <TracedNode Seconds="0.3" Fails="true"/> </Object>
    <Object Name="c"> <TracedNode Seconds="0.5"/> </Object>
    <Object Name="n"> <TracedNode Field="Amount"/> </Object>
    <Object Name="m"> <TracedNode Field="Amount" Seconds="0.4"/> </Object>)";
  const std::pair<const char*, const char*> cases[] = {
      {R"(<SequenceTweenNode children="a c"/>)", "a0 c2 =7"},
      {R"(<SequenceTweenNode children="a b c"/>)", "a0 b2 =5 b fails"},
      {R"(<SequenceTweenNode/>)", "=0"},
      {R"(<ParallelTweenNode children="a b c"/>)", "a0 b0 c0 =5 b fails"},
      {R"(<ForEachTweenNode fieldName="Items" children="n m n" delay="0.1"/>)", "n0:1 m1:2 n2:3 =5"},
      {R"(<ForEachTweenNode fieldName="Amount" children="n"/>)", "=0 Amount is no list of messages"},
      {R"(<DelayTweenNode Delay="0.3" TweenNode="a"/>)", "a3 =5"},
      {R"(<DelayTweenNode/>)", "=0"},
      {R"(<DetachTweenNode Child="c"/>)", "c0 =0"},
      {R"(<DetachTweenNode/>)", "=0 It has no Child"},
      {R"(<BoolTweenNode FieldName="IsBig" TrueNode="a" FalseNode="c"/>)", "a0 =2"},
      {R"(<BoolTweenNode FieldName="IsBig" FalseNode="c"/>)", "=0"},
      {R"(<GenericBranchTweenNode fieldName="Unit" value="Gold" trueNode="a" falseNode="c"/>)", "a0 =2"},
      {R"(<GenericBranchTweenNode fieldName="Unit" value="gold" trueNode="a" falseNode="c"/>)", "c0 =5"},
      {R"(<GenericFilterTweenNode fieldName="Unit" value="Energy" childNode="a"/>)", "=0"},
      {R"(<GenericFilterTweenNode fieldName="Number" value="1" childNode="a"/>)", "=0 Field Number not found"},
      {R"(<GenericFilterTweenNode fieldName="Unit" value="Gold"/>)", "=0 A tween node is missing"},
  };
  for (auto& [node, expected] : cases) {
    Node& graph = Make("<Object>" + std::string(node) + children + "</Object>");
    EXPECT_EQ(Run(graph, Message()), expected) << node;
    graph.DestroyNow();
  }
}

TEST_F(TweenNodes, LetGoOfWhatTheyHoldHoweverTheyEnd) {
  Node& graph = Make(R"(<Object>
    <Object Name="Lock"> <LockInputTweenNode Child="../Fails"/> </Object>
    <Object Name="Canvas"> <AddCanvasTweenNode Target=".." Order="7" Child="../Fails"/> </Object>
    <Object Name="Once"> <DiscardTweenNode Node="../Fails"/> </Object>
    <Object Name="Fails"> <TracedNode Seconds="0.2" Fails="true"/> </Object>
  </Object>)");
  for (const char* name : {"Lock", "Canvas", "Once"}) {
    auto node = graph.Find(name)->Get<TweenNode>();
    for (int round = 0; round < 2; ++round) {
      trace.clear();
      auto run = PlayNode(node, {});
      run.Own();
      EXPECT_EQ(InputLock::IsLocked(), name == std::string("Lock"));
      if (name == std::string("Canvas")) EXPECT_EQ(graph.Get<Canvas>()->Order, 7);
      if (name == std::string("Once"))
        EXPECT_TRUE(PlayNode(node, {}).IsOver()) << "a run that comes meanwhile is dropped";
      EXPECT_NE(trace, "") << name << " plays again after a failure";
      Wait(.3f);
      EXPECT_THROW(run.Take(), std::runtime_error);
      EXPECT_FALSE(InputLock::IsLocked());
      EXPECT_FALSE(graph.Get<Canvas>());
    }
  }
}

TEST_F(TweenNodes, PlayWhenAMessageComes) {
  Node& view = Make(R"(<Object>
    <Object Name="second"> <TweenEventHandler eventName="GraphMessage" order="1" node="."/> <TracedNode Field="Amount"/> </Object>
    <Object Name="first"> <TweenEventHandler eventName="GraphMessage" node="."/> <TracedNode Seconds="0.3"/> </Object>
    <Object Name="shown" Active="false"> <PlayTweenNodeOnEnable Node="."/> <TracedNode Field="Amount"/> </Object>
  </Object>)");
  Time::Reset();
  view.SetActive(false);
  Emit(GraphMessage{.Amount = 3.5f});
  Wait(.4f);
  EXPECT_EQ(trace, "first0 second3:3.5 ");

  view.SetActive(true);
  ExpectLog("There is no message that could have a field Amount");
  view.Find("shown")->SetActive(true);
  view.DestroyNow();
  trace.clear();
  Emit(GraphMessage());
  EXPECT_EQ(trace, "");
}

TEST_F(TweenNodes, TakeNumbersAndPlacesByName) {
  EXPECT_EQ((IntRef{"Amount", 7}.GetValue(Message())), 2);
  EXPECT_EQ((IntRef{"", 7}.GetValue({})), 7);

  Node& view = Make(R"(<Object> <Object Name="old"> <TweenTarget id="Place"/> </Object>
    <Object Name="new"> <TweenTarget id="Place" lifetime="WhileVisible"/> </Object> </Object>)");
  Node &before = *view.Find("old"), &now = *view.Find("new");
  TransformRef place{.tweenTargetId = "Place"};
  EXPECT_EQ(place.Value(), &now) << "the latest counts";
  now.SetActive(false);
  EXPECT_EQ(TweenTarget::Get("Place"), nullptr);
  before.Get<TweenTarget>()->SetId("Place");
  now.DestroyNow();
  EXPECT_EQ(place.Value(), &before) << "looked for again when the old one has gone";
  EXPECT_EQ(TweenTarget::Get(""), nullptr);
}

TEST_F(TweenNodes, BounceBackToTheirSize) {
  Node& node = Make("<Object Scale=\"2\"/>");
  auto bounce = TweenTaskUtils::DOBounce(node);
  Wait(.05f);
  EXPECT_LT(node.LocalScale().x, 1);
  Wait(.12f);
  EXPECT_FALSE(bounce.IsRunning());
  EXPECT_EQ(node.LocalScale(), Vec3(1, 1, 1));
}

TEST_F(TweenNodes, CountNumbersInTexts) {
  Node& view = Make("<Object><Text/></Object>");
  auto& text = *view.Get<Text>();
  Detach(TweenUtils::TweenText(text, 10, 0, 1, "{0} left"));
  EXPECT_EQ(text.Value, "10 left");
  Wait(.52f);
  EXPECT_EQ(text.Value, "4 left");
  Wait(.5f);
  EXPECT_EQ(text.Value, "0 left");
  Detach(TweenUtils::TweenText(text, 0, 16'777'217, 0));
  EXPECT_EQ(text.Value, "16777217");
}

// A misspelt name would wait for ever.
TEST(Content, TweenGraphsWaitForMessagesThatExist) {
  Catalogue::Open("build/content");
  for (auto& file : Catalogue::OfKind("view"))
    if (file.Read().find("TweenEventHandler") != std::string::npos)
      for (auto* handler : LoadNow<Template>(file.key)->Root->AllBelow<Component>(true))
        if (auto* type = FindType(typeid(*handler)); type && type->name == "TweenEventHandler") {
          auto& name = *static_cast<const std::string*>(type->FindField("eventName")->In((const void*)handler));
          EXPECT_TRUE(FindType<IEvent>(name)) << file.path << ": there is no message " << name;
        }
}

}  // namespace ui
