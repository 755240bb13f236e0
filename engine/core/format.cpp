/*
 * Turns values into text by walking a pattern from left to right. Fill copies plain text, cuts out
 * each braced item and sends its value through Plain, Number or one of the two part pickers, whose
 * chosen part goes through Fill again with the same arguments. A mistake throws from whatever
 * depth up to FormatAll, which gives the pattern back unchanged. Rounding and grouping work on
 * decimal digits in text, not on the binary number.
 */
#include "engine/core/format.h"

#include <charconv>
#include <stdexcept>

#include "engine/core/number_signs.h"
#include "engine/core/text.h"

namespace engine {
namespace {

template <class T>
std::string Shortest(T value) {
  value += 0;  // no minus before a zero
  T size = std::abs(value);
  // Decimals relies on this split: a text with e- is below 0.00001, and one with e+ is at least
  // 1e15. Infinity and NaN take the second way and come out as letters.
  bool plain = size == 0 || (size >= T(1e-5) && size < T(1e15));
  char text[48];
  auto end =
      std::to_chars(text, std::end(text), value, plain ? std::chars_format::fixed : std::chars_format::scientific);
  return {text, end.ptr};
}

std::string Plain(const FormatArgument& argument) {
  return std::visit(
      []<class T>(const T& value) -> std::string {
        if constexpr (std::is_same_v<T, bool>) return value ? "True" : "False";
        else if constexpr (std::is_same_v<T, std::int64_t>) return std::to_string(value);
        else if constexpr (std::is_floating_point_v<T>) return Shortest(value);
        else return std::string(value);
      },
      argument);
}

[[noreturn]] void Fail() { throw std::invalid_argument("format"); }

// Reads all of digits as one number from least to most. An empty text, a plus sign, a space or
// anything left over fails.
int Whole(std::string_view digits, int least, int most) {
  int number = 0;
  auto end = std::from_chars(digits.data(), digits.data() + digits.size(), number);
  if (end.ec != std::errc() || end.ptr != digits.data() + digits.size()) Fail();
  if (number < least || number > most) Fail();
  return number;
}

// Works on the digits that people see, where halves go up: 1.005 has 1.01 for two decimals, and 2.5 has 3 for none.
std::string Decimals(std::string digits, std::size_t decimals, std::size_t least, bool groups) {
  if (digits.find("e-") != digits.npos) digits = "0";                          // below a hundred thousandth
  if (digits.find_first_not_of("-.0123456789") != digits.npos) return digits;  // beyond all that can be shown
  bool negative = digits.front() == '-';
  if (negative) digits.erase(0, 1);
  // end is one past the last character kept, so digits[end] decides the rounding. For 1.005 with
  // two decimals dot is 1 and end is 4, where the 5 rounds 1.00 up to 1.01.
  std::size_t dot = std::min(digits.find('.'), digits.size()), end = dot + 1 + decimals;
  bool up = end < digits.size() && digits[end] >= '5';
  // A whole number gets a dot first, so that the zeros added by resize are decimals. Without
  // decimals the dot is dropped again below.
  if (dot == digits.size()) digits += '.';
  digits.resize(end, '0');
  // Carries leftwards across the dot: 999.5 without decimals becomes 000. here, and the 1 inserted
  // afterwards makes it 1000.
  for (std::size_t at = end; up && at-- > 0;) {
    if (at == dot) continue;
    up = digits[at] == '9';
    digits[at] = up ? '0' : static_cast<char>(digits[at] + 1);
  }
  if (up) {
    digits.insert(0, 1, '1');
    ++dot;
  }
  if (dot < least) {
    digits.insert(0, least - dot, '0');
    dot = least;
  }
  if (decimals == 0) digits.pop_back();
  else if (groups) digits.replace(dot, 1, numberSigns.Decimals);
  // Works from right to left, so that no separator shifts the place of the next: 1234567 has dot 7
  // and takes them at 4 and at 1.
  if (groups)
    for (; dot > 3; dot -= 3) digits.insert(dot - 3, numberSigns.Thousands);
  // The sign returns only if a digit other than zero is left: -0.4 without decimals is 0, not -0.
  if (negative && digits.find_first_of("123456789") != digits.npos) digits.insert(0, 1, '-');
  return digits;
}

// The form must not be empty; Fill sends empty ones to Plain. It is checked before the kind of
// value matters, so a wrong form fails for texts and flags too, which otherwise come back as they
// are.
std::string Number(const FormatArgument& argument, std::string_view form) {
  bool named = form.front() == 'N' || form.front() == 'F';
  std::size_t dot = std::min(form.find('.'), form.size());
  // In 00.000 the dot is at 2, which leaves 6 - 3 = 3 decimals. In 00 there is no dot, and the min
  // keeps the subtraction from going below zero.
  std::size_t decimals = named ? Whole(form.substr(1), 0, 99) : form.size() - std::min(dot + 1, form.size());
  if (!named && (dot == 0 || form.find_first_not_of("0.") != form.npos || form.find('.', dot + 1) != form.npos)) Fail();
  std::string text = Plain(argument);
  bool number = !std::holds_alternative<bool>(argument) && !std::holds_alternative<std::string_view>(argument);
  return number ? Decimals(std::move(text), decimals, named ? 1 : dot, form.front() == 'N') : text;
}

// The end of what an opened brace holds, or of the part of it before the next bar.
std::size_t EndOf(std::string_view text, bool bars) {
  int depth = 0;
  for (std::size_t at = 0; at < text.size(); ++at) {
    // Only a brace or bar at depth 0 ends the text, so a part can hold items with bars of their
    // own.
    if (depth == 0 && (text[at] == '}' || (bars && text[at] == '|'))) return at;
    if (text[at] == '{') ++depth;
    if (text[at] == '}') --depth;
  }
  if (!bars) Fail();
  return text.size();
}

std::vector<std::string_view> Parts(std::string_view text) {
  std::vector<std::string_view> parts;
  for (;;) {
    std::size_t end = EndOf(text, true);
    parts.push_back(text.substr(0, end));
    // Even an empty text gives one part, and a bar at the end gives an empty last one. PluralPart
    // needs at least one, as it subtracts 1 from the count.
    if (end == text.size()) return parts;
    text.remove_prefix(end + 1);
  }
}

// Reads the count back from the text of the value, so a number passed as text works too. What
// cannot be read as a number takes the last part, as does a form beyond the parts given.
std::string_view PluralPart(const FormatArgument& argument, std::string_view text) {
  auto parts = Parts(text);
  std::string number = Plain(argument);
  double count = 0;
  auto read = std::from_chars(number.data(), number.data() + number.size(), count);
  std::size_t form = read.ec == std::errc() ? pluralForm(count) : parts.size();
  return parts[std::min(form, parts.size() - 1)];
}

std::string_view ChosenPart(const FormatArgument& argument, std::string_view text) {
  // The added sign keeps the value 1 from matching a part for 10. Without a match, the last part
  // that has no such sign anywhere in it is taken, and failing that an empty text.
  std::string value = Plain(argument) + '=';
  std::string_view other;
  for (auto part : Parts(text)) {
    if (part.starts_with(value)) return part.substr(value.size());
    if (part.find('=') == part.npos) other = part;
  }
  return other;
}

std::string Fill(std::string_view pattern, std::span<const FormatArgument> arguments) {
  std::string text;
  while (!pattern.empty()) {
    std::size_t brace = std::min(pattern.find_first_of("{}"), pattern.size());
    text += pattern.substr(0, brace);
    pattern.remove_prefix(brace);
    if (pattern.empty()) break;
    // Doubled braces are taken before single ones are judged: {{{0}}} is a brace, an item and a
    // brace.
    if (pattern.size() > 1 && pattern[0] == pattern[1]) {
      text += pattern[0];
      pattern.remove_prefix(2);
      continue;
    }
    if (pattern[0] == '}') Fail();
    pattern.remove_prefix(1);
    std::string_view item = pattern.substr(0, EndOf(pattern, false));
    pattern.remove_prefix(item.size() + 1);

    // A comma counts only before the colon; later ones belong to the form or its parts.
    std::size_t colon = std::min(item.find(':'), item.size()), comma = std::min(item.find(','), colon);
    std::size_t index = Whole(item.substr(0, comma), 0, 99);
    int width = comma < colon ? Whole(item.substr(comma + 1, colon - comma - 1), -999, 999) : 0;
    std::string_view form = item.substr(std::min(colon + 1, item.size()));
    if (index >= arguments.size()) Fail();
    auto& argument = arguments[index];
    std::string value;
    if (form.starts_with("plural:")) value = Fill(PluralPart(argument, form.substr(7)), arguments);
    else if (form.starts_with("choose:")) value = Fill(ChosenPart(argument, form.substr(7)), arguments);
    else value = form.empty() ? Plain(argument) : Number(argument, form);
    // The width counts code points, not bytes: a Cyrillic letter has two bytes, yet gets three
    // spaces for a width of 4.
    std::size_t size = CodePoints(value), least = std::abs(width);
    if (size < least) value.insert(width > 0 ? 0 : value.size(), least - size, ' ');
    text += value;
  }
  return text;
}

}  // namespace

std::string FormatAll(std::string_view pattern, std::span<const FormatArgument> arguments) {
  try {
    return Fill(pattern, arguments);
  } catch (const std::invalid_argument&) {
    Console::ErrorOnce("This is no format for " + std::to_string(arguments.size()) +
                       " values: " + std::string(pattern));
    return std::string(pattern);
  }
}

// A run of one letter is one number, and its length is the least count of digits. Hours wrap at 24
// while days do not wrap, so 108000 seconds, which are 30 hours, show 6 for h. A negative time
// counts as zero.
std::string FormatDuration(std::int64_t seconds, std::string_view pattern) {
  seconds = std::max<std::int64_t>(seconds, 0);
  std::string text;
  for (std::size_t at = 0, next; at < pattern.size(); at = next) {
    char letter = pattern[at];
    next = at + 1;
    if (letter == '\'') {
      // An unclosed quote runs to the end of the pattern; next then lies beyond it and ends the
      // loop.
      std::size_t end = std::min(pattern.find('\'', next), pattern.size());
      text += pattern.substr(next, end - next);
      next = end + 1;
    } else if (letter == '\\' && next < pattern.size()) {
      text += pattern[next++];
    } else if (std::string_view("dhms").find(letter) == std::string_view::npos) {
      text += letter;
    } else {
      next = std::min(pattern.find_first_not_of(letter, at), pattern.size());
      std::int64_t number = letter == 'd'   ? seconds / 86400
                            : letter == 'h' ? seconds / 3600 % 24
                            : letter == 'm' ? seconds / 60 % 60
                                            : seconds % 60;
      std::string digits = std::to_string(number);
      if (digits.size() < next - at) digits.insert(0, next - at - digits.size(), '0');
      text += digits;
    }
  }
  return text;
}

std::string NumberText(double value) { return Shortest(value); }
std::string NumberText(float value) { return Shortest(value); }

}  // namespace engine
