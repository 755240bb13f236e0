#pragma once
#include <string_view>

namespace engine {

// What the form N puts between thousands and before decimals: it is for numbers that people read, and the game sets
// this with the language. All other forms have a point, whatever the language is.
struct NumberSigns {
  std::string_view Thousands = ",", Decimals = ".";
};
inline NumberSigns numberSigns;

}  // namespace engine
