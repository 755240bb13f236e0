#include "game/platform/device_settings.h"

#include "game/foundation/key_value_storage.h"
#include "game/foundation/service.h"
#include "game/ui/windows/window.h"

namespace platform {

SERVICE(DeviceSettingsProvider)

static const KeyValueStorage& Kept() {
  static const KeyValueStorage storage("Device");
  return storage;
}

struct DeviceSettingsWindow : ui::Window {
  Property<bool> AllowsNotifications = Get<DeviceSettingsProvider>().AllowsNotifications();

  DeviceSettingsWindow() : Window("UI/DeviceSettingsWindow/DeviceSettingsWindow") {}
  void OnNotificationsButtonClick() {
    AllowsNotifications = !AllowsNotifications;
    Kept().SetBool("AllowsNotifications", AllowsNotifications);
  }
};
REFLECT(DeviceSettingsWindow, ui::Window, AllowsNotifications, OnNotificationsButtonClick)

bool DeviceSettingsProvider::AllowsNotifications() const {
  return Kept().GetBool("AllowsNotifications").value_or(true);
}
void DeviceSettingsProvider::OpenSettings() { ui::Window::Open("DeviceSettingsWindow"); }

}  // namespace platform
