#pragma once
#include <functional>
#include <map>
#include <string>

#include "engine/core/event.h"

namespace world {

// Lets one thing in a room set off another, by a name that both know.
class SceneEventsController {
public:
  engine::Subscription Subscribe(const std::string& eventName, std::function<void()> action) {
    return events[eventName].Subscribe(std::move(action));
  }
  void Emit(const std::string& eventName) {
    if (auto found = events.find(eventName); found != events.end()) found->second();
  }

private:
  std::map<std::string, engine::Event<>> events;
};

}  // namespace world
