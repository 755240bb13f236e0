/*
 * Drives tweens frame by frame on a real node and component and checks the values they leave and
 * the order in which callbacks speak. Frames advances the time before it runs the tweens, so a
 * tween made between two calls has a tenth of a second behind it after its first frame. The
 * running tweens and the time are shared by the tests, so TearDown deals with both.
 */
#include "engine/motion/tween.h"

#include <gtest/gtest.h>

#include "engine/async/waits.h"
#include "engine/core/testing.h"
#include "engine/core/time.h"
#include "engine/motion/motion.h"
#include "engine/scene/scene.h"

using namespace engine;

namespace {

// Has fields named Alpha and Color because the templates of Tween pick them by name; Count shows
// that a whole number can be changed, too.
struct Fader : Component {
  float Alpha = 1;
  engine::Color Color;
  int Count = 0;
};
REFLECT(Fader, Component, Alpha, Color, Count)

class Tweens : public testing::Test {
protected:
  Node& icon = Scene::Root().AddChild("Icon");
  Fader& fader = *icon.Add<Fader>();
  std::string said;

  void TearDown() override {
    Scene::Clear();
    // With the scene gone, this run ends the tweens whose targets died, and they leave the list
    // before the next test.
    Motion::Run();
    Time::Reset();
  }
  static void Frames(int count, float seconds = .1f) {
    while (count-- > 0) {
      Time::Advance(seconds);
      RunTasks();
      Motion::Run();
      Scene::EndFrame();
    }
  }
  std::function<void()> Say(std::string what) {
    return [this, what] { said += what + " "; };
  }
};

}  // namespace

TEST_F(Tweens, StartFromTheValueOfTheMomentInWhichTheyBegin) {
  auto move = Tween::Move(icon, {10, 0}, .5f).After(.2f).With(Ease::Linear).OnEnd(Say("end"));
  icon.SetActive(false);
  Frames(1);
  // Comes at .1, before the delay of .2 is over, so the tween must start from 5. Two frames after
  // it began it is .2 into its .5 seconds: 5 + 5 * .4 = 7.
  icon.SetLocalPosition({5, 0});
  Frames(1);
  EXPECT_EQ(icon.LocalPosition(), Vec3(5, 0));
  Frames(2);
  EXPECT_NEAR(icon.LocalPosition().x, 7, 1e-4f);
  Frames(3);
  EXPECT_EQ(icon.LocalPosition(), Vec3(10, 0));
  EXPECT_FALSE(move.IsRunning());
  Frames(2);
  EXPECT_EQ(said, "end ");
}

TEST_F(Tweens, KillLeavesTheValueAndCompleteJumpsToTheEnd) {
  auto killed = Tween::Alpha(fader, 0, 1).With(Ease::Linear).OnEnd(Say("killed"));
  Frames(5);
  killed.Kill();
  Frames(1);
  EXPECT_NEAR(fader.Alpha, .5f, 1e-4f);

  auto completed = Tween::Color(fader, {0, 0, 0, 0}, 1).OnEnd(Say("one")).OnEnd(Say("two"));
  completed.Complete();
  completed.Complete();
  completed.Kill();
  EXPECT_EQ(fader.Color, Color::Clear());

  Tween::Scale(icon, 2, 1).OnEnd(Say("scaled"));
  Tween::Field(fader, "Count", 10, .1f).OnEnd(Say("counted"));
  // Ends the tweens of the node only; the fader on it is a target of its own and goes on counting.
  Tween::KillAll(icon);
  Frames(2);
  EXPECT_EQ(icon.LocalScale(), Vec3(1, 1, 1));
  EXPECT_EQ(fader.Count, 10);
  EXPECT_EQ(said, "one two counted ");
}

TEST_F(Tweens, EndSilentlyWithTheirTargetAndNobodyWaitsForEver) {
  auto wait = [](Tween tween, std::function<void()> then) -> Task<> {
    co_await tween;
    then();
  };
  auto fade = Tween::Alpha(fader, 0, 1).OnEnd(Say("wrong"));
  Detach(wait(fade, Say("faded")));
  Detach(wait(Sequence(icon).Append(Tween::Scale(icon, 0, 1)).OnEnd(Say("wrong")), Say("scaled")));
  auto turn = Tween::Turn(icon, 90, 1);
  Detach(wait(turn, Say("turned")));
  // A kill wakes the waiter at once, within the call, and not in the next frame.
  turn.Kill();
  EXPECT_EQ(said, "turned ");
  Frames(1);
  icon.DestroyNow();
  Frames(1);
  EXPECT_EQ(said, "turned faded scaled ");
}

TEST_F(Tweens, InNoTimeTheValueIsThereAtOnce) {
  Time::SetScale(0);
  Tween::Alpha(fader, .5f, 0).OnEnd(Say("ended"));
  EXPECT_EQ(fader.Alpha, .5f);
  EXPECT_EQ(said, "");
  fader.Alpha = .7f;  // whoever writes later wins
  Frames(1);
  EXPECT_EQ(said, "ended ");
  EXPECT_EQ(fader.Alpha, .7f);

  auto wait = [](Tween tween, std::function<void()> then) -> Task<> {
    co_await tween;
    then();
  };
  Detach(wait(Tween::Alpha(fader, 0, 0).OnEnd(Say("first")), Say("then")));
  EXPECT_EQ(said, "ended first then ");
  Time::SetScale(1);

  // After takes back the 1 that was already shown, so Alpha is 0 again until the delay is over.
  auto late = Tween::Alpha(fader, 1, 0).After(.2f);
  EXPECT_EQ(fader.Alpha, 0);
  Frames(3);
  EXPECT_EQ(fader.Alpha, 1);
}

TEST_F(Tweens, WhatIsShakenTwiceComesToRestInItsPlace) {
  icon.SetLocalPosition({5, 0});
  Tween::Punch(icon, {10, 0}, .4f, 3);
  // Leaves the node at 5 - 7.5 = -2.5; the second punch must still come to rest at 5.
  Frames(1);
  EXPECT_NE(icon.LocalPosition(), Vec3(5, 0));
  Tween::Punch(icon, {10, 0}, .4f, 3);
  Frames(6);
  EXPECT_EQ(icon.LocalPosition(), Vec3(5, 0));
}

TEST_F(Tweens, RepeatSwingAndRunInRealTime) {
  std::vector<float> seen;
  auto record = [&](float value) { seen.push_back(std::round(value * 100) / 100); };
  auto show = [&](Tween tween, int frames) {
    seen.clear();
    Frames(frames);
    tween.Kill();
    return seen;
  };
  auto tween = [&] { return Tween::Value(icon, 0.f, 1.f, .2f, record).With(Ease::Linear); };
  // The second frame completes the first round and already shows the start of the next one, hence
  // 0 and not 1; only the last round shows its end.
  EXPECT_EQ(show(tween().Repeat(2), 9), (std::vector<float>{.5f, 0, .5f, 1}));
  EXPECT_EQ(show(tween().Swing(1), 9), (std::vector<float>{.5f, 1, .5f, 0}));
  EXPECT_EQ(show(tween().Swing(), 6), (std::vector<float>{.5f, 1, .5f, 0, .5f, 1}));
  EXPECT_EQ(show(tween().With(Curve::Linear(1, 3)), 4), (std::vector<float>{2, 3}));
  Time::SetScale(0);
  EXPECT_EQ(show(tween().InRealTime(), 5), (std::vector<float>{.5f, 1}));
  EXPECT_EQ(show(tween(), 3), (std::vector<float>{0, 0, 0}));
}

TEST_F(Tweens, SequencesPlayTheirPartsInOrderAndAgain) {
  auto linear = [&](float to, float seconds) { return Tween::Alpha(fader, to, seconds).With(Ease::Linear); };
  fader.Alpha = 0;
  auto sequence = Sequence(icon);
  // The fade to 2 lasts from 0 to .2 and the fade to 1 from .3 to .4, where the scale joins it at
  // .3. The wait between them keeps the 2 for a third frame.
  sequence.Append(linear(2, .2f).OnEnd(Say("two")))
      .Wait(.1f)
      .Append(linear(1, .1f).OnEnd(Say("one")))
      .Join(Tween::Scale(icon, 3, 0).OnEnd(Say("scale")));
  sequence.OnEnd(Say("end")).Pause();
  Frames(3);
  EXPECT_EQ(fader.Alpha, 0);
  sequence.Play();
  std::vector<float> seen;
  for (int i = 0; i < 5; ++i) {
    Frames(1);
    seen.push_back(fader.Alpha);
  }
  EXPECT_EQ(seen, (std::vector<float>{1, 2, 2, 1, 1}));
  EXPECT_EQ(icon.LocalScale(), Vec3(3, 3, 3));
  EXPECT_EQ(said, "two one scale end ");

  // Goes back through the parts from last to first: the second fade returns to 2, then the first
  // one to 0.
  sequence.Restart();
  EXPECT_EQ(fader.Alpha, 0);
  Frames(1);
  EXPECT_EQ(fader.Alpha, 1);
  sequence.Complete();
  EXPECT_EQ(fader.Alpha, 1);
  EXPECT_EQ(icon.LocalScale(), Vec3(3, 3, 3));
  EXPECT_EQ(said, "two one scale end two one scale end ");
}

TEST_F(Tweens, CallbacksMayStartAndStopOthers) {
  Tween other;
  Tween::Alpha(fader, 0, .1f).OnEnd([&] {
    for (int i = 0; i < 100; ++i) other = Tween::Alpha(fader, 1, .1f).OnEnd(Say("again"));
    Tween::KillAll(fader);
    // Started after KillAll, so it is the one that lives; its first step comes in the next frame.
    other = Tween::Alpha(fader, 1, .1f).OnEnd(Say("last"));
  });
  Tween::Value(icon, 0.f, 1.f, 1, [](float) { throw std::runtime_error("a broken setter"); });
  ExpectLog("a broken setter");
  Frames(4);
  EXPECT_EQ(said, "last ");
  EXPECT_EQ(fader.Alpha, 1);
}
