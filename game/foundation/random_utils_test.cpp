/*
 * Draws 3000 times from each function and compares how often the answers came with their expected
 * shares, then tries the empty list. The luck is not seeded here, so the shares are compared with
 * some leeway.
 */
#include "game/foundation/random_utils.h"

#include <gtest/gtest.h>

#include <map>

using namespace foundation;

namespace {

// How often each answer comes in 3000 draws, in hundreds.
std::map<int, int> Shares(const std::function<int()>& draw) {
  std::map<int, int> shares;
  for (int i = 0; i < 3000; ++i) ++shares[draw()];
  // Rounds to the nearest hundred: 950 to 1049 become 10.
  for (auto& [answer, count] : shares) count = (count + 50) / 100;
  return shares;
}

}  // namespace

TEST(RandomUtils, DrawWithTheRightChances) {
  using Expected = std::map<int, int>;
  std::vector<int> items{5, 6, 7}, none;
  int excluded[] = {1, 3, 4};
  float weights[] = {1, 0, 2};
  auto near = [](const Expected& shares, const Expected& expected) {
    // The sizes must agree, since an answer that never came has no entry and one that should not
    // come adds its own.
    ASSERT_EQ(shares.size(), expected.size());
    for (auto [answer, share] : expected) EXPECT_NEAR(shares.at(answer), share, 2) << answer;
  };
  near(Shares([&] { return *GetRandom(items); }), {{5, 10}, {6, 10}, {7, 10}});
  near(Shares([&] { return GetRandomExcluding(0, 6, excluded); }), {{0, 10}, {2, 10}, {5, 10}});
  near(Shares([&] { return GetRandomExcluding(-1, 2, {}); }), {{-1, 10}, {0, 10}, {1, 10}});
  // The weights add up to 3, so 5 gets 1000 of the 3000 draws and 7 gets 2000, while 6 with weight
  // 0 must be missing.
  near(Shares([&] { return *GetWeightedRandom(items, [&](int i) { return weights[i]; }); }), {{5, 10}, {7, 20}});
  near(Shares([&] {
         auto order = Shuffle(items);
         // Packs the order into one number, so that each of the six orders is counted by itself.
         return order[0] * 100 + order[1] * 10 + order[2];
       }),
       {{567, 5}, {576, 5}, {657, 5}, {675, 5}, {756, 5}, {765, 5}});
  EXPECT_EQ(GetRandom(none), nullptr);
  EXPECT_EQ(GetWeightedRandom(none, [](int) { return 1.f; }), nullptr);
  EXPECT_TRUE(Shuffle(none).empty());
}
