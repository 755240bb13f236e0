/*
 * Draws by a linear congruential step on a state that the owner keeps; the other draws go through
 * Next, which writes the new state back.
 */
#include "game/foundation/random_generator.h"

namespace foundation {

int RandomGenerator::Next() {
  // Unsigned numbers wrap where int would overflow, and the mask leaves 0 to 2147483647.
  int next = static_cast<int>((static_cast<std::uint32_t>(getter()) * 1103515245u + 12345u) & 0x7FFFFFFF);
  setter(next);
  return next;
}

int RandomGenerator::Range(int min, int max) { return Range(min, max, {}); }

int RandomGenerator::Range(int min, int max, std::span<const int> excluded) {
  std::int64_t count = std::int64_t(max) - min + 1 - std::ssize(excluded);
  if (count <= 0) throw std::out_of_range("Array excluded too big");
  std::int64_t drawn = min + Next() % count;
  // From 0 to 9 without 3 and 4, a drawn 3 moves on to 4 and then to 5.
  for (int other : excluded) {
    if (drawn < other) break;
    ++drawn;
  }
  return static_cast<int>(drawn);
}

int RandomGenerator::GetWeightedRandomIndex(int count, const std::function<int(int index)>& weight) {
  int sum = 0;
  // Each weight is asked for again below and must be the same then.
  for (int i = 0; i < count; ++i) sum += weight(i);
  if (sum == 0) throw std::out_of_range("All weights are zero");
  int drawn = Range(0, sum - 1), passed = 0;
  for (int i = 0; i < count; ++i)
    if (drawn < (passed += weight(i))) return i;
  return -1;
}

}  // namespace foundation
