#pragma once

namespace binding {

// While one of these lives, no touch reaches the game.
class [[nodiscard]] InputLock {
public:
  InputLock();
  ~InputLock();
  InputLock(const InputLock&) = delete;
  InputLock& operator=(const InputLock&) = delete;
  static bool IsLocked();
};

}  // namespace binding
