#pragma once
#include <functional>
#include <span>
#include <vector>

#include "engine/core/random.h"

// Choices by the luck of the game. What draws from an empty list answers null.
namespace foundation {

template <class Items>
auto* GetRandom(Items& items) {
  return std::empty(items) ? nullptr : &items[engine::Random::Range(0, static_cast<int>(std::size(items)))];
}

template <class T>
std::vector<T> Shuffle(std::vector<T> items) {
  for (int left = static_cast<int>(items.size()); left > 1; --left)
    std::swap(items[left - 1], items[engine::Random::Range(0, left)]);
  return items;
}

// From min up to, but not max. The excluded ones are sorted, lie in there and leave one over.
int GetRandomExcluding(int min, int max, std::span<const int> excluded);

// Each with a chance in proportion to its weight; -1 when there is none.
int GetWeightedRandomIndex(int count, const std::function<float(int index)>& weight);
template <class Items>
auto* GetWeightedRandom(Items& items, const std::function<float(int index)>& weight) {
  int index = GetWeightedRandomIndex(static_cast<int>(std::size(items)), weight);
  return index < 0 ? nullptr : &items[index];
}

}  // namespace foundation
