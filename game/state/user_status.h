#pragma once
#include <functional>
#include <map>
#include <string>

// What a feature knows of the player, told with each new session:
//
//   [[maybe_unused]] const bool told = state::TellOfPlayer("LevelsSkipUsedLevels", [] { return …; });
namespace state {

inline std::map<std::string, std::function<int()>> toldOfPlayer;
inline bool TellOfPlayer(const std::string& name, std::function<int()> value) {
  toldOfPlayer[name] = std::move(value);
  return true;
}

}  // namespace state
