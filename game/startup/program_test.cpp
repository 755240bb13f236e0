#include <gtest/gtest.h>
#include <sys/wait.h>

#include <cstdlib>
#include <future>

#include "engine/device/doorbell.h"
#include "engine/device/files.h"
#include "engine/device/testing.h"

namespace {

// Without a display, with a sound card that hardly rests, from a folder that has nothing to do with the game. Answers
// the exit code. A card that never rests would keep the game from its own sounds, for ever on a busy machine.
int RunProgram(const std::filesystem::path& out, std::filesystem::path data = {}) {
  if (data.empty()) data = out;
  auto program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("vantorell").string();
  std::string command =
      "cd / && env -u DISPLAY -u WAYLAND_DISPLAY SDL_AUDIODRIVER=disk SDL_DISKAUDIOFILE=/dev/null SDL_DISKAUDIODELAY=5 "
      "'" +
      program + "' --data '" + data.string() + "' --picture '" + (out / "first.png").string() + "' >'" +
      (out / "said").string() + "' 2>&1";
  int status = std::system(command.c_str());
  return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
}

}  // namespace

TEST(Program, EndsWhileItsSoundPlays) {
  TempFolder folders[3];
  std::future<int> runs[3];
  for (int i = 0; i < 3; ++i) runs[i] = std::async(std::launch::async, RunProgram, folders[i].path, "");
  for (auto& run : runs) EXPECT_EQ(run.get(), 0);
  for (auto& folder : folders) EXPECT_TRUE(std::filesystem::exists(folder.path / "first.png"));
}

TEST(Program, LeavesAFolderAloneThatAnotherOneHas) {
  TempFolder folder;
  ASSERT_TRUE(Files::TakeFolder(folder.path));
  EXPECT_EQ(RunProgram(folder.path), 1);
  EXPECT_FALSE(std::filesystem::exists(folder.path / "settings.db"));
}

TEST(Program, StartedAgainItBringsTheFirstOneForward) {
  TempFolder folder;
  ASSERT_TRUE(Files::TakeFolder(folder.path));
  int rung = 0;
  {
    Doorbell bell(folder.path, [&] { ++rung; });
    for (int i = 0; i < 2; ++i) EXPECT_EQ(RunProgram(folder.path), 0);
  }
  EXPECT_EQ(rung, 2);
  EXPECT_FALSE(Doorbell::Ring(folder.path)) << "it has closed";
}

TEST(Program, ShowsItsFirstScreenWhereNothingCanBeWritten) {
  TempFolder folder;
  EXPECT_EQ(RunProgram(folder.path, "/proc/vantorell"), 0);
  EXPECT_TRUE(std::filesystem::exists(folder.path / "first.png"));
  EXPECT_FALSE(std::filesystem::exists("log.txt")) << "it is written nowhere else";
}
