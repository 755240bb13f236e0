/*
 * Answers a yes-or-no question about the model and hands the answer on when it changes. Bind looks
 * up one property or, for an expression, each path in it, and follows what it finds. OnChange asks
 * again, turns the answer round if Invert is set and passes it to ApplyNewValue. Whatever fails in
 * Bind leaves the property, expression or operands empty, and Ask falls back on that sign.
 */
#include "game/binding/values/boolean_binding.h"

namespace binding {

// NULL is a macro, so only views can write it.
[[maybe_unused]] static const bool listed =
    engine::detail::AddEnum(typeid(BooleanBinding::Condition), false,
                            {{"NULL", BooleanBinding::NULL_},
                             ENGINE_EACH(ENGINE_ENUM_VALUE, BooleanBinding, BOOLEAN, EQUAL_TO_REFERENCE,
                                         GREATER_THAN_REFERENCE, LESS_THAN_REFERENCE, EMPTY, ENUM, EQUAL_TO_STRING,
                                         GREATER_OR_EQUAL_TO_REFERENCE, LESS_OR_EQUAL_TO_REFERENCE)});
REFLECT(BooleanBinding, Binding, CheckType, Reference, StringReference, DefaultValue, Invert, EvaluateExpression,
        EnumValues)

void BooleanBinding::Bind() {
  if (!EvaluateExpression) return Follow(property = FindProperty(Path));
  try {
    expression.emplace(Path);
  } catch (const std::exception& error) {  // then the answer is the default
    return Console::ErrorOnce(Object().Path() + ": \"" + Path + "\": " + error.what());
  }
  for (auto& path : expression->Paths()) {
    auto operand = FindProperty(path);
    // One missing operand empties the whole list, so its size no longer matches the number of
    // paths and Ask gives DefaultValue. An expression without paths, such as 1 > 0, still matches
    // with 0 and 0.
    if (!operand) return operands.clear();
    Follow(operand);
    operands.push_back(std::move(operand));
  }
}

// Leaves current as it is, so the same answer after a new Bind isn't applied again unless
// ResetValue was called.
void BooleanBinding::Unbind() {
  Binding::Unbind();
  property = nullptr;
  expression.reset();
  operands.clear();
}

bool HoldsNumber(const AnyProperty& property) {
  auto kind = property.Type().kind;
  return kind == ValueType::Bool || kind == ValueType::Int || kind == ValueType::Long || kind == ValueType::Float ||
         kind == ValueType::Double || kind == ValueType::Enum;
}

bool BooleanBinding::CanAsk(const AnyProperty& property) const {
  auto kind = property.Type().kind;
  if (EvaluateExpression) return HoldsNumber(property);
  switch (CheckType) {
    case BOOLEAN: return kind == ValueType::Bool;
    case EMPTY: return kind == ValueType::Text || HoldsNumber(property);  // which never is
    case EQUAL_TO_STRING: return kind == ValueType::Text;
    case ENUM: return kind == ValueType::Int || kind == ValueType::Enum;
    case NULL_: return true;
    default: return HoldsNumber(property) && kind != ValueType::Bool;
  }
}

bool BooleanBinding::Ask() const {
  if (EvaluateExpression) {
    if (!expression || operands.size() != expression->Paths().size()) return DefaultValue;
    // Rounds down: 2.7 counts as 2, and -0.5 as -1, which is true.
    return expression->Evaluate([&](std::size_t i) { return ToInt(std::floor(operands[i]->GetNumber())); }) != 0;
  }
  bool canAsk = property && CanAsk(*property);
  // The comparisons below read a missing or unfit property as 0 and don't use DefaultValue: with a
  // Reference of 5, LESS_THAN_REFERENCE is then true.
  double number = canAsk && HoldsNumber(*property) ? property->GetNumber() : 0;
  switch (CheckType) {
    case BOOLEAN: return canAsk ? property->GetBoolValue() : DefaultValue;
    case EMPTY: return canAsk ? property->GetStringValue().empty() : DefaultValue;
    case EQUAL_TO_STRING: return canAsk ? property->GetStringValue() == StringReference : DefaultValue;
    case ENUM: return canAsk ? std::ranges::count(EnumValues, static_cast<int>(number)) > 0 : DefaultValue;
    case NULL_: return canAsk ? property->IsNull() : DefaultValue;
    case EQUAL_TO_REFERENCE: return number == Reference;
    case GREATER_THAN_REFERENCE: return number > Reference;
    case LESS_THAN_REFERENCE: return number < Reference;
    case GREATER_OR_EQUAL_TO_REFERENCE: return number >= Reference;
    case LESS_OR_EQUAL_TO_REFERENCE: return number <= Reference;
  }
  return DefaultValue;
}

void BooleanBinding::OnChange() {
  bool result = Ask() != Invert;
  // Before the first answer current is empty and equals neither, so that answer is applied even
  // when it is false.
  if (current == result) return;
  current = result;
  ApplyNewValue(result);
}

}  // namespace binding
