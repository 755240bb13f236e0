#pragma once

namespace engine {

// All Settings written so far outlive a power cut, too, when this returns. Else that takes up to half a minute.
void SettleSettings();

}  // namespace engine
