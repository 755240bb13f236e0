/*
 * Checks what counts as lost between two texts of one definitions file. Each case replaces a piece
 * of a sample, and Lost joins the names that MissingIn returns, in the order of its map.
 */
#include "tools/publish/given.h"

#include <gtest/gtest.h>

namespace {

constexpr auto
    Pack = R"({"Packs": [{"Id": "Rooms", "Parts": [{"Levels": [{"Id": "Hall"}]}, {"Levels": [{"Id": "Stairs"}]}]}]})",
    Pass =
        R"({"Passes": {"Lamps": {"Rewards": [{"Level": 0, "Gold": 5}, {"Level": 1, "Gold": 7}, {"Level": 2, "Gold": 5}]}}})";

std::string Lost(const std::string& before, const std::string& now) {
  Given given, newer;
  given.Add("definitions/a.json", before);
  // The same path as above, because lists are compared only within the same file.
  newer.Add("definitions/a.json", now);
  std::string all;
  for (auto& [name, path] : given.MissingIn(newer)) all += name + ";";
  return all;
}

}  // namespace

TEST(Published, TakesNothingFromPlayersThatTheyHaveByNameOrPlace) {
  struct {
    std::string before, from, to, lost;
  } cases[] = {
      {Pack, "Stairs", "Steps", "Stairs;"},
      {Pack, R"({"Levels": [{"Id": "Hall"}]})", R"({"Levels": [{"Id": "Porch"}]}, {"Levels": [{"Id": "Hall"}]})",
       "/Packs/Rooms/Parts, whose order has changed;"},
      {Pack, R"([{"Id": "Stairs"}]})", R"([{"Id": "Stairs"}, {"Id": "Attic"}]}, {"Levels": [{"Id": "Roof"}]})", ""},
      {Pass, R"({"Level": 1, "Gold": 7})", R"({"Level": 1, "Gold": 5})", ""},
      {Pass, R"({"Level": 0, "Gold": 5}, {"Level": 1, "Gold": 7})",
       R"({"Level": 0, "Gold": 7}, {"Level": 1, "Gold": 5})", "/Passes/Lamps/Rewards, whose order has changed;"},
  };
  for (auto& [before, from, to, lost] : cases) {
    auto now = before;
    // Only the first match is replaced, and a piece that is not in the sample makes replace throw
    // std::out_of_range.
    now.replace(now.find(from), from.size(), to);
    EXPECT_EQ(Lost(before, now), lost) << now;
  }
}
