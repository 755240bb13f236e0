#include "engine/device/settings.h"

#include <gtest/gtest.h>

#include <cmath>
#include <fstream>

#include "engine/core/testing.h"
#include "engine/device/testing.h"

using namespace engine;

namespace {

struct SettingsFile : testing::Test {
  TempFolder folder;
  std::filesystem::path file = folder.path / "settings.db";
  SettingsFile() { Settings::Open(folder.path); }
  ~SettingsFile() override { Settings::Close(); }
};

}  // namespace

TEST_F(SettingsFile, KeepsEachKindOfValueAndKnowsWhatWasNeverSet) {
  std::string state(500'000, 'x');
  state[1000] = '\0';
  EXPECT_TRUE(Settings::SetInt("zero", 0));
  EXPECT_TRUE(Settings::SetText("empty", ""));
  EXPECT_TRUE(Settings::SetText("state", "old"));
  EXPECT_TRUE(Settings::SetText("state", state));
  for (auto [key, value] : {std::pair("minus zero", -0.), {"small", 5e-324}, {"none", NAN}, {"whole", 3.}})
    EXPECT_TRUE(Settings::SetDouble(key, value));
  EXPECT_TRUE(Settings::SetInt("gone", 1) && Settings::Delete("gone") && Settings::Delete("gone"));

  Settings::Open(folder.path);
  EXPECT_EQ(Settings::GetInt("zero"), 0);
  EXPECT_EQ(Settings::GetText("empty"), "");
  EXPECT_TRUE(Settings::GetText("state") == state);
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

TEST_F(SettingsFile, ABrokenFileIsKeptAsideAndANewOneBegun) {
  for (std::streamoff damaged : {0, 4096}) {  // the whole file, or a page in the middle
    for (int i = 0; i < 200; ++i) Settings::SetText("key" + std::to_string(i), std::string(100, 'x'));
    Settings::Close();
    std::fstream(file, std::ios::in | std::ios::out | std::ios::binary).seekp(damaged) << std::string(4096, '#');
    ExpectLog("The settings are damaged");
    EXPECT_TRUE(Settings::Open(folder.path));
    EXPECT_FALSE(Settings::Has("key1"));
    EXPECT_TRUE(Settings::SetInt("new", 1));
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
  for (std::size_t page = PageSize; page < bytes.size(); page += PageSize) {
    int kind = bytes[page];
    if (kind != 10 && kind != 13) continue;  // a leaf of the index, or of the table
    if (kind == 10 ? indexPages++ : rowPages++) continue;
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
    EXPECT_GE(kept, kind == 10 ? Count : Count - 40);
    Settings::Close();
  }
  EXPECT_GT(indexPages, 0);
  EXPECT_GT(rowPages, 1);
}

TEST_F(SettingsFile, WithoutAPlaceTheyLastUntilTheEndOfTheRun) {
  ExpectLog("can't be opened");
  EXPECT_FALSE(Settings::Open("/proc/nowhere"));
  EXPECT_FALSE(Settings::SetInt("a", 1));
  EXPECT_EQ(Settings::GetInt("a"), 1);
}

TEST_F(SettingsFile, AreThereOnAFullDiskAndWriteAgainWhenItHasRoom) {
  EXPECT_TRUE(Settings::SetText("state", std::string(100'000, 'x')));
  Settings::Close();
  {
    FullDisk full;
    ASSERT_TRUE(Settings::Open(folder.path));
    EXPECT_EQ(Settings::GetText("state")->size(), 100'000u);
    ExpectLog("can't be written");
    EXPECT_FALSE(Settings::SetText("state", std::string(200'000, 'x')));
    EXPECT_EQ(Settings::GetText("state")->size(), 100'000u);
  }
  EXPECT_TRUE(Settings::SetText("state", std::string(300'000, 'x')));
  Settings::Open(folder.path);
  EXPECT_EQ(Settings::GetText("state")->size(), 300'000u);
}

TEST_F(SettingsFile, TheirLogIsTidiedWhileTheyAreWritten) {
  std::string text(300'000, 'x');
  for (int i = 0; i < 300; ++i) Settings::SetText("state", text += 'x');  // 90 MB
  EXPECT_LT(std::filesystem::file_size(file.string() + "-wal"), 30'000'000u);
}
