#pragma once
#include <string>
#include <vector>

namespace engine {

// The names of all Settings, for whoever clears up among them.
std::vector<std::string> SettingKeys();

}  // namespace engine
