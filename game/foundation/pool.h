#pragma once
#include <vector>

#include "engine/scene/node.h"

namespace foundation {

// Copies of an object, or of a component with its object, that are used again and again. Free ones wait switched off
// below the parent. The original has to outlive the pool.
template <class T>
class Pool {
public:
  Pool(const T& original, engine::Node& parent) : original(original), parent(&parent) {}

  void Allocate(int count = 1) {
    for (; count > 0; --count) {
      T& item = Instantiate(original, parent.Get(), {.Hidden = true});
      Rest(item);
      free.emplace_back(&item);
    }
  }
  T& Spawn() {
    std::erase(free, nullptr);
    std::erase(busy, nullptr);  // gone with whoever had them
    if (free.empty()) Allocate();
    T& item = *free.back();
    free.pop_back();
    busy.emplace_back(&item);
    ObjectOf(item).SetActive(true);
    return item;
  }
  // Also from where it was moved to. One that is not out is left alone.
  void Unspawn(T* item) {
    if (!item || !std::erase(busy, item)) return;
    free.emplace_back(item);
    ObjectOf(*item).SetParent(parent.Get());
    Rest(*item);
    ObjectOf(*item).SetActive(false);
  }
  void UnspawnAll() {
    for (auto all = busy; auto& item : all) Unspawn(item.Get());
    std::erase(busy, nullptr);
  }

private:
  static engine::Node& ObjectOf(T& item) {
    if constexpr (std::same_as<T, engine::Node>) return item;
    else return item.Object();
  }
  static void Rest(T& item) {
    auto& node = ObjectOf(item);
    node.SetLocalPosition({});
    node.SetLocalRotation({});
    node.SetLocalScale({1, 1, 1});
  }

  const T& original;
  engine::Ref<engine::Node> parent;
  std::vector<engine::Ref<T>> free, busy;
};

}  // namespace foundation
