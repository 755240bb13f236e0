/*
 * Checks the ranges at and beyond their ends, also without width, and the ring positions for
 * negative and zero lengths.
 */
#include "game/foundation/ranges.h"

#include <gtest/gtest.h>

#include "engine/core/json.h"

using namespace foundation;

TEST(Ranges, MeasureClampAndGrow) {
  FloatRange range{2, 4}, point{3, 3};
  // Lerp stops at the ends: 4 for 1.5 and 2 for -1.
  EXPECT_EQ(range.Lerp(1.5f) + range.Lerp(-1) + range.Lerp(.5f), 4 + 2 + 3);
  EXPECT_EQ(range.Normalize(5), 1.5f);
  EXPECT_EQ(point.Normalize(2.9f), 0);
  EXPECT_EQ(point.Normalize(3), 1);
  EXPECT_EQ(range.Clamp(7) + range.Clamp(0) + range.Clamp(3), 4 + 2 + 3);
  EXPECT_TRUE(range.Contains(4) && !range.Contains(4.1f));
  EXPECT_EQ(Write(range.Expanded(2)), R"({"Min":0,"Max":6})");
  // Shrinking by 6 would give 8 to -2, so both ends fall on the centre.
  EXPECT_EQ(Write(range.Expanded(-6)), R"({"Min":3,"Max":3})");
}

TEST(Ranges, RingsHaveNoNegativePlaces) {
  struct Case {
    int x, length, place;
  };
  // The last case would overflow in int, which is why Mod takes the remainder in long long.
  for (auto [x, length, place] :
       {Case{-1, 5, 4}, {7, 7, 0}, {12, 5, 2}, {-10, 5, 0}, {3, 0, 3}, {3, -1, 0}, {-2147483647 - 1, -1, 0}})
    EXPECT_EQ(Mod(x, length), place) << x << " on " << length;
  EXPECT_EQ(Mod(-.5f, 2.f), 1.5f);
  EXPECT_EQ(Mod(5.f, 0.f), 5.f);
}
