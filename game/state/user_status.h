#pragma once
#include <functional>
#include <map>
#include <string>

#include "engine/core/each.h"

// What a feature knows of the player, told with each new session:
//
//   TOLD_OF_PLAYER("LevelsSkipUsedLevels", [] { return …; })
namespace state {

inline std::map<std::string, std::function<int()>> toldOfPlayer;
inline bool TellOfPlayer(const std::string& name, std::function<int()> value) {
  toldOfPlayer[name] = std::move(value);
  return true;
}

}  // namespace state

#define TOLD_OF_PLAYER(...) \
  [[maybe_unused]] static const bool ENGINE_JOIN(added, __COUNTER__) = ::state::TellOfPlayer(__VA_ARGS__);
