/*
 * Keeps its items twice, in a hash set for quick lookup and in a vector for the order, and changes
 * both together.
 */
#pragma once
#include <unordered_set>
#include <vector>

namespace foundation {

// A set that remembers in which order its items came.
template <class T>
class SortedHashSet {
public:
  SortedHashSet() = default;
  explicit SortedHashSet(const std::vector<T>& items) {
    for (auto& item : items) Add(item);
  }
  void Add(const T& item) {
    // A known item keeps its old place; removed and added again, it goes to the end.
    if (members.insert(item).second) list.push_back(item);
  }
  // The vector is searched from end to end, but only for a known item.
  bool Remove(const T& item) { return members.erase(item) && std::erase(list, item); }
  bool Contains(const T& item) const { return members.contains(item); }
  const std::vector<T>& Items() const { return list; }

private:
  std::unordered_set<T> members;
  std::vector<T> list;
};

}  // namespace foundation
