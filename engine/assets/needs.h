#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/catalogue.h"

namespace engine {

std::vector<ContentFile> FilesOf(std::string_view key);  // of all kinds
// Those of a key or label, and whatever their texts name.
std::vector<ContentFile> FilesNeededFor(std::string_view keyOrLabel);

// All that stands between quotation marks.
std::vector<std::string> NamesIn(std::string_view text);

// For texts of a kind that name things in another way.
bool AddNames(std::string_view kind, std::vector<std::string> (*namesIn)(std::string_view text));

}  // namespace engine
