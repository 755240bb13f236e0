#pragma once
#include <memory>

#include "engine/core/event.h"

namespace foundation {

// True while anybody holds it. Who holds it lets go by itself, on every way out:
//
//   auto lock = element.IsLocked.Hold();
class StackableBool {
public:
  StackableBool() = default;
  StackableBool(const StackableBool&) = delete;

  engine::Subscription Hold();
  explicit operator bool() const { return state->holders > 0; }
  engine::Event<bool>& OnChange() { return state->changed; }  // the first has come, or the last has gone

private:
  struct State {
    int holders = 0;
    engine::Event<bool> changed;
  };
  struct Holder;
  std::shared_ptr<State> state = std::make_shared<State>();
};

}  // namespace foundation
