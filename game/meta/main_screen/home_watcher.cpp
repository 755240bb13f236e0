/*
 * Waits a frame after the history is cleared or the screen changes, then calls OnHome if no window
 * is open and the current screen is an IMainScreen.
 */
#include "game/meta/main_screen/home_watcher.h"

#include "engine/async/waits.h"
#include "game/model/continual_queue.h"

namespace meta {

HomeWatcher::HomeWatcher(ui::HistoryWindowManager& history, model::ContinualQueueController& queue)
    : history(history), queue(queue) {
  for (auto* event : {&history.HistoryCleared, &history.ScreenChanged})
    subscriptions.push_back(event->Subscribe([this] { looking = Look(); }));
}

Task<> HomeWatcher::Look() {
  // The check comes after the wait, so a window opened in the meantime counts.
  co_await NextFrame();
  bool isHome = !history.GetCurrentWindow() && dynamic_cast<model::IMainScreen*>(history.GetCurrentScreen().get());
  if (isHome) OnHome(queue.IsCompleted());
}

}  // namespace meta
