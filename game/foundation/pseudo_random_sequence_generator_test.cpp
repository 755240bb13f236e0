/*
 * Pins the exact numbers drawn from given states, and checks that a round holds each number once.
 */
#include "game/foundation/pseudo_random_sequence_generator.h"

#include <gtest/gtest.h>

#include <set>

using namespace foundation;

TEST(PseudoRandomSequences, GoOnWhereSavedStatesLeftThem) {
  int state = 0;
  // Ten numbers make a round, so the eleventh draw is 18 again. A new generator each time shows
  // that the state alone carries the order.
  for (int expected : {18, 15, 13, 19, 12, 11, 14, 16, 10, 17, 18})
    EXPECT_EQ(PseudoRandomSequenceGenerator(10, 19).Next(state), expected);
  state = 9;
  EXPECT_EQ(PseudoRandomSequenceGenerator(0, 9).Next(state), 5);
}

TEST(PseudoRandomSequences, DrawEveryNumberOnceInEachRound) {
  for (int count : {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 100, 1000, 46'336, 100'000}) {
    PseudoRandomSequenceGenerator generator(3, count + 2);
    std::set<int> drawn;
    int state = 0;
    for (int i = 0; i < count; ++i) drawn.insert(generator.Next(state));
    EXPECT_EQ(drawn.size(), static_cast<std::size_t>(count));
    EXPECT_EQ(*drawn.begin(), 3);
    EXPECT_EQ(*drawn.rbegin(), count + 2);
  }
  // An empty range gives its min.
  int state = 7;
  EXPECT_EQ(PseudoRandomSequenceGenerator(5, 4).Next(state), 5);
}
