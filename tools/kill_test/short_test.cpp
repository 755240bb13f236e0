#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

TEST(KillTest, WhatWasSaidToBeWrittenIsThereAfterAKill) {
  auto program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("kill_test");
  EXPECT_EQ(std::system(("'" + program.string() + "' 24").c_str()), 0);
}
