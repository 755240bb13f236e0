/*
 * Checks that a later handler replaces the earlier one and that a command without a handler logs
 * an error.
 */
#include "game/play/command_executor.h"

#include <gtest/gtest.h>

#include "engine/core/testing.h"

namespace {
struct Open {
  int Page = 0;
};
struct Close {};
}  // namespace

TEST(CommandExecutor, TheLatestHandlerOfACommandCarriesItOut) {
  play::CommandExecutor executor;
  std::string done;
  executor.SetHandler([&](const Open&) { done += "first "; });
  // Takes the same command type, so "first " must never be written.
  executor.SetHandler([&](const Open& command) { done += "page " + std::to_string(command.Page); });
  executor.Execute(Open{7});
  EXPECT_EQ(done, "page 7");
  ExpectLog("There is no registered handlers for command Close");
  executor.Execute(Close());
}
