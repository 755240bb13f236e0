#pragma once
#include "game/model/rewards.h"

namespace events {

// Many rewards in few cells: gold, energy, pictures and helpers are added up, each kind of helper by itself or all of
// them as one. Furniture, clothes and pets stay what they are, at the end.
model::Rewards Summary(const model::Rewards& rewards, bool areBoostersOne);

}  // namespace events
