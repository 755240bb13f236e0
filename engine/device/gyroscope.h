#pragma once
#include <functional>

#include "engine/core/math.h"

namespace engine {

// How fast the device itself is being turned. Phones and tablets know, others don't.
struct Gyroscope {
  static bool IsThere();
  static void SetEnabled(bool isEnabled);
  static Vec3 Rate();  // in radians a second round each axis

  static void Use(std::function<Vec3()> another);  // for tests; none: that of the device
};

}  // namespace engine
