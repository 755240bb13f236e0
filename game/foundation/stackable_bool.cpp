/*
 * Counts the holds and tells only of the steps from 0 to 1 and from 1 to 0.
 */
#include "game/foundation/stackable_bool.h"

namespace foundation {

struct StackableBool::Holder final : Subscription::Slot {
  // Weak, so that a hold may outlive the bool and then ends without telling anybody.
  std::weak_ptr<State> state;
  explicit Holder(const std::shared_ptr<State>& state) : state(state) {}
  void End() override {
    if (auto held = state.lock(); held && --held->holders == 0) held->changed(false);
  }
};

Subscription StackableBool::Hold() {
  Subscription hold(std::make_shared<Holder>(state));
  if (++state->holders == 1) state->changed(true);
  return hold;
}

}  // namespace foundation
