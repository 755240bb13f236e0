#pragma once
#include <map>
#include <utility>
#include <vector>

#include "engine/core/event.h"

namespace foundation {

// A map that tells of its changes after they are made. A value that is replaced goes first and then comes anew.
template <class Key, class Value>
class ReactiveDictionary {
public:
  engine::Event<Key, Value> OnItemInsert;
  engine::Event<Key> OnItemRemoved;
  engine::Event<> OnClear;

  void Set(Key key, Value value) {
    if (auto* known = Find(key)) {
      if (*known == value) return;
      Remove(key);
    }
    items.insert_or_assign(key, value);
    OnItemInsert(key, value);
  }
  bool Remove(Key key) {
    if (!items.erase(key)) return false;
    OnItemRemoved(key);
    return true;
  }
  void Clear() {
    items.clear();
    OnClear();
  }

  // Changes that wait for Apply, for whoever is just walking through the items. What is added and removed is gone.
  void AddLate(Key key, Value value) { added.emplace_back(std::move(key), std::move(value)); }
  void RemoveLate(Key key) { removed.push_back(std::move(key)); }
  void Apply() {
    auto adding = std::exchange(added, {});
    auto removing = std::exchange(removed, {});
    for (auto& [key, value] : adding) Set(key, value);
    for (auto& key : removing) Remove(key);
  }

  const Value* Find(const Key& key) const {
    auto found = items.find(key);
    return found == items.end() ? nullptr : &found->second;
  }
  const std::map<Key, Value>& Items() const { return items; }

private:
  std::map<Key, Value> items;
  std::vector<std::pair<Key, Value>> added;
  std::vector<Key> removed;
};

}  // namespace foundation
