#pragma once
#include <string>

namespace painting {

// The library sets it: what the player has finished, on whichever device.
struct FinishedPicture {
  static inline bool (*Is)(const std::string& levelId) = nullptr;
};

}  // namespace painting
