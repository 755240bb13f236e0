/*
 * Checks searching, clamped access, joining and sorted insertion on small lists, empty ones
 * included where that is allowed.
 */
#include "game/foundation/list_utils.h"

#include <gtest/gtest.h>

using namespace foundation;

TEST(ListUtils, FindAndJoinItems) {
  std::vector<int> items{4, 7, 4}, none;
  auto is = [](int wanted) { return [wanted](int item) { return item == wanted; }; };
  EXPECT_EQ(FirstIndex(items, is(7)), 1);
  EXPECT_EQ(FirstIndex(items, is(5)), -1);
  EXPECT_EQ(FirstIndex(none, is(5)), -1);
  // Index 9 is clamped to 2, and the reference lets the last 4 become 5. Below, -3 is clamped to
  // 0, which gives 4 * 10 + 5.
  GetClamped(items, 9) = 5;
  EXPECT_EQ(GetClamped(items, -3) * 10 + GetClamped(items, 2), 45);
  EXPECT_EQ(Join(items, ", "), "4, 7, 5");
  EXPECT_EQ(Join(none, ", "), "");
  EXPECT_EQ(Join(std::vector<std::string>{"", "sofa"}, ","), ",sofa");
}

TEST(ListUtils, AddSortedKeepsTheOrder) {
  struct Screen {
    int priority, number;
  };
  std::vector<Screen> screens;
  auto byPriority = [](const Screen& a, const Screen& b) { return a.priority < b.priority; };
  std::string order;
  // The second 7 equals the last item and goes behind it; the second 3 goes before the first.
  for (int number = 0; int priority : {3, 7, 1, 7, 3, 1, 5, 9}) AddSorted(screens, {priority, number++}, byPriority);
  for (auto& screen : screens) order += std::to_string(screen.priority) + std::to_string(screen.number) + " ";
  EXPECT_EQ(order, "15 12 34 30 56 71 73 97 ");
}
