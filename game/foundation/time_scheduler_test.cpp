/*
 * Steps the time second by second and checks the order of the calls, with a task that renews
 * itself, one that throws, one that is removed and one without delay.
 */
#include "game/foundation/time_scheduler.h"

#include <gtest/gtest.h>

#include "engine/async/waits.h"
#include "engine/core/testing.h"
#include "engine/core/time.h"

using namespace foundation;

TEST(TimeSchedulers, CallOnceAfterRealTime) {
  Time::SetUtc(0);  // the clock of the device runs with the frames
  TimeScheduler scheduler;
  std::string calls;
  auto wait = [](int seconds) {
    for (int i = 0; i < seconds; ++i) {
      Time::Advance(1);
      RunTasks();
    }
  };
  std::function<void()> tick = [&] {
    calls += "tick ";
    // Would throw if the id were not free again before the action is called.
    scheduler.AddTask("tick", 1, tick);
  };
  ExpectLog("no event");
  // Stops the time of the game, which must not hold up the delays.
  Time::SetScale(0);
  scheduler.AddTask("tick", 1, tick);
  scheduler.AddTask("event", 3, [&] {
    // HasTask is already false here, so "event " is written.
    calls += scheduler.HasTask("event") ? "still there " : "event ";
    throw std::runtime_error("no event");
  });
  scheduler.AddTask("removed", 3, [&] { calls += "removed "; });
  scheduler.AddTask("now", 0, [&] { calls += "now "; });
  EXPECT_THROW(scheduler.AddTask("event", 1, {}), std::logic_error);
  EXPECT_EQ(calls, "");
  wait(1);
  EXPECT_EQ(calls, "tick now ");
  EXPECT_TRUE(scheduler.RemoveTask("removed"));
  EXPECT_FALSE(scheduler.HasTask("removed") || scheduler.RemoveTask("removed"));
  wait(2);
  // In the third second event comes before tick, which was scheduled anew a second earlier and so
  // stands behind it. That tick still comes shows that the exception stops only its own task.
  EXPECT_EQ(calls, "tick now tick event tick ");
  Time::Reset();
}
