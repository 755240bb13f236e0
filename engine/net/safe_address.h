#pragma once
#include <string_view>

namespace engine {

// Nobody can read on the way what is said there: it is https, or this machine. No request goes elsewhere, nor is one
// led from https to http.
bool IsSafe(std::string_view url);

}  // namespace engine
