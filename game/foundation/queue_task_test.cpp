/*
 * Fills a queue out of order and checks that its steps run by number and wait for one another, and
 * that a step which throws is logged.
 */
#include "game/foundation/queue_task.h"

#include <gtest/gtest.h>

#include "engine/core/testing.h"

using namespace foundation;

TEST(QueueTasks, RunTheirStepsByPlace) {
  QueueTask<std::string> queue;
  std::string calls;
  Completion<> loaded;
  // The text lies in the closure, which must outlive the wait for loaded.
  queue.Add(2, "Load", [&, text = std::string("loaded ")](const std::string&) -> Task<> {
    co_await loaded;
    calls += text;
  });
  queue.Add(3, "Result", [&](const std::string& result) { calls += result; });
  queue.Add(1, "Hide", [&] {
    calls += "hide ";
    // Shares place 2 with Load but was added later, so it follows.
    queue.Add(2, "Late", [&] { calls += "late "; });
  });
  ExpectLog("[Late] Completed in ");
  auto run = queue.Run("won ");
  EXPECT_EQ(calls, "hide ");
  loaded.Complete();
  EXPECT_EQ(calls, "hide loaded late won ");
  EXPECT_TRUE(run.IsOver());

  ExpectLog("no view");
  queue.Add(0, "Broken", [] { throw std::runtime_error("no view"); });
  Detach(queue.Run("lost "));
  EXPECT_EQ(calls, "hide loaded late won ");
}
