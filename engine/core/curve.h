#pragma once
#include <string_view>
#include <vector>

#include "engine/core/math.h"

namespace engine {

// The eases of tweens and clips. Content and saved data hold the numbers.
enum class Ease {
  Default = 0,
  Linear = 1,
  InSine = 2,
  OutSine,
  InOutSine,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InQuart,
  OutQuart,
  InOutQuart,
  InQuint,
  OutQuint,
  InOutQuint,
  InExpo,
  OutExpo,
  InOutExpo,
  InCirc,
  OutCirc,
  InOutCirc,
  InElastic,
  OutElastic,
  InOutElastic,
  InBack,
  OutBack,
  InOutBack,
  InBounce,
  OutBounce,
  InOutBounce,
  Flash = 32,
  InFlash,
  OutFlash,
  InOutFlash
};
float Evaluate(Ease ease, float t);  // Default is quadratic out

// A smooth line through keys; constant outside them.
struct Curve {
  struct Key {
    float time = 0, value = 0, in = 0, out = 0;  // in and out: slopes before and behind the key
    bool operator==(const Key&) const = default;
  };
  std::vector<Key> keys;

  static Curve Linear(float from = 0, float to = 1);
  static Curve Through(std::vector<Vec2> points);  // slopes chosen so that the line is smooth and never overshoots
  static Curve Of(Ease ease);
  float At(float time) const;
  float Length() const { return keys.empty() ? 0 : keys.back().time; }
  bool operator==(const Curve&) const = default;
};

struct Gradient {
  struct ColorKey {
    float time = 0;
    Color color;  // its alpha is not used
    bool operator==(const ColorKey&) const = default;
  };
  struct AlphaKey {
    float time = 0, alpha = 1;
    bool operator==(const AlphaKey&) const = default;
  };
  std::vector<ColorKey> colors;
  std::vector<AlphaKey> alphas;

  Color At(float time) const;
  bool operator==(const Gradient&) const = default;
};

}  // namespace engine
