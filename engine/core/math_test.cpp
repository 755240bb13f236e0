/*
 * Checks the maths against values worked out by hand, and against rules that must hold over many
 * random or stepped inputs. Vectors are compared by distance and rotations by the angle left
 * between them, since different numbers can describe one rotation. The last test covers the random
 * numbers, which the Euler test also draws on; it sets the shared seed itself before it compares
 * repeated draws.
 */
#include "engine/core/math.h"

#include <gtest/gtest.h>

#include <limits>

#include "engine/core/random.h"

using namespace engine;

namespace {

void ExpectNear(Vec3 a, Vec3 b, float distance = 1e-5f) {
  EXPECT_LT(Distance(a, b), distance) << a.x << ' ' << a.y << ' ' << a.z << " is not " << b.x << ' ' << b.y << ' '
                                      << b.z;
}
// The absolute w treats q and -q as one rotation, so the answer lies between 0 and 180. atan2
// stays exact for tiny angles, where acos would not.
float AngleBetween(Quat a, Quat b) {
  Quat turn = a.Inverse() * b;
  return 2 * std::atan2(Length(Vec3{turn.x, turn.y, turn.z}), std::abs(turn.w)) * ToDegrees;
}

constexpr auto Infinity = std::numeric_limits<float>::infinity();

}  // namespace

TEST(Maths, EulerAnglesTurnAboutZThenXThenY) {
  ExpectNear(Quat::Euler({0, 0, 90}) * Vec3{1, 0, 0}, {0, 1, 0});
  ExpectNear(Quat::Euler({90, 0, 0}) * Vec3{0, 1, 0}, {0, 0, 1});
  ExpectNear(Quat::Euler({0, 90, 0}) * Vec3{0, 0, 1}, {1, 0, 0});
  ExpectNear(Quat::Euler({90, 90, 90}) * Vec3{1, 0, 0}, {1, 0, 0});  // to y, to z, back to x
  // Roll takes y to -x, pitch leaves it there, and yaw takes it to z.
  ExpectNear(Quat::Euler({90, 90, 90}) * Vec3{0, 1, 0}, {0, 0, 1});
}

TEST(Maths, EulerAnglesReadBackFromZeroTo360) {
  // Pitch reads back within 90 degrees of level, so 100 returns as 80 with yaw and roll half
  // turned. Straight up or down, roll returns as 0 and yaw holds 50 - 20 or 50 + 20.
  struct {
    Vec3 written, read;
  } cases[] = {
      {{0, 0, 0}, {0, 0, 0}},        {{-10, -20, -30}, {350, 340, 330}}, {{30, 200, 359}, {30, 200, 359}},
      {{100, 0, 0}, {80, 180, 180}}, {{90, 30, 0}, {90, 30, 0}},         {{90, 50, 20}, {90, 30, 0}},
      {{-90, 50, 20}, {270, 70, 0}}, {{89.9f, 50, 20}, {89.9f, 50, 20}}, {{0, -1e-6f, 360}, {0, 0, 0}},
  };
  for (auto& [written, read] : cases) ExpectNear(Quat::Euler(written).ToEuler(), read, .02f);
  // Many triples give the same rotation, so random ones are compared as rotations, not angle by
  // angle.
  for (int i = 0; i < 1000; ++i) {
    Quat turn = Quat::Euler({Random::Range(-400.f, 400.f), Random::Range(-400.f, 400.f), Random::Range(-400.f, 400.f)});
    Vec3 angles = turn.ToEuler();
    EXPECT_LT(AngleBetween(Quat::Euler(angles), turn), .01f);
    for (float angle : {angles.x, angles.y, angles.z}) EXPECT_TRUE(angle >= 0 && angle < 360) << angle;
  }
}

TEST(Maths, LooksAlongADirectionWithItsHeadUp) {
  // Lengths other than 1 and both vertical directions are included; the latter have no x from the
  // default up.
  Vec3 directions[] = {{0, 0, 1}, {0, 0, -3}, {1, 0, 0}, {0, 5, 0}, {0, -1, 0}, {-1, 2, -.5f}, {.3f, -.2f, -1}};
  for (Vec3 direction : directions) {
    Quat look = Quat::LookAt(direction);
    ExpectNear(look * Vec3{0, 0, 1}, Normalized(direction));
    // The head may lie level, as it does when looking straight up or down, but not point below;
    // the right hand stays level throughout.
    EXPECT_GE((look * Vec3{0, 1, 0}).y, -1e-6f);
    EXPECT_NEAR((look * Vec3{1, 0, 0}).y, 0, 1e-6f);
  }
  EXPECT_EQ(Quat::LookAt({}), Quat());
  ExpectNear(Quat::LookAt({0, 0, 1}, {1, 0, 0}) * Vec3{0, 1, 0}, {1, 0, 0});
}

TEST(Maths, SlerpTurnsAboutTheOriginAndMayOvershoot) {
  Vec3 right{2, 0, 0}, up{0, 4, 0};
  float half = std::sqrt(.5f);
  ExpectNear(Slerp(right, up, 0), right);
  ExpectNear(Slerp(right, up, 1), up);
  // Halfway is 45 degrees at length 3, between 2 and 4. At 1.5 it is 135 degrees at length 5, and
  // at -.5 it is -45 degrees at length 1.
  ExpectNear(Slerp(right, up, .5f), {3 * half, 3 * half, 0});
  ExpectNear(Slerp(right, up, 1.5f), {-5 * half, 5 * half, 0});
  ExpectNear(Slerp(right, up, -.5f), {half, -half, 0});
  ExpectNear(Slerp(Vec3{1, 1, 0}, {3, 3, 0}, 1.5f), {4, 4, 0});   // the same way
  ExpectNear(Slerp(Vec3{0, 0, 0}, {0, 4, 0}, .25f), {0, 1, 0});   // from the origin
  ExpectNear(Slerp(Vec3{-2, 0, 0}, {2, 0, 0}, .5f), {0, -2, 0});  // opposite: round it within the board's plane
  // Along z the board's plane gives no side to turn through, so this reaches the last fallback.
  ExpectNear(Slerp(Vec3{0, 0, 1}, {0, 0, -1}, 1), {0, 0, -1});
  // The half angles 175 and 10 lie 165 apart, so the cosine is negative and one side is flipped;
  // without that the turn would go the long way, through 185.
  Quat back = Slerp(Quat::Euler({0, 350, 0}), Quat::Euler({0, 20, 0}), .5f);
  EXPECT_LT(AngleBetween(back, Quat::Euler({0, 5, 0})), .01f);
}

TEST(Maths, MatricesPlaceAndUndo) {
  Matrix place = Matrix::Place({1, 2, 3}, Quat::Euler({0, 0, 90}), {2, 3, 4});
  // Scaled to {2, 3, 4}, turned to {-3, 2, 4}, then moved to {-2, 4, 7}.
  ExpectNear(place.Point({1, 1, 1}), {-2, 4, 7});
  ExpectNear(place.Direction({1, 0, 0}), {0, 2, 0});
  ExpectNear(place.Inverse().Point({-2, 4, 7}), {1, 1, 1});
  // The left matrix acts last and adds 5 to x.
  ExpectNear((Matrix::Place({5, 0, 0}, {}, {1, 1, 1}) * place).Point({1, 1, 1}), {3, 4, 7});
  EXPECT_EQ(Matrix::Place({1, 2, 3}, {}, {0, 1, 1}).Inverse(), Matrix());
  Matrix room = Matrix::Perspective(90, 2, 1, 100);
  // Depth depends on z alone, so the point in the middle supplies the expected value.
  ExpectNear(room.Project({10, 5, 5}), {1, 1, room.Project({0, 0, 5}).z});
  ExpectNear(room.Project({0, 0, 1}), {0, 0, -1});
  ExpectNear(room.Project({0, 0, 100}), {0, 0, 1});
  // Depth is squeezed together far from the viewer, so the way back loses digits and needs a wider
  // tolerance.
  ExpectNear(room.Inverse().Project(room.Project({3, 2, 50})), {3, 2, 50}, 1e-2f);
  Matrix board = Matrix::Orthographic(8, 5, 1, 100);
  ExpectNear(board.Project({8, -5, 100}), {1, -1, 1});
  ExpectNear(board.Project({0, 0, 1}), {0, 0, -1});
}

TEST(Maths, BoundsFollowWhatTheyHold) {
  Bounds box = Bounds::Nothing();
  EXPECT_TRUE(box.Moved(Matrix::Place({1, 1, 1}, {}, {2, 2, 2})).IsEmpty());
  box.Add({1, 2, 3});
  box.Add({-1, 0, 3});
  // The box has its centre at {0, 1, 3} and half size {1, 1, 0}. The quarter turn and the move
  // take the centre to {9, 0, 3}, and the reach stays 1 in x and y.
  Bounds moved = box.Moved(Matrix::Place({10, 0, 0}, Quat::Euler({0, 0, 90}), {1, 1, 1}));
  ExpectNear(moved.min, {8, -1, 3});
  ExpectNear(moved.max, {10, 1, 3});
  ExpectNear(box.Closest({5, 1, 0}), {1, 1, 3});
  EXPECT_FALSE(box.Overlaps(moved));
}

TEST(Maths, ASpringReachesItsTargetAtAnyFrameRateWithoutSwingingPast) {
  // Steps run from far below the smoothing time of .3 to well above it.
  for (float delta : {1 / 120.f, 1 / 30.f, .1f, 2.f}) {
    Vec3 now{-3, 0, 0}, velocity;
    for (float time = 0; time < 4; time += delta) {
      now = SmoothDamp(now, {1, 0, 0}, velocity, .3f, delta);
      EXPECT_LE(now.x, 1);
    }
    ExpectNear(now, {1, 0, 0}, 1e-3f);
  }
  float velocity = 0;
  // With no time passed the decay is 1 and the push 0, so the value stays exactly.
  EXPECT_EQ(SmoothDamp(2.f, 5.f, velocity, .3f, 0), 2);
  // A time of 0 is raised to a tiny one, and the spring arrives within the step.
  EXPECT_NEAR(SmoothDamp(0.f, 5.f, velocity, 0, .1f), 5, 1e-3f);
  velocity = 0;
  float now = 0;
  // Ten steps of .1 make one second, so a limit of 20 allows 20 units at most; the start from rest
  // costs some of them.
  for (int i = 0; i < 10; ++i) now = SmoothDamp(now, 1000.f, velocity, .5f, .1f, 20);
  EXPECT_LE(now, 20);
  EXPECT_GT(now, 10);
}

TEST(Maths, NoiseIsSmoothAndFillsZeroToOne) {
  float least = 1, most = 0;
  for (int i = 0; i < 100'000; ++i) {
    // The slanted walk runs from -500 to about 800, so it crosses cell borders on both axes and
    // below zero.
    float x = i * .013f - 500, noise = Noise(x, x * .37f);
    least = std::min(least, noise);
    most = std::max(most, noise);
    EXPECT_NEAR(Noise(x + .001f, x * .37f), noise, .005f);
  }
  EXPECT_GE(least, 0);
  EXPECT_LE(most, 1);
  // Guards against noise that stays in range but hugs the middle.
  EXPECT_LT(least, .15f);
  EXPECT_GT(most, .85f);
  // Far outside int; it has to return without overflow.
  Noise(1e20f, -1e20f);
}

TEST(Maths, RoundingAndLimits) {
  EXPECT_EQ(Round(.5), 0);
  EXPECT_EQ(Round(1.5), 2);
  EXPECT_EQ(Round(2.5), 2);
  EXPECT_EQ(Round(-2.5), -2);
  EXPECT_EQ(ToInt(2.9), 2);
  EXPECT_EQ(ToInt(-2.9), -2);
  EXPECT_EQ(ToInt(1e300), std::numeric_limits<int>::max());
  EXPECT_EQ(ToInt(-Infinity), std::numeric_limits<int>::min());
  EXPECT_EQ(ToInt(std::nan("")), 0);
  EXPECT_EQ(Lerp(2.f, 4.f, 1.5f), 4);
  EXPECT_EQ(LerpUnclamped(2.f, 4.f, 1.5f), 5);
  // The vectors are .000009 apart, just within the tolerance; the next pair is .00002 apart, just
  // outside.
  EXPECT_EQ(Vec2(1, 1), Vec2(1, 1.000009f));
  EXPECT_FALSE(Vec2(1, 1) == Vec2(1, 1.00002f));
  // A length at the limit counts as no direction; it has to exceed it.
  EXPECT_EQ(Length(Normalized(Vec3{0, 1e-5f, 0})), 0);
  EXPECT_NEAR(Length(Normalized(Vec3{0, 2e-5f, 0})), 1, 1e-6f);
  EXPECT_EQ(MoveTowards(1.f, -4.f, 2), -1);
  EXPECT_EQ(MoveTowards(Vec3{0, 0, 0}, {0, 3, 4}, 10), Vec3(0, 3, 4));
}

TEST(Luck, KeepsWithinItsLimitsAndRepeatsBySeed) {
  int seen = 0;
  float least = 1, most = 0;
  for (int i = 0; i < 10'000; ++i) {
    int number = Random::Range(-2, 3);
    ASSERT_TRUE(number >= -2 && number < 3);
    // One bit for each of -2 to 2, so 31 means that all five came up.
    seen |= 1 << (number + 2);
    least = std::min(least, Random::Value());
    most = std::max(most, Random::Value());
    EXPECT_LE(Length(Random::InCircle()), 1.0001f);
    EXPECT_LE(Length(Random::InSphere()), 1.0001f);
    EXPECT_NEAR(Length(Random::OnSphere()), 1, 1e-4f);
  }
  EXPECT_EQ(seen, 31);
  EXPECT_TRUE(least >= 0 && least < .01f && most > .99f && most <= 1);
  EXPECT_EQ(Random::Range(7, 7), 7);
  // An empty or reversed range answers its first number.
  EXPECT_EQ(Random::Range(7, 3), 7);
  int lowest = std::numeric_limits<int>::min();
  // This span is too wide for an int, so the width must be reckoned without overflow.
  EXPECT_NE(Random::Range(lowest, std::numeric_limits<int>::max()), Random::Range(lowest, 0));
  Random::Seed(5);
  int first = Random::Range(0, 1'000'000);
  Random::Seed(5);
  EXPECT_EQ(Random::Range(0, 1'000'000), first);
}
