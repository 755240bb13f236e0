#pragma once
#include "engine/core/reflect.h"

namespace engine {

// Values as texts: attributes of views, constants in callbacks, keys of maps, fields that bindings show.
//
//   7   1.5   True   Gold   Left,Top                      numbers, flags, names of enumerations, joined ones
//   1,2   0,0,90                                          records of numbers; rotations as angles or as they are
//   #FFF   #FF8800   #FF880080   1,1,1,1.6                colours
//   0,0 1,1   0,0 0.5,1,2,-2 1,0   OutQuad                curves: time, value and perhaps slopes; or an ease
//   0 #FFF, 1 #000   0 #FFF, 1 #000, 0.5 0.2              gradients: colours, and alphas of their own
//   Icons/Gold                                            an asset, by its key
//   1 2 3                                                 lists: their items hold no blanks
void Parse(const ValueType& type, void* value, std::string_view text);  // throws and says what was wrong
std::string ToText(const ValueType& type, const void* value);

template <class T>
T Parse(std::string_view text) {
  T value{};
  Parse(valueType<T>, &value, text);
  return value;
}
template <class T>
std::string ToText(const T& value) {
  return ToText(valueType<T>, &value);
}

// Between numbers, flags, enumerations and texts. Fractions are rounded, halves to the even neighbour; without a source
// the result is 0, False or "". Throws for what can't be done.
void Convert(const ValueType& to, void* value, const ValueType& from, const void* source);
template <class T>
T Convert(const ValueType& from, const void* source) {
  T value{};
  Convert(valueType<T>, &value, from, source);
  return value;
}

namespace detail {
// A type whose text is more than its numbers.
struct TextForm {
  void (*parse)(void* value, std::string_view text);
  std::string (*text)(const void* value);
};
const TextForm* FindTextForm(const std::type_info& type);  // see values.cpp
std::string Quoted(std::string_view text);                 // for messages: not more than they can hold
[[noreturn]] void Refuse(std::string_view expected, std::string_view text);
}  // namespace detail

}  // namespace engine
