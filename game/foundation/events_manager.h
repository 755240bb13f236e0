#pragma once
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/async/task.h"
#include "engine/core/reflect.h"
#include "game/foundation/container.h"

// The bus, for features that must not know each other. Messages are plain structs:
//
//   struct PinataBroken : IEvent { int Score = 0; };
//   REFLECT(PinataBroken, IEvent, Score)
//
//   broken = Subscribe([this](const PinataBroken& event) { Add(event.Score); });
//   Emit(PinataBroken{.Score = 5});
//
// A handler may answer a task: `co_await Emit(…)` goes on when all that the message has set off is over.
namespace foundation {

struct IEvent {};

// What Emit answers: a task that may be left alone.
struct Emission : engine::Task<> {
  Emission(engine::Task<> task = {}) : Task(std::move(task)) {}
};

class EventsManager {
public:
  using Handler = std::function<engine::Task<>(const engine::Value& message)>;

  EventsManager();

  // Handlers of the lowest priority run inside Emit, in the order in which they subscribed. Those of the next one
  // follow when the tasks of all these have ended. A failure is logged and ends the message.
  template <class Function>
  engine::Subscription Subscribe(Function handler, int priority = 0) {
    return SubscribeTo(&Function::operator(), std::move(handler), priority);
  }
  // By the name of the message, for what templates set.
  engine::Subscription Subscribe(const std::string& eventName, Handler handler, int priority);

  template <std::derived_from<IEvent> T>
  Emission Emit(T event) {
    auto found = listeners.find(Name<T>());
    if (found == listeners.end() || found->second->all.empty()) return {};
    return Deliver(found->second, {&engine::valueType<T>, std::make_shared<T>(std::move(event))});
  }
  // From its start until the first message of this type has ended, should there be several.
  template <std::derived_from<IEvent> T>
  bool IsEmiting() const {
    auto found = listeners.find(Name<T>());
    return found != listeners.end() && found->second->emiting;
  }

private:
  struct Listener;
  struct Listeners {
    std::vector<std::shared_ptr<Listener>> all;  // by priority
    bool emiting = false;
  };

  template <class T>
  static const std::string& Name() {
    static const std::string name = NameOf(typeid(T));
    return name;
  }
  static std::string NameOf(const std::type_info& type);

  template <class Function, class Answer, class Argument>
  engine::Subscription SubscribeTo(Answer (Function::*)(Argument) const, Function handler, int priority) {
    using T = std::remove_cvref_t<Argument>;
    auto call = [handler = std::move(handler)](const engine::Value& message) -> engine::Task<> {
      auto& event = *static_cast<const T*>(message.data.get());
      if constexpr (std::is_void_v<Answer>) {
        handler(event);
        return engine::Task<>();
      } else {
        return handler(event);
      }
    };
    return Subscribe(Name<T>(), std::move(call), priority);
  }
  engine::Task<> Deliver(std::shared_ptr<Listeners> listeners, engine::Value message);

  std::unordered_map<std::string, std::shared_ptr<Listeners>> listeners;

public:
  engine::Scope scope;
};

template <class Function>
engine::Subscription Subscribe(Function handler, int priority = 0) {
  return Get<EventsManager>().Subscribe(std::move(handler), priority);
}
template <std::derived_from<IEvent> T>
Emission Emit(T event) {
  auto* bus = Find<EventsManager>();
  return bus ? bus->Emit(std::move(event)) : Emission();
}

}  // namespace foundation
