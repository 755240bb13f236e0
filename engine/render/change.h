#pragma once
#include <atomic>
#include <cstdint>

namespace engine {

// Changes of whatever can be seen, numbered in the order in which they happen, on any thread. A picture is still good
// while all that it shows has changed before it was drawn.
using Change = std::uint64_t;
inline Change NewChange() {
  static std::atomic<Change> last = 0;
  return ++last;
}

}  // namespace engine
