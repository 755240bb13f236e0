#pragma once
#include <vector>

namespace foundation {

// The last few of what has come, the oldest first.
template <class T>
class FixedSizedQueue {
public:
  explicit FixedSizedQueue(int maxSize) : maxSize(maxSize) {}
  void Enqueue(T item) {
    items.push_back(std::move(item));
    if (items.size() > maxSize) items.erase(items.begin(), items.end() - maxSize);
  }
  const std::vector<T>& ToArray() const { return items; }
  void FromArray(std::vector<T> array) { items = std::move(array); }

private:
  std::size_t maxSize;
  std::vector<T> items;
};

}  // namespace foundation
