#pragma once
#include <boost/json/array.hpp>
#include <boost/json/object.hpp>
#include <boost/json/value.hpp>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/core/convert.h"

// JSON: documents, and objects of listed types read from them and written. Any thread.
namespace engine {

// Members keep their order; whole numbers have 64 bits and stay apart from fractional ones; what is inserted is copied.
using Json = boost::json::value;
using JsonObject = boost::json::object;
using JsonArray = boost::json::array;

Json ParseJson(std::string_view text);  // throws and says in which line
// Twice as quick, for what is not kept: all its memory is freed together, that of replaced members included.
Json ParseJsonToRead(std::string_view text);

namespace detail {
void FillMember(const ValueType& type, void* value, const Json& json, std::string_view name);
}

// Members of a document. Without the member the first answers null, the second 0, false or "", the third throws; for a
// value of another kind both throw.
const Json* FindMember(const Json& json, std::string_view name);
Json* FindMember(Json& json, std::string_view name);
template <class T>
T ReadMember(const Json& json, std::string_view name);
template <class T>
T RequireMember(const Json& json, std::string_view name);

// Fills what is there, in place. Unknown members are skipped, absent ones keep their value, lists and maps are
// replaced, null empties. Below an abstract type "$Type" names the kind, wherever it stands. A failure throws with its
// path, as in "Events.3.Reward.Amount: expected a whole number", and leaves the rest as filled so far.
void FillValue(const ValueType& type, void* value, const Json& json);
void FillObject(const std::type_info& type, void* object, const Json& json);  // of exactly this type
template <class T>
void Fill(T& object, const Json& json) {
  if constexpr (std::is_polymorphic_v<T>) FillObject(typeid(object), dynamic_cast<void*>(&object), json);
  else FillValue(valueType<T>, &object, json);
}

// Every field under its name, the base's first; enumerations as numbers, numbers in their shortest form.
std::string Write(const Json& json, bool indented = false);
std::string WriteValue(const ValueType& type, const void* value, bool indented = false);
std::string WriteObject(const std::type_info& type, const void* object, bool indented = false);
template <class T>
std::string Write(const T& object, bool indented = false) {
  if constexpr (std::is_polymorphic_v<T>)
    return WriteObject(typeid(object), dynamic_cast<const void*>(&object), indented);
  else return WriteValue(valueType<T>, &object, indented);
}
template <class T>
Json ToJson(const T& object) {
  return ParseJson(Write(object));
}

template <class T>
T ReadMember(const Json& json, std::string_view name) {
  T value{};
  if (auto* member = FindMember(json, name)) detail::FillMember(valueType<T>, &value, *member, name);
  return value;
}
template <class T>
T RequireMember(const Json& json, std::string_view name) {
  if (auto* member = FindMember(json, name); !member || member->is_null())
    throw std::runtime_error(std::string(name) + " is missing");
  return ReadMember<T>(json, name);
}

}  // namespace engine
