#pragma once

namespace ui {

// A component of a window's view that wants to know when its window comes and goes.
struct IWindowObserver {
  virtual ~IWindowObserver() = default;
  virtual void AfterActivate() {}
  virtual void AfterDeactivate() {}
};

}  // namespace ui
