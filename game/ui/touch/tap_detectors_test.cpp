/*
 * Plays touches on one object that fills the canvas and checks what its detectors raise: long
 * taps, double taps and pinches. The fixture builds that object from a template, and Finger pushes
 * one event and then advances the game, so that events are handled in the order of the calls. Taps
 * are gathered as words in one string and pinches as a list of copies; the tests empty these
 * between steps, so that an expectation sees just what came since.
 */
#include "game/ui/touch/tap_detectors.h"

#include <gtest/gtest.h>

#include "engine/assets/template.h"
#include "engine/device/input.h"
#include "engine/scene/scene.h"
#include "game/startup/game.h"
#include "game/testing.h"
#include "game/ui/touch/input_module.h"

namespace {

struct PinchRecorder : Component, ui::IPinchEventHandler {
  std::vector<ui::PinchEventData> events;
  void OnPinch(const ui::PinchEventData& event) override { events.push_back(event); }
};
REFLECT(PinchRecorder, Component)

struct Draggable : Component {
  void OnDrag(PointerEvent&) override {}
};

struct Spot : testing::Test {
  TestGame game;
  // Has to stay below game: members are initialised in this order, and Make needs the canvas of a
  // running game.
  Node& spot = Make();
  std::string heard;

  static Node& Make() {
    auto view = ParseTemplate(R"xml(<Object Rect="fill"> <HitArea/> <LongTapDetector/> <DoubleTapDetector/>
                                      <PinchRecorder/> </Object>)xml",
                              "spot.xml");
    return Instantiate(*view, &startup::Game::Canvas());
  }
  // A down and an up through here take two frames, .032 s, so two taps in a row begin well within
  // the .15 s of a double tap.
  void Finger(InputEvent::Type kind, Vec2 at, int id = 0) {
    Input::Push({kind, at, id});
    game.Advance(.016);
  }
  void SetUp() override {
    auto& tap = *spot.Get<ui::LongTapDetector>();
    tap.OnStarted.Always([this](const PointerEvent&) { heard += "started "; });
    tap.OnFinished.Always([this] { heard += "finished "; });
    tap.OnInterrupted.Always([this] { heard += "interrupted "; });
    spot.Get<ui::DoubleTapDetector>()->OnDoubleTap.Always([this](const PointerEvent&) { heard += "twice "; });
  }
};

}  // namespace

TEST_F(Spot, KnowsLongTapsFromShortOnes) {
  Finger(InputEvent::TouchDown, {500, 500});
  // With the frames of Finger the hold lasts about .056 s: too short even for a start.
  game.Advance(.04);
  Finger(InputEvent::TouchUp, {500, 500});
  EXPECT_EQ(heard, "");
  // Longer than timeBetweenClicks, or the next touch at the same place would add a "twice ".
  game.Advance(1);
  Finger(InputEvent::TouchDown, {500, 500});
  game.Advance(.7);
  Finger(InputEvent::TouchUp, {500, 500});
  EXPECT_EQ(std::exchange(heard, ""), "started finished interrupted ");
  Finger(InputEvent::TouchDown, {500, 500});
  game.Advance(.3);
  // Comes after the start and before the .5 s are over; the .6 s that follow must not bring a
  // finish any more.
  Finger(InputEvent::TouchDown, {700, 500}, 1);
  game.Advance(.6);
  EXPECT_EQ(heard, "started interrupted ");
}

TEST_F(Spot, HearsTwoQuickTapsAtOnePlace) {
  auto tap = [&](Vec2 at) {
    Finger(InputEvent::TouchDown, at);
    Finger(InputEvent::TouchUp, at);
  };
  tap({500, 500});
  // 100 pixels away is within maxDistance, which is 150; the 200 pixels of the later pair are not.
  tap({600, 500});
  EXPECT_EQ(std::exchange(heard, ""), "twice ");
  game.Advance(.2);
  tap({500, 500});
  tap({700, 500});
  game.Advance(.2);
  tap({500, 500});
  EXPECT_EQ(heard, "");
}

TEST_F(Spot, APinchBeginsWhenFingersMoveAndLosesNothing) {
  auto& events = spot.Get<PinchRecorder>()->events;
  Finger(InputEvent::TouchDown, {400, 500}, 0);
  Finger(InputEvent::TouchDown, {800, 500}, 1);
  Finger(InputEvent::TouchMove, {403, 500}, 0);
  EXPECT_TRUE(events.empty()) << "they only tremble";
  // Measured from the touch at 400 and not from 403, so the tremble is counted in: the distance
  // grows from 400 to 420, and the middle goes from 600 to 590.
  Finger(InputEvent::TouchMove, {380, 500}, 0);
  ASSERT_EQ(events.size(), 1);
  EXPECT_FLOAT_EQ(events[0].Scale, 420 / 400.f);
  EXPECT_FLOAT_EQ(events[0].DeltaZoom, -20);
  EXPECT_FLOAT_EQ(events[0].DeltaPosition.x, -10);
  // Both distances are 420, but the line between the fingers turns from along x to along y.
  Finger(InputEvent::TouchMove, {380, 920}, 1);
  ASSERT_EQ(events.size(), 2);
  EXPECT_FLOAT_EQ(events[1].DeltaAngle, 90);
}

TEST_F(Spot, DoesNotJumpWhenTheFirstOfThreeFingersIsLifted) {
  auto& events = spot.Get<PinchRecorder>()->events;
  Finger(InputEvent::TouchDown, {200, 200}, 0);
  Finger(InputEvent::TouchDown, {800, 500}, 1);
  Finger(InputEvent::TouchDown, {1000, 500}, 2);
  Finger(InputEvent::TouchMove, {830, 500}, 1);
  events.clear();
  Finger(InputEvent::TouchUp, {200, 200}, 0);
  Finger(InputEvent::TouchMove, {831, 500}, 1);
  EXPECT_TRUE(events.empty());
}

TEST_F(Spot, BehindButtonsGetsThePinchesThatBeginOnIt) {
  auto& room = Scene::Root().AddChild("Room");
  room.Add<PinchRecorder>();
  room.Add<Draggable>();
  EventSystem::SetBackground(&room);
  spot.SetRectAnchors({.Size = {200, 200}});
  spot.Get<PinchRecorder>()->DestroyNow();
  for (float from : {600.f, 940.f}) {  // beside the spot, and on it
    Finger(InputEvent::TouchDown, {from, 540}, 0);
    Finger(InputEvent::TouchDown, {1920 - from, 540}, 1);
    Finger(InputEvent::TouchMove, {from - 30, 540}, 0);
    Finger(InputEvent::TouchUp, {from - 30, 540}, 0);
    Finger(InputEvent::TouchUp, {1920 - from, 540}, 1);
    // The comparison gives 1 or 0: one pinch for the room when the fingers begin at 600 and 1320,
    // none at 940 and 980.
    EXPECT_EQ(std::exchange(room.Get<PinchRecorder>()->events, {}).size(), from == 600);
  }
}

TEST_F(Spot, IsMovedWithoutBeingZoomed) {
  auto& events = spot.Get<PinchRecorder>()->events;
  Finger(InputEvent::TouchDown, {400, 500}, 0);
  Finger(InputEvent::TouchDown, {800, 500}, 1);
  Finger(InputEvent::TouchMove, {400, 530}, 0);
  // The distance goes from 400 over 401.1 to 402, too little for a zoom, while the middle goes
  // down by 15 with each finger.
  Finger(InputEvent::TouchMove, {802, 530}, 1);
  ASSERT_EQ(events.size(), 2);
  EXPECT_FLOAT_EQ(events[0].DeltaPosition.y + events[1].DeltaPosition.y, 30);
  EXPECT_EQ(events[1].Scale, 1);
  EXPECT_EQ(events[1].DeltaZoom, 0);
}
