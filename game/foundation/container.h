#pragma once
#include <atomic>
#include <memory>

#include "engine/core/create.h"
#include "engine/core/ref.h"

// Where every service is found, by its type:
//
//   Container::Register<ResourcesController>();              made with the services that its constructor asks for
//   Container::Register<INetworkTime>(std::make_shared<HttpTime>(url));
//   Get<ResourcesController>().Add(…);                       throws and names what is missing
//   if (auto* race = Find<CreativeRaceController>()) …       for the few that may be missing
//
// In components write Container::Get: their own Get finds components.
namespace foundation {

namespace detail {
// Where the one service of a type is, or is not.
struct ServicePlace {
  const std::type_info& type;
  std::atomic<void*> service = nullptr;
  const engine::Ref<engine::Living>* life = nullptr;  // of one that can die before it leaves

  explicit constexpr ServicePlace(const std::type_info& type) : type(type) {}
  void* Get() const {
    void* found = service.load(std::memory_order_acquire);
    return found && (!life || *life) ? found : nullptr;
  }
};
template <class T>
inline constinit ServicePlace servicePlace{typeid(T)};
}  // namespace detail

class Container {
public:
  // It belongs to the container, which destroys the latest first.
  template <class T>
  static T& Register(std::shared_ptr<T> service) {
    T* found = service.get();
    Add(detail::servicePlace<T>, found, std::move(service), {});
    return *found;
  }
  template <class T>
  static T& Register() {
    return Register<T>(engine::Create<T>());
  }
  // One that somebody else owns, such as a component, or one under a second type.
  template <class T>
  static T& Register(T& service) {
    Add(detail::servicePlace<T>, &service, nullptr, [&] {
      if constexpr (std::is_polymorphic_v<T>) return dynamic_cast<engine::Living*>(&service);
      else return nullptr;
    }());
    return service;
  }

  // Any thread.
  template <class T>
  static T* Find() {
    return static_cast<T*>(detail::servicePlace<T>.Get());
  }
  template <class T>
  static T& Get() {
    T* found = Find<T>();
    return found ? *found : *static_cast<T*>(engine::FindService(typeid(T), true));
  }

  static void Clear();

private:
  static void Add(detail::ServicePlace& place, void* service, std::shared_ptr<void> owned, engine::Living* living);
};

template <class T>
T& Get() {
  return Container::Get<T>();
}
template <class T>
T* Find() {
  return Container::Find<T>();
}

}  // namespace foundation
