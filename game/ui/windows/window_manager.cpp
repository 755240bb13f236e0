/*
 * Loads the views of windows under one parent and passes on the news of their shows and hides. A
 * report updates the list of open windows, then goes to the resolvers, and last to the history, on
 * which the return of the windows below depends. When the history reports a new screen, what the
 * old one left is unloaded after a pause. Once the manager is being destroyed, reports are
 * ignored.
 */
#include "game/ui/windows/window_manager.h"

#include "engine/async/waits.h"
#include "game/foundation/container.h"
#include "game/platform/asset_service.h"
#include "game/ui/windows/window_background.h"

namespace ui {

REFLECT(WindowManager, Component, parent, windowBackground)

void WindowManager::OnWake() {
  Container::Register(*this);
  Container::Register(History);
  History.ScreenChanged.Always([this] {
    // A further change starts the wait again from the beginning.
    unloading.Stop();
    unloading = UnloadViews();
  });
}

// What earlier screens and their windows have left, once the new one stands.
Task<> WindowManager::UnloadViews() {
  co_await Delay(1);  // one change is often several: the page goes, another comes
  co_await WaitUntilWindowsProgressDone();
  co_await UnloadForgotten();
}

void WindowManager::OnDestroy() {  // its windows go with it
  isClosing = true;
  resolvers.clear();
  openedWindows.clear();
}

Task<Node*> WindowManager::CreateWindow(std::string path) {
  // Held in the coroutine's frame until the view is there, which is why the inner task is awaited
  // here and not simply returned.
  auto lock = History.Lock.Hold();
  co_return co_await platform::AssetService::GetAssetInstance(std::move(path), *parent, {.Hidden = true});
}

bool WindowManager::IsWindowInProgress() const {
  return std::ranges::any_of(openedWindows, [](auto& entry) {
    auto* window = entry.second.Get();
    // Transition reports a hide as it begins, which takes the window out of openedWindows; from
    // then on it no longer counts here.
    return window && (window->State() == VisibilityState::Showing || window->State() == VisibilityState::Hiding);
  });
}

Task<> WindowManager::WaitUntilWindowsProgressDone() {
  co_await Until([this] { return !IsWindowInProgress(); });
}

void WindowManager::AddResolver(IWindowResolver& resolver) {
  resolvers.emplace_back(resolver);
  resolver.OnRegister(*this);
}

void WindowManager::NotifyWindowVisibilityChanged(Window& window, bool isVisible) {
  if (isClosing) return;
  if (isVisible) openedWindows[typeid(window)] = window;
  else openedWindows.erase(typeid(window));
  // Goes through a copy, since a resolver may add or remove resolvers while it is told.
  for (auto all = resolvers; auto& resolver : all) {
    if (!resolver) continue;
    try {
      resolver->OnWindowVisibilityChanged(window, isVisible);
    } catch (...) {  // the history must know, or the windows below never return
      LogCurrentException("windows");
    }
  }
  History.OnWindowVisibilityChanged(window, isVisible);
}

void WindowManager::NotifyWindowDestroyed(Window&) {
  if (!isClosing) History.ClearDestroyedWindows();
}

void WindowManager::HideBackground() {
  if (windowBackground) windowBackground->Hide();
}

void OpenWindows(Node& above) { platform::AssetService::GetAssetInstanceSync("Settings/UI", &above); }

}  // namespace ui
