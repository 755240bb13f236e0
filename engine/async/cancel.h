#pragma once
#include <memory>

#include "engine/core/event.h"

namespace engine {

// A flag with callbacks. Cancelling throws nowhere: who works on asks.
class CancelToken {
public:
  CancelToken() = default;  // never cancelled
  bool IsCancelled() const { return state && state->cancelled; }
  // Runs inside Cancel, or at once when that has been.
  Subscription OnCancel(std::function<void()> call) const {
    if (!state) return {};
    if (!state->cancelled) return state->event.Subscribe(std::move(call));
    call();
    return {};
  }

private:
  friend class CancelSource;
  struct State {
    bool cancelled = false;
    Event<> event;
  };
  std::shared_ptr<State> state;
};

class CancelSource {
public:
  CancelSource() { token.state = std::make_shared<CancelToken::State>(); }
  CancelToken Token() const { return token; }
  bool IsCancelled() const { return token.IsCancelled(); }
  void Cancel() const {
    if (std::exchange(token.state->cancelled, true)) return;
    auto keep = token.state;
    keep->event();
    keep->event.Clear();
  }

private:
  CancelToken token;
};

}  // namespace engine
