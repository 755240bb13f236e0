#pragma once
#include "game/foundation/container.h"

// One line in a service's own .cpp makes it known:
//
//   SERVICE(QuestsController)
//   SERVICE(FileLogWriter, [] { return std::make_shared<FileLogWriter>(Files::Folder() / "log.txt"); })
//
// It is made when somebody first asks for it, after those that its constructor asks for. One that was registered by
// hand, as in tests, takes its place. What reads definitions or the player's data throws until those are loaded.
namespace foundation::detail {

void AddService(const std::type_info& type, const char* name, void (*make)());

template <class T>
bool ListService(const char* name) {
  AddService(typeid(T), name, [] { Container::Register<T>(); });
  return true;
}
template <class T, class Make>
bool ListService(const char* name, Make) {
  AddService(typeid(T), name, [] {
    auto made = Make()();
    if constexpr (std::is_pointer_v<decltype(made)>) Container::Register<T>(*made);
    else Container::Register<T>(std::move(made));
  });
  return true;
}

}  // namespace foundation::detail

#define SERVICE(T, ...)                                                  \
  [[maybe_unused]] static const bool ENGINE_JOIN(service, __COUNTER__) = \
      ::foundation::detail::ListService<T>(#T __VA_OPT__(, ) __VA_ARGS__);
