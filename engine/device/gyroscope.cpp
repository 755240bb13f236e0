/*
 * Reads the rate from the first gyroscope that SDL lists, or from a function given to Use, which
 * takes the place of the device in the other calls.
 */
#include "engine/device/gyroscope.h"

#include <SDL.h>

namespace engine {
namespace {

std::function<Vec3()> instead;
SDL_Sensor* sensor = nullptr;

int Find() {
  if (!SDL_WasInit(SDL_INIT_SENSOR) && SDL_InitSubSystem(SDL_INIT_SENSOR) != 0) return -1;
  for (int i = 0; i < SDL_NumSensors(); ++i)
    if (SDL_SensorGetDeviceType(i) == SDL_SENSOR_GYRO) return i;
  return -1;
}

}  // namespace

bool Gyroscope::IsThere() { return instead || Find() >= 0; }

void Gyroscope::SetEnabled(bool isEnabled) {
  if (isEnabled == (sensor != nullptr) || instead) return;
  // Without a gyroscope Find gives -1 and sensor stays null, so a later call tries again.
  if (isEnabled) sensor = SDL_SensorOpen(Find());
  else SDL_SensorClose(std::exchange(sensor, nullptr));
}

Vec3 Gyroscope::Rate() {
  if (instead) return instead();
  Vec3 rate;
  // Fills x and the two floats behind it.
  if (sensor) SDL_SensorGetData(sensor, &rate.x, 3);
  return rate;
}

void Gyroscope::Use(std::function<Vec3()> another) { instead = std::move(another); }

}  // namespace engine
