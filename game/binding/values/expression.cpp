/*
 * Parses a short formula into steps that put operands before their operation, then runs them on a
 * stack of whole numbers. The constructor holds operators back by priority and checks that each
 * finds its values, so Evaluate needs no checks of its own. Paths keep their order of appearance,
 * and valueOf gets that place instead of the name, so a caller's list of operands must have the
 * same order.
 */
#include "game/binding/values/expression.h"

#include <charconv>

#include "engine/core/text.h"

namespace binding {
namespace {

struct Operator {
  std::string_view lexeme;
  int arguments, priority;
  int (*apply)(int a, int b);
};
// A higher priority binds tighter. Both sides of || and && are worked out before apply runs, so
// neither cuts the evaluation short.
constexpr Operator Operators[] = {
    {"||", 2, 1, [](int a, int b) -> int { return a || b; }}, {"&&", 2, 2, [](int a, int b) -> int { return a && b; }},
    {"==", 2, 3, [](int a, int b) -> int { return a == b; }}, {"!=", 2, 3, [](int a, int b) -> int { return a != b; }},
    {">", 2, 4, [](int a, int b) -> int { return a > b; }},   {"<", 2, 4, [](int a, int b) -> int { return a < b; }},
    {">=", 2, 4, [](int a, int b) -> int { return a >= b; }}, {"<=", 2, 4, [](int a, int b) -> int { return a <= b; }},
    {"!", 1, 5, [](int a, int) -> int { return !a; }}};
// Shares the stack with places in Operators, which start at 0, so it can't be mistaken for one.
constexpr int Parenthesis = -1;

// Bytes from 0x80 on count as letters, which keeps UTF-8 names in one piece. The cast is needed
// because isalpha isn't defined for negative values.
bool IsLetter(char c) { return std::isalpha(static_cast<unsigned char>(c)) || static_cast<unsigned char>(c) >= 0x80; }
bool IsDigit(char c) { return c >= '0' && c <= '9'; }
bool IsSpace(char c) { return std::isspace(static_cast<unsigned char>(c)); }

}  // namespace

Expression::Expression(std::string_view text) {
  std::vector<int> stack;  // of operators that wait for their right side
  int depth = 0;           // values that are there when the steps so far have run
  auto push = [&](Step step) {
    // A value adds 1, a binary operation takes two and leaves one, and ! changes nothing. So "1 >"
    // falls to 0 and throws.
    depth += step.kind == Step::Operation ? 1 - Operators[step.value].arguments : 1;
    if (depth < 1) throw std::runtime_error("An operation lacks a value");
    steps.push_back(step);
  };
  for (std::size_t at = 0; at < text.size();) {
    auto take = [&](auto fits) {
      auto end = at;
      while (end < text.size() && fits(text[end])) ++end;
      auto from = std::exchange(at, end);
      return text.substr(from, end - from);
    };
    char c = text[at];
    if (IsSpace(c)) {
      ++at;
    } else if (IsLetter(c)) {
      auto path = take([](char c) { return IsLetter(c) || IsDigit(c) || c == '.'; });
      // A path that occurs twice is stored twice, each with its own place.
      push({Step::Path, static_cast<int>(paths.size())});
      paths.emplace_back(path);
    } else if (IsDigit(c)) {
      auto digits = take(IsDigit);
      int value = 0;
      // Only digits get here, so the one possible failure is a number that doesn't fit an int.
      if (std::from_chars(digits.data(), digits.data() + digits.size(), value).ec != std::errc())
        throw std::runtime_error("Too large: " + std::string(digits));
      push({Step::Constant, value});
    } else if (c == '(') {
      stack.push_back(Parenthesis);
      ++at;
    } else if (c == ')') {
      // Runs what waits inside the brackets; the opening one stays on the stack for the check and
      // is removed after it.
      for (++at; !stack.empty() && stack.back() != Parenthesis; stack.pop_back()) push({Step::Operation, stack.back()});
      if (stack.empty()) throw std::runtime_error("Brackets are not matched");
      stack.pop_back();
    } else {
      // Takes all adjoining symbols as one operator, so "a && !b" needs its space: "&&!" is not in
      // the table.
      auto lexeme = take([](char c) { return !IsSpace(c) && !IsLetter(c) && !IsDigit(c) && c != '(' && c != ')'; });
      auto found = std::ranges::find(Operators, lexeme, &Operator::lexeme);
      if (found == std::end(Operators)) throw std::runtime_error("Unsupported function: " + std::string(lexeme));
      // Operators that bind at least as tightly run first, so equals go from left to right. In "a
      // || b && c" the || waits, which gives a b c && ||. A ! pushes nothing out, as its value is
      // still to come.
      if (found->arguments == 2)
        for (; !stack.empty() && stack.back() != Parenthesis && Operators[stack.back()].priority >= found->priority;
             stack.pop_back())
          push({Step::Operation, stack.back()});
      stack.push_back(static_cast<int>(found - Operators));
    }
  }
  for (; !stack.empty(); stack.pop_back()) {
    if (stack.back() == Parenthesis) throw std::runtime_error("Brackets are not matched");
    push({Step::Operation, stack.back()});
  }
  if (steps.empty()) throw std::runtime_error("The expression is empty");
}

int Expression::Evaluate(const std::function<int(std::size_t)>& valueOf) const {
  std::vector<int> values;
  for (auto& step : steps) {
    if (step.kind != Step::Operation) {
      values.push_back(step.kind == Step::Constant ? step.value : valueOf(static_cast<std::size_t>(step.value)));
      continue;
    }
    auto& operation = Operators[step.value];
    int right = 0;
    if (operation.arguments == 2) {
      // The right side was pushed last and comes off first: for "5 > 3" this is 3, and 5 is
      // replaced by the result 1.
      right = values.back();
      values.pop_back();
    }
    values.back() = operation.apply(values.back(), right);
  }
  return values.back();
}

}  // namespace binding
