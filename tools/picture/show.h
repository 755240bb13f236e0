#pragma once
#include <string>

#include "tools/picture/import.h"

namespace painting {

// A picture as players see it, unpainted and painted, as a PNG. `middle` is in the drawing's share of width and height.
std::string Show(const Import& import, float zoom, Vec2 middle);

}  // namespace painting
