#pragma once
#include <functional>
#include <string>

#include "engine/core/ordered_map.h"

// What a feature knows of the player, told with each new session:
//
//   [[maybe_unused]] const bool told = state::TellOfPlayer("LevelsSkipUsedLevels", [] { return …; });
namespace state {

inline OrderedMap<std::string, std::function<int()>> toldOfPlayer;
inline bool TellOfPlayer(const std::string& name, std::function<int()> value) {
  toldOfPlayer[name] = std::move(value);
  return true;
}

}  // namespace state
