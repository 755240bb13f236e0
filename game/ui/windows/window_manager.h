#pragma once
#include <typeindex>

#include "game/foundation/container.h"
#include "game/ui/windows/history_window_manager.h"
#include "game/ui/windows/window.h"

namespace ui {

struct WindowBackground;
struct WindowManager;

// Hears of every show and hide when it begins, before the history does.
struct IWindowResolver {
  virtual ~IWindowResolver() = default;
  virtual void OnRegister(WindowManager& manager) {}
  virtual void OnWindowVisibilityChanged(Window& window, bool isVisible) = 0;
};

// Where all windows live, and what is told about them.
struct WindowManager : engine::Component {
  engine::Ref<engine::Node> parent;
  engine::Ref<WindowBackground> windowBackground;
  HistoryWindowManager History;

  engine::Node& Parent() { return *parent; }
  engine::Task<engine::Node*> CreateWindow(std::string path);  // hidden; null when there is no such view

  // The one of exactly this class that is visible.
  template <class T>
  std::shared_ptr<T> GetWindow() {
    auto found = openedWindows.find(typeid(T));
    if (found == openedWindows.end() || !found->second) return nullptr;
    return std::static_pointer_cast<T>(found->second->shared_from_this());
  }
  bool IsWindowInProgress() const;  // one is on its way in
  engine::Task<> WaitUntilWindowsProgressDone();

  void AddResolver(IWindowResolver& resolver);
  void RemoveResolver(IWindowResolver& resolver) { std::erase(resolvers, &resolver); }
  void NotifyWindowVisibilityChanged(Window& window, bool isVisible);
  void NotifyWindowDestroyed(Window& window);
  void HideBackground();

  void OnWake() override;
  void OnDestroy() override;

private:
  engine::Task<> UnloadViews();
  std::vector<engine::Ref<IWindowResolver>> resolvers;
  std::map<std::type_index, engine::Ref<Window>> openedWindows;
  engine::Task<> unloading;
  bool isClosing = false;
};

// Brings the interface that lies over all else: windows, the veil below them, hints.
void OpenWindows(engine::Node& above);

}  // namespace ui
