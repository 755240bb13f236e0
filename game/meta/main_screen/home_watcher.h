#pragma once
#include "engine/async/task.h"
#include "game/model/continual_queue.h"
#include "game/ui/windows/history_window_manager.h"

namespace meta {

// Hears when the player is back at home: the last window has closed, or another screen, and a frame has passed. One for
// each feature, from Init on:
//
//   struct TeaWatcher : HomeWatcher { using HomeWatcher::HomeWatcher; void OnHome(bool isIdle) override { … } };
//   SERVICE(TeaWatcher)
//   AT(Init, 330, "TeaWatcher", [] { Get<TeaWatcher>(); })
class HomeWatcher {
public:
  HomeWatcher(ui::HistoryWindowManager& history, model::ContinualQueueController& queue);
  virtual ~HomeWatcher() = default;

protected:
  virtual void OnHome(bool isIdle) = 0;  // isIdle: nothing else comes by itself

private:
  engine::Task<> Look();
  ui::HistoryWindowManager& history;
  model::ContinualQueueController& queue;
  std::vector<Subscription> subscriptions;
  engine::Task<> looking;
};

}  // namespace meta
