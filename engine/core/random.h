#pragma once
#include <cstdint>

#include "engine/core/math.h"

namespace engine {

// The luck of the game: seeded by the system, by 1 in tests. Draws that must repeat use generators of their own.
struct Random {
  static void Seed(std::uint64_t seed);
  static int Range(int from, int to);        // without the upper end; an empty range answers its lower end
  static float Range(float from, float to);  // with both ends
  static float Value() { return Range(0.f, 1.f); }
  static Vec2 InCircle();  // within radius 1
  static Vec3 InSphere();
  static Vec3 OnSphere();
  static std::uint64_t Drawn();  // so many times since the start
};

// While it lives, luck is that of a seed: what is drawn then is the same each time. Nothing else of the game notices.
class SeededRandom {
public:
  explicit SeededRandom(std::uint64_t seed);
  ~SeededRandom();
  SeededRandom(const SeededRandom&) = delete;
  SeededRandom& operator=(const SeededRandom&) = delete;

private:
  std::uint64_t previous;
};

}  // namespace engine
