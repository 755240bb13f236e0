/*
 * Writes named numbers as one line of text and reads them back entry by entry, going on behind a
 * broken one.
 */
#include "game/foundation/dictionary_utils.h"

#include <charconv>

namespace foundation {

std::string Serialize(const NamedNumbers& numbers) {
  std::string text;
  for (auto& [name, number] : numbers) text += name + "=" + std::to_string(number) + ";";
  return text;
}

NamedNumbers Deserialize(std::string_view text) {
  NamedNumbers numbers;
  while (!text.empty()) {
    auto entry = text.substr(0, text.find(';'));
    // The last entry may lack its semicolon, so the cut is held within the text.
    text.remove_prefix(std::min(entry.size() + 1, text.size()));
    auto sign = entry.find('=');
    if (sign == entry.npos) continue;
    auto digits = entry.substr(sign + 1);
    digits = digits.substr(0, digits.find('='));
    std::int64_t number = 0;
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    // from_chars reads 1 from "1x" without an error; only the end shows the rest.
    if (error == std::errc() && end == digits.data() + digits.size())
      numbers[std::string(entry.substr(0, sign))] = number;
    else Console::Error("Left out, for it has no number: " + std::string(entry));
  }
  return numbers;
}

}  // namespace foundation
