/*
 * Checks that an id belongs to the object added last, that removing an earlier one does not take
 * it away, and that a destroyed object is no longer found though nobody removed it.
 */
#include "engine/core/id_table.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(IdTables, TheLatestCountsAndEachLeavesForItselfOnly) {
  struct Thing : Living {};
  IdTable<Thing> table;
  Thing first, second;
  auto third = std::make_unique<Thing>();
  table.Add("door", first);
  table.Add("door", second);
  table.Add("", first);
  EXPECT_EQ(table.Find("door"), &second);
  EXPECT_EQ(table.Find(""), nullptr);
  table.Remove("door", first);
  EXPECT_EQ(table.Find("door"), &second);
  table.Remove("door", second);
  EXPECT_EQ(table.Find("door"), nullptr);

  table.Add("a", *third);
  table.Add("b", first);
  third.reset();
  EXPECT_EQ(table.Find("a"), nullptr);
  EXPECT_EQ(table.All(), std::vector<Thing*>{&first});
}
