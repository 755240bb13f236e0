/*
 * Lets a forked child crash, so that the test itself survives to read the report as the next run
 * would.
 */
#include "game/platform/crash_reporting.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "engine/core/testing.h"
#include "engine/device/files.h"
#include "engine/device/testing.h"

namespace platform {
namespace {

TEST(CrashReports, AreReadByTheNextRun) {
  TempFolder folder;
  Files::Open(folder.path);
  CrashReportingController controller;
  controller.Initialize();
  controller.SetUserId("mira");
  // An empty id must not wipe out the one set before.
  controller.SetUserId("");
  pid_t child = fork();
  if (child == 0) {
    raise(SIGSEGV);
    // Reached only if the signal did not end the child; the status 0 then fails the check below.
    _exit(0);
  }
  int status = 0;
  waitpid(child, &status, 0);
  EXPECT_FALSE(WIFEXITED(status) && WEXITSTATUS(status) == 0);  // it ends as it would have without us
  auto report = Files::ReadText("Crash.txt").value_or("");
  EXPECT_NE(report.find("User: mira\n"), report.npos);
  EXPECT_NE(report.find("[0x"), report.npos);  // where it was
  // Stands for the next run: it takes the report into Last and deletes the file.
  controller.Initialize();
  EXPECT_FALSE(Files::Exists("Crash.txt"));
  EXPECT_EQ(controller.Last.find('/'), report.npos) << "folders of the player's computer";
}

}  // namespace
}  // namespace platform
