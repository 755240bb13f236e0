#pragma once
#include <cstdint>

namespace foundation {

// Counts what comes by itself, so much an hour, whether the game runs or not: looks, charges. It is saved with what it
// belongs to. Nothing is lost between two counts, however short they are, and nothing is taken away when the clock is
// set back.
struct CameSince {
  std::int64_t Until = 0;  // counted so far; 0: not begun
  std::int64_t Rest = 0;   // of the next one, in parts of an hour's second

  int Count(std::int64_t now, std::int64_t perHour);
};

}  // namespace foundation
