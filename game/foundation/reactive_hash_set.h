/*
 * Wraps an unordered set and raises an event when its contents change. Set goes through Clear and
 * Add, so listeners hear OnClear and then an insert for each different item, even one that was
 * there before.
 */
#pragma once
#include <unordered_set>
#include <vector>

#include "engine/core/event.h"

namespace foundation {

// A set that tells of its changes after they are made.
template <class T>
class ReactiveHashSet {
public:
  engine::Event<T> OnItemInsert;
  engine::Event<T> OnItemRemove;
  engine::Event<> OnClear;

  void Set(const std::vector<T>& all) {
    Clear();
    for (auto& item : all) Add(item);
  }
  void Add(T item) {
    // A known item is not told again.
    if (items.insert(item).second) OnItemInsert(item);
  }
  bool Remove(T item) {
    if (!items.erase(item)) return false;
    OnItemRemove(item);
    return true;
  }
  // Tells even when the set was empty already.
  void Clear() {
    items.clear();
    OnClear();
  }
  bool Contains(const T& item) const { return items.contains(item); }
  int Count() const { return int(items.size()); }

private:
  std::unordered_set<T> items;
};

}  // namespace foundation
