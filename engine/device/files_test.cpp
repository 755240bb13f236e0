/*
 * Runs Files against a fresh temporary folder for each test: reading and writing, paths that lead
 * outside, writes that fail and threads that write one file together. The calls answer with a bool
 * or an optional, so failures are checked as plain values. Where a log line has to come, ExpectLog
 * announces it before the call that causes it.
 */
#include "engine/device/files.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/resource.h>

#include <thread>

#include "engine/core/testing.h"
#include "engine/device/testing.h"

using namespace engine;

namespace {

struct DataFolder : testing::Test {
  TempFolder folder;
  // Declared after folder, because its initialiser reads folder.path.
  std::filesystem::path data = folder.path / "data";
  DataFolder() { Files::Open(data); }
};

// Stands for a full disk.
struct NoRoomAbove {
  rlimit before{};
  explicit NoRoomAbove(rlim_t bytes) {
    // Crossing the limit raises this signal, which would end the process; ignored, the write fails
    // with an error instead.
    signal(SIGXFSZ, SIG_IGN);
    getrlimit(RLIMIT_FSIZE, &before);
    // Only the soft limit sinks. The hard one stays, so that the destructor may raise the soft one
    // again.
    rlimit small{bytes, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
  }
  ~NoRoomAbove() { setrlimit(RLIMIT_FSIZE, &before); }
};

}  // namespace

TEST_F(DataFolder, FilesAreWrittenReadListedAndDeleted) {
  EXPECT_EQ(Files::ReadText("LevelSaves/1/Image"), std::nullopt);
  EXPECT_TRUE(Files::Write("LevelSaves/1/Image", "\xEF\xBB\xBFold"));
  EXPECT_EQ(Files::ReadText("LevelSaves/1/Image"), "old");
  // The three bytes of the byte order mark are on the disk; ReadText leaves them out, ReadBytes
  // doesn't.
  EXPECT_EQ(Files::ReadBytes("LevelSaves/1/Image"), "\xEF\xBB\xBFold");
  EXPECT_TRUE(Files::Write("LevelSaves/1/Image", "new"));
  EXPECT_TRUE(Files::Write("LevelSaves/1/deeper/Stats", ""));
  EXPECT_TRUE(Files::Append("LevelSaves/1/Events", "a") && Files::Append("LevelSaves/1/Events", "b"));
  // Stats lies one folder deeper and must not show up here, nor must the folder itself.
  EXPECT_EQ(Files::List("LevelSaves/1/"), (std::vector<std::string>{"Events", "Image"}));
  EXPECT_EQ(Files::ReadText("LevelSaves/1/Image"), "new");
  EXPECT_EQ(Files::ReadText("LevelSaves/1/Events"), "ab");
  EXPECT_EQ(Files::ReadText("LevelSaves/1/deeper/Stats"), "");
  // The second call finds nothing to delete and still answers true.
  EXPECT_TRUE(Files::Delete("LevelSaves/1/Image") && Files::Delete("LevelSaves/1/Image"));
  EXPECT_FALSE(Files::Exists("LevelSaves/1/Image"));
  EXPECT_TRUE(Files::DeleteFolder("LevelSaves/1/") && Files::DeleteFolder("LevelSaves/1"));
  EXPECT_TRUE(Files::List("LevelSaves/1").empty());
  EXPECT_TRUE(Files::Exists("LevelSaves"));
}

TEST_F(DataFolder, NoPathLeadsOutOfIt) {
  // Its name begins with "data", so comparing the paths as mere text would take it for a part of
  // the data folder.
  auto outside = folder.path / "data-of-others";
  std::filesystem::create_directories(outside);
  std::filesystem::create_directory_symlink(outside, data / "link");
  std::filesystem::create_symlink(outside / "new", data / "dangling");
  Files::Write("mine", "1");
  // The length keeps the zero and what follows it: 4 + 1 + 3 = 8 characters. Cut at the zero, it
  // would name the file "mine".
  std::string zero("mine\0/..", 8);
  for (const std::string& path : {std::string("../data-of-others/x"), std::string("a/../../data-of-others/x"),
                                  (outside / "x").string(), std::string("link/x"), std::string("link"),
                                  std::string(".."), std::string(), std::string("."), std::string("a/.."), zero}) {
    // One for each of the five calls below.
    for (int tries = 0; tries < 5; ++tries) ExpectLog("not below the data folder");
    EXPECT_FALSE(Files::Write(path, "x")) << path;
    EXPECT_FALSE(Files::Append(path, "x")) << path;
    EXPECT_FALSE(Files::ReadText(path)) << path;
    EXPECT_FALSE(Files::Delete(path)) << path;
    EXPECT_FALSE(Files::DeleteFolder(path)) << path;
  }
  ExpectLog("Can't append to \"dangling\"");
  // Creating a file through this link would make "new" in the other folder, which has to stay
  // empty.
  EXPECT_FALSE(Files::Append("dangling", "x"));
  EXPECT_TRUE(std::filesystem::is_empty(outside));
  EXPECT_EQ(Files::ReadText("mine"), "1");
}

TEST_F(DataFolder, AFullDiskOrAReadOnlyFolderIsAnAnswer) {
  // With a limit of 100,000 bytes the old text fits, but neither the bigger one nor 50,000 +
  // 500,000 in the log. Both files must then hold the old text alone.
  std::string old(50'000, 'o'), bigger(500'000, 'b');
  EXPECT_TRUE(Files::Write("state", old) && Files::Write("log", old));
  ExpectLog("Can't write \"state\"");
  ExpectLog("Can't append to \"log\"");
  {
    NoRoomAbove limit(100'000);
    EXPECT_FALSE(Files::Write("state", bigger));
    EXPECT_FALSE(Files::Append("log", bigger));
  }
  EXPECT_TRUE(Files::ReadText("state") == old);
  EXPECT_TRUE(Files::ReadText("log") == old);
  // A half-written file left beside the two would show here.
  EXPECT_EQ(Files::List(""), (std::vector<std::string>{"log", "state"}));

  Files::Open("/proc/self");
  ExpectLog("Can't write \"state\"");
  EXPECT_FALSE(Files::Write("state", old));
}

TEST_F(DataFolder, WritersOfOneFileOnManyThreadsLeaveOneWholeText) {
  std::vector<std::thread> threads;
  for (char letter : {'a', 'b', 'c', 'd'})
    threads.emplace_back([letter] {
      // The length follows from the letter: 'a' is 97 and gives 10,970 characters, 'd' gives
      // 11,000. A mixture or a leftover tail fails the comparison below.
      for (int i = 0; i < 30; ++i) Files::Write("shared", std::string(10'000 + letter * 10, letter));
    });
  for (auto& thread : threads) thread.join();
  auto text = Files::ReadText("shared").value();
  EXPECT_TRUE(text == std::string(10'000 + text[0] * 10, text[0]));
}
