/*
 * Builds small rooms from template text and checks how their parts answer to variables, time,
 * events, conditions and slots. Most tests share one pattern: a small lambda changes something,
 * advances the game if needed and returns what can be seen, and the expectations then run through
 * a sequence. The order of these lines matters, since each one starts from the state the last one
 * left.
 */
#include <gtest/gtest.h>

#include "engine/assets/template.h"
#include "engine/core/testing.h"
#include "engine/motion/animator.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/shader.h"
#include "engine/scene/scene.h"
#include "engine/space/room_light.h"
#include "game/model/variables.h"
#include "game/state/testing.h"
#include "game/world/heroes/heroes_data.h"
#include "game/world/rooms/scene_events.h"
#include "game/world/slots/effects.h"
#include "game/world/slots/slot_view.h"
#include "game/world/slots/slots_controller.h"

// What in a room follows variables, events, slots and whoever comes near.
namespace world {
namespace {

// The game state is made anew for each test, so variables and heroes don't leak from one to the
// next.
struct RoomAnswers : testing::Test {
  state::TestState game;
  Node& Make(const std::string& text) { return Instantiate(*ParseTemplate(text, "test")); }
  void Set(const char* name, const char* value) { Get<model::VariablesData>().SetVariable(name, value); }
};

// The night from 22 to 6 runs across midnight: hours 1 and 23 are inside, 12 is outside.
TEST_F(RoomAnswers, FollowVariables) {
  auto& room = Make(R"(<Object>
      <Object Name="On"><VariableBoolActiveBinding Variable="V"/></Object>
      <Object Name="Off"><VariableBoolActiveBinding Variable="V" Invert="true"/></Object>
      <Object Name="Night"><VariableHourActiveBinding Variable="V" Start="22" End="6"/></Object></Object>)");
  auto shown = [&](const char* value) {
    Set("V", value);
    std::string names;
    for (auto& child : room.Children())
      if (child->IsActiveSelf()) names += child->Name + " ";
    return names;
  };
  // The value 1 serves both as true and as one o'clock at night.
  EXPECT_EQ(shown("1"), "On Night ");
  EXPECT_EQ(shown("true"), "Off Night ");  // only 1 is on; no number is hour 0
  EXPECT_EQ(shown("12"), "Off ");
  EXPECT_EQ(shown("23"), "Off Night ");
}

// The hour is turned into a place on the gradient: 12 of 24 is .5 and gives white, 24 is 1 and
// gives dark blue.
TEST_F(RoomAnswers, HaveTheLightOfTheHour) {
  Set("V", "24");
  Make(R"(<Object><RoomLight><Hour Name="Day" Sky="#FFF"/></RoomLight>
      <VariableHourAmbientColorBinding Variable="V" DailyGradient="0 #FFF, .5 #FFF, 1 #000080" MaxLightIntensity="2"/></Object>)");
  auto sky = [&](const char* hour) {
    Set("V", hour);
    return Globals::Value("_SkyColor");
  };
  // The blue of #000080 is 128 / 255, about .50; a factor of about 1.93, just below the maximum of
  // 2, makes it .97.
  EXPECT_NEAR(sky("24").z, .97f, .01);  // nearly twice as much: it is dark
  EXPECT_EQ(sky("24").x, 0);
  // Full white is not brightened: the factor is 1 here.
  EXPECT_EQ(sky("12"), (Vec4{1, 1, 1, 0}));
  // An hour beyond the day has no red either, just like the end of the gradient.
  EXPECT_EQ(sky("99").x, 0);
}

// Three bindings follow one variable, each with its own time: a clip of one second, a fade and a
// delay of half a second.
TEST_F(RoomAnswers, GoToTheOtherStateAndBack) {
  Set("V", "1");
  auto& room = Make(R"(<Object>
      <Object Name="Door"><VariableBoolAnimationBinding Variable="V" ClipName="Open"/>
        <ClipPlayer PlayOnEnable="false"><Clip Name="Open" Length="1"><Track Field="Position.x" Keys="0,0 1,10"/></Clip></ClipPlayer></Object>
      <Object Name="Veil"><VariableBoolFadeVisibilityBinding Variable="V" Speed="1" DeactivateWhenHidden="true"/><MeshRenderer Material="RoomFading"/></Object>
      <Object Name="Bell"><VariableBoolAnimatorBinding Variable="V" Parameter="IsOn" Delay=".5"/>
        <Animator><Parameter Name="IsOn"/><State Name="Idle"/></Animator></Object></Object>)");
  Node &door = *room.Find("Door"), &veil = *room.Find("Veil");
  auto* bell = room.Find("Bell")->Get<Animator>();
  auto alpha = [&] { return veil.Get<MeshRenderer>()->Value("_Alpha").x; };
  game.Advance(.1);
  EXPECT_NEAR(door.LocalPosition().x, 10, .01);  // at once, at first
  EXPECT_EQ(alpha(), 1);
  // The first value comes without the delay: only .1 of the .5 seconds has passed.
  EXPECT_EQ(bell->Value("IsOn"), 1);
  Set("V", "0");
  game.Advance(.4);
  // The clip runs backwards from 10 over one second, so after .4 seconds the door is near 6.
  EXPECT_NEAR(door.LocalPosition().x, 6, 1.1);
  // The fade isn't linear: a straight one would be at .6, outside the tolerance.
  EXPECT_NEAR(alpha(), .36, .1);
  // At .4 seconds the delay of .5 still holds the old value back.
  EXPECT_EQ(bell->Value("IsOn"), 1);
  // Now 1.4 seconds have passed since the change, enough for the clip, the fade and the delay.
  game.Advance(1);
  EXPECT_NEAR(door.LocalPosition().x, 0, .01);
  EXPECT_FALSE(veil.IsActiveSelf());
  EXPECT_EQ(bell->Value("IsOn"), 0);
  Set("V", "1");
  game.Advance(2);
  EXPECT_NEAR(door.LocalPosition().x, 10, .01);
  // The binding must wake the object it had switched off itself.
  EXPECT_TRUE(veil.IsActiveSelf());
  EXPECT_EQ(alpha(), 1);
}

// Two bodies share one trigger, to show that it is free only when the last of them has left.
TEST_F(RoomAnswers, KnowWhoIsNear) {
  auto& room = Make(R"(<Object>
      <Object Name="Near"><BoxCollider Size="2,2,2"/><Trigger/><VariableColliderTriggerBinding VariableName="Near"/><ColliderTrigger Action="../Shine"/></Object>
      <Object Name="Shine"><VisibilityAction/><FadeEffect Speed="9"/><MeshRenderer Material="RoomFading"/></Object>
      <Object Name="A" Position="9,0,0"><BoxCollider/></Object> <Object Name="B" Position="9,0,0"><BoxCollider/></Object></Object>)");
  auto after = [&](const char* who, float x) {
    room.Find(who)->SetLocalPosition({x, 0, 0});
    // Half a second gives the trigger time to notice and the fade, at speed 9, time to finish.
    game.Advance(.5);
    return std::pair(Get<model::VariablesData>().GetVariable("Near") == "1",
                     room.Find("Shine")->Get<MeshRenderer>()->Value("_Alpha").x);
  };
  std::pair<bool, float> somebody{true, 1}, nobody{false, 0};
  EXPECT_EQ(after("A", 9), nobody);
  EXPECT_EQ(after("A", 0), somebody);
  // A second arrival changes nothing that can be seen.
  EXPECT_EQ(after("B", 0), somebody);
  EXPECT_EQ(after("A", 9), somebody);  // the other one is still there
  EXPECT_EQ(after("B", 9), nobody);
}

TEST_F(RoomAnswers, SetEachOtherOff) {
  auto& room = Make(R"(<Object>
      <Object Name="Lamp"><PlayUserInteractionOnSceneEvent eventName="Bell"/><SetActiveUserInteractionEffect Object="Light"/><Object Name="Light"/></Object></Object>)");
  Node &lamp = *room.Find("Lamp"), &light = *lamp.Find("Light");
  auto ring = [&](const char* name) {
    Get<SceneEventsController>().Emit(name);
    // Reads the light's own flag, which can still be told while the lamp above it is off.
    return light.IsActiveSelf();
  };
  // Names are matched with their case: bell isn't heard, and the light stays on as it was made.
  EXPECT_TRUE(ring("bell"));
  // The right name toggles the light, here from on to off.
  EXPECT_FALSE(ring("Bell"));
  lamp.SetActive(false);
  // A lamp that is off doesn't hear the event; otherwise the light would be on again.
  EXPECT_FALSE(ring("Bell"));
  lamp.SetActive(true);
  // If switching the lamp off and on had left two subscriptions, the light would be toggled twice
  // and end up off.
  EXPECT_TRUE(ring("Bell"));  // once, not twice
}

// A word in its file was misspelt: the game goes on.
TEST_F(RoomAnswers, FailWhereAThingLacksAPart) {
  for (std::string kind : {"SetActive", "AnimatorTrigger", "PlayPauseAnimator", "SwitchVariable"}) {
    auto& thing = Make("<Object><" + kind + "UserInteractionEffect/></Object>");
    // The kind is added to the message, since the loop would otherwise not tell which effect
    // failed.
    EXPECT_THROW(thing.Get<UserInteractionEffect>()->TryPlay(), std::runtime_error) << kind;
  }
}

// One condition drives both objects, the second one inverted, so exactly one of A and B is seen at
// a time.
TEST_F(RoomAnswers, ShowWhatAConditionAllows) {
  auto& room = Make(R"(<Object>
      <Object Name="Is"><ActiveRestrictionBinding restriction='[{"$Type": "HeroAcquiredRestrictionDef", "Hero": "Cat"}]'/></Object>
      <Object Name="Not"><SwitchActiveRestrictionBinding restriction='[{"$Type": "HeroAcquiredRestrictionDef", "Hero": "Cat"}]' invert="true" trueSceneObject="A" falseSceneObject="B"/>
        <Object Name="A"/><Object Name="B"/></Object></Object>)");
  auto shown = [&] {
    game.Advance(.1);
    std::string names;
    for (auto* name : {"Is", "Not/A", "Not/B"})
      if (room.Find(name)->IsActiveSelf()) names += std::string(name) + " ";
    return names;
  };
  // Without the cat the condition fails: Is hides, and the inverted binding gets true and shows A.
  EXPECT_EQ(shown(), "Not/A ");
  // Written straight into the data, so no installation is announced and the bindings keep their
  // old result.
  Get<HeroesData>().AcquiredHeroes.insert(HeroType::Cat);
  EXPECT_EQ(shown(), "Not/A ");  // asked again when something was put up
  Get<SlotsController>().SlotInstalled();
  // Now it passes: Is appears, and the inverted binding gets false and changes from A to B.
  EXPECT_EQ(shown(), "Is Not/B ");
}

TEST_F(RoomAnswers, GoWithWhatStandsInASlot) {
  auto& room = Make(R"(<Object>
      <Object Name="Door"><SlotView/></Object>
      <Object Name="Awning"><MeshRenderer/><ChangeColorOnItemChange slotView="../Door"><color Key="Blue" Color="#0000FF"/></ChangeColorOnItemChange></Object></Object>)");
  auto* awning = room.Find("Awning")->Get<MeshRenderer>();
  auto& changed = room.Find("Door")->Get<SlotView>()->ItemChanged;
  // The event is raised by hand, so no item has to stand in the slot.
  changed("Blue");
  // x is the red part, which is 0 in #0000FF.
  EXPECT_EQ(awning->Value("_Color").x, 0);
  ExpectLog("Can't find color for item Red");
  changed("Red");
  // Red has no colour of its own in the list, so the blue from before stays.
  EXPECT_EQ(awning->Value("_Color").x, 0);
}

}  // namespace
}  // namespace world
