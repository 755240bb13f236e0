/*
 * Drives FileLogWriter through the console and compares what Read returns with the bytes in the
 * file, which InFile fetches past the writer. The first two tests cover which entries are kept, a
 * second writer on the same file, and a path that is huge or can't be opened as a file. The last
 * forks children that log until they are killed; a pipe tells the parent which entries had been
 * logged by then.
 */
#include "game/foundation/file_log_writer.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <thread>

#include "engine/core/testing.h"
#include "engine/core/text.h"
#include "engine/core/time.h"
#include "engine/device/testing.h"
#include "game/foundation/dates.h"

using namespace foundation;

namespace {

struct LogFile : testing::Test {
  TempFolder folder;
  std::filesystem::path file = folder.path / "log.txt";

  std::string InFile() const {
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator(stream), {}};
  }
};

}  // namespace

TEST_F(LogFile, KeepsErrorsAndWhatIsImportant) {
  Time::SetUtc(1767647131);
  ExpectLog("a warning");
  ExpectLog("an error");
  auto date = FormatDate(Time::ToLocal(Time::Utc()), GeneralDate);
  {
    FileLogWriter log(file);
    Console::Log("a plain entry");
    Console::Warning("a warning");
    Console::Important("a purchase");
    EXPECT_EQ(log.Read(), date + ": a purchase\n");
    Console::Error("an error");
    EXPECT_NE(log.Read().find(": an error\n 0# "), std::string::npos) << log.Read();
    EXPECT_EQ(log.Read().find("a warning"), std::string::npos);
    EXPECT_EQ(log.Read(), InFile());
  }
  std::string before = InFile();
  FileLogWriter next(file);
  EXPECT_EQ(next.Read(), before);
  // The byte 0xFF never occurs in UTF-8, so the file must hold the replacement character U+FFFD in
  // its place.
  Console::Important("\xFFnext run");
  EXPECT_TRUE(next.Read().starts_with(before));
  EXPECT_TRUE(InFile().ends_with("\uFFFDnext run\n"));
  Time::Reset();
}

TEST_F(LogFile, NeverStopsTheStart) {
  std::ofstream(file) << "old\n";
  std::filesystem::resize_file(file, std::uintmax_t{1} << 40);  // takes no room, but nobody could read it whole
  std::ofstream(file, std::ios::app) << "newest\n";
  EXPECT_TRUE(FileLogWriter(file).Read().ends_with("newest\n"));
  std::filesystem::remove(file);
  std::filesystem::create_directory(file);
  FileLogWriter log(file);
  Console::Important("goes on");
  EXPECT_TRUE(log.Read().ends_with("goes on\n"));
}

// A child writes on four threads and tells what is written; it is killed in the middle.
TEST_F(LogFile, HoldsTheNewestAndWholeCharactersWhenTheGameIsKilled) {
  std::ofstream old(file);
  // Each of these takes two bytes, so the file starts with 40,000 bytes and with more characters
  // than the 10,240 expected below.
  for (int character = 0; character < 20'000; ++character) old << "я";
  old.close();
  for (int kill = 1; kill <= 10; ++kill) {
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    pid_t child = fork();
    if (child == 0) {
      if (!freopen("/dev/null", "w", stderr)) _exit(1);
      FileLogWriter log(file);
      std::vector<std::thread> threads;
      for (int thread = 0; thread < 4; ++thread)
        threads.emplace_back([&, thread] {
          for (int number = 0;; ++number) {
            Console::Important("краска " + std::to_string(kill) + " " + std::to_string(thread) + " " +
                               std::to_string(number) + ";");
            // The report follows the logging call, so the parent hears of an entry only after that
            // call has returned. A write this small enters a pipe in one piece, so the reports of
            // the four threads don't mix.
            int report[] = {thread, number};
            if (write(ends[1], report, sizeof report) < 0) _exit(1);
          }
        });
      pause();
    }
    // If the parent kept this end open, its read would never meet the end of the pipe after the
    // child's death.
    close(ends[1]);
    // The -1000 makes the check below skip a thread that never reported and so has no value in
    // last: 211 + 1000 is over 200.
    int last[4], when[4] = {-1000, -1000, -1000, -1000}, report[2], count = 0;
    for (; read(ends[0], report, sizeof report) == sizeof report; ++count) {
      last[report[0]] = report[1];
      when[report[0]] = count;
      // Round 1 kills at count 210 and round 10 at 300; the loop then drains what the pipe still
      // holds.
      if (count == 200 + kill * 10) ::kill(child, SIGKILL);
    }
    close(ends[0]);
    waitpid(child, nullptr, 0);

    std::string text = InFile();
    EXPECT_EQ(CodePoints(text), 10'240u);
    EXPECT_EQ(text, RepairText(text));
    for (int thread = 0; thread < 4; ++thread) {
      if (count - when[thread] > 200) continue;  // it had no time, and newer entries have pushed its last one out
      auto entry =
          "краска " + std::to_string(kill) + " " + std::to_string(thread) + " " + std::to_string(last[thread]) + ";\n";
      EXPECT_NE(text.find(entry), text.npos) << entry << text;
    }
  }
}
