#pragma once
#include "game/model/purchases.h"

namespace model {

// Makes the services of the economy, once there is the player's data and the definitions are loaded.
void SetUp(GameRewardApplier::SaveState save);
// When the player's state was restored: energy grows from here on, and the store tells what is left from earlier runs.
void Start();

}  // namespace model
