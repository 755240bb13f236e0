/*
 * Sends small messages over a registered bus and reads from the string calls who ran and in which
 * order. Completions stand for slow work, so each test decides when a task ends and what may
 * follow.
 */
#include "game/foundation/events_manager.h"

#include <gtest/gtest.h>

#include "engine/core/testing.h"

using namespace foundation;

namespace {

struct Base : IEvent {
  int Amount = 0;
};
struct Painted : Base {
  std::string Color;
};
struct Cleaned : IEvent {
  std::string By = "rain ";
};
REFLECT(Base, IEvent, Amount)
REFLECT(Painted, Base, Color)
REFLECT(Cleaned, IEvent, By)

struct Bus : testing::Test {
  EventsManager& bus = Container::Register<EventsManager>();
  std::string calls;
  ~Bus() override { Container::Clear(); }

  auto Say(std::string text) {
    return [this, text](const Cleaned&) { calls += text; };
  }
};

}  // namespace

TEST_F(Bus, MessagesReachTheListenersOfTheirOwnType) {
  Painted painted;
  painted.Amount = 3;
  painted.Color = "teal";
  Emit(painted);
  auto first = Subscribe([&](const Painted& event) { calls += event.Color + " " + std::to_string(event.Amount); });
  // Stays silent though Painted derives from Base: listeners are found by the exact name of the
  // message.
  auto base = Subscribe([&](const Base&) { calls += "base"; });
  auto byName = bus.Subscribe(
      "Painted",
      [&](const Value& message) -> Task<> {
        auto* info = message.type->Info();
        calls += " " + std::to_string(*static_cast<const int*>(info->FindField("Amount")->In(message.data.get())));
        return {};
      },
      0);
  EXPECT_TRUE(Emit(painted).IsOver());
  EXPECT_EQ(calls, "teal 3 3");
  first.End();
  Emit(painted);
  EXPECT_EQ(calls, "teal 3 3 3");
  // Without a bus the free Emit finds nothing and does nothing.
  Container::Clear();
  Emit(painted);
  EXPECT_EQ(calls, "teal 3 3 3");
}

TEST_F(Bus, AGroupWaitsForAllTasksOfTheOneBefore) {
  Completion<> slow, slower;
  auto last = Subscribe(Say("5a "), 5);
  auto lambda = Subscribe(
      [&, text = std::string("-1 ")](const Cleaned&) -> Task<> {
        co_await slow;
        calls += text;
      },
      -1);
  auto beside = Subscribe([&](const Cleaned&) -> Task<> { co_await slower; }, -1);
  auto gone = Subscribe(Say("gone "), 5);
  auto later = Subscribe(Say("5b "), 5);
  EXPECT_FALSE(bus.IsEmiting<Cleaned>());
  // Both tasks of priority -1 start here and wait, so nothing of priority 5 has run yet.
  auto emission = Emit(Cleaned());
  // Too late for the message under way, which goes through a copy of the list.
  auto late = Subscribe(Say("late "), 5);
  gone.End();
  lambda.End();  // its task still has what it has captured
  slow.Complete();
  // One task is over, but the group still waits for slower.
  EXPECT_EQ(calls, "-1 ");
  EXPECT_TRUE(bus.IsEmiting<Cleaned>() && !emission.IsOver());
  slower.Complete();
  EXPECT_EQ(calls, "-1 5a 5b ");
  EXPECT_TRUE(!bus.IsEmiting<Cleaned>() && emission.IsOver());
}

TEST_F(Bus, AFailureEndsTheMessage) {
  ExpectLog("Cleaned: no view");
  ExpectLog("Cleaned: no asset");
  Completion<> slow;
  bool fails = true;
  auto task = Subscribe([&, text = std::string("task ")](const Cleaned& event) -> Task<> {
    co_await slow;
    calls += event.By + text;
  });
  auto failing = Subscribe([&](const Cleaned&) {
    if (fails) throw std::runtime_error("no view");
  });
  auto next = Subscribe(Say("next "));
  auto later = Subscribe(Say("later "), 1);
  // Over at once, for the second handler throws. The first one's task is still waiting, and goes
  // on below with its message and its captured text although both the emission and the
  // subscription are gone.
  EXPECT_TRUE(Emit(Cleaned{.By = "nobody "}).IsOver());
  task.End();
  slow.Complete();
  EXPECT_EQ(calls, "nobody task ");

  fails = false;
  auto failingTask = Subscribe([](const Cleaned&) -> Task<> {
    throw std::runtime_error("no asset");
    // Makes the lambda a coroutine, so that the exception lands in its task and not in the call.
    // That is why next, of the same priority, still runs, and only later is left out.
    co_return;
  });
  Emit(Cleaned());
  EXPECT_EQ(calls, "nobody task next ");
  EXPECT_FALSE(bus.IsEmiting<Cleaned>());
}
