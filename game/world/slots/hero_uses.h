#pragma once
#include "game/world/heroes/behaviour/interactions.h"

namespace world {

// Something to do with what stands in a slot, see People/Use. Anybody may do it, one at a time; by themselves people
// leave alone what is still white.
struct SlotHeroInteraction : HeroInteraction {
  std::string slotId;  // none: it is always there
  bool IsOf(const std::string& slot) const {
    auto* spot = Object().Parent();
    return slotId == slot || (spot && spot->Name == slot);
  }
  bool IsFor(HeroType) const override { return true; }
  bool CanBeStarted() const override;
};

}  // namespace world
