#pragma once
#include <algorithm>
#include <functional>
#include <string>

namespace foundation {

// The place of the first item that passes, or -1.
template <class Items, class Test>
int FirstIndex(const Items& items, Test test) {
  auto found = std::ranges::find_if(items, test);
  return found == std::end(items) ? -1 : static_cast<int>(found - std::begin(items));
}

// The item there, or the nearest one. The list must not be empty.
template <class Items>
auto& GetClamped(Items& items, int index) {
  return items[std::clamp(index, 0, static_cast<int>(std::size(items)) - 1)];
}

// Into a sorted list: behind the last item when they are equal, else before its equals.
template <class Items, class Less = std::less<>>
void AddSorted(Items& items, typename Items::value_type item, Less less = {}) {
  bool last = items.empty() || !less(item, items.back());
  items.insert(last ? items.end() : std::ranges::lower_bound(items, item, less), std::move(item));
}

// Texts or whole numbers in one text.
template <class Items>
std::string Join(const Items& items, std::string_view separator) {
  std::string text;
  bool first = true;
  for (auto& item : items) {
    if (!std::exchange(first, false)) text += separator;
    if constexpr (std::is_arithmetic_v<std::remove_cvref_t<decltype(item)>>) text += std::to_string(item);
    else text += item;
  }
  return text;
}

}  // namespace foundation
