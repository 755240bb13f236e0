#include "engine/core/curve.h"

#include <utility>

namespace engine {
namespace {

// Each has three eases, in this order: In, Out, InOut.
enum Family { Sine, Quad, Cubic, Quart, Quint, Expo, Circ, Elastic, Back, Bounce };

// The beginning of each ease; its end is the same thing backwards, and both together make the third.
float In(Family family, float t, bool both) {
  switch (family) {
    case Sine: return 1 - std::cos(t * Pi / 2);
    case Quad: return t * t;
    case Cubic: return t * t * t;
    case Quart: return t * t * t * t;
    case Quint: return t * t * t * t * t;
    case Expo: return std::exp2(10 * (t - 1));
    case Circ: return 1 - std::sqrt(1 - t * t);
    case Elastic: return std::exp2(10 * (t - 1)) * std::cos((t - 1) * 2 * Pi / (both ? .45f : .3f));
    case Back: {
      float overshoot = both ? 2.5949095f : 1.70158f;  // a tenth below the start
      return t * t * ((overshoot + 1) * t - overshoot);
    }
    case Bounce: {  // a ball that bounces ever higher
      float rest = 1 - t, middle = 0, floor = 0;
      if (rest >= 2.5f / 2.75f) {
        middle = 2.625f;
        floor = .984375f;
      } else if (rest >= 2 / 2.75f) {
        middle = 2.25f;
        floor = .9375f;
      } else if (rest >= 1 / 2.75f) {
        middle = 1.5f;
        floor = .75f;
      }
      rest -= middle / 2.75f;
      return 1 - (7.5625f * rest * rest + floor);
    }
  }
  return t;
}

// There, back and there again; the first kind grows, the second calms down.
float FlashAt(Ease ease, float t) {
  float way = 1 - std::abs(std::fmod(t * 3, 2.f) - 1);
  float growing = way * t, calming = 1 - (1 - way) * (1 - t);
  if (ease == Ease::Flash) return way;
  if (ease == Ease::InFlash) return growing;
  if (ease == Ease::OutFlash) return calming;
  return Lerp(growing, calming, t);
}

// The keys around a time and how far it is between them; at both ends twice the same.
template <class Keys>
auto Around(const Keys& keys, float time) {
  auto next = std::upper_bound(keys.begin(), keys.end(), time, [](float t, auto& key) { return t < key.time; });
  auto before = next == keys.begin() ? next : std::prev(next);
  if (next == keys.end()) next = before;
  float span = next->time - before->time;
  return std::tuple(*before, *next, span > 0 ? (time - before->time) / span : 0);
}

}  // namespace

float Evaluate(Ease ease, float t) {
  t = Clamp01(t);
  if (ease == Ease::Linear || t == 0 || t == 1) return t;
  int number = static_cast<int>(ease);
  if (ease >= Ease::Flash && ease <= Ease::InOutFlash) return FlashAt(ease, t);
  if (number < 2 || number >= 32) number = static_cast<int>(Ease::OutQuad);
  auto family = static_cast<Family>((number - 2) / 3);
  switch ((number - 2) % 3) {
    case 0: return In(family, t, false);
    case 1: return 1 - In(family, 1 - t, false);
    default: return t < .5f ? In(family, t * 2, true) / 2 : 1 - In(family, 2 - t * 2, true) / 2;
  }
}

Curve Curve::Linear(float from, float to) {
  float slope = to - from;
  return {{{0, from, slope, slope}, {1, to, slope, slope}}};
}

Curve Curve::Through(std::vector<Vec2> points) {
  auto slope = [&](std::size_t from) {
    Vec2 step = points[from + 1] - points[from];
    return step.x > 0 ? step.y / step.x : 0;
  };
  Curve curve;
  for (std::size_t i = 0, last = points.size() - 1; i < points.size(); ++i) {
    float before = i > 0 ? slope(i - 1) : 0, behind = i < last ? slope(i) : before;
    if (i == 0) before = behind;
    float through = before * behind > 0 ? 2 * before * behind / (before + behind) : 0;  // flat at peaks
    curve.keys.push_back({points[i].x, points[i].y, through, through});
  }
  return curve;
}

Curve Curve::Of(Ease ease) {
  constexpr int parts = 64;
  constexpr float step = .25f / parts;
  Curve curve;
  for (int i = 0; i <= parts; ++i) {
    float t = static_cast<float>(i) / parts, value = Evaluate(ease, t);
    // Before and behind a key apart: a ball that bounces has kinks.
    auto slope = [&](float by) {
      return (4 * Evaluate(ease, t + by) - Evaluate(ease, t + 2 * by) - 3 * value) / (2 * by);
    };
    curve.keys.push_back({t, value, i > 0 ? slope(-step) : 0, i < parts ? slope(step) : 0});
  }
  return curve;
}

float Curve::At(float time) const {
  if (keys.empty()) return 0;
  auto [a, b, t] = Around(keys, time);
  float span = b.time - a.time, rest = 1 - t;
  return a.value * rest * rest * (1 + 2 * t) + b.value * t * t * (3 - 2 * t) +
         span * t * rest * (a.out * rest - b.in * t);
}

Color Gradient::At(float time) const {
  Color color;
  if (!colors.empty()) {
    auto [a, b, t] = Around(colors, time);
    color = Lerp(a.color, b.color, t);
  }
  color.a = 1;
  if (!alphas.empty()) {
    auto [a, b, t] = Around(alphas, time);
    color.a = Lerp(a.alpha, b.alpha, t);
  }
  return color;
}

}  // namespace engine
