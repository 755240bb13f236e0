#pragma once
#include "game/foundation/container.h"

// One line in a service's own .cpp makes it known:
//
//   SERVICE(QuestsController)
//
// It is made when somebody first asks for it, after those that its constructor asks for, and at the latest when the
// game starts. One that was registered by hand, as in tests, takes its place.
namespace foundation {

namespace detail {
struct ListedService {
  const std::type_info* type;
  const char* name;
  void (*make)();
  void (*start)();  // null when it has none
};
bool AddService(const ListedService& service);
template <class T>
bool AddService(const char* name) {
  void (*start)() = nullptr;
  if constexpr (requires(T & service) { service.Start(); }) start = [] { Container::Get<T>().Start(); };
  return AddService({&typeid(T), name, [] { Container::Register<T>(); }, start});
}
}  // namespace detail

void OpenServices();   // from here on they can be asked for: the definitions are there
void StartServices();  // makes all that are still missing and calls `Start` of those that have it

}  // namespace foundation

#define SERVICE(T) \
  [[maybe_unused]] static const bool ENGINE_JOIN(service, __COUNTER__) = ::foundation::detail::AddService<T>(#T);
