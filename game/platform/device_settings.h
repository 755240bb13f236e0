#pragma once

namespace platform {

// The page of the device on which players decide what the game may do. A computer has none, so it is a window here.
struct DeviceSettingsProvider {
  bool AllowsNotifications() const;
  void OpenSettings();
};

}  // namespace platform
