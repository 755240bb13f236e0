#pragma once
#include <utility>
#include <vector>

namespace engine {

// A small map whose entries stay in the order in which they were added: files decide it, and the first match wins.
template <class Key, class Value>
struct OrderedMap : std::vector<std::pair<Key, Value>> {
  using std::vector<std::pair<Key, Value>>::vector;

  Value* Find(const auto& key) {
    for (auto& entry : *this)
      if (entry.first == key) return &entry.second;
    return nullptr;
  }
  const Value* Find(const auto& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
  Value& operator[](const Key& key) {
    if (Value* found = Find(key)) return *found;
    return this->emplace_back(key, Value{}).second;
  }
};

}  // namespace engine
