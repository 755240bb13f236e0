/*
 * Switches music and effects off and reads the stored state back, to see that each change is
 * written without a further call.
 */
#include "game/play/settings_controller.h"

#include <gtest/gtest.h>

#include "engine/core/json.h"
#include "game/testing.h"

TEST(SettingsController, WhatIsSwitchedIsSavedAtOnce) {
  TestGame game;
  // The service appears during startup; this waits at most ten seconds of game time for it.
  for (int i = 0; i < 100 && !Find<play::SettingsController>(); ++i) game.Advance(.1);
  auto& settings = Get<play::SettingsController>();
  auto stored = [] {
    auto text = KeyValueStorage("stateSaver").GetString("localState").value_or("{}");
    return ReadMember<state::SettingsSave>(ParseJson(text), "Settings");
  };
  settings.SetMusicEnabled(false);
  game.Advance(.05);
  EXPECT_FALSE(stored().IsMusicEnabled);
  settings.SetSfxEnabled(false);
  game.Advance(.05);
  EXPECT_FALSE(stored().IsSfxEnabled);
}
