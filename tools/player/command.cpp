/*
 * Takes a line apart from the front; blanks are trimmed after each word, so an empty rest means
 * that no word is left.
 */
#include "tools/player/command.h"

#include <charconv>

// With nothing but blanks the search gives npos, which min turns into the whole length.
void Words::Trim() { rest.remove_prefix(std::min(rest.find_first_not_of(" \t"), rest.size())); }

std::string Words::Next() {
  if (rest.empty()) throw std::runtime_error("something is missing at the end of the line");
  auto size = std::min(rest.find_first_of(" \t"), rest.size());
  std::string word(rest.substr(0, size));
  rest.remove_prefix(size);
  Trim();
  return word;
}

double Words::Number() {
  std::string word = Next();
  double number = 0;
  auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
  // Without the look at end, "3x" would pass as 3.
  if (error != std::errc() || end != word.data() + word.size()) throw std::runtime_error(word + " is no number");
  return number;
}
double Words::Number(double otherwise) { return AreLeft() ? Number() : otherwise; }

Vec2 Words::Point() {
  auto x = static_cast<float>(Number()), y = static_cast<float>(Number());
  return {x, y};
}

Target Words::Place() {
  // A name that begins with a digit would be read as a point.
  bool point = !rest.empty() && (std::isdigit(static_cast<unsigned char>(rest[0])) || rest[0] == '-');
  return point ? Target(Point()) : Target(Next());
}

std::string Words::Rest() { return std::string(std::exchange(rest, {})); }
