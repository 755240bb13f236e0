#pragma once
#include "game/binding/context.h"

namespace state {

struct SettingsSave {
  bool IsMusicEnabled = true, IsSfxEnabled = true;
};

// What the player hears. Windows show these properties themselves, so that all of them agree.
struct SettingsData : Context {
  Property<bool> IsMusicEnabled{true}, IsSfxEnabled{true};

  SettingsSave Save() const { return {IsMusicEnabled, IsSfxEnabled}; }
  void Restore(const SettingsSave& save) {
    IsMusicEnabled = save.IsMusicEnabled;
    IsSfxEnabled = save.IsSfxEnabled;
  }
};

}  // namespace state
