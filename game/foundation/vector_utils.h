#pragma once
#include "engine/core/math.h"

// Directions, whole places and packed values.
namespace foundation {

// As mathematicians turn: 0 is to the right, 90 up.
inline engine::Vec2 AngleToDirection(float degrees) {
  return {std::cos(degrees * engine::ToRadians), std::sin(degrees * engine::ToRadians)};
}
// How far the second lies to the left of the first, in radians. One that is too short for a direction has none.
inline float SignedAngle(engine::Vec2 from, engine::Vec2 to) { return std::atan2(Cross(from, to), Dot(from, to)); }

inline engine::Int3 TruncToInt(engine::Vec3 v) { return {engine::ToInt(v.x), engine::ToInt(v.y), engine::ToInt(v.z)}; }
inline engine::Int3 RoundToInt(engine::Vec3 v) {  // halves go to the even neighbour
  return {engine::ToInt(engine::Round(v.x)), engine::ToInt(engine::Round(v.y)), engine::ToInt(engine::Round(v.z))};
}
inline engine::Vec3 Frac(engine::Vec3 v) { return {std::fmod(v.x, 1.f), std::fmod(v.y, 1.f), std::fmod(v.z, 1.f)}; }
constexpr engine::Vec2 Clamp(engine::Vec2 v, engine::Vec2 min, engine::Vec2 max) {  // the least counts for more
  return {std::max(min.x, std::min(v.x, max.x)), std::max(min.y, std::min(v.y, max.y))};
}

// A colour as one number, 0xAARRGGBB.
constexpr engine::Color IntToColor(std::uint32_t value) {
  auto part = [value](int shift) { return static_cast<float>(value >> shift & 255) / 255; };
  return {part(16), part(8), part(0), part(24)};
}
inline std::uint32_t ColorToInt(engine::Color color) {
  auto part = [](float value) { return static_cast<std::uint32_t>(std::lround(engine::Clamp01(value) * 255)); };
  return part(color.a) << 24 | part(color.r) << 16 | part(color.g) << 8 | part(color.b);
}

// A short way in whole steps, in three bytes. What is too far wraps around.
struct Vector3Byte {
  std::int8_t x = 0, y = 0, z = 0;
  constexpr Vector3Byte(std::int8_t x, std::int8_t y, std::int8_t z) : x(x), y(y), z(z) {}
  constexpr explicit Vector3Byte(engine::Int3 v)
      : x(static_cast<std::int8_t>(v.x)), y(static_cast<std::int8_t>(v.y)), z(static_cast<std::int8_t>(v.z)) {}
  constexpr operator engine::Vec3() const {
    return {static_cast<float>(x), static_cast<float>(y), static_cast<float>(z)};
  }
};

}  // namespace foundation
