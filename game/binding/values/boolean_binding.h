#pragma once
#include "game/binding/binding.h"
#include "game/binding/values/expression.h"

namespace binding {

bool HoldsNumber(const AnyProperty& property);  // also a flag or an enumeration

// Turns a yes-or-no question about the model into a change of the view. It asks one property by a condition, or
// evaluates an expression over several.
struct BooleanBinding : Binding {
  enum Condition {
    BOOLEAN = 0,
    EQUAL_TO_REFERENCE = 1,
    GREATER_THAN_REFERENCE = 2,
    LESS_THAN_REFERENCE = 3,
    EMPTY = 4,
    ENUM = 6,
    EQUAL_TO_STRING = 7,
    NULL_ = 8,
    GREATER_OR_EQUAL_TO_REFERENCE = 9,
    LESS_OR_EQUAL_TO_REFERENCE = 10
  };
  Condition CheckType = BOOLEAN;
  double Reference = 0;
  std::string StringReference;
  bool DefaultValue = false;  // when the question can't be answered
  bool Invert = false;
  bool EvaluateExpression = false;
  std::vector<int> EnumValues;

  bool CanAsk(const AnyProperty& property) const;  // whether the question makes sense for this type of value

protected:
  virtual void ApplyNewValue(bool newValue) = 0;  // only when the answer has changed
  void ResetValue() { current.reset(); }
  std::optional<bool> GetCurrentValue() const { return current; }

  void Bind() override;
  void Unbind() override;
  void OnChange() override;

private:
  bool Ask() const;
  std::shared_ptr<AnyProperty> property;
  std::optional<Expression> expression;
  std::vector<std::shared_ptr<AnyProperty>> operands;
  std::optional<bool> current;
};

}  // namespace binding
