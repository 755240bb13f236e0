#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <future>

TEST(KillTest, WhatWasSaidToBeWrittenIsThereAfterAKill) {
  auto program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("kill_test");
  std::future<int> series[4];  // side by side: most of the time goes into starting
  for (auto& one : series)
    one = std::async(std::launch::async, [&] { return std::system(("'" + program.string() + "' 6").c_str()); });
  for (auto& one : series) EXPECT_EQ(one.get(), 0);
}
