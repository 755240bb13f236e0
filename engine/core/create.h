#pragma once
#include <concepts>
#include <memory>
#include <type_traits>
#include <typeinfo>
#include <utility>

namespace engine {

// Finds the service of a type for constructors that ask for it. The game's container sets it.
using ServiceFinder = void* (*)(const std::type_info& type, bool required);
inline ServiceFinder findService = nullptr;
void* FindService(const std::type_info& type, bool required);  // throws for a required one that is missing

namespace detail {
// Stands for any one constructor parameter: T& is a service that must exist, T* one that may be missing.
template <class Self>
struct AnyService {
  template <class T>
    requires(!std::same_as<std::remove_cv_t<T>, Self>)
  operator T&() const {
    return *static_cast<T*>(FindService(typeid(T), true));
  }
  template <class T>
    requires(!std::same_as<std::remove_cv_t<T>, Self>)
  operator T*() const {
    return static_cast<T*>(FindService(typeid(T), false));
  }
};
template <class T, std::size_t... I>
constexpr bool Fits(std::index_sequence<I...>) {
  return requires { T((void(I), AnyService<T>{})...); };
}
// Plain pointers: a unique_ptr for each listed type takes longer to compile than the type.
template <class T, std::size_t Count = 0>
T* New() {
  if constexpr (Count == 0 && requires { T(); }) {
    return new T();
  } else if constexpr (Fits<T>(std::make_index_sequence<Count>{})) {
    return []<std::size_t... I>(std::index_sequence<I...>) {
      return new T((void(I), AnyService<T>{})...);
    }(std::make_index_sequence<Count>{});
  } else {
    static_assert(Count < 24, "the constructor is not public, or asks for something that is no service");
    if constexpr (Count < 24) return New<T, Count + 1>();
  }
}
}  // namespace detail

// Makes an object with the services that its constructor asks for.
template <class T>
std::unique_ptr<T> Create() {
  return std::unique_ptr<T>(detail::New<T>());
}

}  // namespace engine
