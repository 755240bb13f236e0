/*
 * Stores the player's answers about notifications and tracking under "Device", and shows them in a
 * window. The window reads them once, when it is made; each click flips its own property and
 * stores the result at once, so there is nothing to confirm.
 */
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
  bool HasTracking = Get<DeviceSettingsProvider>().Tracking() != TrackingStatus::NoQuestion;
  // NotAsked, Restricted and Denied all look like "off" here, and the first click turns any of
  // them into Accepted.
  Property<bool> AllowsTracking = Get<DeviceSettingsProvider>().Tracking() == TrackingStatus::Accepted;

  void OnNotificationsButtonClick() {
    AllowsNotifications = !AllowsNotifications;
    Kept().SetBool("AllowsNotifications", AllowsNotifications);
  }
  void OnTrackingButtonClick() {
    AllowsTracking = !AllowsTracking;
    Get<DeviceSettingsProvider>().SetTracking(AllowsTracking ? TrackingStatus::Accepted : TrackingStatus::Denied);
  }
};
REFLECT(DeviceSettingsWindow, ui::Window, AllowsNotifications, HasTracking, AllowsTracking, OnNotificationsButtonClick,
        OnTrackingButtonClick)

bool DeviceSettingsProvider::AllowsNotifications() const {
  // Until the player has decided, notifications count as allowed.
  return Kept().GetBool("AllowsNotifications").value_or(true);
}
TrackingStatus DeviceSettingsProvider::Tracking() const {
  // With nothing stored there is no question, so HasTracking is false in the window.
  return Kept().GetEnum<TrackingStatus>("TrackingStatus").value_or(TrackingStatus::NoQuestion);
}
void DeviceSettingsProvider::SetTracking(TrackingStatus status) { Kept().SetEnum("TrackingStatus", status); }
void DeviceSettingsProvider::OpenSettings() { ui::Window::Open("DeviceSettingsWindow"); }

}  // namespace platform
