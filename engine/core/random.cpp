/*
 * Draws come from one 64-bit state that moves by a fixed step and is mixed down to 32 bits, so
 * equal seeds give equal draws. SeededRandom swaps the state out and puts it back when it ends,
 * but its draws still count in Drawn.
 */
#include "engine/core/random.h"

#include <random>
#include <utility>

namespace engine {
namespace {

std::uint64_t state = std::random_device()(), drawn = 0;

std::uint32_t Next() {
  ++drawn;
  std::uint64_t mixed = state += 0x9E3779B97F4A7C15u;
  mixed = (mixed ^ mixed >> 30) * 0xBF58476D1CE4E5B9u;
  mixed = (mixed ^ mixed >> 27) * 0x94D049BB133111EBu;
  return static_cast<std::uint32_t>(mixed >> 32);
}

}  // namespace

void Random::Seed(std::uint64_t seed) { state = seed; }
std::uint64_t Random::Drawn() { return drawn; }

SeededRandom::SeededRandom(std::uint64_t seed) : previous(std::exchange(state, seed)) {}
SeededRandom::~SeededRandom() { state = previous; }

int Random::Range(int from, int to) {
  if (to <= from) return from;
  auto count = static_cast<std::uint64_t>(static_cast<std::int64_t>(to) - from);
  // The high half of the product lies below count: for a count of 6, a draw of 0x80000000 gives 3.
  return static_cast<int>(from + static_cast<std::int64_t>(Next() * count >> 32));
}

float Random::Range(float from, float to) {
  constexpr int steps = (1 << 24) - 1;  // what a float can tell apart
  // 24 bits give 0 to 16777215, so the quotient reaches both 0 and 1.
  return std::lerp(from, to, static_cast<float>(Next() >> 8) / steps);
}

Vec2 Random::InCircle() {
  // The root spreads points evenly over the area; without it they would crowd in the middle.
  float angle = Range(0.f, 2 * Pi), radius = std::sqrt(Value());
  return {radius * std::cos(angle), radius * std::sin(angle)};
}

Vec3 Random::InSphere() { return OnSphere() * std::cbrt(Value()); }

Vec3 Random::OnSphere() {
  float angle = Range(0.f, 2 * Pi), z = Range(-1.f, 1.f), radius = std::sqrt(1 - z * z);
  return {radius * std::cos(angle), radius * std::sin(angle), z};
}

}  // namespace engine
