/*
 * Runs view bindings against a small reflected model and checks both directions: a property set on
 * the model must change a text, image, node or sound, and what happens in the view must reach the
 * model. The fixture holds one model, and a test shows a piece of markup over it, changes
 * properties and reads the components back. Effects that need no time are checked at once; delays,
 * fades and loads first need Wait, Step or FinishWorkers. Services, catalogues and content folders
 * are global, so they are set up before the markup that uses them, and TearDown empties only the
 * container.
 */
#include <fstream>

#include "engine/assets/content_server.h"
#include "engine/async/worker.h"
#include "engine/audio/testing.h"
#include "engine/core/convert.h"
#include "engine/device/files.h"
#include "engine/device/testing.h"
#include "engine/motion/clip.h"
#include "engine/render/particles.h"
#include "engine/scene/callbacks.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "game/binding/testing.h"
#include "game/binding/values/boolean_binding.h"
#include "game/binding/values/command_bindings.h"
#include "game/foundation/container.h"
#include "game/foundation/time_provider.h"
#include "game/platform/localization.h"
#include "game/ui/sound/sound_manager.h"

// The components of views, each over one model.
namespace binding {
namespace {

// Reflected so that markup can name a value as text, as in Value="Rain".
enum class Weather { Sun, Rain };
REFLECT_ENUM(Weather, Sun, Rain)

struct Day : Context {
  Property<int> Count, Most{10};
  Property<std::int64_t> Until;
  FloatProperty Part;
  Property<bool> IsOpen, IsLoaded, IsSpinning;
  Property<std::string> Name;
  Property<Color> Sky;
  Property<Weather> Weather;
  Property<Vec3> Place;
  Property<Ref<Node>> Spot;
  Property<Ref<Component>> Actor;
  Property<std::shared_ptr<Texture>> Photo;
  // Counts the runs of Do. It is left out of the reflected list, so tests read it directly and not
  // by a Path.
  int done = 0;
  void Do() { ++done; }
};
// Markup paths are plain names such as "Count", so a property has to be listed here before a
// binding can find it.
REFLECT(Day, Context, Count, Most, Until, Part, IsOpen, IsLoaded, IsSpinning, Name, Sky, Weather, Place, Spot, Actor,
        Photo, Do)

struct Hearer : Component {
  // Each call adds one word and a space, so a single string shows which methods ran, with what
  // value and in what order.
  std::string heard;
  void HearText(std::string text) { heard += text + " "; }
  void HearNumber(float number) { heard += ToText(number) + " "; }
  void HearNothing() { heard += "! "; }
};
REFLECT(Hearer, Component, HearText, HearNumber, HearNothing)

struct Bindings : ViewTest {
  TempFolder data;  // where the player's own images would be
  // Members are built before this body runs, so the folder already has its path here.
  Bindings() { Files::Open(data.path); }
  // The test framework builds a new fixture for each test, so no values carry over from one test
  // to the next.
  std::shared_ptr<Day> day = std::make_shared<Day>();
  // The base goes first, so registered services are still there while it cleans up. The container
  // outlives the fixture; without Clear the next test would find this one's services.
  void TearDown() override {
    ViewTest::TearDown();
    Container::Clear();
  }
  // Writes two one-object views, A and B, with an index of tab-separated rows, and opens the
  // catalogue on them. Call it before showing markup that names these templates.
  static void WriteViews(const TempFolder& folder) {
    std::ofstream index(folder.path / "index.txt");
    for (std::string name : {"A", "B"}) {
      std::ofstream(folder.path / name) << "<Object Name=\"" << name << "\"/>";
      index << "view\t" << name << "\t" << name << "\n";
    }
    // Flushes the rows to disk; the stream would otherwise still be open, and perhaps unwritten,
    // when the catalogue opens the folder.
    index.close();
    Catalogue::Open(folder.path);
  }
  // Puts the Text ahead of the binding under test and reads it without a Step, so it suits only
  // bindings that write their first value at once.
  std::string TextOf(const std::string& xml) { return Show(day, "<Text/>" + xml).Get<Text>()->Value; }
};

}  // namespace

// ---- texts ----

TEST_F(Bindings, TextsFollowAllTheirValues) {
  day->Count = 3;
  day->Name = "Ann";
  Node& view = Show(day, R"(<Text/> <TextBinding Format="{0}/{1}, {2}">
      <Argument Path="Count"/> <Argument Path="Most"/> <Argument Path="Nothing"/> </TextBinding>
      <Object Name="Plain"><Text/><TextBinding Path="Name"/></Object>
      <Object Name="Digits"><Text/><TextBinding Path="Part" Format="{0:0.00} {0:choose:0=none|some}"/></Object>)");
  // The model has no property called Nothing; its argument becomes empty text and the rest of the
  // format is still written.
  EXPECT_EQ(view.Get<Text>()->Value, "3/10, ");
  // Only the second argument changes, which shows that the binding listens to all its arguments
  // and not just the first.
  day->Most = 20;
  EXPECT_EQ(view.Get<Text>()->Value, "3/20, ");
  day->Name = "Bo";
  EXPECT_EQ(view.Find("Plain")->Get<Text>()->Value, "Bo");
  // One value feeds both placeholders: 0.00 writes .5 as "0.50", and choose takes "some" because
  // .5 is not 0.
  day->Part = .5f;
  EXPECT_EQ(view.Find("Digits")->Get<Text>()->Value, "0.50 some");
}

TEST_F(Bindings, TextsSpeakThePlayersLanguage) {
  auto& words = Container::Register(std::make_shared<platform::LocalizationService>());
  // The header names the languages, one column each. English has two plural forms and Russian
  // three, so 5 takes the third Russian form and 22 the second.
  words.AddLocalizations(
      "Key,English,Russian\ncups,{0:plural:one cup|{0} cups},{0:plural:{0} чашка|{0} чашки|{0} чашек}\n"
      "ann,Ann,Аня\nui.common.days.short,d,д\nui.common.hours.short,h,ч\n");
  day->Count = 5;
  day->Name = "ann";
  Time::SetUtc(1000);
  // Two days, five hours and seven seconds ahead of the clock. The text keeps the two largest
  // units, so the seconds don't show.
  day->Until = 1000 + 2 * 86400 + 5 * 3600 + 7;
  Node& view = Show(day, R"xml(<Text/> <TextBinding Path="Count" Format="cups" LocalizeFormat="true"/>
      <Object Name="Who"><Text/><TextBinding Format="({0})"> <Argument Path="Name" Localize="true"/> </TextBinding></Object>
      <Object Name="When"><Text/><LocalizedTimeToEventBinding Path="Until"/></Object>
      <Object Name="Counter"><Text/><TweenNumberBinding Path="Count" Duration="0"/></Object>)xml");
  auto all = [&] {
    return view.Get<Text>()->Value + " " + view.Find("Who")->Get<Text>()->Value + " " +
           view.Find("When")->Get<Text>()->Value;
  };
  EXPECT_EQ(all(), "5 cups (Ann) 2d 5h");
  // Nothing is shown again here: texts already on screen, the format, the argument and the unit
  // letters alike, must change with the language.
  words.SetLanguage(platform::Language::Russian);
  EXPECT_EQ(all(), "5 чашек (Аня) 2д 5ч");
  day->Count = 22;
  EXPECT_EQ(all(), "22 чашки (Аня) 2д 5ч");
  day->Count = 12345;
  words.SetLanguage(platform::Language::English);
  // Even with a Duration of 0 the counter is given time to run before its text is read.
  Wait(.1f);
  EXPECT_EQ(view.Find("Counter")->Get<Text>()->Value, "12,345");
}

TEST_F(Bindings, WordsComeFromTablesWithoutMistakes) {
  platform::LocalizationService words;
  // A key without a translation comes back as it is.
  EXPECT_EQ(words.Localize("a"), "a");
  // No table has been added yet, so there is no language to switch to.
  EXPECT_THROW(words.SetLanguage(platform::Language::English), std::exception);
  ExpectLog("Duplicate key=a, skipping");
  // Covers several rules in one table: spaces around a language name are ignored, a quoted cell
  // may hold commas and doubled quotes, a row without a key doesn't stop the load, and a second
  // "a" is logged while the first one stays.
  words.AddLocalizations("Key,Russian, English \na,А,\"A, \"\"big\"\"\"\n\n,х,x\na,Б,B\n");
  // The first language column becomes the current language until another is set.
  EXPECT_EQ(words.CurrentLanguage(), platform::Language::Russian);
  words.SetLanguage(platform::Language::English);
  EXPECT_EQ(words.Localize("a"), "A, \"big\"");
  // An unknown language is refused, and so, next, is a row with two cells under a header of three.
  // Neither may leave "b" behind, as the lookup after them shows.
  EXPECT_THROW(words.AddLocalizations("Key,Klingon\nb,x\n"), std::exception);
  EXPECT_THROW(words.AddLocalizations("Key,Russian,English\nb,x\n"), std::exception);
  EXPECT_EQ(words.Localize("b"), "b");
  EXPECT_NO_THROW(platform::LocalizationService().Load());  // those of the game
}

// ---- time ----

TEST_F(Bindings, TimesAreWritten) {
  auto& clock = Container::Register(std::make_shared<TimeProvider>());
  clock.SyncTime(5000);
  // 3725 seconds are 1 h 2 min 5 s. That is 62 minutes, so the two-format binding passes its
  // 60-minute mark and writes "1h 02" rather than minutes and seconds.
  day->Until = 5000 + 3725;
  // 93784 seconds are 1 day, 2 h, 3 min and 4 s. TimeSpanBinding shows only the "03:04" part,
  // while TotalTimeBinding turns the whole into 1563 full minutes or, by its Type, into 1, 2 and
  // 3.
  day->Count = 93784;
  for (auto [binding, text] :
       {std::pair(R"(<TimeToEventBinding Path="Until"/>)", "01:02:05"),
        {R"(<MultiFormatTimeToEventBinding Path="Until"><Format MinMinutes="0" Format="mm':'ss"/>
              <Format MinMinutes="60" Format="h'h 'mm"/></MultiFormatTimeToEventBinding>)",
         "1h 02"},
        {R"(<TimeSpanBinding Path="Count"/>)", "03:04"},
        {R"(<TotalTimeBinding Path="Count"/>)", "1563m"},
        {R"(<TotalTimeBinding Path="Count" Type="DaysHoursMinutes" Format="{0} {1} {2}"/>)", "1 2 3"},
        {R"(<ScaledTimerBinding Path="Most"/>)", "0м 10с"}})
    EXPECT_EQ(TextOf(binding), text) << binding;
}

TEST_F(Bindings, ObjectsAppearWhenTheirTimeHasCome) {
  Time::SetUtc(1000);
  day->Until = 1001;
  // The binding sits on the very object it hides, so it has to keep watching the clock and the
  // model while that object is inactive.
  Node& view = Show(day, R"(<Object Name="Gift"><ActivateAfterEventBinding Path="Until"/></Object>)");
  EXPECT_FALSE(view.Find("Gift")->IsActive());
  Wait(2.5f);
  EXPECT_TRUE(view.Find("Gift")->IsActive());
  // A new time in the future hides the object at once, without waiting for a step.
  day->Until = 2000;
  EXPECT_FALSE(view.Find("Gift")->IsActive());
}

// ---- yes or no ----

TEST_F(Bindings, HiddenObjectsComeBack) {
  // Four ways to show an object by the same flag. Each binding sits on the object it switches off
  // and must still hear the flag turn true again.
  Node& view = Show(day, R"(<Object Name="Plain"><BoolActiveBinding Path="IsOpen"/></Object>
                            <Object Name="Short"><BoolActiveBindingDelayed Path="IsOpen" delay="0.5"/></Object>
                            <Object Name="Soft"><CanvasGroup/><AlphaVisibilityBinding Path="IsOpen"/></Object>
                            <Object Name="Springy"><ScaleVisibilityBinding Path="IsOpen" Delay="0"/></Object>)");
  auto seen = [&] {
    std::string names;
    for (auto& child : view.Children())
      if (child->IsActive()) names += child->Name + " ";
    return names;
  };
  EXPECT_EQ(seen(), "");
  day->IsOpen = true;
  EXPECT_EQ(seen(), "Plain Soft Springy ");
  // Soft and Springy are active from the start but begin at alpha 0 and scale 0, then grow to 1.
  EXPECT_EQ(view.Find("Soft")->Get<CanvasGroup>()->Alpha, 0);
  EXPECT_EQ(view.Find("Springy")->LocalScale().x, 0);
  Wait(.6f);
  EXPECT_EQ(seen(), "Plain Short Soft Springy ");
  EXPECT_EQ(view.Find("Soft")->Get<CanvasGroup>()->Alpha, 1);
  EXPECT_EQ(view.Find("Springy")->LocalScale().x, 1);
  Wait(3);
  // Short came after its half second and has left again though the flag is still true: the delayed
  // binding shows its object only for a while.
  EXPECT_EQ(seen(), "Plain Soft Springy ");
  day->IsOpen = false;
  // Plain goes at once; the other two stay active until their fade or shrinking has ended.
  EXPECT_EQ(seen(), "Soft Springy ");
  day->IsOpen = true;  // the fade that was to hide it is over
  Wait(.3f);
  EXPECT_EQ(seen(), "Plain Soft Springy ");
  day->IsOpen = false;
  // Short had only .3 of its .5 seconds before the flag fell, so it must not turn up now.
  Wait(.6f);
  EXPECT_EQ(seen(), "");
}

TEST_F(Bindings, MethodsOfTheViewGetTheValue) {
  day->Count = 2;
  day->Part = 2.5f;
  // An event may list several methods, parted by semicolons, and a method with an argument in
  // brackets gets that text instead of the value.
  Node& view = Show(day, R"xml(<Hearer/>
      <StringEventBinding Path="Count" Format="n{0}" OnValueChanged="Hearer.HearText"/>
      <BoolStringEventBinding Path="IsOpen" TrueValue="open" FalseValue="shut" Event="Hearer.HearText"/>
      <BoolFloatEventBinding Path="IsOpen" TrueValue="1" FalseValue="0.5" Event="Hearer.HearNumber; Hearer.HearNothing"/>
      <IntEventBinding Path="Part" OnValueChanged="Hearer.HearNumber"/>
      <BoolEventBinding Path="Part" Invert="true" OnValueChanged="Hearer.HearText; Hearer.HearText(fixed)"/>)xml");
  // Each binding reports its first value, in markup order. 2.5 becomes the whole number 2, and as
  // a yes-or-no it is true, which Invert turns into False. Exchange empties the record for the
  // next round.
  EXPECT_EQ(std::exchange(view.Get<Hearer>()->heard, ""), "n2 shut 0.5 ! 2 False fixed ");
  day->IsOpen = true;
  day->Part = 3.5f;
  // Count did not change, so "n2" is missing. 3.5 becomes 4, as halves go to the even number. Part
  // is still not zero, yet False is reported again, because every change of the value calls the
  // methods.
  EXPECT_EQ(view.Get<Hearer>()->heard, "open 1 ! 4 False fixed ");
}

// ---- colours and images ----

// The name may go again before its time has come, and so may the model.
TEST_F(Bindings, DelayedImagesLoadNothingThatIsNoLongerWanted) {
  day->Name = "Icons/gold";
  Node& view = Show(day, R"(<Image/><DelayedImageBundleBinding Path="Name" Delay="0.2"/>)");
  auto* binding = view.Get<Binding>();
  // Waits .3 s, longer than the .2 s delay, then lets the workers finish and takes one step so
  // that a loaded sprite can reach the image.
  auto loads = [&] {
    Wait(.3f);
    FinishWorkers();
    Step();
    return static_cast<bool>(view.Get<Image>()->Sprite);
  };
  day->Name = "";
  EXPECT_FALSE(loads());
  day->Name = "Icons/star";
  binding->SetEnabled(false);
  EXPECT_FALSE(loads());
  binding->SetEnabled(true);
  // The model is taken away while the restarted delay is still running. The binding is told to
  // update by hand after the context has been swapped.
  view.Get<DataContext>()->Context = nullptr;
  binding->UpdateBinding();
  EXPECT_FALSE(loads());
  view.Get<DataContext>()->Context = day;
  binding->UpdateBinding();
  // The same name loads once the model is back, so the earlier failures came from the changes made
  // during the wait and not from a missing picture.
  EXPECT_TRUE(loads());
}

TEST_F(Bindings, ImagesLoadTheNewestNameOnly) {
  day->Name = "Icons/gold";
  Node& view = Show(day, R"(<Image/><ImageBundleBinding Path="Name" IsLoadedPath="IsLoaded"/>)");
  auto& sprite = view.Get<Image>()->Sprite;
  // Steps until the wanted key is there, 2000 times at most, and returns whatever key the image
  // ends with, so a load that never comes fails the comparison instead of hanging the test.
  auto wait = [&](std::string_view key) {
    for (int i = 0; i < 2000 && sprite.Key() != key; ++i) {
      FinishWorkers();
      Step();
    }
    return std::string(sprite.Key());
  };
  EXPECT_EQ(wait("Icons/gold"), "Icons/gold");
  EXPECT_TRUE(day->IsLoaded);
  // Two names follow each other without a step between them; the image must end with the second,
  // whichever load is done first.
  day->Name = "Icons/star";
  day->Name = "Icons/gift";
  EXPECT_EQ(wait("Icons/gift"), "Icons/gift");
  // Hiding the view lets go of its sprite. The name set while it is hidden is loaded when the view
  // is shown again.
  view.SetActive(false);
  EXPECT_FALSE(sprite);
  day->Name = "Icons/clock";
  view.SetActive(true);
  EXPECT_EQ(wait("Icons/clock"), "Icons/clock");
  ExpectLog("There's no bundle for asset Icons/unicorn");
  day->Name = "Icons/unicorn";
  EXPECT_EQ(wait(""), "");
  // One more step before the flag is read: the key can be empty before the failed load has been
  // written back to the model.
  Step();
  EXPECT_FALSE(day->IsLoaded);
}

TEST_F(Bindings, ImagesFollowOnceTheyHaveCome) {
  TempFolder folder;
  // The index promises a picture that is not in the folder yet, so the first load has to fail and
  // log its name.
  std::ofstream(folder.path / "index.txt") << "sprite\tStar\tstar.png\n";
  ContentServer::Open(folder.path, "http://127.0.0.1:9/");
  day->Name = "Star";
  Node& view = Show(day, R"(<Image/><ImageBundleBinding Path="Name"/>)");
  auto wait = [&] {
    FinishWorkers();
    Wait(6);
    for (int i = 0; i < 4; ++i, Step()) FinishWorkers();  // the file comes, then it is read
    return static_cast<bool>(view.Get<Image>()->Sprite);
  };
  ExpectLog("star.png");
  EXPECT_FALSE(wait());
  // The name in the model stays the same; the binding has to try again by itself and find the file
  // during the second wait.
  std::ofstream(folder.path / "star.png") << Texture({7, 5}).ToPng();
  EXPECT_TRUE(wait());
  // The content server is shared by all tests, so it is pointed back at the built content and away
  // from this test's folder.
  ContentServer::Open("build/content", "");
}

TEST_F(Bindings, LooksAreChosenByName) {
  Node& view = Show(day, R"(<Image/><ColorEnumBinding Path="Weather" DefaultColor="#000">
      <Variant Value="Rain" Color="#00F"/> </ColorEnumBinding>
      <Object Name="Sky"><Image/><ColorBinding Path="Sky"/></Object>
      <Object Name="Slow"><Image/><TweenColorGraphicBinding Path="Sky" Delay="0.5"/></Object>)");
  // The weather is still Sun, which has no Variant, so the default colour is used.
  EXPECT_EQ(view.Get<Image>()->Color, Color(0, 0, 0, 1));
  day->Weather = Weather::Rain;
  EXPECT_EQ(view.Get<Image>()->Color, Color(0, 0, 1, 1));
  // Lets the slow image finish with its first colour, so that the times below count from the
  // change to red.
  Wait(2);
  day->Sky = Color(1, 0, 0, 1);
  EXPECT_EQ(view.Find("Sky")->Get<Image>()->Color, Color(1, 0, 0, 1));
  // At .4 s the .5 s delay still holds the old colour; at 1.6 s in all, the tween is over.
  Wait(.4f);
  EXPECT_NE(view.Find("Slow")->Get<Image>()->Color, Color(1, 0, 0, 1));
  Wait(1.2f);
  EXPECT_EQ(view.Find("Slow")->Get<Image>()->Color, Color(1, 0, 0, 1));
}

// ---- bars, counters and wheels ----

TEST_F(Bindings, BarsShowWhereAValueStands) {
  day->Count = 3;
  Node& view = Show(day, R"(<Image/><FillAmountProgressBinding Path="Count" MaxPath="Most"/>
      <Object Name="Room" Rect="center 200x50">
        <Object Name="Size" Rect="left 0x50"><RectProgressBinding Path="Count" MinValue="2" MaxValue="4" MinSize="0,50"
            DependsOnParent="true" HideWhenMinSize="true"/></Object>
      </Object>
      <Object Name="Empty"><Image/><FillAmountProgressBinding Path="Count" MaxValue="0"/></Object>
      <Object Name="Slow"><Image/><TweenFillAmountProgressBinding Path="Count" MaxPath="Most"/></Object>)");
  auto fill = [&](const char* name) { return view.Find(name)->Get<Image>()->Amount; };
  Node* size = view.Find("Room/Size");
  // 3 of 10 gives .3, and the tweened bar starts there too, without running up from 0. Size stands
  // halfway between 2 and 4, so it gets half of its parent's 200, which is 100.
  EXPECT_FLOAT_EQ(fill("."), .3f);
  EXPECT_FLOAT_EQ(fill("Slow"), .3f);
  EXPECT_FLOAT_EQ(size->Size().x, 100);
  EXPECT_EQ(fill("Empty"), 1);  // nothing lies between 0 and 0, and 3 is beyond it
  day->Count = 0;
  // 0 lies below the MinValue of 2, so the bar has its smallest size and HideWhenMinSize switches
  // it off.
  EXPECT_FALSE(size->IsActive());
  Wait(.05f);
  EXPECT_GT(fill("Slow"), 0);
  Wait(.2f);
  EXPECT_EQ(fill("Slow"), 0);
  view.Find("Slow")->SetActive(false);
  day->Count = 20;
  // A hidden bar keeps its old fill and catches up when it is shown again.
  EXPECT_EQ(fill("Slow"), 0);
  view.Find("Slow")->SetActive(true);
  Wait(.3f);
  // 20 of 10 gives 2, as the fill is not held to 1. The sized bar, by contrast, stops at its
  // parent's full width of 200.
  EXPECT_EQ(fill("Slow"), 2);
  EXPECT_TRUE(size->IsActive());
  EXPECT_FLOAT_EQ(size->Size().x, 200);
}

TEST_F(Bindings, RowsGiveRoomAsTheModelSays) {
  day->Count = 3;
  Node& view = Show(day, R"(<ColumnLayout/> <LayoutGroupPaddingBinding Path="Count" Type="Top" Multiplier="1.5"/>
      <Object Name="Tab"> <LayoutElement Preferred="10,20"/> <BoolPreferedWidthBinding Path="IsOpen" TrueValue="200" FalseValue="80"/> </Object>)");
  auto top = [&] { return view.Get<ColumnLayout>()->Padding.Top; };
  auto size = [&] { return view.Find("Tab")->Get<LayoutElement>()->Preferred; };
  // 3 times 1.5 is 4.5 and becomes 4; below, 5 times 1.5 is 7.5 and becomes 8. The width binding
  // leaves the preferred height of 20 alone.
  EXPECT_EQ(top(), 4) << "halves go to the even number";
  EXPECT_EQ(size(), Vec2(80, 20));
  day->Count = 5;
  day->IsOpen = true;
  EXPECT_EQ(top(), 8);
  EXPECT_EQ(size(), Vec2(200, 20));
}

TEST_F(Bindings, NumbersCountToTheNewestValue) {
  day->Count = 100;
  Node& view = Show(day, R"(<Text/><TweenNumberBinding Path="Count" Delay="0.5" Format="{0:N0} coins"/>)");
  auto shown = [&] { return view.Get<Text>()->Value; };
  EXPECT_EQ(shown(), "100 coins");
  // 16777217 is 2 to the 24th plus 1, the first whole number a float can't hold; counting in
  // floats would end on 16,777,216.
  day->Count = 16777217;  // more digits than a float has
  Wait(.4f);
  EXPECT_EQ(shown(), "100 coins");
  Wait(1.2f);
  EXPECT_EQ(shown(), "16,777,217 coins");
  day->Count = 0;
  Wait(.8f);
  // .8 s is past the delay but in the middle of the count. Hiding the view must write the final
  // number at once.
  view.SetActive(false);
  EXPECT_EQ(shown(), "0 coins");
}

TEST_F(Bindings, TheWheelStopsInItsSector) {
  // -1 means that no sector is chosen, so the wheel stands still until a real index comes.
  day->Count = -1;
  Node& view = Show(
      day, R"(<Object Name="Wheel"><SpinBinding Path="Count" IsSpinningPath="IsSpinning" Duration="2"/></Object>)");
  Node* wheel = view.Find("Wheel");
  auto angle = [&] { return wheel->LocalRotation().ToEuler().z; };
  EXPECT_FALSE(day->IsSpinning);
  day->Count = 3;
  EXPECT_TRUE(day->IsSpinning);
  Wait(2.1f);
  EXPECT_FALSE(day->IsSpinning);
  // Sectors are 45 degrees wide, so index 3 is centred on 135. The wheel may stop up to .45 of a
  // sector, 20.25 degrees, off centre; that is less than the half sector of 22.5, so it stays in
  // its own.
  EXPECT_NEAR(angle(), 135, 45 * .45f + .1f);
  day->Count = 1;
  Wait(.5f);
  wheel->SetActive(false);  // nobody would ever stop it
  EXPECT_FALSE(day->IsSpinning);
  // The spin was only .5 s into its 2 s. Switching the wheel off puts it in sector 1 right away
  // and clears the flag in the model.
  EXPECT_NEAR(angle(), 45, 45 * .45f + .1f);
}

// ---- effects ----

TEST_F(Bindings, ParticlesAreAsManyAsTheValueGrew) {
  // A lifetime of 9 s outlasts the test, so the number alive equals the number ever emitted.
  Node& view =
      Show(day, R"(<Particles PlayOnEnable="false" Lifetime="9,9"/><EmitDeltaParticlesBinding Path="Count"/>)");
  auto flying = [&] {
    Step(.02f);
    return std::ranges::count_if(view.Get<Particles>()->Live(), &Particle::Alive);
  };
  EXPECT_EQ(flying(), 0);
  day->Count = 15;
  // The 15 particles are spread over several frames, so one step of .02 s can't show them all.
  EXPECT_LT(flying(), 15);
  Wait(.2f);
  EXPECT_EQ(flying(), 15);
  // A smaller value emits nothing and takes nothing away.
  day->Count = 9;
  Wait(.2f);
  EXPECT_EQ(flying(), 15);
}

TEST_F(Bindings, EffectsBeginAnewAndEnd) {
  TempFolder folder;
  WriteViews(folder);
  day->IsOpen = true;
  Node& view = Show(day, R"(<BoolEffectBinding Path="IsOpen" Template="A" duration="1"/>
                            <Object Name="Door"><InstantiateEffectOnEnable Template="B" duration="0.5"/></Object>)");
  // The only child is Door: a flag that is already true when the view appears starts no effect.
  EXPECT_EQ(view.ChildCount(), 1);  // it was open before
  EXPECT_TRUE(view.Find("Door/B"));
  day->IsOpen = false;
  day->IsOpen = true;
  Wait(.6f);
  EXPECT_TRUE(view.Find("A"));
  EXPECT_FALSE(view.Find("Door/B"));
  day->IsOpen = false;
  day->IsOpen = true;
  // Door and a single A. Starting again while the first A still plays must not leave two of them.
  EXPECT_EQ(view.ChildCount(), 2);
  Wait(.6f);
  // 1.2 s after the first start but .6 s after the second: the one-second life counts from the
  // newest start.
  EXPECT_TRUE(view.Find("A"));
  view.Find("Door")->SetActive(false);
  view.Find("Door")->SetActive(true);
  Wait(.6f);
  EXPECT_EQ(view.ChildCount(), 1);
  EXPECT_FALSE(view.Find("Door/B"));
}

TEST_F(Bindings, ViewsAreLoadedByNameOnceTheNameStays) {
  TempFolder folder;
  WriteViews(folder);
  Node& view =
      Show(day, R"(<Object Name="Slot"><StringTemplateBinding Path="Name" Delay="0.2" IgnoreEmpty="true"/></Object>)");
  Node* slot = view.Find("Slot");
  // Five steps of .05 s make .25 s, just over the .2 s delay, with the workers finished before
  // each step.
  auto shown = [&] {
    for (int i = 0; i < 5; ++i) {
      FinishWorkers();
      Step(.05f);
    }
    std::string names;
    for (auto& child : slot->Children()) names += child->Name + " ";
    return names;
  };
  // A is replaced before its delay is over, so only B may ever appear.
  day->Name = "A";
  day->Name = "B";
  EXPECT_EQ(slot->ChildCount(), 0);
  EXPECT_EQ(shown(), "B ");
  day->Name = "A";
  // The old view stays while the slot is off, and the waiting name is taken up when it is switched
  // on again.
  slot->SetActive(false);  // in the middle of the wait
  EXPECT_EQ(shown(), "B ");
  slot->SetActive(true);
  EXPECT_EQ(shown(), "A ");
  // An empty name still clears the slot, even with IgnoreEmpty set.
  day->Name = "";
  EXPECT_EQ(shown(), "");
}

TEST_F(Bindings, ClipsTurnBackWhereTheyAre) {
  Node& view = Show(day, R"(<ClipPlayer PlayOnEnable="false">
      <Clip Name="Open" Length="1"> <Track Field="Position.x" Keys="0,0 1,100"/> </Clip> </ClipPlayer>
      <AnimationVisibilityBinding Path="IsOpen" ClipName="Open"/>)");
  auto x = [&] { return view.LocalPosition().x; };
  EXPECT_EQ(x(), 0);
  day->IsOpen = true;
  Wait(.6f);
  float reached = x();
  // The clip moves x from 0 to 100 in one second, so .6 s gives about 60; the margin of 10 allows
  // for the length of a frame.
  EXPECT_NEAR(reached, 60, 10);
  day->IsOpen = false;
  Wait(.2f);
  // Played backwards from where it stood, .2 s takes off about 20. A clip that first jumped to its
  // end would be near 80.
  EXPECT_NEAR(x(), reached - 20, 10);
  Wait(1);
  EXPECT_EQ(x(), 0);
}

TEST_F(Bindings, SoundsAreSilentForTheFirstValue) {
  Container::Register(*Instantiate(*LoadNow<Template>("Settings/SoundManager")->Root).Get<ui::SoundManager>());
  Listener listener;
  Show(day, R"(<BoolSoundBinding Path="IsOpen" TrueClip="Sounds/star-1" FalseClip="Sounds/star-1"/>
               <RandomSoundProgressBinding Path="Part" Clips="Sounds/star-2"/>)");
  // Both bindings have had their first value by now, and neither may play a clip for it.
  EXPECT_EQ(listener.Take(), "");
  day->IsOpen = true;
  EXPECT_EQ(listener.Take(), "star-1 ");
  day->Part = .5f;
  // .5 brings one tick and .52 is too close for another, so the clip is heard once.
  day->Part = .52f;  // not yet the next tick
  EXPECT_EQ(listener.Take(), "star-2 ");
}

// ---- commands ----

TEST_F(Bindings, ClicksBecomeCommandsUnlessTheButtonIsOff) {
  Node& view = Show(day, R"(<Button/><OnClickBinding Path="Do"/><InteractableBinding Path="IsOpen"/>
                            <Object Name="None"><OnClickBinding Path="Nothing"/></Object>)");
  auto* click = view.Get<OnClickBinding>();
  std::string said;
  // The text is built when the event fires, so it also shows that the command has already run by
  // then.
  auto heard = click->OnClick.Subscribe([&] { said += std::to_string(day->done); });
  PointerEvent event;
  click->OnPointerClick(event);
  EXPECT_EQ(day->done, 0);
  // Click runs the command although the button is off; only OnPointerClick asks whether it is
  // interactable.
  click->Click();
  day->IsOpen = true;
  click->OnPointerClick(event);
  // The texts "1" and "2" side by side, one for each command that ran, not the number twelve.
  EXPECT_EQ(said, "12");
  // The path leads to nothing in the model; the click has to pass without an exception.
  view.Find("None")->Get<OnClickBinding>()->Click();
}

TEST_F(Bindings, OnlyUpwardDragsBelongToTheCard) {
  Node& view = Show(day, R"(<Object Name="Card"><OnBeginDragFromAngleBinding Path="Do" draggingAngle="45"/></Object>)");
  // Stands on the parent of the card and records the drags that the card hands up.
  struct List : Component {
    std::string said;
    void OnBeginDrag(PointerEvent&) override { said += "begin "; }
    void OnDrag(PointerEvent&) override { said += "drag "; }
    void OnEndDrag(PointerEvent&) override { said += "end "; }
  };
  auto* list = view.Add<List>();
  auto* card = view.Find("Card")->Get<CommandBinding>();
  // Up and slightly right, about 73 degrees above the horizontal, runs the command and stays with
  // the card. The sideways and the downward drag go to the parent, and their later drag and end
  // calls must follow the same choice.
  for (Vec2 delta : {Vec2(3, 10), Vec2(-9, 1), Vec2(0, -5)}) {
    PointerEvent event;
    event.Delta = delta;
    card->OnBeginDrag(event);
    card->OnDrag(event);
    card->OnEndDrag(event);
    list->said += "| ";
  }
  EXPECT_EQ(list->said, "| begin drag end | begin drag end | ");
  EXPECT_EQ(day->done, 1);
}

// ---- from the view to the model ----

TEST_F(Bindings, ModelsHearOfTheView) {
  Node& view = Show(day, R"(<ObjectBinding Path="Spot"/> <InputField/> <InputBinding Path="Count"/>
      <Object Name="Bar" Rect="center 300x20"><RectWidthBinding Path="Part"/></Object>
      <Image/> <ComponentBinding Path="Actor" Target="Bar"/>)");
  EXPECT_EQ(day->Spot.Value(), &view);
  EXPECT_EQ(day->Actor->Get(), view.Find("Bar")->Components().front().get());
  EXPECT_EQ(day->Part, 300);
  view.Find("Bar")->SetSize(0, 120);
  // The width is noticed on the next step, not inside SetSize.
  Step();
  EXPECT_EQ(day->Part, 120);
  day->Count = 7;
  EXPECT_EQ(view.Get<InputField>()->Text(), "7");
  view.Get<InputField>()->Changed("12");
  EXPECT_EQ(day->Count, 12);
  view.Get<InputField>()->Changed("12x");
  // Text that is not wholly a number gives 0; the leading 12 is not kept.
  EXPECT_EQ(day->Count, 0);
  view.DestroyNow();
  // The model outlives the view, so the binding must clear the reference when its node is
  // destroyed.
  EXPECT_TRUE(day->Spot.IsNull());
}

TEST_F(Bindings, SmallComponentsDoTheirOneJob) {
  Node& view = Show(day, R"(
      <Object Name="Hand"> <AutoRotateDelayed Delay="0.1" Angle="30" Axis="0,0,1"/> </Object>
      <Object Name="Leaning" Rotation="90,0,0"> <AutoRotateDelayed Delay="0.1" Angle="90" Axis="0,0,1" Space="World"/> </Object>
      <Object Name="Lead"/> <Object Name="Follower" Position="3,0"> <CameraFollow Target="../Lead" Smooth="20"/> </Object>
      <Object Name="List" Rect="center 100x100"> <ScrollView Content="Rows" Horizontal="true" Vertical="false"/>
        <Object Name="Rows" Rect="left 500x100"/> </Object>
      <Object Name="Backdrop" Rect="center 300x100"> <ScrollRectFollower scrollRect="../List" elasticity="0.05"/> </Object>
      <Object Name="Guest"> <DestroyOnDisable/> </Object>
      <Object Name="Walls"> <RandomChildEnablerOnStart/> <Object/> <Object/> <Object/> </Object>)");
  auto walls = view.Find("Walls")->Children();
  // Which wall stays is left to chance, so only their number is checked.
  EXPECT_EQ(std::ranges::count_if(walls, [](auto& wall) { return wall->IsActive(); }), 1);
  view.Find("Lead")->SetPosition({10, 0, 0});
  view.Find("Guest")->SetActive(false);
  EXPECT_EQ(view.Find("Backdrop")->RectAnchors().Pivot, Vec2(0, .5f));
  view.Find("List")->Get<ScrollView>()->SetPosition({1, 0});
  Wait(.35f);
  // The backdrop's pivot follows the scroll position, from 0 at the left to 1 at the right, with a
  // short elastic delay.
  EXPECT_EQ(view.Find("Backdrop")->RectAnchors().Pivot, Vec2(1, .5f));
  // Three turns of 30 degrees fit into .35 s at one every .1 s.
  EXPECT_NEAR(view.Find("Hand")->LocalRotation().ToEuler().z, 90, .1);
  Vec3 up = view.Find("Leaning")->Rotation() * Vec3{0, 1, 0};  // pointed along z, and still does
  // Turning about the world's z leaves a vector along z where it is. Three quarter turns about the
  // node's own axis would have brought this value to 0.
  EXPECT_NEAR(std::abs(up.z), 1, .001);
  // The follower keeps its starting distance of 3 from the lead, which has moved to 10.
  EXPECT_NEAR(view.Find("Follower")->Position().x, 13, .1);
  EXPECT_FALSE(view.Find("Guest"));
}

}  // namespace binding
