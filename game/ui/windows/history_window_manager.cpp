/*
 * Remembers which windows and screens are open and brings back the one below when the top one
 * closes. Changes of visibility arrive in OnWindowVisibilityChanged and go by the behaviour of the
 * view: screens into a list sorted by their order, the others onto a stack. The manager shows,
 * hides and destroys windows itself, so `locked` keeps the echoes of its own work out. A stack can
 * also be put aside in the stash and brought back later.
 */
#include "game/ui/windows/history_window_manager.h"

#include "game/foundation/list_utils.h"

namespace ui {

struct HistoryWindowManager::Change {
  bool& locked;
  // Restoring the earlier value, not false, lets guards nest: the inner one leaves the lock on for
  // the outer. `locked` must stay declared first, since this line reads through it.
  bool before = std::exchange(locked, true);  // hooks of windows change it, too
  explicit Change(bool& locked) : locked(locked) {}
  ~Change() { locked = before; }
};

static std::shared_ptr<Window> Last(const std::vector<Ref<Window>>& windows) {
  return windows.empty() || !windows.back() ? nullptr
                                            : std::static_pointer_cast<Window>(windows.back()->shared_from_this());
}

std::shared_ptr<Window> HistoryWindowManager::GetCurrentWindow() const { return Last(windowHistory); }
std::shared_ptr<Window> HistoryWindowManager::GetCurrentScreen() const { return Last(openedScreens); }
std::shared_ptr<Window> HistoryWindowManager::GetCurrentWindowOrScreen() const {
  auto window = GetCurrentWindow();
  return window ? window : GetCurrentScreen();
}

std::string HistoryWindowManager::GetStackInfo() const {
  std::string names;
  for (auto& window : windowHistory)
    if (!IsGone(window)) names += (names.empty() ? "" : "/") + TypeName(*window);
  return names;
}

void HistoryWindowManager::OnWindowVisibilityChanged(Window& window, bool isVisible) {
  if (locked) return;
  {
    // The guard ends with this block, before HistoryChanged, so windows that its listeners open
    // are recorded.
    Change change(locked);
    auto* view = window.View();
    if (!view) {
      Console::Error("There is not WindowView for " + (window.SceneObject() ? window.SceneObject()->Name : ""));
      return;
    }
    if (view->Behaviour == WindowBehaviour::None) return;
    if (isVisible) OnShown(window);
    else OnClosed(window);
  }
  HistoryChanged();
}

void HistoryWindowManager::OnShown(Window& window) {
  auto behaviour = window.View()->Behaviour;
  if (behaviour == WindowBehaviour::Screen) {
    // Gone screens must leave before the search below reads their views. Removing this one as well
    // keeps a screen that is shown again from being listed twice.
    std::erase_if(openedScreens, [&](auto& screen) { return IsGone(screen) || screen == &window; });
    auto order = [](auto& screen) { return screen->View() ? screen->View()->ScreenOrder : 0; };
    // A new screen goes after those of equal order: with 1, 2, 2 listed, another 2 lands last and
    // becomes the current one.
    auto place = std::ranges::upper_bound(openedScreens, window.View()->ScreenOrder, {}, order);
    openedScreens.emplace(place, window);
    ScreenChanged();
    return;
  }
  if (!windowHistory.empty() && windowHistory.back() == &window) return;
  // A stackable window hides a stackable one beneath it; any other kind leaves what is below as it
  // was.
  if (behaviour == WindowBehaviour::Stackable && !windowHistory.empty()) {
    auto top = windowHistory.back();
    if (IsGone(top)) windowHistory.pop_back();
    else if (top->View() && top->View()->Behaviour == WindowBehaviour::Stackable) top->SetActive(false);
  }
  windowHistory.emplace_back(window);
}

void HistoryWindowManager::OnClosed(Window& window) {
  if (window.View()->Behaviour == WindowBehaviour::Screen) {
    if (auto found = std::ranges::find(openedScreens, Ref<Window>(window)); found != openedScreens.end())
      openedScreens.erase(found);
    ScreenChanged();
    return;
  }
  // Closing a window that isn't on top changes nothing here; if it is gone, its entry is dropped
  // when it comes to the top.
  if (windowHistory.empty() || !(windowHistory.back() == &window)) return;
  windowHistory.pop_back();
  while (!windowHistory.empty() && IsGone(windowHistory.back())) windowHistory.pop_back();
  auto below = GetCurrentWindow();  // below a pop-up, too, one may wait hidden: for another that has gone meanwhile
  if (window.View()->Behaviour == WindowBehaviour::Stackable || (below && !below->IsActive())) ShowPrevious();
  if (windowHistory.empty()) HistoryCleared();
  else ClearDestroyedWindows();
}

void HistoryWindowManager::ShowPrevious() {
  while (!windowHistory.empty()) {
    auto top = windowHistory.back();
    // Windows that can't be restored are destroyed on the way down, until one can be or the stack
    // is empty.
    if (!IsGone(top) && top->CanBeRestored()) {
      if (top->View() && top->View()->Behaviour == WindowBehaviour::Stackable) top->SetActive(true);
      return;
    }
    windowHistory.pop_back();
    if (!IsGone(top)) top->Destroy();
  }
}

void HistoryWindowManager::ClearDestroyedWindows() {
  // An empty stack returns early, so HistoryCleared is raised here only by the call that removes
  // the last entry.
  if (windowHistory.empty()) return;
  while (!windowHistory.empty() && IsGone(windowHistory.back())) windowHistory.pop_back();
  if (windowHistory.empty()) HistoryCleared();
}

void HistoryWindowManager::DestroyHistory(int length) {
  Change change(locked);
  if (length < 1) length = History();
  // Takes from the top: a length of 2 on A, B, C destroys C, then B, and leaves A.
  for (; length > 0 && !windowHistory.empty(); --length) {
    auto top = windowHistory.back();
    windowHistory.pop_back();
    if (top) top->Destroy();
  }
}

void HistoryWindowManager::StashHistory() {
  Change change(locked);
  // Goes from the bottom up, so the stash keeps the order of the stack; stashing again adds to its
  // end.
  for (auto& window : std::exchange(windowHistory, {})) {
    if (IsGone(window)) continue;
    if (window->IsActive()) window->SetActive(false);
    stash.push_back(window);
  }
}

void HistoryWindowManager::UnstashHistory() {
  Change change(locked);
  // Windows opened since the stashing stay in the stack below the returning ones, so the one on
  // show must hide first.
  if (auto top = GetCurrentWindow(); top && top->IsActive()) top->SetActive(false);
  for (auto& window : std::exchange(stash, {})) {
    if (IsGone(window)) continue;
    if (window->CanBeRestored()) windowHistory.push_back(window);
    else window->Destroy();
  }
  // The others come back hidden and wait for their turn in ShowPrevious.
  if (auto top = GetCurrentWindow()) top->SetActive(true);
}

void HistoryWindowManager::DestroyStash() {
  // The list is emptied before the loop, so a hook of a dying window that changes the stash can't
  // disturb it.
  for (auto& window : std::exchange(stash, {}))
    if (window) window->Destroy();
}

}  // namespace ui
