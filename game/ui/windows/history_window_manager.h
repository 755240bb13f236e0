#pragma once
#include "game/foundation/stackable_bool.h"
#include "game/ui/windows/window.h"

namespace ui {

// Remembers which windows are open and in which order. Closing one brings back the one that it covered.
class HistoryWindowManager : public engine::Living {
public:
  engine::Event<> HistoryChanged, HistoryCleared, ScreenChanged;
  StackableBool Lock;  // while views of windows are being made
  bool IsLocked() const { return static_cast<bool>(Lock); }

  std::shared_ptr<Window> GetCurrentWindow() const;
  std::shared_ptr<Window> GetCurrentScreen() const;
  std::shared_ptr<Window> GetCurrentWindowOrScreen() const;
  template <class T>
  std::shared_ptr<T> GetWindow() const {  // the topmost, also of a type below T
    for (std::size_t i = windowHistory.size(); i-- > 0;)
      if (auto* found = dynamic_cast<T*>(windowHistory[i].Get()))
        return std::static_pointer_cast<T>(found->shared_from_this());
    return nullptr;
  }
  // Waits until there is one. Takes a frame at least.
  template <class T>
  engine::Task<std::shared_ptr<T>> GetWindowAsync() {
    while (true) {
      engine::Ref<Window> found = GetWindow<T>().get();
      co_await engine::NextFrame();
      if (found) co_return std::static_pointer_cast<T>(found->shared_from_this());
    }
  }
  template <class T>
  engine::Task<std::shared_ptr<T>> GetReadyWindowAsync() {
    auto window = co_await GetWindowAsync<T>();
    co_await window->WhenReady();
    co_return window;
  }
  std::string GetStackInfo() const;  // "ShopWindow/OfferWindow", the last one is on top
  int History() const { return static_cast<int>(windowHistory.size()); }

  void DestroyHistory(int length);  // so many from the top; all of them for 0 and less
  void StashHistory();              // puts all aside
  void UnstashHistory();
  void DestroyStash();

  // For the window manager.
  void OnWindowVisibilityChanged(Window& window, bool isVisible);
  void ClearDestroyedWindows();

private:
  using Windows = std::vector<engine::Ref<Window>>;
  struct Change;
  static bool IsGone(const engine::Ref<Window>& window) { return !window || window->IsDestroyed(); }
  void OnShown(Window& window);
  void OnClosed(Window& window);
  void ShowPrevious();

  Windows windowHistory, openedScreens, stash;
  bool locked = false;  // while it shows and hides windows itself: that is no news

public:
  engine::Scope scope;
};

}  // namespace ui
