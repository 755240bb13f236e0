/*
 * Plays clips and timelines on a real node through simulated frames of 0.1 s and checks the driven
 * values, the order of events and when waiters go on. A test fills the template `tree`, calls
 * `Enter` to instantiate it, then works on the instance's components, so what it adds to `tree`
 * must come before `Enter`. Events and coroutines write into the shared string `said`, and
 * `Said()` takes it, so an expectation covers just what happened since the last one.
 */
#include "engine/motion/timeline.h"

#include <gtest/gtest.h>

#include "engine/async/waits.h"
#include "engine/core/testing.h"
#include "engine/core/time.h"
#include "engine/device/input.h"
#include "engine/motion/animator.h"
#include "engine/scene/scene.h"

using namespace engine;

namespace {

std::string said;

struct Panel : Component {
  float Alpha = 1;
  engine::Color Color;
  int Number = 0;
  std::function<void()> onEvent;
  void Say(std::string what) {
    auto* player = Get<ClipPlayer>();
    // The "+" marks an event that comes while the clip player still counts as playing. An object
    // without a player gets none.
    said += what + (player && player->IsPlaying() ? "+ " : " ");
    if (onEvent) onEvent();
  }
};
REFLECT(Panel, Component, Alpha, Color, Number, Say)

Clip::Track Track(std::string field, std::string keys, std::string target = {}) {
  return {std::move(target), std::move(field), Parse<Curve>(keys)};
}

// Asks in its own activation, before the player beside it is enabled.
struct Effect : Component {
  bool WasPlaying = false;
  void OnEnable() override { WasPlaying = Get<ClipPlayer>()->IsPlaying(); }
};
REFLECT(Effect, Component)

class Clips : public testing::Test {
protected:
  Node tree{"Panel"};
  Panel* panel = nullptr;
  ClipPlayer* player = nullptr;
  Animator* animator = nullptr;

  void SetUp() override { said.clear(); }
  // The order matters: once the scene is cleared, `Motion::Run` drops the dead components from its
  // static lists, so the next test starts without them.
  void TearDown() override {
    Scene::Clear();
    Motion::Run();
    Time::Reset();
  }
  void Enter(bool active = true) {
    tree.AddChild("Icon");
    tree.SetActive(active);
    Node& node = Instantiate(tree);
    panel = node.Get<Panel>();
    player = node.Get<ClipPlayer>();
    animator = node.Get<Animator>();
  }
  ClipPlayer& AddPlayer(bool playOnEnable = false) {
    tree.Add<Panel>();
    auto& added = *tree.Add<ClipPlayer>();
    added.PlayOnEnable = playOnEnable;
    // The events are out of order on purpose, since they have to come by time and not by place in
    // the list. Both clips change Alpha by 1 in each frame of 0.1 s, which keeps the expected
    // values simple.
    added.Clips = {{.Name = "Showing",
                    .Length = .3f,
                    .Tracks = {Track("Panel.Alpha", "0,0 0.3,3"), Track("Scale", "0,1 0.3,4", "Icon")},
                    .Events = {{.3f, "Panel.Say(end)"}, {0, "Panel.Say(start)"}, {.1f, "Panel.Say(middle)"}}},
                   {.Name = "Hiding", .Length = .2f, .Tracks = {Track("Panel.Alpha", "0,3 0.2,1")}}};
    return added;
  }
  // Time goes first, so something played before this call is already in a later frame when
  // `Motion::Run` comes and moves by a full 0.1 s.
  static void Frames(int count) {
    while (count-- > 0) {
      Time::Advance(.1f);
      RunTasks();
      Motion::Run();
      Scene::EndFrame();
    }
  }
  static std::string Said() { return std::exchange(said, ""); }
};

}  // namespace

TEST_F(Clips, PlayUpToTheirLastEventAndRestThere) {
  AddPlayer();
  Enter();
  player->Play("Showing");
  // `Play` shows the first frame at once, before any time has passed: Alpha goes from its default
  // 1 to 0. The event at 0 waits for the next motion run.
  EXPECT_EQ(panel->Alpha, 0);
  Frames(3);
  EXPECT_EQ(Said(), "start+ middle+ end+ ");
  EXPECT_FALSE(player->IsPlaying());
  EXPECT_EQ(panel->Alpha, 3);
  EXPECT_EQ(panel->Object().Find("Icon")->LocalScale(), Vec3(4, 4, 4));
  panel->Alpha = 7;  // it doesn't hold what it has driven
  Frames(1);
  EXPECT_EQ(panel->Alpha, 7);
  // The clip rests at its end, so it begins again at 0, and one frame of 0.1 s gives 0.1 / 0.3 * 3
  // = 1.
  player->Play("Showing");  // anew
  Frames(1);
  EXPECT_NEAR(panel->Alpha, 1, 1e-4f);
}

TEST_F(Clips, RunBackwardsTurnRoundAndStandStill) {
  AddPlayer();
  Enter();
  auto& clip = *player->Find("Showing");
  // With speed 0 the clip stands at its last frame: the value is shown, but nothing plays and the
  // event at 0.3 stays silent.
  clip.Speed = 0;
  clip.NormalizedTime = 1;
  player->Play("Showing");
  EXPECT_EQ(panel->Alpha, 3);
  EXPECT_FALSE(player->IsPlaying());
  Frames(2);
  EXPECT_EQ(Said(), "");

  // A change of speed is enough, without another `Play`: from 0.3 back to 0.2 gives 2, and the
  // next frame forwards gives 3 again.
  clip.Speed = -1;  // from where it stands
  EXPECT_TRUE(player->IsPlaying("Showing"));
  Frames(1);
  EXPECT_NEAR(panel->Alpha, 2, 1e-4f);
  clip.Speed = 1;
  Frames(1);
  EXPECT_NEAR(panel->Alpha, 3, 1e-4f);
  Said();

  // Played backwards from the end, the whole clip takes three frames and its events come in
  // reverse, with the one at 0.3 first.
  clip.Speed = -1;
  player->Play("Showing");
  Frames(2);
  EXPECT_TRUE(player->IsPlaying());
  Frames(1);
  EXPECT_EQ(panel->Alpha, 0);
  EXPECT_FALSE(player->IsPlaying());
  EXPECT_EQ(Said(), "end+ middle+ start+ ");
}

TEST_F(Clips, ArePlayingInsideTheCallThatActivatesTheObject) {
  // Added before the player, so its `OnEnable` asks while the player's own has not run yet.
  tree.Add<Effect>();
  AddPlayer(true);
  Enter(false);
  Node& node = panel->Object();
  EXPECT_FALSE(player->IsPlaying());
  node.SetActive(true);
  EXPECT_TRUE(node.Get<Effect>()->WasPlaying);
  EXPECT_TRUE(player->IsPlaying());
  Frames(1);
  node.SetActive(false);
  EXPECT_FALSE(player->IsPlaying());

  player->Find("Hiding")->Speed = 0;  // a frame can be shown while nobody sees it
  player->Play("Hiding");
  EXPECT_EQ(panel->Alpha, 3);
  // Half of 0.2 s is 0.1 s, where the way from 3 to 1 stands at 2.
  player->Sample("Hiding", .5f);
  EXPECT_NEAR(panel->Alpha, 2, 1e-4f);
}

TEST_F(Clips, ThatRepeatRestWhereARoundEndsUntilSomebodyTouchesTheScreen) {
  auto& added = AddPlayer(true);
  added.Clips = {{.Name = "Breathing", .Loop = true, .Tracks = {Track("Panel.Alpha", "0,0 0.35,7 0.7,0")}}};
  Enter();
  auto moves = [&] {
    float before = panel->Alpha;
    Frames(1);
    return panel->Alpha != before;
  };
  // 190 frames are 19 s, still under the 20 s of patience in `Motion::Rests`. With the 20 that
  // follow the limit is passed, and the clip rests at the next end of a 0.7 s round, where Alpha
  // is 0. It still counts as playing there.
  Frames(190);
  EXPECT_TRUE(moves());
  Frames(20);
  EXPECT_FALSE(moves());
  EXPECT_EQ(panel->Alpha, 0);
  EXPECT_TRUE(player->IsPlaying());
  // The movement counts as a use of the screen once `BeginFrame` has taken it in, and the 20 s run
  // anew from then.
  Input::Push({InputEvent::MouseMove, {1, 1}});
  Input::BeginFrame();
  EXPECT_TRUE(moves());
  Frames(190);
  EXPECT_TRUE(moves());
  Frames(20);
  EXPECT_FALSE(moves());
  player->RealTime = true;
  EXPECT_TRUE(moves()) << "it tells that the game is at work";
  // `TearDown` does not reset the input, so the test does it itself.
  Input::Reset();
}

TEST_F(Clips, LetGoWhoWaitsHoweverTheyEnd) {
  AddPlayer();
  Enter();
  auto wait = [](ClipPlayer& player, std::string clip) -> Task<> {
    co_await player.Play(clip);
    said += clip + " over ";
  };
  Detach(wait(*player, "Showing"));
  // The first waiter goes on inside this call, without a frame in between. "start" is missing from
  // the expected text because the events of a clip come with its first motion run.
  Detach(wait(*player, "Hiding"));  // in its place
  EXPECT_EQ(Said(), "Showing over ");
  Frames(2);
  EXPECT_EQ(Said(), "Hiding over ");
  Detach(wait(*player, "Hiding"));
  panel->Object().SetActive(false);
  EXPECT_EQ(Said(), "Hiding over ");
  panel->Object().SetActive(true);
  ExpectLog("has no clip \"Nothing\"");
  // A clip that does not exist is logged, and its completion is already over, so the waiter is not
  // left hanging.
  Detach(wait(*player, "Nothing"));
  EXPECT_EQ(Said(), "Nothing over ");

  // An event may play the clip again or end everything.
  panel->onEvent = [&] {
    // `Say` appends before it calls `onEvent`, so the text already ends with the event that is
    // being made. The rewound clip starts over, and the fourth frame brings both "start" and
    // "middle".
    if (said.ends_with("end+ ")) player->Rewind("Showing");
  };
  player->Play("Showing");
  Frames(4);
  EXPECT_EQ(Said(), "start+ middle+ end+ start+ middle+ ");
  // The object, its player and the panel go away in the middle of the event call, and the frames
  // after that must cope with it.
  panel->onEvent = [&] { panel->Object().DestroyNow(); };
  Frames(2);
  EXPECT_EQ(Said(), "end+ ");
}

TEST_F(Clips, FadeIntoEachOtherAndLieInLayers) {
  tree.Add<Panel>();
  auto& added = *tree.Add<ClipPlayer>();
  added.PlayOnEnable = false;
  added.Clips = {{.Name = "Low", .Loop = true, .Tracks = {Track("Panel.Alpha", "0,10 1,10")}},
                 {.Name = "High", .Loop = true, .Tracks = {Track("Panel.Alpha", "0,20 1,20")}},
                 {.Name = "Turn", .Loop = true, .Tracks = {Track("Rotation", "0,350 1,350")}}};
  Enter();
  // Halfway through the fade, Alpha is 1 + (10 - 1) * 0.5 = 5.5, where 1 is its value before any
  // clip drove it.
  player->Blend("Low", 1, .2f);  // from what it was
  Frames(1);
  EXPECT_NEAR(panel->Alpha, 5.5f, 1e-4f);
  Frames(1);
  EXPECT_NEAR(panel->Alpha, 10, 1e-4f);
  // Halfway, both clips weigh 0.5 on the same layer, which gives 15. When the fade is over, the
  // one that was replaced has ended.
  player->FadeTo("High", .2f);
  Frames(1);
  EXPECT_NEAR(panel->Alpha, 15, 1e-4f);
  EXPECT_TRUE(player->IsPlaying("Low"));
  Frames(1);
  EXPECT_FALSE(player->IsPlaying("Low"));

  // On a higher layer the weight counts against the result below: 20 + (10 - 20) * 0.25 = 17.5.
  player->Find("Low")->Layer = 1;
  player->Blend("Low", .25f, 0);
  Frames(1);
  EXPECT_NEAR(panel->Alpha, 17.5f, 1e-4f);

  // From 0 to 350 the shorter way is -10 degrees. Half of it is -5, which reads as 355.
  player->Blend("Turn", .5f, 0);  // angles go the shorter way
  Frames(1);
  EXPECT_NEAR(panel->Object().LocalRotation().ToEuler().z, 355, 1e-2f);
}

TEST_F(Clips, DriveWhatContentCanNameAndSayWhatTheyCantFind) {
  tree.Add<Panel>();
  auto& added = *tree.Add<ClipPlayer>();
  // The last three tracks and the event cannot be resolved. Each is logged, and the other tracks
  // of the clip still run.
  added.Clips = {
      {.Name = "All",
       .Length = .1f,
       .Tracks = {Track("Position.y", "0,0 0.1,5"), Track("Size.x", "0,10 0.1,30"), Track("Rotation.x", "0,0 0.1,120"),
                  Track("Rotation.y", "0,0 0.1,30"), Track("Panel.Color.a", "0,0 0.1,1.6"),
                  Track("Panel.Number", "0,0 0.1,7"), Track("Active", "0,1 0.1,0", "Icon"),
                  Track("Panel.Colour", "0,0"), Track("Scale", "0,0", "Nowhere"), Track("Position", "0,0")},
       .Events = {{0, "Panel.Shout"}}}};
  tree.SetRectAnchors({.Position = {1, 2}});
  ExpectLog("Member Colour not found");
  ExpectLog("there is no object \"Nowhere\"");
  ExpectLog("there is no Position that a number can drive");
  ExpectLog("no method for \"Panel.Shout\"");
  Enter();
  Frames(1);
  auto& node = panel->Object();
  // The node has a rectangle, so Position.y drives its anchored position and leaves x at 1.
  EXPECT_EQ(node.RectAnchors().Position, Vec2(1, 5));
  EXPECT_EQ(node.Size(), Vec2(30, 100));
  EXPECT_EQ(node.LocalRotation(), Quat::Euler({120, 30, 0}));
  EXPECT_EQ(panel->Color.a, 1.6f);
  EXPECT_EQ(panel->Number, 7);
  EXPECT_FALSE(node.Find("Icon")->IsActive());
}

TEST_F(Clips, TimelinesFinishAfterTheirLastFrame) {
  tree.Add<Panel>();
  // Without a length the clip lasts up to its last key or event, here 0.2 s, so the event falls
  // exactly on the end.
  tree.Add<TimelinePlayer>()->Clip = {.Tracks = {Track("Panel.Alpha", "0,0 0.2,2")},
                                      .Events = {{.2f, "Panel.Say(last)"}}};
  Enter();
  auto& timeline = *panel->Get<TimelinePlayer>();
  auto finished = timeline.Finished.Subscribe([&] {
    EXPECT_FALSE(timeline.IsPlaying());
    said += "finished " + std::to_string(static_cast<int>(panel->Alpha));
  });
  timeline.Play();
  Frames(1);
  EXPECT_TRUE(timeline.IsPlaying());
  Frames(1);
  // There is no `ClipPlayer` here, hence no "+". The last event and the last value come before
  // `Finished`, which `Stop` does not raise.
  EXPECT_EQ(Said(), "last finished 2");
  timeline.Play();
  timeline.Stop();
  Frames(3);
  EXPECT_EQ(Said(), "");
}
