#pragma once
#include "game/platform/input_service.h"
#include "game/ui/windows/window.h"

namespace ui {

// While one of these lives, the back key does nothing.
class [[nodiscard]] BackButtonLock {
public:
  BackButtonLock() { ++count; }
  ~BackButtonLock() { --count; }
  BackButtonLock(const BackButtonLock&) = delete;
  BackButtonLock& operator=(const BackButtonLock&) = delete;
  static bool IsLocked() { return count > 0; }

private:
  static inline int count = 0;
};

// On the root of a window's view: what the back key does there.
struct BackButtonHandler : engine::Component {
  virtual bool Handle(Window& window) = 0;  // true: something was done
};

// Gives the back key to the window that is on top.
struct BackButtonManager : engine::Component {
  engine::Event<bool()> Unused;  // no window is open: whoever answers true has used it

  platform::KeyPressResult OnBackButtonPressed();
  void OnWake() override;

private:
  engine::Subscription pressed;
};

}  // namespace ui
