/*
 * Tests the animator with a lamp whose light tells which clip drives it. Behaviours and clip
 * events write into one string, so the order of calls can be compared as text. SetUp fills a tree
 * that serves as a pattern, Enter makes a live copy of it, and Frames moves that copy on in steps
 * of .1 seconds.
 */
#include "engine/motion/animator.h"

#include <gtest/gtest.h>

#include "engine/core/json.h"
#include "engine/core/testing.h"
#include "engine/core/time.h"
#include "engine/scene/scene.h"

using namespace engine;

namespace {

// Shared by all hooks and events of a test; Said reads and empties it.
std::string said;

struct Sayer : StateBehaviour {
  std::string Name;
  std::string SwitchOffIn;  // the hook
  // Writes first and switches off second, so the leave that this causes stands after its cause in
  // the text.
  void Say(std::string hook, Animator& animator) {
    said += Name + "." + hook + " ";
    if (hook == SwitchOffIn) animator.Object().SetActive(false);
  }
  void OnEnter(Animator& animator) override { Say("enter", animator); }
  // Silent as a rule, as a word for each frame would drown the enters and leaves.
  void OnUpdate(Animator& animator) override {
    if (SwitchOffIn == "update") Say("update", animator);
  }
  void OnLeave(Animator& animator) override { Say("leave", animator); }
};
// The fields must be known here, since a copied behaviour is expected to keep its name.
REFLECT(Sayer, StateBehaviour, Name, SwitchOffIn)

struct Lamp : Component {
  // The values that nobody drives, to which the tests expect the lamp to return.
  float Light = 1, Heat = 0;
  void Say() { said += "event "; }
};
REFLECT(Lamp, Component, Light, Heat, Say)

class Animators : public testing::Test {
protected:
  Node tree{"Lamp"};
  Lamp* lamp = nullptr;
  Animator* animator = nullptr;

  void SetUp() override {
    said.clear();
    tree.Add<Lamp>();
    auto& added = *tree.Add<Animator>();
    auto type = [](AnimatorParameterType type, std::string name) { return AnimatorStates::Parameter{name, type, 0}; };
    using enum AnimatorParameterType;
    added.Parameters = {type(Bool, "IsOn"), type(Int, "State"), type(Trigger, "Blink")};
    // Both keys have the same value, so the light does not depend on the time within the clip: 10
    // is "Shine", 20 is "Blink".
    auto light = [](std::string keys) { return std::vector{Clip::Track{"", "Lamp.Light", Parse<Curve>(keys)}}; };
    // The event lies exactly at the end of the clip, where it must still be called.
    added.Clips = {{.Name = "Shine", .Length = .2f, .Tracks = light("0,10 0.2,10"), .Events = {{.2f, "Lamp.Say"}}},
                   {.Name = "Blink", .Length = .1f, .Tracks = light("0,20 0.1,20")}};
    added.States = {State("Off"), State("On", "Shine"), State("Blinking", "Blink"), State("Broken")};
    // Of these just the first fades, for .2 seconds or two frames. The third starts anywhere, the
    // fourth waits for the end of its clip, and the last needs both of its conditions.
    added.Transitions = {{"Off", "On", "IsOn", .2f},
                         {"On", "Off", "!IsOn", 0},
                         {"", "Blinking", "Blink", 0},
                         {"Blinking", "Off", "", 0},
                         {"Off", "Broken", "State>1 State=3", 0}};
  }
  void TearDown() override {
    Scene::Clear();
    Motion::Run();
    Time::Reset();
  }
  // The behaviour gets the name of its state, so "On.enter" in the text means the state "On".
  static AnimatorStates::State State(std::string name, std::string clip = {}) {
    auto sayer = std::make_shared<Sayer>();
    sayer->Name = name;
    return {name, clip, 1, {sayer}};
  }
  // The copy is active unless the tree is not, so "Off" is entered within this call.
  void Enter() {
    Node& node = Instantiate(tree);
    lamp = node.Get<Lamp>();
    animator = node.Get<Animator>();
  }
  // A frame cut down to what an animator needs. Time goes first, as a state moves only in a frame
  // after the one it was entered in.
  static void Frames(int count) {
    while (count-- > 0) {
      Time::Advance(.1f);
      Motion::Run();
      Scene::EndFrame();
    }
  }
  static std::string Said() { return std::exchange(said, ""); }
};

}  // namespace

TEST_F(Animators, GoFromStateToStateAsTheirParametersSay) {
  Enter();
  EXPECT_EQ(Said(), "Off.enter ");
  animator->Set("IsOn", true);
  Frames(2);
  EXPECT_TRUE(animator->IsInTransition());
  // The first frame enters "On" and shows its start, the second has .1 of .2 seconds of the fade:
  // half of the way from 1 to 10 is 5.5.
  EXPECT_NEAR(lamp->Light, 1 + 9 * .5f, 1e-4f);  // fading from what it was
  Frames(2);
  EXPECT_FALSE(animator->IsInTransition());
  EXPECT_EQ(lamp->Light, 10);
  EXPECT_EQ(Said(), "Off.leave On.enter event ");
  EXPECT_EQ(animator->Present().Name, "On");
  EXPECT_EQ(animator->Present().NormalizedTime, 1);

  animator->SetTrigger("Blink");
  Frames(1);
  // No fade, so the new clip drives the light fully in the frame of the transition.
  EXPECT_EQ(lamp->Light, 20);
  EXPECT_EQ(animator->Value("Blink"), 0);  // used up
  animator->Set("IsOn", false);
  // The clip of .1 seconds reaches its end in this frame, but transitions are looked at before
  // clips advance. So "Blinking" is left one frame later.
  Frames(1);
  EXPECT_EQ(animator->Present().Name, "Blinking");
  Frames(1);                  // its clip is over
  EXPECT_EQ(lamp->Light, 1);  // nobody drives it any more
  EXPECT_EQ(Said(), "On.leave Blinking.enter Blinking.leave Off.enter ");

  animator->Set("State", 3);
  // Follows the transition without any time passing. 3 is above 1 and equal to 3, so both
  // conditions hold.
  animator->Update(0);
  EXPECT_EQ(animator->Present().Name, "Broken");
  ExpectLog("the animator has no parameter Colour");
  animator->Set("Colour", 1);
}

// The flag is taken back while the fade to "On" has just begun. Two frames finish the fade and the
// clip with its event, and the third goes back to "Off", as "!IsOn" has held since.
TEST_F(Animators, OnThenUpdateThenOffStartsTheTransition) {
  Enter();
  animator->Set("IsOn", true);
  animator->Update(0);
  animator->Set("IsOn", false);
  EXPECT_TRUE(animator->IsInTransition());
  EXPECT_EQ(animator->Present().Name, "On");
  Frames(4);
  EXPECT_EQ(animator->Present().Name, "Off");
  EXPECT_EQ(Said(), "Off.enter Off.leave On.enter event On.leave Off.enter ");
}

TEST_F(Animators, LeaveOnceForEachEnterHoweverTheStateEnds) {
  auto count = [](std::string_view what) {
    int found = 0;
    for (auto at = said.find(what); at != said.npos; at = said.find(what, at + 1)) ++found;
    return found;
  };
  // The first of two behaviours switches the object off in the named hook; with "none" it never
  // does. The second shows whether those after it in the list are treated alike.
  for (std::string hook : {"enter", "update", "leave", "none"}) {
    SCOPED_TRACE(hook);
    Said();
    auto& on = tree.Get<Animator>()->States[1];
    on.Behaviours = {State("First").Behaviours[0], State("Second").Behaviours[0]};
    static_cast<Sayer&>(*on.Behaviours[0]).SwitchOffIn = hook;
    Enter();
    animator->Set("IsOn", true);
    // Play and not the transition, so that "On" is entered at once and without a fade.
    animator->Play("On");
    Frames(1);
    animator->Play("Off");
    if (hook != "none") EXPECT_FALSE(animator->Object().IsActive());
    animator->Object().SetActive(true);
    // Goes through the other ways to end a state: switched off as a component, and destroyed while
    // it is in one. If the object is inactive at that moment, Play does nothing.
    animator->Play("On");
    animator->SetEnabled(false);
    animator->SetEnabled(true);
    animator->Object().SetActive(true);
    animator->Play("On");
    animator->Object().DestroyNow();
    Frames(1);
    // Without an enter the equal counts below would say nothing.
    EXPECT_GT(count("First.enter"), 0);
    EXPECT_EQ(count("First.enter"), count("First.leave")) << said;
    EXPECT_EQ(count("Second.enter"), count("Second.leave")) << said;
    EXPECT_EQ(count("Off.enter"), count("Off.leave")) << said;
  }
}

TEST_F(Animators, BeginAtTheStartWithWhatWasSetWhileInactive) {
  tree.SetActive(false);
  Enter();
  // There is no state yet, but the value is kept and used after the activation.
  animator->Set("IsOn", true);
  animator->Object().SetActive(true);
  EXPECT_EQ(animator->Present().Name, "Off");
  Frames(4);
  EXPECT_EQ(lamp->Light, 10);
  animator->Object().SetActive(false);
  EXPECT_EQ(animator->Present().Name, "");
  // Switching off leaves the light as it was; the next activation puts it back to 1 before "Off"
  // begins.
  EXPECT_EQ(lamp->Light, 10);
  animator->Object().SetActive(true);
  EXPECT_EQ(lamp->Light, 1);
  // "IsOn" is no trigger, so it has survived the switching off and leads to "On" again.
  Frames(1);
  EXPECT_EQ(animator->Present().Name, "On");
}

TEST_F(Animators, TakeOtherClipsAndStatesAndTheirOwnAgain) {
  Enter();
  auto other = std::make_shared<Clip>();
  Fill(*other, ParseJson(R"({"Tracks": [{"Field": "Lamp.Light", "Keys": "0,30 1,30"}]})"));
  animator->Set("IsOn", true);
  // "On" has not been entered yet, so the replacement is found when Play binds the clip.
  animator->Replace("Shine", other);
  animator->Play("On");
  EXPECT_EQ(lamp->Light, 30);
  animator->Replace("Shine", nullptr);
  // The state is bound to its own clip at once, but the light changes with the next frame that
  // shows it.
  Frames(1);
  EXPECT_EQ(lamp->Light, 10);

  // There is no Start, so the first state is taken, and no Length, so the keys give .2 seconds.
  auto states = std::make_shared<AnimatorStates>();
  states->Clips = {{.Name = "Burn", .Loop = true, .Tracks = {{"", "Lamp.Heat", Parse<Curve>("0,5 0.2,5")}}}};
  states->States = {State("Burning", "Burn")};
  Said();
  animator->Use(states);
  EXPECT_EQ(Said(), "On.leave Burning.enter ");
  EXPECT_EQ(lamp->Light, 1);
  EXPECT_EQ(lamp->Heat, 5);
  Frames(5);
  // Five frames are .5 seconds, two and a half rounds of .2.
  EXPECT_NEAR(animator->Present().NormalizedTime, 2.5f, 1e-3f);
  animator->Use(nullptr);
  EXPECT_EQ(Said(), "Burning.leave Off.enter ");
  // The animator is at its own start again, and the heat that the other states drove has gone back
  // to what it was.
  EXPECT_EQ(lamp->Heat, 0);
}
