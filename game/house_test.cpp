#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>

// Who may know whom. The engine knows nothing of the game; a header of the game includes only its own folder and those
// before it, and nobody includes the last ones.
TEST(House, ArrowsPointDown) {
  const std::vector<std::string> order = {
      "foundation", "binding",  "platform", "ui",           "analytics",   "model",   "state",   "live_events",
      "ads",        "painting", "play",     "paint_screen", "level_parts", "world",   "story",   "meta",
      "library",    "levels",   "shop",     "offers",       "events",      "gallery", "startup", "cheats"};
  auto placeOf = [&](const std::string& folder) { return std::ranges::find(order, folder) - order.begin(); };
  const std::regex include("#include \"(engine|game)/(?:([a-z_]+)/)?[^\"]*\"");
  int files = 0;
  for (std::filesystem::path top : {"engine", "game"})
    for (auto& entry : std::filesystem::recursive_directory_iterator(top)) {
      auto path = entry.path();
      bool isHeader = path.extension() == ".h",
           isTest = path.string().find("test") != std::string::npos || path.string().find("_road") != std::string::npos;
      if (!isHeader && path.extension() != ".cpp") continue;
      ++files;
      std::string folder = std::distance(path.begin(), path.end()) > 2 ? std::next(path.begin())->string() : "";
      if (top == "game" && !folder.empty())
        EXPECT_LT(placeOf(folder), std::ssize(order)) << folder << " has no place in the house";
      std::ifstream file(path);
      for (std::string line; std::getline(file, line);) {
        std::smatch found;
        if (!std::regex_search(line, found, include)) continue;
        std::string to = found[2];
        if (top == "engine") {
          EXPECT_EQ(found[1], "engine") << path << ": " << line;
        } else if (found[1] == "game" && !to.empty() && !isTest && !folder.empty()) {
          if (isHeader) EXPECT_LE(placeOf(to), placeOf(folder)) << path << ": " << line;
          if (to == "startup" || to == "cheats") EXPECT_EQ(to, folder) << path << ": " << line;
        }
      }
    }
  EXPECT_GT(files, 100);
}
