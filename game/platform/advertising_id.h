#pragma once
#include <string>

#include "engine/core/event.h"

namespace platform {

// By which ads know a device.
struct Idfa {
  std::string Value;

  bool IsBlocked() const { return Value == "00000000-0000-0000-0000-000000000000"; }  // the player wants none
  int Quality() const { return Value.empty() ? 0 : IsBlocked() ? 1 : 2; }
  std::string OkOrEmpty() const { return Quality() == 2 ? Value : ""; }
};

// Keeps the best one that the system has ever told. A computer has none; testers write one into the setting
// "Device.AdvertisingId".
class AdvertisingIdProvider {
public:
  engine::Event<> IdChanged;
  bool IsAllowed = true;  // else there is none: the player doesn't want to be counted

  Idfa GetId() const;
  void RefreshId();
};

}  // namespace platform
