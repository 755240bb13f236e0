#pragma once

namespace ui {

// The window "LaunchScreen" is also this, and learns from the start of the game how far it has come. When the player
// closes it, the game begins.
struct ILaunchScreen {
  virtual ~ILaunchScreen() = default;
  virtual void SetProgress(float progress) = 0;  // 1: all is ready, and the button is live
};

}  // namespace ui
