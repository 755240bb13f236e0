#pragma once
#include <string>

namespace meta {

// What the launch screen paints instead of its own picture. It is asked before any content is read, so a season notes
// its picture while the game runs. Empty: none.
struct LaunchPictureOfSeason {
  static inline std::string (*Get)() = nullptr;
};

}  // namespace meta
