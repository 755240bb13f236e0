#pragma once
#include <bit>

#include "engine/scene/node.h"

namespace engine {

// Calls something of a component. A failure is logged with its object and its type, and the frame goes on; the
// component may have ended itself before it failed.
template <class Call>
void Guarded(const Component& component, std::string_view name, const Call& call) {
  try {
    call();
  } catch (...) {
    LogCurrentException(component.Object().Path() + ": " + TypeName(component) + "." + std::string(name));
  }
}

constexpr std::string_view NameOfHook(unsigned hook) {
  constexpr std::string_view names[] = {
#define ENGINE_HOOK(name) #name,
      ENGINE_HOOKS(ENGINE_HOOK)
#undef ENGINE_HOOK
  };
  return names[std::countr_zero(hook)];
}

// Calls a hook of all components of an object that have it, unless one of them ends another meanwhile.
template <class Call>
void CallHooks(const Node& object, unsigned hook, const Call& call) {
  std::vector<Ref<Component>> all;
  for (auto& component : object.Components())
    if (component->hooks & hook) all.emplace_back(component.get());
  for (auto& one : all)
    if (Component* component = one.Get()) Guarded(*component, NameOfHook(hook), [&] { call(*component); });
}

}  // namespace engine
