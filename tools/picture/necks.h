#pragma once
#include "game/painting/polygon.h"

namespace painting {

// The parts of a region that hang together by so little that players look for a number in each; the region itself when
// there are none. Each part has at least `room` around some point.
std::vector<Polygon> CutAtNecks(Polygon region, float room);

}  // namespace painting
