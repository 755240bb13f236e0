#pragma once
#include "game/model/economy/resources.h"

namespace world {

// Says how much is missing.
void ShowNotEnoughResources(model::ResourceType type, int price);

}  // namespace world
