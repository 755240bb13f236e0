#pragma once

union SDL_Event;

namespace engine {

// Device::Haptic moves the device itself, as phones can, and the game pads that are in somebody's hands. The window
// tells of those.
struct Haptics {
  static void Take(const SDL_Event& event);
};

}  // namespace engine
