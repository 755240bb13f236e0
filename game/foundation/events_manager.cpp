/*
 * Keeps listeners by message name, sorted by priority, and carries each message through them group
 * by group. Subscribe files a Listener and returns the Subscription that ends it; Deliver runs the
 * handlers of one priority, waits for their tasks, and goes on to the next.
 */
#include "game/foundation/events_manager.h"

#include "engine/async/waits.h"
#include "game/foundation/service.h"

namespace foundation {

SERVICE(EventsManager)

REFLECT(IEvent, void)

namespace {
// A handler's task may use the message and what the handler has captured until it ends.
Task<> Keeping(std::shared_ptr<const void> listener, Value message, Task<> task) { co_await task; }
}  // namespace

struct EventsManager::Listener final : Subscription::Slot {
  Handler handler;
  int priority;
  // Weak, for the list owns its listeners, and a subscription may outlive the bus.
  std::weak_ptr<Listeners> among;
  bool ended = false;

  Listener(Handler handler, int priority, const std::shared_ptr<Listeners>& among)
      : handler(std::move(handler)), priority(priority), among(among) {}
  void End() override {
    ended = true;
    if (auto others = among.lock()) std::erase_if(others->all, [this](auto& one) { return one.get() == this; });
  }
};

EventsManager::EventsManager() { RequireOwnNames(typeid(IEvent)); }

std::string EventsManager::NameOf(const std::type_info& type) {
  auto* info = FindType(type);
  if (!info || !info->Is<IEvent>())
    throw std::logic_error("List the message: REFLECT(" + ShortName(type) + ", IEvent)");
  return std::string(info->name);
}

Subscription EventsManager::Subscribe(const std::string& eventName, Handler handler, int priority) {
  auto& others = listeners[eventName];
  if (!others) others = std::make_shared<Listeners>();
  auto listener = std::make_shared<Listener>(std::move(handler), priority, others);
  // The place behind all equals keeps the order of subscription: a new 5 among -1, 5, 5 comes
  // last.
  auto place = std::ranges::upper_bound(others->all, priority, {}, [](auto& one) { return one->priority; });
  others->all.insert(place, listener);
  return Subscription(std::move(listener));
}

Task<> EventsManager::Deliver(std::shared_ptr<Listeners> listeners, Value message) {
  // Lowers the flag however the coroutine ends, by a failure too.
  struct Emiting {
    bool& flag;
    ~Emiting() { flag = false; }
  } emiting{listeners->emiting = true};
  try {
    // A copy, since handlers may subscribe or end others meanwhile. Newcomers miss this message;
    // those that ended are still in the copy, hence the check of ended below.
    auto all = listeners->all;
    for (auto next = all.begin(); next != all.end();) {
      int priority = (*next)->priority;
      std::vector<Task<>> tasks;
      for (; next != all.end() && (*next)->priority == priority; ++next) {
        if ((*next)->ended) continue;
        if (auto task = (*next)->handler(message); task.Get())
          tasks.push_back(Keeping(*next, message, std::move(task)));
      }
      if (!tasks.empty()) co_await All(std::move(tasks));
    }
  } catch (...) {
    LogCurrentException(message.type->Info()->name);
  }
}

}  // namespace foundation
