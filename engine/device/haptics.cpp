/*
 * Plays short impacts on the device's own motor and on game pads that were used within the last
 * minute. Haptics::Take follows the controller events and notes in pads until when each one counts
 * as held; Device::Haptic reads these times and leaves out the pads whose time is over.
 */
#include "engine/device/haptics.h"

#include <SDL.h>

#include <map>

#include "engine/device/device.h"

namespace engine {
namespace {

constexpr Uint32 InHand = 60000;  // milliseconds after the last touch: one that lies on the table would rattle

std::map<SDL_JoystickID, Uint32> pads;  // until when each counts as held; 0: it was never touched

bool IsPad(const char* motor) {
  for (int i = 0; i < SDL_NumJoysticks(); ++i)
    if (const char* pad = SDL_JoystickNameForIndex(i); pad && motor && SDL_strcmp(pad, motor) == 0) return true;
  return false;
}

// Phones and tablets have one of their own.
SDL_Haptic* OpenMotor() {
  for (int i = 0; i < SDL_NumHaptics(); ++i) {
    // SDL can list the motor of a pad here too, and pads are served by their own calls.
    if (IsPad(SDL_HapticName(i))) continue;
    auto* motor = SDL_HapticOpen(i);
    if (motor && SDL_HapticRumbleInit(motor) == 0) return motor;
    if (motor) SDL_HapticClose(motor);
  }
  return nullptr;
}

}  // namespace

void Device::Haptic(HapticStrength strength) {
  // Both statics are set once, by the first call; a failure then stays for the whole run.
  static const bool isThere = SDL_InitSubSystem(SDL_INIT_HAPTIC | SDL_INIT_GAMECONTROLLER) == 0;
  static SDL_Haptic* const motor = isThere ? OpenMotor() : nullptr;
  constexpr struct {
    float Power;
    Uint32 Milliseconds;
  } impacts[] = {{.35f, 15}, {.6f, 25}, {1, 45}};
  auto [power, duration] = impacts[static_cast<int>(strength)];
  if (motor) SDL_HapticRumblePlay(motor, power, duration);
  // Power 1 gives 65535, the most that 16 bits hold, and .35 gives 22937.
  auto force = static_cast<Uint16>(power * 0xFFFF);
  for (auto [id, end] : pads)
    if (end && !SDL_TICKS_PASSED(SDL_GetTicks(), end))
      SDL_GameControllerRumble(SDL_GameControllerFromInstanceID(id), force, force, duration);
}

void Haptics::Take(const SDL_Event& event) {
  constexpr int Rest = 8000;  // so far sticks move by themselves
  switch (event.type) {
    case SDL_CONTROLLERDEVICEADDED:
      // The subscript alone enters the pad with 0. Here "which" is an index among the devices,
      // while in the other events it is the instance id that pads uses.
      if (auto* pad = SDL_GameControllerOpen(event.cdevice.which))
        pads[SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(pad))];
      return;
    case SDL_CONTROLLERDEVICEREMOVED:
      if (pads.erase(event.cdevice.which))
        SDL_GameControllerClose(SDL_GameControllerFromInstanceID(event.cdevice.which));
      return;
    case SDL_CONTROLLERBUTTONDOWN: pads[event.cbutton.which] = SDL_GetTicks() + InHand; return;
    case SDL_CONTROLLERAXISMOTION:
      if (std::abs(event.caxis.value) > Rest) pads[event.caxis.which] = SDL_GetTicks() + InHand;
      return;
    default: return;
  }
}

}  // namespace engine
