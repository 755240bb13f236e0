/*
 * Plays four steps that end in different ways, by themselves, by an exception, by the time limit
 * and by a tap, and reads from a string how far they came.
 */
#include "game/ui/motion/steps.h"

#include <gtest/gtest.h>

#include "engine/async/waits.h"
#include "engine/core/testing.h"
#include "game/binding/input_lock.h"
#include "game/testing.h"

namespace {

TEST(Steps, ATapSkipsAndNothingHoldsTheRestUp) {
  TestGame game;
  ExpectLog("no such effect");
  std::string shown;
  auto showing = ui::ShowInTurn({
      [&]() -> Task<> {
        co_await Delay(1);
        shown += "a";
      },
      [&]() -> Task<> {
        throw std::runtime_error("no such effect");
        // Never reached, but it makes the lambda a coroutine, so the exception belongs to its
        // task.
        co_return;
      },
      [&]() -> Task<> {
        shown += "b";
        co_await Delay(60);
        shown += "never";
      },
      [&]() -> Task<> {
        shown += "c";
        co_await Delay(1.5);
        shown += "never";
      },
  });
  EXPECT_TRUE(binding::InputLock::IsLocked());
  game.Advance(1.1);
  EXPECT_EQ(shown, "ab");
  // At 3.2 seconds: the third step began at about 1 and was cut off after its 2 seconds, before
  // "never".
  game.Advance(2.1);
  EXPECT_EQ(shown, "abc");
  // The fourth step would run until about 4.5, so only the tap can end it now.
  game.Tap(Vec2{960, 540});
  game.Advance(.1);
  EXPECT_TRUE(showing.IsOver());
  EXPECT_FALSE(binding::InputLock::IsLocked());
}

}  // namespace
