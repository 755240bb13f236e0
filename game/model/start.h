#pragma once

namespace model {

// When the player's state was restored: energy grows from here on, and the store tells what is left from earlier runs.
void Start();

}  // namespace model
