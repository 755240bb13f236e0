#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/ref.h"

namespace engine {

// Live objects by id. Of several under one id the latest counts; an empty id is none.
template <class T>
class IdTable {
public:
  void Add(std::string_view id, T& object) {
    if (!id.empty()) objects.insert_or_assign(std::string(id), Ref<T>(object));
  }
  // Whoever has taken the id over meanwhile stays.
  void Remove(std::string_view id, const T& object) {
    auto found = objects.find(id);
    if (found != objects.end() && (!found->second || found->second == &object)) objects.erase(found);
  }
  T* Find(std::string_view id) const {
    auto found = objects.find(id);
    return found == objects.end() ? nullptr : found->second.Get();
  }
  std::vector<T*> All() const {
    std::vector<T*> all;
    for (auto& [id, object] : objects)
      if (object) all.push_back(object.Get());
    return all;
  }
  void Clear() { objects.clear(); }

private:
  std::map<std::string, Ref<T>, std::less<>> objects;
};

}  // namespace engine
