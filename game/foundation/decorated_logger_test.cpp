/*
 * Collects entries through a Console subscription while a logger writes from the main thread and
 * from another one, then looks at how the texts begin.
 */
#include "game/foundation/decorated_logger.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/core/testing.h"

using namespace foundation;

TEST(DecoratedLoggers, TellWhoWroteFromWhichThread) {
  std::vector<std::string> texts;
  auto subscription = Console::Threaded([&](const LogEntry& entry) { texts.push_back(entry.text); });
  DecoratedLogger logger("[Analytics]");
  logger.Print("sent");
  logger.Assert(true, "never said");
  // The path has lost its extension, and the method is TestBody, the function that gtest makes of
  // a TEST.
  ExpectLog("  [Analytics]    game/foundation/decorated_logger_test.TestBody\nlate");
  logger.Assert(false, "late");
  ExpectLog("not sent: no network");
  logger.Exception(std::make_exception_ptr(std::runtime_error("no network")), "not sent");
  std::thread([&] { logger.Print("from afar"); }).join();
  // Four of five calls: the assertion that held wrote nothing.
  ASSERT_EQ(texts.size(), 4u);
  EXPECT_TRUE(texts[0].starts_with("#LOG  [00.0")) << texts[0];
  EXPECT_TRUE(texts[1].starts_with("#ASSERT ERROR  [00.")) << texts[1];
  EXPECT_TRUE(texts[3].starts_with("Thread: ")) << texts[3];
}
