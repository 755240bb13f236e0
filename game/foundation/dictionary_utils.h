#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/core/ordered_map.h"

namespace foundation {

// What a standard map has under a key, or null.
template <class Map, class Key>
auto* FindValue(Map& map, const Key& key) {
  auto found = map.find(key);
  return found == map.end() ? nullptr : &found->second;
}

// Numbers by name as saved games hold them: "sofa=1;bed=-20;". Neither sign may be in a name.
using NamedNumbers = engine::OrderedMap<std::string, std::int64_t>;
std::string Serialize(const NamedNumbers& numbers);
NamedNumbers Deserialize(std::string_view text);  // an entry that is no number is logged and left out

}  // namespace foundation
