/*
 * Tests the settings through their public calls, on real files in a folder that each test has for
 * itself. Most tests write values, close or copy the files, harm or remove some of them, and open
 * the folder again to see what is still there. The copy matters throughout: a test of what a
 * damaged file loses must remove it, or the values would be healed from it. Logged errors are
 * announced with ExpectLog.
 */
#include "engine/device/settings.h"

#include <gtest/gtest.h>
#include <sqlite3.h>

#include <cmath>
#include <fstream>

#include "engine/async/worker.h"
#include "engine/core/testing.h"
#include "engine/device/testing.h"

using namespace engine;

namespace {

// The settings are open when a test begins. The destructor closes them before the members go, so
// the folder is removed only after its files are closed.
struct SettingsFile : testing::Test {
  TempFolder folder;
  std::filesystem::path file = folder.path / "settings.db";
  std::filesystem::path copy = folder.path / "settings-copy.db";
  SettingsFile() { Settings::Open(folder.path); }
  ~SettingsFile() override { Settings::Close(); }
  void ExpectPrivate() const {  // accounts are among them
    // The mask 077 covers all rights of group and others. Going through the folder also takes in
    // the copy and the logs that SQLite puts beside both files.
    for (auto& entry : std::filesystem::directory_iterator(folder.path))
      EXPECT_EQ(entry.status().permissions() & std::filesystem::perms(077), std::filesystem::perms::none) << entry;
  }
};

// Opening for both reading and writing keeps the rest of the file, where writing alone would empty
// it. The stream is closed at the end of the statement, so the damage is on file when this
// returns.
void Damage(const std::filesystem::path& file, std::streamoff at, std::size_t size = 1) {
  std::fstream(file, std::ios::in | std::ios::out | std::ios::binary).seekp(at) << std::string(size, '#');
}

}  // namespace

TEST_F(SettingsFile, KeepsEachKindOfValueAndKnowsWhatWasNeverSet) {
  // Far longer than a database page, and with a zero byte inside, at which a value handled as a C
  // string would end.
  std::string state(500'000, 'x');
  state[1000] = '\0';
  EXPECT_TRUE(Settings::SetInt("zero", 0));
  EXPECT_TRUE(Settings::SetText("empty", ""));
  EXPECT_TRUE(Settings::SetText("state", "old"));
  EXPECT_TRUE(Settings::SetText("state", state));
  // Doubles that are easily lost on the way: the sign of zero, the smallest number above zero,
  // NaN, which SQLite stores as NULL, and a whole number that might come back as an integer.
  for (auto [key, value] : {std::pair("minus zero", -0.), {"small", 5e-324}, {"none", NAN}, {"whole", 3.}})
    EXPECT_TRUE(Settings::SetDouble(key, value));
  EXPECT_TRUE(Settings::SetInt("gone", 1) && Settings::Delete("gone") && Settings::Delete("gone"));
  ExpectPrivate();

  Settings::Open(folder.path);
  EXPECT_EQ(Settings::GetInt("zero"), 0);
  EXPECT_EQ(Settings::GetText("empty"), "");
  // Compared outside of EXPECT_EQ, which would print half a million characters on failure.
  EXPECT_TRUE(Settings::GetText("state") == state);
  // -0. equals 0, and NaN not even itself, so neither can be checked by comparing.
  EXPECT_TRUE(std::signbit(Settings::GetDouble("minus zero").value()));
  EXPECT_EQ(Settings::GetDouble("small"), 5e-324);
  EXPECT_TRUE(std::isnan(Settings::GetDouble("none").value()));
  EXPECT_EQ(Settings::GetDouble("whole"), 3);
  EXPECT_FALSE(Settings::Has("gone"));
  EXPECT_EQ(Settings::GetInt("gone"), std::nullopt);
  EXPECT_EQ(Settings::GetInt("empty"), std::nullopt);
  EXPECT_TRUE(Settings::Has("none"));
  EXPECT_TRUE(Settings::DeleteAll());
  EXPECT_FALSE(Settings::Has("zero"));
}

// Wherever a byte is damaged, in either file and while the game ran or after it, all is there.
TEST_F(SettingsFile, OneDamagedByteCostsNothing) {
  for (int i = 0; i < 20; ++i) Settings::SetText("key" + std::to_string(i), std::string(100, 'x'));
  Settings::SetText("state", std::string(10'000, 'x'));
  Settings::SetInt("number", 12'345);
  // The state is written twice, so that an old row brought back in place of the new one shows up
  // as x instead of y.
  Settings::SetText("state", std::string(10'000, 'y'));
  TempFolder killed, ended;
  // The copy is written by workers; without this wait the folder might be copied before it has
  // caught up.
  FinishWorkers();
  // Taken while the settings are open, this is what a killed program leaves, logs included; the
  // second folder shows an orderly end.
  std::filesystem::copy(folder.path, killed.path);
  Settings::Close();
  std::filesystem::copy(folder.path, ended.path);

  for (auto* from : {&killed, &ended})
    for (auto& entry : std::filesystem::directory_iterator(from->path)) {
      auto name = entry.path().filename().string();
      // This is only SQLite's index into the log, which it builds again from the log itself.
      if (name.ends_with("-shm")) continue;
      auto size = static_cast<int>(entry.file_size());
      // The first 200 bytes, where the headers are, are tried at every fifth place, the rest in
      // about 60 steps. A file of 60,000 bytes is damaged at 40 places and then at 200, 1200 and
      // so on, 100 in all.
      for (int at = 0; at < size; at += at < 200 ? 5 : std::max(1, size / 60)) {
        SCOPED_TRACE(name + " " + std::to_string(at));
        std::filesystem::remove_all(folder.path);
        std::filesystem::copy(from->path, folder.path);
        Damage(folder.path / name, at);
        ASSERT_TRUE(Settings::Open(folder.path));
        EXPECT_FALSE(Settings::WereDamaged());
        EXPECT_TRUE(Settings::GetText("state") == std::string(10'000, 'y'));
        EXPECT_EQ(Settings::GetInt("number"), 12'345);
        for (int i = 0; i < 20; ++i) EXPECT_EQ(Settings::GetText("key" + std::to_string(i)), std::string(100, 'x'));
        Settings::Close();
        // Not every damaged byte makes the file unusable, so the message is expected only where a
        // file was put aside.
        if (std::filesystem::exists(file.string() + ".broken-1")) ExpectLog("The settings are damaged");
      }
    }
}

TEST_F(SettingsFile, OfAnOlderVersionAreReadAndCopied) {
  Settings::Close();
  for (auto& path : {file, copy}) std::filesystem::remove(path);
  sqlite3* old = nullptr;
  sqlite3_open(file.c_str(), &old);
  // A table without turn and seal, as it was before rows had them.
  sqlite3_exec(old, "CREATE TABLE settings(key TEXT PRIMARY KEY NOT NULL, value); INSERT INTO settings VALUES('a', 7)",
               nullptr, nullptr, nullptr);
  sqlite3_close(old);
  Settings::Open(folder.path);
  EXPECT_EQ(Settings::GetInt("a"), 7);
  Settings::Close();
  // With the first file gone, the 7 can only come from the copy, which shows that the old row got
  // there, too.
  std::filesystem::remove(file);
  Settings::Open(folder.path);
  EXPECT_EQ(Settings::GetInt("a"), 7);
}

TEST_F(SettingsFile, ABrokenFileIsKeptAsideAndANewOneBegun) {
  // Each round begins with the settings that the one before left open. The second must find a new
  // number for its broken file, so that the first is not overwritten.
  for (std::streamoff damaged : {0, 4096}) {  // the whole file, or a page in the middle
    for (int i = 0; i < 200; ++i) Settings::SetText("key" + std::to_string(i), std::string(100, 'x'));
    Settings::Close();
    Damage(file, damaged, 4096);
    std::filesystem::remove(copy);
    ExpectLog("The settings are damaged");
    EXPECT_TRUE(Settings::Open(folder.path));
    EXPECT_FALSE(Settings::Has("key1"));
    EXPECT_TRUE(Settings::SetInt("new", 1));
    ExpectPrivate();
  }
  EXPECT_TRUE(std::filesystem::exists(file.string() + ".broken-1"));
  EXPECT_TRUE(std::filesystem::exists(file.string() + ".broken-2"));
}

// Rows lie in the order in which they were first set. One page of them is lost, or none when only the index is damaged.
TEST_F(SettingsFile, WhatADamagedFileStillHoldsIsTakenOver) {
  EXPECT_FALSE(Settings::WereDamaged());
  constexpr int Count = 400, PageSize = 4096;
  for (int i = 0; i < Count; ++i) Settings::SetText("key" + std::to_string(i), std::string(100, 'x'));
  Settings::Close();
  std::ifstream whole(file, std::ios::binary);
  std::string bytes{std::istreambuf_iterator(whole), {}};
  whole.close();
  int indexPages = 0, rowPages = 0;
  // The first page is left out, as it starts with the header of the file and not with the kind of
  // the page.
  for (std::size_t page = PageSize; page < bytes.size(); page += PageSize) {
    int kind = bytes[page];
    if (kind != 10 && kind != 13) continue;  // a leaf of the index, or of the table
    // All leaves are counted, but only the first of each kind is damaged: the count before the
    // increment is 0 just once.
    if (kind == 10 ? indexPages++ : rowPages++) continue;
    // Only the damaged file is put into the new folder, so there is no copy to heal it from.
    std::filesystem::remove_all(folder.path);
    std::filesystem::create_directory(folder.path);
    auto damaged = bytes;
    damaged.replace(page, 64, 64, '#');
    std::ofstream(file, std::ios::binary) << damaged;
    ExpectLog("The settings are damaged");
    ASSERT_TRUE(Settings::Open(folder.path));
    EXPECT_TRUE(Settings::WereDamaged());
    EXPECT_FALSE(Settings::WereDamaged());
    int kept = 0;
    for (int i = 0; i < Count; ++i) kept += Settings::GetText("key" + std::to_string(i)) == std::string(100, 'x');
    // A row takes more than 100 bytes, so a page of 4096 holds at most 40 of them. The index holds
    // nothing that the table lacks, so its damage may cost no row.
    EXPECT_GE(kept, kind == 10 ? Count : Count - 40);
    Settings::Close();
  }
  // Without these the loop could pass by finding nothing to damage, or by having all rows on a
  // single page.
  EXPECT_GT(indexPages, 0);
  EXPECT_GT(rowPages, 1);
}

TEST_F(SettingsFile, WithoutAPlaceTheyLastUntilTheEndOfTheRun) {
  ExpectLog("can't be opened");
  // No folder can be made in /proc. Set answers false, as nothing will be there at the next start,
  // but the value can be read until then.
  EXPECT_FALSE(Settings::Open("/proc/nowhere"));
  EXPECT_FALSE(Settings::SetInt("a", 1));
  EXPECT_EQ(Settings::GetInt("a"), 1);
}

TEST_F(SettingsFile, ComeFromTheirCopyWhereTheirFileCannotBeOpened) {
  Settings::SetText("state", "mine");
  Settings::Close();
  std::filesystem::rename(file, folder.path / "elsewhere");
  // A folder in the place of the file can't be opened as a database, while the copy beside it
  // still can.
  std::filesystem::create_directory(file);
  ExpectLog("can't be opened");
  EXPECT_FALSE(Settings::Open(folder.path));
  EXPECT_EQ(Settings::GetText("state"), "mine");
  std::filesystem::remove(file);
  std::filesystem::rename(folder.path / "elsewhere", file);
  EXPECT_TRUE(Settings::Open(folder.path));
  EXPECT_EQ(Settings::GetText("state"), "mine");
}

TEST_F(SettingsFile, AreThereOnAFullDiskAndWriteAgainWhenItHasRoom) {
  EXPECT_TRUE(Settings::SetText("state", std::string(100'000, 'x')));
  Settings::Close();
  {
    // The limit of 1000 bytes per file holds for this process, logs included. Writes beyond it
    // fail with an error, since the signal that would end the program is ignored.
    FullDisk full;
    ASSERT_TRUE(Settings::Open(folder.path));
    EXPECT_EQ(Settings::GetText("state")->size(), 100'000u);
    ExpectLog("can't be written");
    EXPECT_FALSE(Settings::SetText("state", std::string(200'000, 'x')));
    // The write that failed must leave the old value in place, not the new one or none.
    EXPECT_EQ(Settings::GetText("state")->size(), 100'000u);
  }
  // The settings are still those opened under the limit: writing has to work again without another
  // Open, which then shows that the value is on file.
  EXPECT_TRUE(Settings::SetText("state", std::string(300'000, 'x')));
  Settings::Open(folder.path);
  EXPECT_EQ(Settings::GetText("state")->size(), 300'000u);
}

TEST_F(SettingsFile, TheirLogIsTidiedWhileTheyAreWritten) {
  std::string text(300'000, 'x');
  // The text grows by one each time, so no write repeats the one before. A log that was tidied
  // only on closing would reach all 90 MB, three times what is allowed below.
  for (int i = 0; i < 300; ++i) Settings::SetText("state", text += 'x');  // 90 MB
  EXPECT_LT(std::filesystem::file_size(file.string() + "-wal"), 30'000'000u);
}
