#pragma once
#include "game/painting/polygon.h"

namespace painting {

// Covers a polygon with clockwise triangles between its points, which are numbered through all contours. The triangle
// with the edge from point 0 to 1 comes first and names it first, then follow the others by their first edge of the
// outline. Throws when contours cross each other.
std::vector<std::uint16_t> Triangulate(const Polygon& polygon);

}  // namespace painting
