#pragma once

namespace engine {

// In a worker's job that waits for somebody outside, such as a server: while this lives, another job runs in its place.
struct WaitOutside {
  WaitOutside();
  ~WaitOutside();
};

}  // namespace engine
