#pragma once
#include "engine/core/json.h"

namespace engine {

// Members of listed objects by dotted path: fields, items of lists by place or by their field Id, entries of maps by
// key, and what pointers own: "Events.3.Reward.Amount", "Slots.sofa_01.Price".
struct Member {
  const ValueType* type;
  void* value;  // good until a list or pointer on the way changes
};

namespace detail {
Member FindByPath(const std::type_info& type, void* object, std::string_view path);
template <class T>
void* Whole(T& object) {
  if constexpr (std::is_polymorphic_v<T>) return dynamic_cast<void*>(&object);
  else return &object;
}
}  // namespace detail

template <class T>
Member FindByPath(T& object, std::string_view path) {  // throws and names the step that leads nowhere
  return detail::FindByPath(typeid(object), detail::Whole(object), path);
}

Member FindByPath(Member from, std::string_view path);  // on from there

// Replaces the member by a new value, whole or not at all.
void SetMember(const Member& member, const Json& json);

}  // namespace engine
