/*
 * Checks the order that a Lineup gives by comparing names joined into one text, including for
 * those whose neighbour is absent or who name each other.
 */
#include "game/foundation/lineup.h"

#include <gtest/gtest.h>

#include "engine/core/testing.h"

namespace foundation {
namespace {

// Builds the lineup twice, the second time from the reversed list, and expects the same names both
// times.
std::string Order(std::vector<Placed> people) {
  std::string names;
  auto add = [&](const std::vector<Placed>& all) {
    Lineup<std::string> lineup;
    for (auto& one : all) lineup.Add(one.Name, one.At, std::string(one.Name));
    for (auto& name : lineup.All()) names += name + " ";
  };
  add(people);
  auto forwards = std::exchange(names, "");
  std::ranges::reverse(people);
  add(people);
  EXPECT_EQ(names, forwards) << "whoever was added first makes no difference";
  return forwards;
}

TEST(Lineup, StandsByNamesAndNeighbours) {
  EXPECT_EQ(Order({{"Tobi"}, {"Bibi"}, {"Mira"}}), "Bibi Mira Tobi ");
  EXPECT_EQ(Order({{"Ada", AfterAll}, {"Tobi", BeforeAll}, {"Mira"}, {"Bibi"}}), "Tobi Bibi Mira Ada ");
  EXPECT_EQ(Order({{"Cat", After("Mira")}, {"Ant", After("Mira")}, {"Mira"}, {"Tobi"}, {"Zoe", Before("Mira")}}),
            "Zoe Mira Ant Cat Tobi ");
  // Hat comes before Dog because Cat's own followers are placed before Mira's next one.
  EXPECT_EQ(
      Order({{"Hat", After("Cat")}, {"Cat", After("Mira")}, {"Dog", After("Mira")}, {"Mira", BeforeAll}, {"Ada"}}),
      "Mira Cat Hat Dog Ada ");
}

TEST(Lineup, GoesOnWithWhoeverHasNoPlace) {
  EXPECT_EQ(Order({{"Ant", After("Bibi")}, {"Mira"}}), "Mira Ant ");
  // Order sorts two lineups, so the entry is due twice.
  for (int order = 0; order < 2; ++order) ExpectLog("Ant has no place: it stands beside Bibi, which is not there");
  // Ant is first by name and brings Bee along, so Bee isn't logged.
  EXPECT_EQ(Order({{"Ant", After("Bee")}, {"Bee", After("Ant")}, {"Mira"}}), "Mira Ant Bee ");
  for (int order = 0; order < 2; ++order) ExpectLog("Ant has no place: it stands beside Bee, and that one beside it");
}

}  // namespace
}  // namespace foundation
