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

// Where x comes to lie on a ring of this length: from 0 up to, but not the length. Without a length it stays.
constexpr int Mod(int x, int length) {
  if (length == 0) return x;
  long long rest = static_cast<long long>(x) % length;
  return static_cast<int>((rest + length) % length);
}
inline float Mod(float x, float length) { return length == 0 ? x : std::fmod(std::fmod(x, length) + length, length); }

}  // namespace foundation
