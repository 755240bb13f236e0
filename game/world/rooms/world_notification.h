#pragma once
#include <string>

#include "engine/core/math.h"

namespace world {

// A few words that rise from a point of the room. One at a time: what comes too early isn't said.
void ShowWorldNotification(const std::string& key, engine::Vec3 at, engine::Color color = {1, 1, 1, 1},
                           float seconds = 3);

}  // namespace world
