#pragma once
#include <functional>
#include <span>
#include <stdexcept>
#include <vector>

namespace foundation {

// Luck that repeats: the same state and the same calls draw the same, on every device and after a restart. The owner
// keeps the state, which may begin with any number:
//
//   RandomGenerator random([this] { return data.Seed; }, [this](int seed) { data.Seed = seed; });
//
// Each call draws once, Shuffle once for each item.
class RandomGenerator {
public:
  RandomGenerator(std::function<int()> getter, std::function<void(int)> setter)
      : getter(std::move(getter)), setter(std::move(setter)) {}

  int Next();                                                  // 0 to 2147483647
  int Range(int min, int max);                                 // with both ends
  int Range(int min, int max, std::span<const int> excluded);  // sorted, each once, all from min to max
  bool Dice(int chance) { return Next() % 100 < chance; }      // in percent
  // By weight; throws when all are 0.
  int GetWeightedRandomIndex(int count, const std::function<int(int index)>& weight);

  template <class Items>
  auto& GetRandom(Items& items) {
    if (std::empty(items)) throw std::out_of_range("There is nothing to draw from");
    return items[Range(0, static_cast<int>(std::size(items)) - 1)];
  }
  template <class T>
  std::vector<T> Shuffle(std::vector<T> items) {
    std::vector<std::pair<int, std::size_t>> order;
    for (std::size_t i = 0; i < items.size(); ++i) order.emplace_back(Next(), i);
    std::ranges::sort(order);
    std::vector<T> shuffled;
    for (auto& [key, place] : order) shuffled.push_back(std::move(items[place]));
    return shuffled;
  }

private:
  std::function<int()> getter;
  std::function<void(int)> setter;
};

}  // namespace foundation
