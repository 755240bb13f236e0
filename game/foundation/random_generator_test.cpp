/*
 * Pins the exact numbers that follow from a given state, then checks over many draws that excluded
 * numbers and weights of 0 stay away.
 */
#include "game/foundation/random_generator.h"

#include <gtest/gtest.h>

using namespace foundation;

namespace {

struct Drawn : testing::Test {
  int state = 0;
  RandomGenerator random{[this] { return state; }, [this](int next) { state = next; }};
};

}  // namespace

// Saved states rely on these numbers.
TEST_F(Drawn, TheSameStateDrawsTheSame) {
  EXPECT_EQ(random.Next(), 12345);
  EXPECT_EQ(random.Next(), 1406932606);
  // A negative state is taken modulo 2^32: -5 * 1103515245 + 12345 is -5517563880, whose lower 31
  // bits are 924887064.
  state = -5;
  EXPECT_EQ(random.Next(), 924887064);
  state = 0;
  // The keys are 12345, 1406932606, 654583775, 1449466924 and 229283573; sorted, they bring the
  // fifth item to the second place.
  EXPECT_EQ(random.Shuffle(std::vector{1, 2, 3, 4, 5}), (std::vector{1, 5, 3, 2, 4}));
  int before = state;
  // Even a range of one number uses up a draw.
  EXPECT_EQ(random.Range(5, 5), 5);
  EXPECT_NE(state, before);
}

TEST_F(Drawn, WhatIsExcludedOrWeighsNothingNeverComes) {
  std::vector<int> excluded{3, 4}, seen(10);
  for (int i = 0; i < 1000; ++i) ++seen[random.Range(0, 9, excluded)];
  for (int i = 0; i < 10; ++i) EXPECT_EQ(seen[i] > 0, i != 3 && i != 4) << i;
  for (int i = 0; i < 50; ++i) {
    EXPECT_EQ(random.GetWeightedRandomIndex(3, [](int index) { return index == 2 ? 5 : 0; }), 2);
    EXPECT_FALSE(random.Dice(0));
    EXPECT_TRUE(random.Dice(100));
  }
  // Both calls throw before they draw, so the state stays.
  int before = state;
  EXPECT_THROW(random.Range(0, 1, std::vector{0, 1}), std::out_of_range);
  EXPECT_THROW(random.GetWeightedRandomIndex(2, [](int) { return 0; }), std::out_of_range);
  EXPECT_EQ(state, before);
}
