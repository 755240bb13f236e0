/*
 * Checks the turning direction of angles, the rounding and limits of whole numbers, and the
 * packing of colours and bytes.
 */
#include "game/foundation/vector_utils.h"

#include <gtest/gtest.h>

using namespace foundation;

TEST(VectorUtils, TurnRoundAndPack) {
  EXPECT_TRUE(AngleToDirection(90) == Vec2(0, 1));
  // A turn to the right is negative.
  EXPECT_FLOAT_EQ(SignedAngle({1, 0}, {0, -2}), -Pi / 2);
  EXPECT_EQ(SignedAngle({}, {0, 1}), 0);
  EXPECT_EQ(RoundToInt({2.5f, 3.5f, -2.5f}), (Int3{2, 4, -2}));
  EXPECT_EQ(TruncToInt({2.7f, -2.7f, 1e20f}), (Int3{2, -2, 2147483647}));
  EXPECT_TRUE(Frac({-1.25f, 2, .5f}) == Vec3(-.25f, 0, .5f));
  // For y the least, 3, lies above the most, 2, and wins.
  EXPECT_TRUE(Clamp({5, 5}, {0, 3}, {4, 2}) == Vec2(4, 3));
  EXPECT_EQ(IntToColor(0x80FF0000), Color(1, 0, 0, 128 / 255.f));
  EXPECT_EQ(ColorToInt(IntToColor(0x80FF3307)), 0x80FF3307);
  // Bytes wrap by 256: 300 becomes 44 and -129 becomes 127.
  EXPECT_TRUE(Vec3(Vector3Byte(Int3{300, -129, -1})) == Vec3(44, 127, -1));
}
