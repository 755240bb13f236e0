#pragma once
#include "game/ui/windows/window.h"

// What keeps the player from going on, and the way on.
namespace ui {

// Something can't be had without a connection. The code is for support. With `isReload` the game can't go on without
// it: its button begins anew.
struct NoInternetWindow : Window {
  Property<std::string> ErrorCode;

  explicit NoInternetWindow(std::string errorCode, bool isReload = false)
      : ErrorCode(std::move(errorCode)), isReload(isReload) {}
  void ForceActivation();
  void OnOkButtonClick();
  bool OnBackButtonClick() override;

private:
  bool isReload;
};

// Something that the player has chosen is on the device, or comes now. False: it doesn't, and he reads why. Each call
// asks the server anew.
Task<bool> Bring(std::string key, std::string errorCode);

// The game could not start, and that is its own fault.
struct StartFaultWindow : NoInternetWindow {
  explicit StartFaultWindow(std::string errorCode) : NoInternetWindow(std::move(errorCode), true) {}
};

// This version is too old. The store's page has a newer one; where there is no store the game can only be left. One
// that can be closed is about something that the player can do without.
struct ForceUpdateWindow : Window {
  Property<std::string> Message;
  Property<bool> HasStore, CanLeave;

  explicit ForceUpdateWindow(bool canBeClosed = false, std::string message = "ui.ForceUpdateWindow.Message");
  void OnUpdateButtonClick();
  void OnLeaveButtonClick();
  bool OnBackButtonClick() override;

private:
  std::string store;
  bool canBeClosed;
};

// The device can't draw the game. There is no way on.
struct UnsupportedDeviceWindow : Window {
  void OnLeaveButtonClick();
  bool OnBackButtonClick() override { return true; }
};

}  // namespace ui
