#pragma once
#include "game/foundation/stackable_bool.h"

namespace ui {

// Whether a tutorial leads the player, who may then press only what it points at.
struct TutorialController {
  StackableBool Playing;
  bool IsPlaying() const { return static_cast<bool>(Playing); }
};

// On a button that works while a tutorial plays.
struct UnlockedTag : engine::Component {};

}  // namespace ui
