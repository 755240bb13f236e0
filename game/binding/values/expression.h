#pragma once
#include <functional>
#include <string>
#include <vector>

namespace binding {

// A question about a model: "Count > 0 && !IsLocked". Values are whole numbers, whatever is not 0 is true.
class Expression {
public:
  explicit Expression(std::string_view text);  // throws when it is none
  const std::vector<std::string>& Paths() const { return paths; }
  int Evaluate(const std::function<int(std::size_t path)>& valueOf) const;

private:
  struct Step {
    enum Kind { Constant, Path, Operation } kind;
    int value;  // the constant, or the place of the path or operation
  };
  std::vector<Step> steps;  // operands before their operation
  std::vector<std::string> paths;
};

}  // namespace binding
