/*
 * Runs the player as a separate program and judges it by its exit status and by what it prints.
 * The roads are collected and registered as tests while static objects are initialized, before
 * main runs. The tests below write short roads of their own into a temporary folder and check how
 * the player reports faults, cramped pages and dates.
 */
#include <gtest/gtest.h>

#include <array>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>

#include "engine/device/testing.h"

// Each file of roads/ is a test: the player plays it in an empty folder.
namespace {

using Path = std::filesystem::path;

struct Result {
  int status = 0;
  std::string output;
};

Result Play(const Path& road, const std::string& options) {
  // The player must lie in the same folder as this test program; the working directory doesn't
  // matter for that.
  auto player = std::filesystem::read_symlink("/proc/self/exe").replace_filename("player");
  // The shell splits the options at spaces, while the quotes keep each path whole. Errors join the
  // output, so a failed test can show them.
  auto* pipe = popen(("'" + player.string() + "' " + options + " '" + road.string() + "' 2>&1").c_str(), "r");
  Result result;
  std::array<char, 4096> part;
  while (auto size = fread(part.data(), 1, part.size(), pipe)) result.output.append(part.data(), size);
  // This is a wait status, not an exit code: 0 means success, anything else needs WEXITSTATUS.
  result.status = pclose(pipe);
  return result;
}

std::map<std::string, Path> FindRoads() {
  std::map<std::string, Path> roads;
  // With it a missing folder gives an empty range instead of an exception, and so no tests.
  std::error_code none;
  // Keyed by the name without folder and extension: of two roads with the same one, the last found
  // stays.
  for (auto& entry : std::filesystem::recursive_directory_iterator("roads", none))
    if (entry.path().extension() == ".road") roads[entry.path().stem()] = entry.path();
  return roads;
}
const std::map<std::string, Path> roads = FindRoads();

class Roads : public testing::Test {
public:
  explicit Roads(std::string name) : name(std::move(name)) {}
  void TestBody() override {
    auto result = Play(roads.at(name), "");
    EXPECT_EQ(result.status, 0) << result.output;
  }

private:
  std::string name;
};

// Must stay below roads, since objects of one file are initialized in the order of their
// definition.
const bool registered = [] {
  for (auto& [name, path] : roads)
    testing::RegisterTest("Roads", name.c_str(), nullptr, nullptr, __FILE__, __LINE__,
                          [name = name]() -> Roads* { return new Roads(name); });
  return true;
}();

}  // namespace

TEST(Player, StopsAtTheFirstLineThatFailsAndSaysWhy) {
  engine::TempFolder folder;
  struct {
    std::string line, says;
  } cases[] = {
      {"tap Nobody", "there is no Nobody\nOn the screen:"},
      {"expect Star/Text Moon", "Star/Text says \"Star\", not \"Moon\""},
      {"view Gallery/Nowhere", "The game reports a fault: There is no view Gallery/Nowhere"},
      {"jump", "there is no command jump"},
      {"advance soon", "soon is no number"},
      {"tap 10", "something is missing"},
      {"tap Star until Nobody", "touches have brought no Nobody"},
      {"seek Nobody", "there is no Nobody\nOn the screen:"},
      {"seek Caret", "Caret is not active\nOn the screen:"},
      {"advance 1 2", "too much on the line"},
  };
  for (auto& [line, says] : cases) {
    auto road = folder.path / "wrong.road";
    // The line under test is the third, after the comment and the view, which is why ":3: " is
    // expected below.
    std::ofstream(road) << "# A comment\nview Gallery/Touch\n" << line << "\nkill\n";
    auto [status, output] = Play(road, "--size 480x270");
    EXPECT_EQ(WEXITSTATUS(status), 1) << line;
    EXPECT_NE(output.find("wrong.road:3: " + line + "\n"), output.npos) << output;
    EXPECT_NE(output.find(says), output.npos) << output;
  }
  std::filesystem::remove("build/wrong.png");
}

TEST(Player, FindsTextsThatTouchWhereAPageHasNoRoom) {
  engine::TempFolder folder;
  auto road = folder.path / "narrow.road";
  std::ofstream(road) << "view Gallery/Cards\napart\n";
  // The same page has room when wide, so the faults found next come from the narrow screen alone.
  EXPECT_EQ(Play(road, "--size 480x270").status, 0);
  auto output = Play(road, "--size 270x480").output;
  for (auto fault : {" touches the edge of the screen\n", " lies under "})
    EXPECT_NE(output.find(fault), output.npos) << fault << output;
  std::filesystem::remove("build/narrow.png");
}

TEST(Player, TakesADayWithOrWithoutATime) {
  engine::TempFolder folder;
  auto road = folder.path / "day.road";
  std::ofstream(road) << "view Gallery/Touch\n";
  // A date that can't be read ends with 2, unlike a failing line of a road, which ends with 1.
  for (auto [day, status] : {std::pair("2026-12-24", 0), {"2026-12-24T18:30", 0}, {"24.12.2026", 2}}) {
    auto result = Play(road, std::string("--size 480x270 --date ") + day);
    EXPECT_EQ(WEXITSTATUS(result.status), status) << day << result.output;
  }
}
