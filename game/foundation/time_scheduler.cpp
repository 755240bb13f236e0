/*
 * Keeps a waiting coroutine for each id in a map. It ends by taking itself out and calling its
 * action, unless RemoveTask stops it before.
 */
#include "game/foundation/time_scheduler.h"

#include <stdexcept>

#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "game/foundation/service.h"

namespace foundation {

SERVICE(TimeScheduler)

void TimeScheduler::AddTask(const std::string& id, double delay, Action action) {
  if (HasTask(id)) throw std::logic_error("Something is scheduled as " + id + " already");
  tasks.emplace(id, Wait(id, delay, std::move(action)));
}

bool TimeScheduler::RemoveTask(const std::string& id) {
  auto found = tasks.extract(id);
  if (found) found.mapped().Stop();
  return !found.empty();
}

// The id and the action are taken by value, since the coroutine goes on after AddTask has
// returned.
Task<> TimeScheduler::Wait(std::string id, double delay, Action action) {
  // Even without a delay it waits a frame, so that the task lies in the map before it is erased.
  if (delay <= 0) co_await NextFrame();
  else co_await Until([end = Time::SinceBoot() + delay] { return Time::SinceBoot() >= end; });  // sleep counts, too
  tasks.erase(id);  // it may schedule itself again
  if (action) action();
}

}  // namespace foundation
