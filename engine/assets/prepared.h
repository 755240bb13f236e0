#pragma once

namespace engine {

// A component that makes something once for all copies of a template: on the worker that reads it, before it is first
// copied.
struct Prepared {
  virtual ~Prepared() = default;
  virtual void Prepare() = 0;
};

}  // namespace engine
