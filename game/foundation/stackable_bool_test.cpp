/*
 * Follows two overlapping holds and one that outlives its bool, and writes down what listeners are
 * told.
 */
#include "game/foundation/stackable_bool.h"

#include <gtest/gtest.h>

using namespace foundation;

TEST(StackableBools, AreTrueWhileAnybodyHoldsThem) {
  auto locked = std::make_unique<StackableBool>();
  std::string told;
  locked->OnChange().Always([&](bool now) {
    EXPECT_EQ(now, static_cast<bool>(*locked));
    told += now ? "on " : "off ";
  });
  auto first = locked->Hold();
  {
    auto second = locked->Hold();
    first.End();
    // Ending twice must count once, or the bool would turn false while second still holds it.
    first.End();
    EXPECT_TRUE(*locked);
  }
  EXPECT_FALSE(*locked);
  first = locked->Hold();
  EXPECT_EQ(told, "on off on ");
  locked.reset();
  first.End();
  EXPECT_EQ(told, "on off on ");
}
