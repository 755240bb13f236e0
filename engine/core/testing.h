#pragma once
#include <string>

// For tests only.
namespace engine {

// Whatever a test logs as a warning or worse fails it, unless it announces a part of the text. An announced entry, of
// any kind, must come before the test ends.
void ExpectLog(std::string part);

}  // namespace engine
