#pragma once
#include <map>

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

  const Value* Find(const Key& key) const {
    auto found = items.find(key);
    return found == items.end() ? nullptr : &found->second;
  }
  const std::map<Key, Value>& Items() const { return items; }

private:
  std::map<Key, Value> items;
};

}  // namespace foundation
