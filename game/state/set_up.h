#pragma once

namespace state {

// Makes the services of the player's state and restores it; the definitions are there already. Where the server is
// stands in the setting "Servers.UserState"; without it all stays on the device.
void SetUp();

}  // namespace state
