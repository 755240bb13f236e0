/*
 * Plays three effects of different lengths in steps of 0.02 s and counts the frames until the
 * touch lock opens.
 */
#include "game/binding/values/timeline_effect.h"

#include <gtest/gtest.h>

#include "engine/core/testing.h"
#include "engine/loop.h"
#include "engine/scene/scene.h"
#include "game/binding/input_lock.h"

TEST(TimelineEffects, LockTouchesUntilTheLongestIsOver) {
  std::vector<Ref<TimelineEffect>> effects;
  for (float length : {.1f, .3f, .5f}) {
    Node& node = Scene::Root().AddChild("Effect");
    node.Add<TimelinePlayer>()->Clip.Length = length;
    effects.emplace_back(node.Add<TimelineEffect>());
  }
  // The cap of 100 frames ends the loop if the play never does; the count then misses the expected
  // one.
  auto playFor = [&](auto&& meanwhile) {
    auto playing = TimelineEffectUtils::Play(effects);
    int frames = 0;
    for (; !playing.IsOver() && frames < 100; ++frames) {
      EXPECT_TRUE(InputLock::IsLocked());
      meanwhile(frames);
      Loop::Step(.02f, false);
    }
    EXPECT_FALSE(InputLock::IsLocked());
    return frames;
  };
  // 0.5 s in steps of 0.02 s makes 25 frames; with the longest switched off, 0.3 s makes 15.
  EXPECT_NEAR(playFor([](int) {}), 25, 2);
  EXPECT_NEAR(playFor([&](int frame) {
                if (frame == 5) effects[2]->Object().SetActive(false);
              }),
              15, 2);
  EXPECT_NEAR(playFor([&](int frame) {
                if (frame == 5) Scene::Clear();
              }),
              6, 2);
  EXPECT_TRUE(TimelineEffectUtils::Play({}).IsOver());
}
