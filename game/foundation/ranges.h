#pragma once
#include "engine/core/math.h"

namespace foundation {

struct FloatRange {
  float Min = 0, Max = 0;

  float Center() const { return (Min + Max) * .5f; }
  float Width() const { return Max - Min; }
  bool Contains(float value) const { return Min <= value && value <= Max; }
  float Clamp(float value) const { return value < Min ? Min : value > Max ? Max : value; }
  float Lerp(float t) const { return engine::Lerp(Min, Max, t); }
  // 0 at Min, 1 at Max, and on beyond them. A range without width is passed at once.
  float Normalize(float value) const { return Min != Max ? (value - Min) / (Max - Min) : value >= Max ? 1 : 0; }
  FloatRange Expanded(float by) const {  // both ends meet in the middle rather than pass each other
    return Min - by <= Max + by ? FloatRange{Min - by, Max + by} : FloatRange{Center(), Center()};
  }
};

struct IntRange {
  int Min = 0, Max = 0;
};

}  // namespace foundation
