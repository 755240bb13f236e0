#pragma once
#include <functional>
#include <map>
#include <string>

#include "engine/async/task.h"

namespace foundation {

// Calls something once, after some seconds of real time, under an id by which anybody can ask for it or take it back.
class TimeScheduler {
public:
  using Action = std::function<void()>;

  void AddTask(const std::string& id, double delay, Action action);  // throws when the id is taken
  bool RemoveTask(const std::string& id);                            // false when there is none
  bool HasTask(const std::string& id) const { return tasks.contains(id); }

private:
  engine::Task<> Wait(std::string id, double delay, Action action);
  std::map<std::string, engine::Task<>> tasks;

public:
  engine::Scope scope;
};

}  // namespace foundation
