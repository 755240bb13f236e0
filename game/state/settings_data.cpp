/*
 * Makes both sound switches known for saving and for windows, under "Settings".
 */
#include "game/state/settings_data.h"

#include "game/model/sections.h"

namespace state {

REFLECT(SettingsSave, void, IsMusicEnabled, IsSfxEnabled)
REFLECT(SettingsData, Context, IsMusicEnabled, IsSfxEnabled)
SAVED_SECTION(SettingsData, "Settings")

}  // namespace state
