#pragma once
#include "engine/async/waits.h"

namespace engine {

// Waits for a task or a completion, but no longer than so many real seconds: what comes from afar may never come. It
// goes on by itself then.
template <class A>
Task<> AtMost(double seconds, A what) {
  auto wait = [](auto what) -> Task<> { co_await std::move(what); };
  co_await Any(wait(std::move(what)), wait(DelayReal(seconds)));
}

}  // namespace engine
