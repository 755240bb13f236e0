/*
 * Draws once from Random and then walks to the answer, past the excluded numbers or along the
 * summed weights.
 */
#include "game/foundation/random_utils.h"

namespace foundation {

int GetRandomExcluding(int min, int max, std::span<const int> excluded) {
  int number = Random::Range(min, max - static_cast<int>(excluded.size()));
  // From 0 to 6 without 1, 3 and 4, the draw is 0 to 2: 1 becomes 2, and 2 goes over 3 and 4 to 5.
  for (int skipped : excluded) {
    if (number < skipped) break;
    ++number;
  }
  return number;
}

int GetWeightedRandomIndex(int count, const std::function<float(int index)>& weight) {
  float sum = 0;
  for (int i = 0; i < count; ++i) sum += weight(i);
  float drawn = Random::Range(0.f, sum);
  sum = 0;
  for (int i = 0; i < count; ++i)
    if (drawn <= (sum += weight(i))) return i;
  return -1;
}

}  // namespace foundation
