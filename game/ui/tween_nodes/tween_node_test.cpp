/*
 * These tests build small views from XML, play the node graphs in them on a stepped clock and
 * compare what happened with short texts. Nodes that only trace write their name and start time
 * into one shared string, which a test has to clear before it looks at a new run. Run drives a
 * graph to its end and adds the end time and the error, so a whole run reads like "a0 c2 =7".
 * Later tests look at the objects themselves: where they are, what they say and what is left once
 * a run is over.
 */
#include "game/ui/tween_nodes/tween_node.h"

#include "engine/core/convert.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "engine/ui/text.h"
#include "game/binding/input_lock.h"
#include "game/binding/testing.h"
#include "game/foundation/events_manager.h"
#include "game/ui/motion/tween_target.h"
#include "game/ui/motion/type_writer.h"

namespace ui {
namespace {

enum class Unit { Gold, Energy };
REFLECT_ENUM(Unit, Gold, Energy)
struct GraphItem : IEvent {
  int Amount = 0;
};
REFLECT(GraphItem, IEvent, Amount)
struct GraphMessage : IEvent {
  float Amount = 2.5f, Most = 5;
  bool IsBig = true;
  ui::Unit Unit = ui::Unit::Gold;
  std::vector<GraphItem> Items{{.Amount = 1}, {.Amount = 2}, {.Amount = 3}, {.Amount = 4}};
};
REFLECT(GraphMessage, IEvent, Amount, Most, IsBig, Unit, Items)

std::string trace;

// Writes down when it starts, in tenths of a second, and a number of the message.
struct TracedNode : TweenNode {
  std::string Field;
  float Seconds = 0;
  bool Fails = false;
  Task<> Play(TweenArgs arg) override {
    // The name and time are written before anything can throw or wait, so a node that fails still
    // shows that it began. A start after 0.3 seconds at b reads "b3".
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
    // Trace and clock start anew, so that times count from the start of this run.
    trace.clear();
    Time::Reset();
    auto run = PlayNode(graph.Get<TweenNode>(), std::move(args));
    run.Own();
    // At most 100 steps of .05, which is 5 seconds, so a graph that never ends gives a wrong end
    // time instead of hanging the test.
    for (int i = 0; i < 100 && !run.IsOver(); ++i) Step(.05f);
    // The time is noted before the result is taken, so a failed run tells when it was over as
    // well.
    std::string end = "=" + std::to_string(ToInt(Round(Time::Now() * 10)));
    try {
      // Rethrows what made the run fail; its message goes behind the time.
      run.Take();
    } catch (const std::exception& error) {
      end += " " + std::string(error.what());
    }
    return trace + end;
  }
  // The arguments own their message, so it lasts as long as any copy of them.
  static TweenArgs Message() { return {{&valueType<GraphMessage>, std::make_shared<GraphMessage>()}}; }
};

}  // namespace

TEST_F(TweenNodes, DecideHowOthersRun) {
  // The durations differ so that the end time tells who was waited for: a takes 0.2 seconds, c 0.5
  // and m 0.4, b fails after 0.3, and n is over at once.
  const std::string children = R"(
    <Object Name="a"> <TracedNode Seconds="0.2"/> </Object>
    <Object Name="b"> <TracedNode Seconds="0.3" Fails="true"/> </Object>
    <Object Name="c"> <TracedNode Seconds="0.5"/> </Object>
    <Object Name="n"> <TracedNode Field="Amount"/> </Object>
    <Object Name="m"> <TracedNode Field="Amount" Seconds="0.4"/> </Object>)";
  // In sequence c begins when a ends, at 0.2, and is over at 0.7. In parallel b fails at 0.3, but
  // the run still waits for c until 0.5. The items of a list start 0.1 apart without waiting for
  // each other, so m runs from 0.1 to 0.5, and the fourth item finds no child. The dynamic delay
  // is 0.2 times 2.5. Three repeats within 0.6 seconds start 0.3 apart, the first at 0 and the
  // last at 0.6.
  const std::pair<const char*, const char*> cases[] = {
      {R"(<SequenceTweenNode children="a c"/>)", "a0 c2 =7"},
      {R"(<SequenceTweenNode children="a b c"/>)", "a0 b2 =5 b fails"},
      {R"(<SequenceTweenNode/>)", "=0"},
      {R"(<ParallelTweenNode children="a b c"/>)", "a0 b0 c0 =5 b fails"},
      {R"(<ForEachTweenNode fieldName="Items" children="n m n" delay="0.1"/>)", "n0:1 m1:2 n2:3 =5"},
      {R"(<ForEachTweenNode fieldName="Amount" children="n"/>)", "=0 Amount is no list of messages"},
      {R"(<DelayTweenNode Delay="0.3" TweenNode="a"/>)", "a3 =5"},
      {R"(<DelayTweenNode/>)", "=0"},
      {R"(<DynamicDelayTweenNode Delay="0.2" MultiplierFieldName="Amount" TweenNode="a"/>)", "a5 =7"},
      {R"(<RepeatTweenNode repeatNode="a" repeatInterval="0.1"> <repeatsCount value="3"/> </RepeatTweenNode>)",
       "a0 a1 a2 =4"},
      {R"(<RepeatTweenNode repeatNode="a"/>)", "=0"},
      {R"(<RepeatDurationTweenNode repeatNode="a" maxRepeats="3" duration="0.6"> <repeatsCount value="5"/> </RepeatDurationTweenNode>)",
       "a0 a3 a6 =8"},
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

// Each of the three nodes holds something while its child runs: the input lock, a canvas, or its
// own mark that it is busy. The child fails after 0.2 seconds, and what was held has to be given
// back all the same.
TEST_F(TweenNodes, LetGoOfWhatTheyHoldHoweverTheyEnd) {
  Node& graph = Make(R"(<Object>
    <Object Name="Lock"> <LockInputTweenNode Child="../Fails"/> </Object>
    <Object Name="Canvas"> <AddCanvasTweenNode Target=".." Order="7" Child="../Fails"/> </Object>
    <Object Name="Once"> <DiscardTweenNode Node="../Fails"/> </Object>
    <Object Name="Fails"> <TracedNode Seconds="0.2" Fails="true"/> </Object>
  </Object>)");
  for (const char* name : {"Lock", "Canvas", "Once"}) {
    auto node = graph.Find(name)->Get<TweenNode>();
    // The second round would go wrong if the first had left anything behind.
    for (int round = 0; round < 2; ++round) {
      trace.clear();
      auto run = PlayNode(node, {});
      run.Own();
      // No time has passed yet: a run goes on at once up to its first wait, so the lock is already
      // there.
      EXPECT_EQ(InputLock::IsLocked(), name == std::string("Lock"));
      if (name == std::string("Canvas")) EXPECT_EQ(graph.Get<Canvas>()->Order, 7);
      if (name == std::string("Once"))
        EXPECT_TRUE(PlayNode(node, {}).IsOver()) << "a run that comes meanwhile is dropped";
      // The trace was cleared at the start of the round, so any text in it comes from the child in
      // this round.
      EXPECT_NE(trace, "") << name << " plays again after a failure";
      // Longer than the 0.2 seconds after which the child fails.
      Wait(.3f);
      // The child's error must come through the node around it, not be swallowed by the cleaning
      // up.
      EXPECT_THROW(run.Take(), std::runtime_error);
      EXPECT_FALSE(InputLock::IsLocked());
      EXPECT_FALSE(graph.Get<Canvas>());
    }
  }
}

// Handlers are listed in the view against their order, so that order alone, not their place,
// decides who begins.
TEST_F(TweenNodes, PlayWhenAMessageComes) {
  Node& view = Make(R"(<Object>
    <Object Name="second"> <TweenEventHandler eventName="GraphMessage" order="1" node="."/> <TracedNode Field="Amount"/> </Object>
    <Object Name="first"> <TweenEventHandler eventName="GraphMessage" node="."/> <TracedNode Seconds="0.3"/> </Object>
    <Object Name="shown" Active="false"> <PlayTweenNodeOnEnable Node="."/> <TracedNode Field="Amount"/> </Object>
  </Object>)");
  Time::Reset();
  // The handlers have subscribed by now and must hear the message although their objects are
  // inactive.
  view.SetActive(false);
  Emit(GraphMessage{.Amount = 3.5f});
  Wait(.4f);
  // The first one, of order 0, takes 0.3 seconds; the one of order 1 begins only then, at tenth 3,
  // and reads 3.5 from the same message.
  EXPECT_EQ(trace, "first0 second3:3.5 ");

  view.SetActive(true);
  // A node that starts on enable gets empty arguments, so reading Amount throws. The run is
  // detached and nobody takes its error, which therefore shows up in the log.
  ExpectLog("There is no message that could have a field Amount");
  view.Find("shown")->SetActive(true);
  view.DestroyNow();
  // The failed node had written its name before it threw.
  trace.clear();
  // The handlers went with the view and ended their subscriptions, so this message must start
  // nothing.
  Emit(GraphMessage());
  EXPECT_EQ(trace, "");
}

struct CellMessage : IEvent {
  std::string TargetId;
};
REFLECT(CellMessage, IEvent, TargetId)

TEST_F(TweenNodes, PlayForTheOneThatIsMeant) {
  // Objects 3 and 4 hear the same message and differ only by name, which the format turns into
  // "Cell.3" and "Cell.4". Object 5 listens for a message that has no TargetId.
  Make(R"(<Object>
    <Object Name="3"> <TweenTargetedEventHandler eventName="CellMessage" node="." format="Cell.{0}" idProvider="."/> <TracedNode/> </Object>
    <Object Name="4"> <TweenTargetedEventHandler eventName="CellMessage" node="." format="Cell.{0}" idProvider="."/> <TracedNode/> </Object>
    <Object Name="5"> <TweenTargetedEventHandler eventName="GraphMessage" node="." idProvider="."/> <TracedNode/> </Object>
  </Object>)");
  Time::Reset();
  Emit(CellMessage{.TargetId = "Cell.4"});
  Emit(GraphMessage());  // means nobody
  Wait(.1f);
  // This is object 4 at time 0, not the number forty.
  EXPECT_EQ(trace, "40 ");
}

TEST_F(TweenNodes, TakeNumbersAndPlacesByName) {
  // A field name wins over the constant, and 2.5 is converted to 2.
  EXPECT_EQ((IntRef{"Amount", 7}.GetValue(Message())), 2);
  // Without a field name the arguments are not touched, so they may be empty.
  EXPECT_EQ((IntRef{"", 7}.GetValue({})), 7);

  // Both targets claim one id. The second one gives it up while it is hidden.
  Node& view = Make(R"(<Object> <Object Name="old"> <TweenTarget id="Place"/> </Object>
    <Object Name="new"> <TweenTarget id="Place" lifetime="WhileVisible"/> </Object> </Object>)");
  Node &before = *view.Find("old"), &now = *view.Find("new");
  TransformRef place{.tweenTargetId = "Place"};
  EXPECT_EQ(place.Value(), &now) << "the latest counts";
  now.SetActive(false);
  // The id does not fall back to the older target by itself; that one has to claim it again, as it
  // does next.
  EXPECT_EQ(TweenTarget::Get("Place"), nullptr);
  before.Get<TweenTarget>()->SetId("Place");
  // The reference still held this node. Only its end empties the reference and makes Value look
  // the id up again.
  now.DestroyNow();
  EXPECT_EQ(place.Value(), &before) << "looked for again when the old one has gone";
  EXPECT_EQ(TweenTarget::Get(""), nullptr);
}

TEST_F(TweenNodes, BounceBackToTheirSize) {
  // The start at 2 shows that a bounce ends at scale 1 and not at the scale it found.
  Node& node = Make("<Object Scale=\"2\"/>");
  auto bounce = TweenTaskUtils::DOBounce(node);
  // The first leg is just over, with the scale near .93.
  Wait(.05f);
  EXPECT_LT(node.LocalScale().x, 1);
  // That makes .17 seconds, a little more than the .15 of the whole bounce.
  Wait(.12f);
  EXPECT_FALSE(bounce.IsRunning());
  EXPECT_EQ(node.LocalScale(), Vec3(1, 1, 1));
}

TEST_F(TweenNodes, ChangeOneThingOfOneObject) {
  // What a case shows is only what differs from the untouched view, so an empty text means that
  // everything is as before, as after a bounce.
  struct {
    const char *node, *shows;
    int tenths = 2;  // how long a run takes
  } cases[] = {
      {R"(<AnchoredPositionTweenNode Transform="Icon" Position="30,40,9" Duration="0.2"/>)", "at 30,40"},
      {R"(<IndexPositionTweenNode Transform="Icon" FieldName="Amount" Multiplier="10,0,0" Offset="1,2,0" Duration="0.2"/>)",
       "at 26,2"},
      {R"(<MoveToPointTweenNode Transform="Icon" TargetPoint="Place" Duration="0.2"/>)", "at 200,0"},
      {R"(<MoveTweenNode AnimatableObject="Icon" Duration="0.2"> <SourcePoint transform="."/> <DestinationPoint transform="Place"/> </MoveTweenNode>)",
       "at 200,0 scale 2"},
      {R"(<SetOrientationTweenNode Target="Icon"> <Orientation transform="Place"/> </SetOrientationTweenNode>)",
       "at 200,0 scale 2", 0},
      {R"(<ScaleTweenNode Transform="Icon" EndValue="0" Duration="0.2"/>)", "scale 0"},
      {R"(<RectSizeTweenNode Transform="Icon" Value="20,30" Duration="0.2"/>)", "size 20,30"},
      {R"(<BounceTweenNode Icon="Icon"/>)", "", 3},
      {R"(<BounceOverlapTweenNode Icon="Icon"/>)", "", 3},
      {R"(<FadeTweenNode Graphic="Icon" EndValue="0.5" Duration="0.2"/>)", "alpha 0.5"},
      {R"(<ProgressBarTweenNode Foreground="Icon" NewValueField="Amount" MaxValueField="Most" DependsOnParent="true"
          MinSize="0,400" Value="Number" ValueFormat="{0} of {1}" Duration="0.2"/>)",
       "size 200,400 says 2.5 of 5"},
      {R"(<ChangeNumberOnValueTweenNode Duration="0.2"> <Transform transform="Number"/> <DeltaValue value="-20"/> </ChangeNumberOnValueTweenNode>)",
       "says 100"},
      {R"(<ChangeNumberToValueTweenNode Format="+{0}" Duration="0.2"> <Transform transform="Number"/> <EndValue fieldName="Amount"/> </ChangeNumberToValueTweenNode>)",
       "says +2"},
      {R"(<DynamicNumberToValueTweenNode Multiplier="0.1"> <Transform transform="Number"/> <EndValue value="7"/> <CountValue fieldName="Amount"/> </DynamicNumberToValueTweenNode>)",
       "says 7"},
      {R"(<SetTextTweenNode text="Number" fields="Unit Amount" format="{0}: {1}" delay="0.2"/>)", "says Gold: 2.5"},
      {R"(<TypeWriterTweenNode Text="Number" FieldName="Unit"/>)", "says Gold", 1},
      {R"(<ActivateTweenNode Target="Icon"/>)", "hidden", 0},
      {R"(<AnimationTweenNode Animation="Icon" ClipName="Grow"/>)", "scale 3"},
      {R"(<AnimationTweenNode Animation="Icon" ClipName="Grow" DontWaitForAnimationEnd="true"/>)", "", 0},
  };
  for (auto& [node, shows, tenths] : cases) {
    Node& graph = Make("<Object Rect=\"center 400x400\">" + std::string(node) + R"(
      <Object Name="Icon" Rect="center 100x100"> <Image/>
        <ClipPlayer PlayOnEnable="false"> <Clip Name="Grow"> <Track Field="Scale" Keys="0,1 0.2,3"/> </Clip> </ClipPlayer>
      </Object>
      <Object Name="Place" Rect="center 200,0 10x10" Scale="2"/>
      <Object Name="Number"> <Text Value="120"/> </Object> </Object>)");
    auto ended = Run(graph, Message());
    // Nothing here writes to the trace, so the text is "=" and the tenths. One tenth either way is
    // allowed because the clock goes in steps of .05.
    EXPECT_NEAR(std::stoi(ended.substr(1)), tenths, 1) << node << ended;
    // A space would come only before an error message.
    EXPECT_EQ(ended.find(' '), ended.npos) << node << ended;

    Node& icon = *graph.Find("Icon");
    std::string is;
    // Adds a part only where something differs, with single spaces between parts, in the order of
    // the calls below. The expected texts must keep that order.
    auto add = [&](bool differs, const std::string& what) {
      if (differs) is += (is.empty() ? "" : " ") + what;
    };
    Vec3 at = icon.LocalPosition();
    // Moves end on floating point numbers, so a hair's breadth does not count. Only x and y are
    // shown, which is why the 9 in the first case does not appear.
    add(Distance(at, {}) > .01f, "at " + ToText(Vec2(at)));
    add(icon.LocalScale().x != 1, "scale " + ToText(icon.LocalScale().x));
    add(icon.Size() != Vec2(100, 100), "size " + ToText(icon.Size()));
    add(icon.Get<Image>()->Color.a != 1, "alpha " + ToText(icon.Get<Image>()->Color.a));
    auto& text = graph.Find("Number")->Get<Text>()->Value;
    add(text != "120", "says " + text);
    add(!icon.IsActive(), "hidden");
    EXPECT_EQ(is, shows) << node;
    graph.DestroyNow();
  }
  // A target that the view forgot makes the run fail at once.
  EXPECT_EQ(Run(Make("<Object><ScaleTweenNode/></Object>"), {}), "=0 It has no Node");
}

TEST_F(TweenNodes, ShowEffectsThatGoAgain) {
  Node& view =
      Make(R"(<Object Name="View"> <Object Name="Twice"> <DummyEffectPlayerTweenNode _target="Light" _time="0.2"
      _cloneEffectIfNeeded="true"/> <Object Name="Light" Active="false"/> </Object> </Object>)");
  auto* player = view.Find("Twice")->Get<TweenNode>();
  // This run uses the light itself, from 0 to 0.2 seconds.
  Detach(PlayNode(player, {}));
  Wait(.1f);
  // The light is still busy at 0.1, so this run needs a copy, which it shows until 0.3.
  Detach(PlayNode(player, {}));
  // The copy hangs beside the player in the view, not below it.
  EXPECT_EQ(view.ChildCount(), 2);
  // At .22 the first run is over and has hidden the light, while the copy still has some time to
  // go.
  Wait(.12f);
  EXPECT_FALSE(view.Find("Twice/Light")->IsActive());
  EXPECT_EQ(view.ChildCount(), 2);
  // At .34 the second run is over, too. The copy is removed, not just hidden.
  Wait(.12f);
  EXPECT_EQ(view.ChildCount(), 1) << "the copy has gone";
}

// The counter waits for what flies to it.
TEST_F(TweenNodes, LetThingsFlyToTheirCounter) {
  Instantiate(*LoadNow<Template>("Settings/HUD")->Root);
  Node& view =
      Make(R"(<Object> <Object Name="Counter"> <TweenTarget id="Gold"/> <Text Value="120"/> </Object> </Object>)");
  auto& counter = view.Find("Counter")->Get<Text>()->Value;
  const std::string coin = R"(<Object Rect="center 10x10"> <Text Value="5"/>
    <MoveToTarget MovingTarget="Gold" Duration="0.2,0.2" IncreaseTargetText="true" DeltaValueText="."/> </Object>)";
  // The coins start 0.1 apart and fly for 0.2 seconds each, so their arrivals can be told apart.
  for (int i = 0; i < 2; ++i) {
    Make(coin);
    Wait(.1f);
  }
  // The 120 already includes both coins. While they fly, the counter holds back 5 for each, and
  // each arrival gives its 5 back.
  EXPECT_EQ(counter, "110");
  Wait(.06f);
  EXPECT_EQ(counter, "115") << "one is there";
  Wait(.4f);
  EXPECT_EQ(counter, "120");
}

TEST_F(TweenNodes, WriteTextsLetterByLetter) {
  // The letters beyond ASCII take two bytes each in UTF-8, so a writer that counted bytes would
  // cut them in half.
  Node& node = Make(R"(<Object><Text Value="Grüße"/><TypeWriterEffect delayBeforeStart="0.1" delay="0.05"/></Object>)");
  auto& writer = *node.Get<TypeWriterEffect>();
  auto& text = node.Get<Text>()->Value;
  int done = 0;
  writer.Play([&] { ++done; });
  writer.Play([&] { done += 10; });  // it writes already
  // Nothing is written yet: the letters to come stand behind a color tag.
  EXPECT_TRUE(text.starts_with("<color")) << text;
  // After the delay of 0.1 there are .17 seconds left, enough for three letters at .05 each.
  Wait(.27f);
  EXPECT_TRUE(text.starts_with("Grü<color")) << text;
  EXPECT_EQ(done, 0);
  // Puts the whole text there at once, without waiting for the remaining letters.
  writer.Complete();
  EXPECT_EQ(text, "Grüße");
  Wait(.5f);
  // It is 1 and neither 2 nor 11: the first callback came once, and the second call was dropped
  // together with its own.
  EXPECT_EQ(done, 1);
  // Once finished, it can play again, here without a callback.
  writer.Play();
  Wait(1);
  EXPECT_EQ(text, "Grüße");
}

TEST_F(TweenNodes, CountNumbersInTexts) {
  Node& view = Make("<Object><Text/></Object>");
  auto& text = *view.Get<Text>();
  Detach(TweenUtils::TweenText(text, 10, 0, 1, "{0} left"));
  // The first number is there before any frame has passed.
  EXPECT_EQ(text.Value, "10 left");
  Wait(.52f);
  // At .52 the value is 4.8, which is cut to 4.
  EXPECT_EQ(text.Value, "4 left");
  Wait(.5f);
  EXPECT_EQ(text.Value, "0 left");
  // This is 2 to the power of 24 plus 1, the first whole number that a float cannot hold, so the
  // end value must never pass through one. With a duration of 0 it is written at once.
  Detach(TweenUtils::TweenText(text, 0, 16'777'217, 0));
  EXPECT_EQ(text.Value, "16777217");
}

// A misspelt name would wait for ever.
TEST(Content, TweenGraphsWaitForMessagesThatExist) {
  Catalogue::Open("build/content");
  // Searching the raw text first saves loading views that have no handler.
  for (auto& file : Catalogue::OfKind("view"))
    if (file.Read().find("TweenEventHandler") != std::string::npos)
      for (auto* handler : LoadNow<Template>(file.key)->Root->AllBelow<Component>(true))
        if (auto* type = FindType(typeid(*handler)); type && type->name == "TweenEventHandler") {
          // The handler's type is defined in a source file and not in the header, so its field can
          // be reached here only by reflection.
          auto& name = *static_cast<const std::string*>(type->FindField("eventName")->In((const void*)handler));
          EXPECT_TRUE(FindType<IEvent>(name)) << file.path << ": there is no message " << name;
        }
}

}  // namespace ui
