#pragma once
#include "engine/scene/node.h"

namespace world {

// Seats are objects called Seat, Seat1 … on what stands in a place. Each is for one person.
bool HasSeats(const engine::Node& thing);
std::vector<engine::Node*> FreeSeats(const engine::Node& thing);  // that one can get to

}  // namespace world
