/*
 * Turns values described by a ValueType into text and back, and converts between types known only
 * at run time. Parse and ToText switch on the kind and call themselves for what lists, optionals
 * and records hold. Convert first settles optionals, missing sources and equal types, then goes
 * through text if one side is text, and else through Number. Refusals are thrown as
 * std::runtime_error, and the target may be partly written by then.
 */
#include "engine/core/convert.h"

#include <charconv>
#include <cmath>
#include <limits>
#include <stdexcept>

#include "engine/core/format.h"
#include "engine/core/math.h"
#include "engine/core/text.h"

namespace engine {
namespace {

using detail::Quoted, detail::Refuse;

// from_chars skips no blanks and takes no plus sign, so both are removed first. It must then use
// up the rest: "12px" stops at p and is refused.
template <class T>
T ParseNumber(std::string_view text, std::string_view expected) {
  auto digits = Trim(text);
  // A plus before a minus stays, so "+-5" is refused instead of read as -5.
  if (digits.starts_with('+') && !digits.starts_with("+-")) digits.remove_prefix(1);
  T number{};
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
  if (error == std::errc::result_out_of_range) throw std::runtime_error(Quoted(text) + " is out of range");
  if (error != std::errc() || end != digits.data() + digits.size()) Refuse(expected, text);
  // from_chars also reads "inf" and "nan" as fractions; neither is let through.
  if constexpr (std::is_floating_point_v<T>)
    if (!std::isfinite(number)) Refuse(expected, text);
  return number;
}

bool ParseFlag(std::string_view text) {
  auto word = Trim(text);
  auto is = [&](std::string_view lower) {
    return std::ranges::equal(word, lower, {}, [](char c) { return c >= 'A' && c <= 'Z' ? c + 32 : c; });
  };
  if (is("true") || word == "1") return true;
  if (is("false") || word == "0") return false;
  Refuse("True or False", text);
}

void SetWhole(const ValueType& type, void* value, std::int64_t number) {
  if (!WriteWhole(type, value, number)) throw std::runtime_error(std::to_string(number) + " is out of range");
}

void ParseEnum(const ValueType& type, void* value, std::string_view text) {
  auto name = Trim(text);
  if (auto number = EnumValueOf(*type.type, name)) return SetWhole(type, value, *number);
  // Names were tried first. A number is taken even if no name belongs to it; "5-" gets past this
  // check but fails in ParseNumber.
  if (!name.empty() && name.find_first_not_of("-0123456789") == name.npos)
    return SetWhole(type, value, ParseNumber<std::int64_t>(name, "a number"));
  throw std::runtime_error("there is no " + ShortName(*type.type) + " " + Quoted(text));
}

// ---- records of numbers ----

bool IsNumbers(const TypeInfo* info) {
  // Leans on the order of kinds in ValueType: one placed between Int and Double would count as a
  // number here.
  return info && !info->fields.empty() && std::ranges::all_of(info->fields, [](const Field& field) {
           return (field.type->kind >= ValueType::Int && field.type->kind <= ValueType::Double) ||
                  (field.type->kind == ValueType::Record && IsNumbers(field.type->Info()));
         });
}

std::size_t CountNumbers(const TypeInfo& info) {
  std::size_t count = 0;
  for (auto& field : info.fields) count += field.type->Info() ? CountNumbers(*field.type->Info()) : 1;
  return count;
}

// All levels share the text and shorten it. For a pair followed by a single number, "1,2,3" goes
// to the inner call, which leaves "3" for the outer.
void ParseNumbers(const TypeInfo& info, void* record, std::string_view& text) {
  for (auto& field : info.fields) {
    if (auto* inner = field.type->Info()) {
      ParseNumbers(*inner, field.In(record), text);
      continue;
    }
    auto comma = text.find(',');
    Parse(*field.type, field.In(record), text.substr(0, comma));
    // The last number has no comma behind it, and npos + 1 would wrap to 0 and remove nothing.
    text.remove_prefix(comma == text.npos ? text.size() : comma + 1);
  }
}

// A comma is written once text holds something, across nested records too, so the caller must
// start with an empty string.
void WriteNumbers(const TypeInfo& info, const void* record, std::string& text) {
  for (auto& field : info.fields) {
    if (auto* inner = field.type->Info()) WriteNumbers(*inner, field.In(record), text);
    else text += (text.empty() ? "" : ",") + ToText(*field.type, field.In(record));
  }
}

[[noreturn]] void RefuseKind(const ValueType& type) {
  throw std::runtime_error("a " + ShortName(*type.type) + " has no text form");
}

void ParseRecord(const ValueType& type, void* value, std::string_view text) {
  // A text form of its own goes before the plain numbers, here as in ToText, so that both
  // directions agree.
  if (auto* form = detail::FindTextForm(*type.type)) return form->parse(value, text);
  auto* info = type.Info();
  if (!IsNumbers(info)) RefuseKind(type);
  auto count = CountNumbers(*info);
  // Counted before anything is written: "1,2,3" has two commas, so three numbers, and a record of
  // two is refused while still unchanged.
  if (static_cast<std::size_t>(std::ranges::count(text, ',')) + 1 != count)
    Refuse(std::to_string(count) + " numbers parted by commas", text);
  ParseNumbers(*info, value, text);
}

void ParseList(const ListType& type, void* list, std::string_view text) {
  type.Resize(list, 0);
  for (text = Trim(text); !text.empty(); text = Trim(text)) {
    auto end = std::min(text.find_first_of(" \t\r\n"), text.size());
    // The item is added first and filled in place, so a failure leaves the new item in the list
    // behind those already read.
    Parse(*type.item, type.Add(list), text.substr(0, end));
    text.remove_prefix(end);
  }
}

// ---- conversions ----

// A number as it is: whole ones have 64 bits, which a double can't hold.
struct Number {
  bool isWhole;
  std::int64_t whole;
  double fraction;
};

Number ReadNumber(const ValueType& type, const void* value) {
  switch (type.kind) {
    case ValueType::Bool: return {true, *static_cast<const bool*>(value), 0};
    case ValueType::Int:
    case ValueType::Long:
    case ValueType::Enum: return {true, ReadWhole(type, value), 0};
    case ValueType::Float: return {false, 0, *static_cast<const float*>(value)};
    case ValueType::Double: return {false, 0, *static_cast<const double*>(value)};
    default: throw std::runtime_error("a " + ShortName(*type.type) + " is no number");
  }
}

}  // namespace

std::string detail::Quoted(std::string_view text) {
  auto shown = FirstCodePoints(text, 60);
  return "\"" + std::string(shown) + (shown.size() < text.size() ? "…\"" : "\"");
}
void detail::Refuse(std::string_view expected, std::string_view text) {
  throw std::runtime_error("expected " + std::string(expected) + ", not " + Quoted(text));
}

void Parse(const ValueType& type, void* value, std::string_view text) {
  switch (type.kind) {
    case ValueType::Bool: *static_cast<bool*>(value) = ParseFlag(text); break;
    case ValueType::Int:
    // Both kinds are read with 64 bits; SetWhole then refuses what the field can't hold.
    case ValueType::Long: SetWhole(type, value, ParseNumber<std::int64_t>(text, "a whole number")); break;
    case ValueType::Float: *static_cast<float*>(value) = ParseNumber<float>(text, "a number"); break;
    case ValueType::Double: *static_cast<double*>(value) = ParseNumber<double>(text, "a number"); break;
    case ValueType::Text: *static_cast<std::string*>(value) = text; break;
    case ValueType::Enum: ParseEnum(type, value, text); break;
    case ValueType::Record: ParseRecord(type, value, text); break;
    case ValueType::List: ParseList(static_cast<const ListType&>(type), value, text); break;
    case ValueType::Asset: {
      auto& asset = static_cast<const AssetType&>(type);
      if (!asset.Set(value, text))
        throw std::runtime_error("there is no " + ShortName(*asset.target) + " " + Quoted(text));
      break;
    }
    case ValueType::Optional: {
      auto& optional = static_cast<const OptionalType&>(type);
      // An empty text means no value, except for an optional text, where it is a value itself.
      // Emplace runs before the parsing, so a failure doesn't bring back the old state.
      if (text.empty() && optional.item->kind != ValueType::Text) type.Reset(value);
      else Parse(*optional.item, optional.Emplace(value), text);
      break;
    }
    default: RefuseKind(type);
  }
}

std::string ToText(const ValueType& type, const void* value) {
  switch (type.kind) {
    case ValueType::Bool: return *static_cast<const bool*>(value) ? "True" : "False";
    case ValueType::Int:
    case ValueType::Long: return std::to_string(ReadWhole(type, value));
    case ValueType::Float: return NumberText(*static_cast<const float*>(value));
    case ValueType::Double: return NumberText(*static_cast<const double*>(value));
    case ValueType::Text: return *static_cast<const std::string*>(value);
    case ValueType::Enum: return EnumText(*type.type, ReadWhole(type, value));
    case ValueType::Asset: return std::string(static_cast<const AssetType&>(type).Key(value));
    case ValueType::Record: {
      if (auto* form = detail::FindTextForm(*type.type)) return form->text(value);
      if (!IsNumbers(type.Info())) RefuseKind(type);
      std::string text;
      WriteNumbers(*type.Info(), value, text);
      return text;
    }
    case ValueType::Optional: {
      auto& optional = static_cast<const OptionalType&>(type);
      const void* item = optional.Get(const_cast<void*>(value));
      return item ? ToText(*optional.item, item) : "";
    }
    case ValueType::List: {
      auto& list = static_cast<const ListType&>(type);
      std::string text;
      for (std::size_t i = 0, count = list.Count(value); i < count; ++i)
        text += (i ? " " : "") + ToText(*list.item, list.At(const_cast<void*>(value), i));
      return text;
    }
    default: RefuseKind(type);
  }
}

void Convert(const ValueType& to, void* value, const ValueType& from, const void* source) {
  // Optionals are opened before types are compared, so an empty one becomes a null source and
  // resets the target in the next call.
  if (source && from.kind == ValueType::Optional) {
    auto& optional = static_cast<const OptionalType&>(from);
    return Convert(to, value, *optional.item, optional.Get(const_cast<void*>(source)));
  }
  if (!source) return to.Reset(value);
  if (*to.type == *from.type) return to.Copy(value, source);
  if (to.kind == ValueType::Optional) {
    auto& optional = static_cast<const OptionalType&>(to);
    return Convert(*optional.item, optional.Emplace(value), from, source);
  }
  // Text follows the rules of Parse, not those of numbers: "2.6" is refused for an Int, while a
  // Double of 2.6 is rounded to 3.
  if (from.kind == ValueType::Text) return Parse(to, value, *static_cast<const std::string*>(source));
  if (to.kind == ValueType::Text) {
    *static_cast<std::string*>(value) = ToText(from, source);
    return;
  }
  auto [isWhole, whole, fraction] = ReadNumber(from, source);
  // For flags and fractions. Whole sources reach whole targets without it, because
  // 9007199254740993 would become 9007199254740992 as a double.
  double number = isWhole ? static_cast<double>(whole) : fraction;
  switch (to.kind) {
    case ValueType::Bool: *static_cast<bool*>(value) = number != 0; break;
    case ValueType::Int:
    case ValueType::Long:
    case ValueType::Enum:
      if (!isWhole) {
        number = Round(number);
        // Casting a double beyond 64 bits is undefined. 2^63 itself is one too many, so the upper
        // end is open; the negated test also catches NaN, which fails both comparisons.
        if (!(number >= -0x1p63 && number < 0x1p63)) throw std::runtime_error(NumberText(number) + " is out of range");
        whole = static_cast<std::int64_t>(number);
      }
      SetWhole(to, value, whole);
      break;
    case ValueType::Float: *static_cast<float*>(value) = static_cast<float>(number); break;
    case ValueType::Double: *static_cast<double*>(value) = number; break;
    // Reached with a number as source and, for example, a record, list or asset as target; texts
    // and optionals have returned above.
    default: throw std::runtime_error("a " + ShortName(*from.type) + " can't become a " + ShortName(*to.type));
  }
}

}  // namespace engine
