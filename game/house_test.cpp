#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>

#include "game/foundation/list_utils.h"

// Who may know whom. The engine knows nothing of the game; a header of the game includes only its own folder and those
// before it, and nobody includes the last ones.
TEST(House, ArrowsPointDown) {
  const std::vector<std::string> order = {
      "foundation", "binding", "platform",    "ui",           "analytics",   "model",   "state",   "ads",    "painting",
      "play",       "rewards", "live_events", "paint_screen", "level_parts", "world",   "library", "levels", "story",
      "meta",       "shop",    "offers",      "events",       "gallery",     "startup", "cheats"};
  // How many includes of .cpp files lead to a later folder all the same, for a word, a sound or a flag that is not
  // worth an interface. There are to be fewer of them, never more.
  const std::map<std::string, std::size_t> known = {
      {"foundation to platform", 1}, {"binding to platform", 2}, {"binding to ui", 2},
      {"binding to painting", 1},    {"platform to ui", 5},      {"platform to model", 5},
      {"platform to state", 4},      {"ui to model", 2},         {"ui to state", 2},
      {"analytics to state", 2},     {"model to state", 2},      {"state to rewards", 1},
      {"state to library", 1},       {"rewards to library", 1},  {"paint_screen to meta", 1},
      {"world to story", 7},         {"world to meta", 2},       {"library to levels", 1},
      {"library to story", 1},       {"library to meta", 1},     {"library to shop", 1},
      {"levels to meta", 1},         {"story to meta", 3},       {"meta to offers", 2}};
  auto placeOf = [&](const std::string& folder) { return std::ranges::find(order, folder) - order.begin(); };
  const std::regex include("#include \"(engine|game)/(?:([a-z_]+)/)?[^\"]*\"");
  std::map<std::string, std::vector<std::string>> upwards;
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
          else if (placeOf(to) > placeOf(folder)) upwards[folder + " to " + to].push_back(path.string() + ": " + line);
          if (to == "startup" || to == "cheats") EXPECT_EQ(to, folder) << path << ": " << line;
        }
      }
    }
  EXPECT_GT(files, 100);
  for (auto& [pair, includes] : upwards) {
    auto found = known.find(pair);
    EXPECT_LE(includes.size(), found == known.end() ? 0 : found->second)
        << "One of these is new, and leads from a folder to a later one:\n  " << foundation::Join(includes, "\n  ")
        << "\nLet the later folder add itself from its own file (SERVICE, AT, a registration), or tell it by Emit;\n"
           "or move what both need to the earlier one.";
  }
}
