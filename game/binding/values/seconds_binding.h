#pragma once
#include "game/binding/binding.h"

namespace binding {

// Shows a moment or a length of time.
struct SecondsBinding : PropertyBinding {};

}  // namespace binding
