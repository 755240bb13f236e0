#pragma once
#include "game/state/game_state_controller.h"
#include "game/state/settings_data.h"
#include "game/ui/sound/sound_manager.h"

namespace play {

// What the player wants to hear: kept with the player's state, and told to the sound manager.
struct SettingsController {
  state::SettingsData& Data;
  state::GameStateController& State;
  SettingsController(state::SettingsData& data, state::GameStateController& state) : Data(data), State(state) {}

  void RestoreSettings() {
    ui::SoundManager::SwitchChannel(ui::SoundType::Effects, Data.IsSfxEnabled);
    ui::SoundManager::SwitchChannel(ui::SoundType::Music, Data.IsMusicEnabled);
  }
  void SetSfxEnabled(bool enabled) {
    Data.IsSfxEnabled = enabled;
    ui::SoundManager::SwitchChannel(ui::SoundType::Effects, enabled);
    State.Save("SettingsChanged");
  }
  void SetMusicEnabled(bool enabled) {
    Data.IsMusicEnabled = enabled;
    ui::SoundManager::SwitchChannel(ui::SoundType::Music, enabled);
    State.Save("SettingsChanged");
  }
};

}  // namespace play
