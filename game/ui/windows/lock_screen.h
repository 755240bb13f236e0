#pragma once
#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "game/binding/input_lock.h"
#include "game/ui/windows/back_button.h"

namespace ui {

// Keeps the player from touching anything, the back key too, and says that it goes on.
struct LockScreen : Window {
protected:
  void OnActivated() override { lock.emplace(); }
  void OnDeactivated() override { lock.reset(); }
  void Dispose() override { lock.reset(); }

private:
  std::optional<BackButtonLock> lock;
};

namespace detail {
struct Closer {  // also when whoever waits is stopped
  std::shared_ptr<Window> window;
  ~Closer() { window->Destroy(); }
};
}  // namespace detail

// Shows a window while something slow runs, also in a paused game. What ends within the delay never shows one.
//
//   auto scenario = co_await RunWithLockScreen(LoadScenario(key), 1, 1);
//
// Its failure is passed on, after the window has gone.
template <std::derived_from<Window> TWindow, class T>
engine::Task<T> RunWithLoadingScreen(engine::Task<T> taskToRun, double delay, double minShow) {
  taskToRun.Own();                               // its failure is ours
  std::optional<InputLock> lock(std::in_place);  // until the window keeps touches: a second one would ask again
  auto isOver = [&taskToRun] { return taskToRun.IsOver(); };
  co_await engine::Until([&, end = engine::Time::Real() + delay] { return isOver() || engine::Time::Real() >= end; });
  if (!isOver()) {
    auto screen = Make<TWindow>();
    detail::Closer closer{screen};
    screen->SetActive(true);
    co_await screen->WhenReady();
    lock.reset();
    co_await engine::Until(isOver);
    co_await engine::DelayReal(minShow);
    screen->Destroy();
    co_await screen->WhenDestroyed();
    co_await engine::NextFrame();
  }
  co_return co_await taskToRun;
}

template <class T>
engine::Task<T> RunWithLockScreen(engine::Task<T> taskToRun, double delay, double minShow) {
  return RunWithLoadingScreen<LockScreen>(std::move(taskToRun), delay, minShow);
}

// Lets no touch through until the task has ended.
template <class T>
engine::Task<T> WithInputServiceLock(engine::Task<T> task) {
  InputLock lock;
  co_return co_await task;
}

}  // namespace ui
