/*
 * Registers the controller for the sound settings as a service.
 */
#include "game/play/settings_controller.h"

#include "game/foundation/service.h"

namespace play {

SERVICE(SettingsController)

}  // namespace play
