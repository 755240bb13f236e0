/*
 * Runs tasks through a frame loop made by hand and compares the order of their steps with an
 * expected text. Guards and steps append to one string, "+x" for a guard made and "-x" for one
 * destroyed, so a test sees when a frame dies as well as how far it came. Said hands out that text
 * and empties it, so a later check sees just what came since. TearDown ends the tasks of the run,
 * which could otherwise go on into the next test.
 */
#include "engine/async/task.h"

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

#include "engine/async/cancel.h"
#include "engine/async/gate.h"
#include "engine/async/waits.h"
#include "engine/async/worker.h"
#include "engine/core/testing.h"
#include "engine/core/time.h"

using namespace engine;

namespace {

std::string said;

struct Says {
  std::string text;
  explicit Says(std::string text) : text(std::move(text)) { said += "+" + this->text + " "; }
  ~Says() { said += "-" + text + " "; }
};

// scope stands last and is destroyed first: tasks end, and their guards speak, while name still
// exists.
struct Thing {
  std::string name = "thing";
  Scope scope;

  Task<> Member() {
    Says guard("member");
    co_await NextFrame();
    said += name + " ";
    co_await NextFrame();
  }
  Task<> Step(std::string& callersLocal, std::unique_ptr<Thing>& owner) {
    Says guard("step");
    co_await NextFrame();
    // Destroys the Thing this member runs in: from here the step may use its parameters and frame,
    // but not name.
    owner.reset();
    callersLocal += "!";
    said += callersLocal + " ";
    co_await Delay(0);  // over at once, yet nothing may go on past it
    said += "never ";
  }
  Task<> EndsItself(std::unique_ptr<Thing>& owner) {
    Says guard("flow");
    std::string local = "a text that lives in the frame of the caller";
    co_await Step(local, owner);
    said += "never ";
  }
};

Task<> Free(Thing& thing) {
  Says guard("free");
  co_await NextFrame();
  said += thing.name + " ";
}
Task<> Say(std::string text, int frames) {
  Says guard(text);
  for (int i = 0; i < frames; ++i) co_await NextFrame();
}
Task<int> Answer(int frames, int answer) {
  for (int i = 0; i < frames; ++i) co_await NextFrame();
  co_return answer;
}
Task<> Fail(int frames, std::string text) {
  for (int i = 0; i < frames; ++i) co_await NextFrame();
  throw std::runtime_error(text);
}

class Tasks : public testing::Test {
protected:
  void SetUp() override {
    said.clear();
    Time::Reset();
  }
  void TearDown() override { EndRun(); }
  static void Frames(int count, float seconds = 1 / 60.f) {
    for (int i = 0; i < count; ++i) {
      Time::Advance(seconds);
      RunPosts();
      RunTasks();
      RunEndOfFrame();
    }
  }
  static std::string Said() { return std::exchange(said, ""); }
};

}  // namespace

TEST_F(Tasks, RunInsideTheCallUpToTheirFirstWait) {
  Thing thing;
  Detach(thing.Member());
  EXPECT_EQ(Said(), "+member ");
  Frames(1);
  EXPECT_EQ(Said(), "thing ");
  Frames(1);
  EXPECT_EQ(Said(), "-member ");
}

// The thing's tasks end at its reset, the one begun last first; "other" belongs to the run and
// ends by itself.
TEST_F(Tasks, EndWithTheObjectWhoseMemberOrFirstParameterTheyAre) {
  auto thing = std::make_unique<Thing>();
  Detach(thing->Member());
  Detach(Free(*thing));
  Detach(Say("other", 1));
  thing.reset();
  EXPECT_EQ(Said(), "+member +free +other -free -member ");
  Frames(2);
  EXPECT_EQ(Said(), "-other ");
}

// The owner goes while Step is running, so the frames stay until Delay(0): then the step's goes
// first, as it refers to a local of the flow.
TEST_F(Tasks, WhoeverAwaitsAStepThatEndsTheirOwnerIsDestroyedFromTheInsideOut) {
  auto thing = std::make_unique<Thing>();
  Detach(thing->EndsItself(thing));
  Frames(3);
  EXPECT_EQ(Said(), "+flow +step a text that lives in the frame of the caller! -step -flow ");
}

TEST_F(Tasks, AStepThatEndsAfterItsOwnerWasDestroyedDoesNotResumeIt) {
  struct Owner {
    Scope scope;
    Task<> Flow(std::unique_ptr<Owner>& self) {
      Says guard("flow");
      co_await Step(self);
      said += "never ";
    }
    // A unique_ptr has no scope, so this step belongs to the flow that awaits it. It reaches its
    // end after the Owner has gone, and must not resume the flow.
    static Task<> Step(std::unique_ptr<Owner>& self) {
      co_await NextFrame();
      self.reset();
    }
  };
  auto owner = std::make_unique<Owner>();
  Detach(owner->Flow(owner));
  Frames(2);
  EXPECT_EQ(Said(), "+flow -flow ");
}

TEST_F(Tasks, AnAwaitedTaskWithoutAnOwnerEndsWithItsAwaiter) {
  // Awaiting makes inner belong to outer: stopping outer destroys its frame, and the parameter's
  // destructor then stops inner.
  auto outer = [](Task<> inner) -> Task<> { co_await inner; }(Say("inner", 5));
  EXPECT_EQ(Said(), "+inner ");
  outer.Stop();
  EXPECT_EQ(Said(), "-inner ");
}

TEST_F(Tasks, GoOnInTheOrderInWhichTheyBeganToWait) {
  auto wait = [](std::string name, double seconds) -> Task<> {
    co_await Delay(seconds);
    said += name;
  };
  Detach(wait("a", .2));
  // Captures nothing: the closure is a temporary, gone before the wait is over, while parameters
  // live in the frame.
  Detach([](auto) -> Task<> {
    co_await Until([] { return Time::Now() > .05; });
    said += "b";
  }(0));
  Detach(wait("c", .1));
  Detach(wait("now", 0));
  EXPECT_EQ(Said(), "now");
  // c is due at .1 and a at .2, but tasks run once after both, so the order is that in which they
  // began to wait.
  Time::Advance(.1f);
  Time::Advance(.1f);
  RunTasks();
  EXPECT_EQ(Said(), "abc");
}

TEST_F(Tasks, AWaitThatIsOverCostsNoFrameAndASecondIsSixtyFrames) {
  bool done = false;
  Detach([](bool& done) -> Task<> {
    co_await Delay(0);
    co_await Say("x", 0);
    co_await Delay(1);
    done = true;
  }(done));
  // 59 frames of 1/60 second make .983, the 60th completes the second; a frame lost before would
  // make it late.
  Frames(59);
  EXPECT_FALSE(done);
  Frames(1);
  EXPECT_TRUE(done);
}

TEST_F(Tasks, AnEndlessLoopOfWaitsThatAreOverDoesNotFreezeTheGame) {
  for (int frame = 0; frame < 2; ++frame) ExpectLog("waits without end");
  int rounds = 0;
  auto task = [](int& rounds) -> Task<> {
    for (;; ++rounds) co_await Delay(0);
  }(rounds);
  EXPECT_GT(rounds, 9'000);
  int before = rounds;
  Frames(1);
  EXPECT_GT(rounds, before);
  task.Stop();
  Frames(1);  // the next test counts anew
}

TEST_F(Tasks, ResultsAndFailuresReachWhoeverAwaits) {
  auto all = [](std::string& out) -> Task<> {
    out += std::to_string(co_await Answer(0, 1) + co_await Answer(2, 2));
    try {
      // "soon" fails first, but All waits for d too, then throws the first failure in order of
      // start.
      co_await All(Say("a", 1), Fail(3, "late"), Fail(1, "soon"), Say("d", 4));
    } catch (const std::exception& error) {
      out += error.what();
    }
    try {
      co_await Any(Say("e", 3), Fail(1, "first"));
    } catch (const std::exception& error) {
      out += error.what();
    }
    // g ends first and has place 1. The e of the failed Any runs on, so "-e" comes after "-g".
    out += std::to_string(co_await Any(Say("f", 5), Say("g", 1)));
  };
  std::string out;
  Detach(all(out));
  Frames(15);
  EXPECT_EQ(out, "3latefirst1");
  EXPECT_EQ(Said(), "+a +d -a -d +e +f +g -g -e -f ");
}

TEST_F(Tasks, TheOthersOfAnyBelongToWhoeverAwaitedIt) {
  struct Owner {
    Scope scope;
    Task<> Flow(int frames) {
      co_await Any(Say("first", frames), Say("other", 9));
      co_await Delay(1);
    }
  };
  // With 0 the first is over before the wait, with 1 during it; the other has to end with the
  // Owner both times.
  for (int frames : {0, 1}) {
    auto owner = std::make_unique<Owner>();
    Detach(owner->Flow(frames));
    Frames(frames + 1);
    owner.reset();
    // 28 characters are expected; a 29th would show that more was said.
    EXPECT_EQ(Said().substr(0, 29), frames ? "+first +other -first -other " : "+first -first +other -other ");
  }
}

TEST_F(Tasks, WhatIsAwaitedMayBeGoneWhenItEnds) {
  struct Owner {
    Task<std::string> answer;
    Completion<std::string> closed;
  };
  auto owner = std::make_unique<Owner>();
  owner->answer = [](int) -> Task<std::string> {
    co_await NextFrame();
    co_return "a text that is too long to lie in its object";
  }(0);
  auto both = [](std::unique_ptr<Owner>& owner, bool closes) -> Task<> {
    auto text = closes ? co_await owner->closed : co_await owner->answer;
    // The first to go on destroys the Owner while the second still waits. Their waits hold the
    // result and each takes a copy; the second reset does nothing.
    owner.reset();
    said += text + " ";
  };
  Detach(both(owner, false));
  Detach(both(owner, false));
  Frames(1);
  EXPECT_EQ(Said(), "a text that is too long to lie in its object a text that is too long to lie in its object ");
  owner = std::make_unique<Owner>();
  Detach(both(owner, true));
  Detach(both(owner, true));
  // Shares the state and outlives owner->closed, which the first task destroys inside Complete.
  auto closed = owner->closed;
  closed.Complete("another text that is too long to lie in its object");
  EXPECT_EQ(Said(),
            "another text that is too long to lie in its object another text that is too long to lie in its object ");
  owner = std::make_unique<Owner>();
  owner->answer = [](int) -> Task<std::string> {
    co_await NextFrame();
    co_return "";
  }(0);
  auto waits = both(owner, false);
  owner->answer.Stop();
  owner.reset();
  Frames(1);
  EXPECT_TRUE(waits.IsOver());
}

TEST_F(Tasks, AStoppedTaskLetsItsAwaiterGoOnInTheNextFrame) {
  auto inner = Answer(100, 1);
  std::string out;
  Detach([](Task<int>& inner, std::string& out) -> Task<> {
    try {
      co_await inner;
    } catch (const Stopped&) {
      out = "stopped";
    }
  }(inner, out));
  // The awaiter does not run inside Stop; Stopped reaches it in the next frame.
  inner.Stop();
  EXPECT_EQ(out, "");
  Frames(1);
  EXPECT_EQ(out, "stopped");
}

TEST_F(Tasks, ACompletionResumesAllInsideTheCallAndCountsOnce) {
  Completion<int> completion;
  for (auto name : {"a", "b"})
    Detach([](Completion<int> c, std::string name) -> Task<> { said += name + std::to_string(co_await c); }(completion,
                                                                                                            name));
  completion.Complete(1);
  completion.Complete(2);
  EXPECT_EQ(Said(), "a1b1");
}

TEST_F(Tasks, AGateLetsOneInAfterTheOther) {
  Gate gate;
  auto visit = [](Gate& gate, std::string name) -> Task<> {
    // pass dies after inside, so "-a" is said before the next one enters.
    auto pass = co_await gate.Enter();
    Says inside(name);
    co_await NextFrame();
  };
  Detach(visit(gate, "a"));
  auto second = visit(gate, "b");
  Detach(visit(gate, "c"));
  second.Stop();
  Frames(3);
  EXPECT_EQ(Said(), "+a -a +c -c ");
  EXPECT_FALSE(gate.IsTaken());
}

TEST_F(Tasks, WorkComesBackFromOtherThreads) {
  int sum = 0;
  bool mainThread = true;
  for (int i = 0; i < 100; ++i)
    Detach([](int i, int& sum, bool& mainThread) -> Task<> {
      // 0 to 99 add up to 4950; a job run on the main thread would give 0 and lower the sum.
      sum += co_await OnWorker([i] { return IsMainThread() ? 0 : i; });
      mainThread = mainThread && IsMainThread();
    }(i, sum, mainThread));
  std::atomic<int> later = 0;  // what other work brings
  // Adds nine jobs while FinishWorkers may already be waiting: it has to wait for those too.
  RunOnWorker([&] {
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
    for (int i = 0; i < 9; ++i)
      RunOnWorker([&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        ++later;
      });
  });
  std::string failure;
  Detach([](std::string& failure) -> Task<> {
    try {
      co_await OnWorker([]() -> void { throw std::runtime_error("no"); });
    } catch (const std::exception& error) {
      failure = error.what();
    }
  }(failure));
  // The results are posts by now; the next frame hands them to the tasks.
  FinishWorkers();
  Frames(1);
  EXPECT_EQ(sum, 4950);
  EXPECT_TRUE(mainThread);
  EXPECT_EQ(failure, "no");
  EXPECT_EQ(later, 9);
}

TEST_F(Tasks, HeldWorkersBeginOnlyWhenTheyAreWaitedForAndInOrder) {
  HoldWorkers(true);
  std::string done;
  // The longest sleeps first: side by side they would tend to end as 123, so 321 shows one after
  // the other.
  for (int i = 3; i > 0; --i)
    RunOnWorker([&, i] {
      std::this_thread::sleep_for(std::chrono::milliseconds(i));
      done += std::to_string(i);
    });
  std::this_thread::sleep_for(std::chrono::milliseconds(10));
  EXPECT_EQ(done, "");
  FinishWorkers();
  EXPECT_EQ(done, "321");
  HoldWorkers(false);
}

TEST_F(Tasks, CancellingCallsBackOnce) {
  CancelSource source;
  int calls = 0;
  auto before = source.Token().OnCancel([&] { ++calls; });
  auto gone = source.Token().OnCancel([&] { calls += 100; });
  gone.End();
  source.Cancel();
  source.Cancel();
  // Cancelled already, so this calls back at once: 1 + 1 makes 2, and gone would have added 100.
  auto after = source.Token().OnCancel([&] { ++calls; });
  EXPECT_EQ(calls, 2);
}
