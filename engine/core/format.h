#pragma once
#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

namespace engine {

// Fills values into a text. Numbers look as in the United States, whatever the device says; those of the form N are for
// people, and look as number_signs.h says.
//
//   {0} {1}                          values in order; {{ and }} are braces
//   {0,7} {0,-7}                     at least seven characters, the value at the right or the left
//   {0:00} {0:0.00} {0:F0} {0:N1}    least digits; decimals; decimals; decimals, with commas between thousands
//   {0:plural:one cup|{0} cups}      a form for each count that the language tells apart
//   {0:choose:0=none|Gold=coins|{0}} the text for one value; without a value, for all others
//
// A pattern with a mistake stays as it stands and is logged once: a translation must not break a view.
using FormatArgument = std::variant<bool, std::int64_t, float, double, std::string_view>;
std::string FormatAll(std::string_view pattern, std::span<const FormatArgument> arguments);

template <class... Args>
std::string Format(std::string_view pattern, const Args&... args) {
  auto argument = []<class T>(const T& value) -> FormatArgument {
    if constexpr (std::is_same_v<T, bool> || std::is_floating_point_v<T>) return value;
    else if constexpr (std::is_integral_v<T>) return static_cast<std::int64_t>(value);
    else return std::string_view(value);
  };
  return FormatAll(pattern, std::array<FormatArgument, sizeof...(Args)>{argument(args)...});
}

// Which form a count takes, from 0. The game sets the rule with the language.
inline int (*pluralForm)(double count) = [](double count) { return count == 1 ? 0 : 1; };

// d, h, m and s are days, hours of the day, minutes and seconds, doubled letters have two digits, and text between
// single quotes or behind a backslash is copied: "d'd 'hh\:mm".
std::string FormatDuration(std::int64_t seconds, std::string_view pattern);

// The shortest text that reads back as the same number.
std::string NumberText(double value);
std::string NumberText(float value);

}  // namespace engine
