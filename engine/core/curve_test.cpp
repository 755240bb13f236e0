/*
 * Checks eases, curves and gradients against numbers that follow from their formulas. Blended
 * results mostly get a small tolerance; keys, ends and times beyond them are compared exactly,
 * since there the stored value itself comes back.
 */
#include "engine/core/curve.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Curves, EasesPassTheirMarks) {
  // An Out ease is its In ease turned round: at a quarter InQuad gives .25 * .25 = .0625, OutQuad
  // 1 - .75 * .75 = .4375.
  struct {
    Ease ease;
    float quarter, half;
  } cases[] = {
      {Ease::Default, .4375f, .75f},         {Ease::Linear, .25f, .5f},
      {Ease::InSine, .07612f, .29289f},      {Ease::OutSine, .38268f, .70711f},
      {Ease::InOutSine, .14645f, .5f},       {Ease::InQuad, .0625f, .25f},
      {Ease::OutQuad, .4375f, .75f},         {Ease::InOutQuad, .125f, .5f},
      {Ease::InCubic, .015625f, .125f},      {Ease::OutQuart, .68359f, .9375f},
      {Ease::InOutQuint, .015625f, .5f},     {Ease::InExpo, .00552f, .03125f},
      {Ease::OutCirc, .66144f, .86603f},     {Ease::InElastic, -.00552f, -.01563f},
      {Ease::OutElastic, .91161f, 1.01563f}, {Ease::InBack, -.06414f, -.0877f},
      {Ease::OutBack, .81741f, 1.0877f},     {Ease::InOutBack, -.09968f, .5f},
      {Ease::InBounce, .02734f, .23438f},    {Ease::OutBounce, .47266f, .76563f},
      {Ease::InOutBounce, .11719f, .5f},     {Ease::Flash, .75f, .5f},
  };
  for (auto& [ease, quarter, half] : cases) {
    EXPECT_NEAR(Evaluate(ease, .25f), quarter, 1e-4f) << static_cast<int>(ease);
    EXPECT_NEAR(Evaluate(ease, .5f), half, 1e-4f) << static_cast<int>(ease);
  }
  for (int number = -1; number < 40; ++number) {  // also numbers that content has wrong
    // -1 and 36 to 39 name no ease; Evaluate treats them as OutQuad.
    auto ease = static_cast<Ease>(number);
    EXPECT_EQ(Evaluate(ease, -1), 0) << number;
    EXPECT_EQ(Evaluate(ease, 0), 0) << number;
    EXPECT_EQ(Evaluate(ease, 1), 1) << number;
    auto curve = Curve::Of(ease);
    for (float t = 0; t < 1; t += .0037f) EXPECT_NEAR(curve.At(t), Evaluate(ease, t), .02f) << number << " at " << t;
  }
}

TEST(Curves, RunThroughTheirKeysAndStayBeyondThem) {
  // The slopes between the points are 1, 0 and -2, so Through makes both middle keys flat and the
  // line stays level from 2 to 3.
  auto curve = Curve::Through({{1, 0}, {2, 1}, {3, 1}, {4, -1}});
  EXPECT_EQ(curve.At(0), 0);
  EXPECT_EQ(curve.At(2), 1);
  EXPECT_EQ(curve.At(9), -1);
  for (float t = 1; t < 4; t += .01f) EXPECT_TRUE(curve.At(t) >= -1 && curve.At(t) <= 1) << t;
  EXPECT_EQ(curve.At(2.5f), 1);

  EXPECT_NEAR(Curve::Linear(2, 4).At(.25f), 2.5f, 1e-6f);
  EXPECT_EQ(Curve().At(1), 0);
  curve.keys = {{0, 1}, {1, 2}, {1, 5}, {2, 5}};  // a step
  // Of two keys at the same time Around starts from the last, so the new value holds from 1 on.
  EXPECT_EQ(curve.At(1), 5);
  EXPECT_NEAR(curve.At(.9999f), 2, 1e-3f);
}

TEST(Curves, GradientsBlendColourAndAlphaApart) {
  Gradient gradient{{{0, {1, 0, 0, .3f}}, {1, {0, 0, 1, .3f}}}, {{.5f, 1}, {1, 0}}};
  EXPECT_EQ(gradient.At(-1), Color(1, 0, 0, 1));
  EXPECT_EQ(gradient.At(.5f), Color(.5f, 0, .5f, 1));
  // Halfway between the alpha keys, but three quarters of the way between the colours, whose own
  // .3 has no effect.
  EXPECT_EQ(gradient.At(.75f), Color(.25f, 0, .75f, .5f));
  EXPECT_EQ(gradient.At(2), Color(0, 0, 1, 0));
  EXPECT_EQ(Gradient().At(.5f), Color::White());
}
