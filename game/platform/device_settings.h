#pragma once

namespace platform {

// May ads know the player? Some phones want him to be asked; where there is no such question, none is played either.
enum class TrackingStatus { NoQuestion = -1, NotAsked, Restricted, Denied, Accepted };

// The page of the device on which players decide what the game may do. A computer has none, so it is a window here.
struct DeviceSettingsProvider {
  bool AllowsNotifications() const;
  TrackingStatus Tracking() const;
  void SetTracking(TrackingStatus status);
  void OpenSettings();
};

}  // namespace platform
