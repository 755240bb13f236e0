/*
 * Collects what the REFLECT lines list and answers questions about types, fields and enumerations
 * by name or type_info. While the program starts, AddType and AddEnum only store their arguments;
 * the first lookup of a type builds the Table, which links bases, hands fields down and checks the
 * listing. After that the table stays as it is, so types must be listed before anyone asks. Values
 * are copied deeply in two steps, a plain assignment and then a walk that replaces shared objects
 * by copies of their own.
 */
#include "engine/core/reflect.h"

#include <cxxabi.h>

#include <algorithm>
#include <cstring>
#include <map>
#include <stdexcept>
#include <typeindex>
#include <unordered_map>

#include "engine/core/console.h"

namespace engine {
namespace {

// "painting::(anonymous namespace)::Blink" becomes {"painting", "Blink"}.
std::pair<std::string, std::string> SpaceAndName(const std::type_info& type) {
  int status = 0;
  std::unique_ptr<char, decltype(&std::free)> text(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                   &std::free);
  std::string full = text ? text.get() : type.name();
  // Template arguments go first, as they may contain "::" themselves: "engine::Ref<model::Item>"
  // must give "Ref".
  if (auto arguments = full.find('<'); arguments != full.npos) full.resize(arguments);
  constexpr std::string_view hidden = "(anonymous namespace)::";
  for (auto at = full.find(hidden); at != full.npos; at = full.find(hidden)) full.erase(at, hidden.size());
  auto end = full.rfind("::");
  if (end == full.npos) return {"", full};
  // Only the innermost namespace is kept: in "a::b::C" the last "::" is at 4 and the one before at
  // 1, which leaves "b" and "C".
  auto start = full.rfind("::", end - 1);
  start = start == full.npos ? 0 : start + 2;
  return {full.substr(start, end - start), full.substr(end + 2)};
}

struct Waiting {
  detail::TypeInit type;
  std::span<const detail::MemberInit> members;
};
// A static inside a function is made at its first use, so it is ready for whichever file lists a
// type first. The same holds for Enums.
std::vector<Waiting>& WaitingTypes() {
  static std::vector<Waiting> types;
  return types;
}
struct EnumInfo {
  std::vector<EnumValue> values;
  bool flags = false;
};
std::unordered_map<std::type_index, EnumInfo>& Enums() {
  static std::unordered_map<std::type_index, EnumInfo> enums;
  return enums;
}

// Shorter names come first: most comparisons end at the length.
bool NameBefore(std::string_view a, std::string_view b) { return a.size() != b.size() ? a.size() < b.size() : a < b; }

// Built in passes, because a type may be listed before its base: first every type gets its entry,
// then bases are linked, then fields are inherited. The maps point to the TypeInfo objects, which
// are held by unique_ptr and so stay in place while the vector grows. A wrong listing throws here.
struct Table {
  std::vector<std::unique_ptr<TypeInfo>> types;
  std::unordered_map<std::type_index, TypeInfo*> byType;
  std::unordered_multimap<std::string_view, TypeInfo*> byName;

  Table() {
    for (auto& [init, members] : WaitingTypes()) {
      if (byType.contains(*init.type)) throw std::logic_error(std::string(init.name) + " is listed twice");
      auto& info = *types.emplace_back(std::make_unique<TypeInfo>());
      info.name = init.name;
      // REFLECT may be given a qualified name; only its last part is used for lookups. The
      // namespace comes from the type_info instead.
      if (auto colon = info.name.rfind("::"); colon != info.name.npos) info.name.remove_prefix(colon + 2);
      info.space = SpaceAndName(*init.type).first;
      info.type = init.type;
      // Bases share the address of the whole object. Inherited field offsets and the untyped
      // pointers that make returns rely on this.
      if (!init.baseFirst)
        throw std::logic_error("The listed base of " + std::string(info.name) + " must be its first");
      info.make = init.make;
      info.hooks = init.hooks;
      for (auto& member : members) {
        if (member.invoke) info.methods.push_back({member.name, member.type, member.invoke});
        else info.fields.push_back({member.name, member.type, *static_cast<const std::ptrdiff_t*>(member.pointer)});
      }
      byType[*init.type] = &info;
      byName.emplace(info.name, &info);
    }
    for (auto& waiting : WaitingTypes()) {
      auto found = byType.find(*waiting.type.base);
      if (found == byType.end()) {
        // A type listed with base void is the root of its family and keeps a null base.
        if (*waiting.type.base == typeid(void)) continue;
        throw std::logic_error("The base of " + std::string(waiting.type.name) +
                               " is not listed: " + ShortName(*waiting.type.base));
      }
      TypeInfo &info = *byType[*waiting.type.type], &base = *found->second;
      if (std::exchange(info.base, &base)) continue;
      // Only abstract bases collect kinds, and only from types directly below them that can be
      // made.
      if (info.make && !base.make) base.kinds.push_back(&info);
      if (waiting.type.constant) base.constant = &info;
    }
    for (auto& info : types) {
      Inherit(*info);
      // FindKind searches by halves and needs this order; the namespace settles the order among
      // equal names.
      std::ranges::sort(info->kinds, {},
                        [](auto* kind) { return std::pair(kind->name, std::string_view(kind->space)); });
    }
  }

  // Puts the base's fields before the type's own, after the base has got those of its own base.
  // With A listing x and B below it listing y, B ends up with x, y.
  void Inherit(TypeInfo& info) {
    // A filled byName marks a type as done. Without this check a base that is reached again
    // through another type would get its inherited fields twice.
    if (!info.byName.empty()) return;
    if (info.base) {
      Inherit(*byType[*info.base->type]);
      info.fields.insert(info.fields.begin(), info.base->fields.begin(), info.base->fields.end());
    }
    for (auto& field : info.fields) info.byName.push_back(static_cast<std::uint16_t>(&field - info.fields.data()));
    auto name = [&](std::uint16_t field) { return info.fields[field].name; };
    // FindField searches with the same order, so the two must change together. Equal names end up
    // side by side, which lets adjacent_find catch a field that repeats one of the base.
    std::ranges::sort(info.byName, NameBefore, name);
    if (auto twice = std::ranges::adjacent_find(info.byName, {}, name); twice != info.byName.end())
      throw std::logic_error(std::string(info.name) + " has two fields " + std::string(name(*twice)));
  }
};
const Table& Types() {
  static const Table table;  // made when first asked: by then all files have listed their types
  return table;
}

// Replaces what a shallow copy shares with its source by copies.
void OwnWhatItHolds(const ValueType& type, void* value) {
  switch (type.kind) {
    case ValueType::Record:
      if (auto* info = type.Info())
        info->EachField([&](const Field& field) { OwnWhatItHolds(*field.type, field.In(value)); });
      break;
    case ValueType::Optional: {
      auto& optional = static_cast<const OptionalType&>(type);
      if (void* item = optional.Get(value)) OwnWhatItHolds(*optional.item, item);
      break;
    }
    case ValueType::List: {
      auto& list = static_cast<const ListType&>(type);
      // Kinds before Record are plain values that share nothing, so long lists of them need no
      // walk. The order of ValueType::Kind matters here.
      if (list.item->kind < ValueType::Record) break;
      for (std::size_t i = 0, count = list.Count(value); i < count; ++i) OwnWhatItHolds(*list.item, list.At(value, i));
      break;
    }
    case ValueType::Map: {
      auto& map = static_cast<const MapType&>(type);
      if (map.item->kind < ValueType::Record) break;
      for (std::size_t i = 0, count = map.Count(value); i < count; ++i)
        OwnWhatItHolds(*map.item, map.At(value, i).item);
      break;
    }
    case ValueType::Pointer: {
      auto& pointer = static_cast<const PointerType&>(type);
      void* shared = pointer.Get(value);
      const TypeInfo* info = shared ? FindType(*pointer.DynamicType(value)) : nullptr;
      if (!info || !info->make) break;  // of a type that nobody listed: stays shared
      void* part = MakeAs(*info, *pointer.target);
      // Set makes the value let go of the shared object, so a second pointer keeps that alive
      // until its fields have been read.
      std::shared_ptr<void> keep = pointer.New();
      pointer.Copy(keep.get(), value);
      pointer.Set(value, part);
      // CopyFields comes back here for pointers inside the object, so the whole tree is copied.
      // Two pointers to one object end up with a copy each.
      CopyFields(*info, pointer.Get(value), shared);
      break;
    }
    default: break;
  }
}

}  // namespace

void* FindService(const std::type_info& type, bool required) {
  void* service = findService ? findService(type, required) : nullptr;
  if (!service && required) throw std::runtime_error("There is no service " + ShortName(type));
  return service;
}

std::shared_ptr<void> ValueType::New() const {
  // The deleter calls back into this ValueType, which must outlive the value.
  return {Make(), [this](void* value) { Delete(value); }};
}

bool detail::AddType(const TypeInit& type, const MemberInit* members, std::size_t count) {
  // Only the address of the members is kept, so the array must last as long as the program;
  // REFLECT makes it static.
  WaitingTypes().push_back({type, {members, count}});
  return true;
}

bool detail::AddEnum(const std::type_info& type, bool flags, std::initializer_list<EnumValue> values) {
  Enums()[type] = {values, flags};
  return true;
}

const Field* TypeInfo::FindField(std::string_view wanted) const {
  auto name = [&](std::uint16_t field) { return fields[field].name; };
  // Names are ordered by length first, so "Id" comes before "Amount". The search stops at the
  // first place that isn't before the wanted name, which still has to be compared.
  auto found = std::ranges::lower_bound(byName, wanted, NameBefore, name);
  return found != byName.end() && name(*found) == wanted ? &fields[*found] : nullptr;
}

// Methods are not handed down as fields are, so the bases are walked. The nearest type wins when a
// name repeats.
const Method* TypeInfo::FindMethod(std::string_view wanted) const {
  for (auto* info = this; info; info = info->base)
    for (auto& method : info->methods)
      if (wanted == method.name) return &method;
  return nullptr;
}

bool TypeInfo::Is(const std::type_info& other) const {
  for (auto* info = this; info; info = info->base)
    if (*info->type == other) return true;
  return false;
}

const TypeInfo* TypeInfo::FindKind(std::string_view wanted) const {
  auto [first, last] = std::ranges::equal_range(kinds, wanted, {}, &TypeInfo::name);
  if (last - first > 1)
    throw std::logic_error("Two kinds of " + std::string(name) + " are called " + std::string(wanted) + ": in " +
                           first[0]->space + " and " + first[1]->space);
  return first == last ? nullptr : *first;
}

// Splits at the last dot: "model.Reward" asks for Reward in the namespace model. A second match
// below the base ends the search with null rather than letting the order of the table decide.
const TypeInfo* FindType(std::string_view name, const std::type_info& below) {
  std::string_view space;
  if (auto dot = name.rfind('.'); dot != name.npos) {
    space = name.substr(0, dot);
    name.remove_prefix(dot + 1);
  }
  const TypeInfo* found = nullptr;
  for (auto [it, end] = Types().byName.equal_range(name); it != end; ++it) {
    const TypeInfo* type = it->second;
    if (!type->Is(below) || (!space.empty() && type->space != space)) continue;
    if (found) {
      Console::Error("Which " + std::string(name) + ": " + found->space + " or " + type->space + "? Write space.Name");
      return nullptr;
    }
    found = type;
  }
  return found;
}

const TypeInfo* FindType(const std::type_info& type) {
  auto& types = Types().byType;
  auto found = types.find(type);
  return found == types.end() ? nullptr : found->second;
}

std::vector<const TypeInfo*> TypesBelow(const std::type_info& base) {
  std::vector<const TypeInfo*> below;
  for (auto& type : Types().types)
    if (type->make && *type->type != base && type->Is(base)) below.push_back(type.get());
  std::ranges::sort(below, {}, [](auto* type) { return std::pair(type->name, std::string_view(type->space)); });
  return below;
}

void RequireOwnNames(const std::type_info& base) {
  const TypeInfo* before = nullptr;
  // The list is sorted by name, so equal names are neighbours and a look at the one before is
  // enough.
  for (auto* type : TypesBelow(base)) {
    if (before && before->name == type->name)
      throw std::logic_error("Two kinds of " + ShortName(base) + " are called " + std::string(type->name) + ": in " +
                             before->space + " and " + type->space);
    before = type;
  }
}

std::string ShortName(const std::type_info& type) {
  if (auto* info = FindType(type)) return std::string(info->name);
  return SpaceAndName(type).second;
}

std::span<const EnumValue> EnumValues(const std::type_info& type) {
  auto found = Enums().find(type);
  if (found == Enums().end()) return {};
  return found->second.values;
}

const char* EnumName(const std::type_info& type, std::int64_t value) {
  for (auto& entry : EnumValues(type))
    if (entry.value == value) return entry.name;
  return nullptr;
}

// An exact name wins; otherwise flags are joined. With Left = 1 and Top = 2, 3 gives "Left,Top",
// while 5 leaves a rest of 4 that has no name and gives "5".
std::string EnumText(const std::type_info& type, std::int64_t value) {
  if (auto* name = EnumName(type, value)) return name;
  std::string names;
  std::int64_t rest = value;
  if (auto found = Enums().find(type); found != Enums().end() && found->second.flags)
    for (auto& entry : found->second.values)
      if (entry.value && (value & entry.value) == entry.value) {
        names += (names.empty() ? "" : ",") + std::string(entry.name);
        rest &= ~entry.value;
      }
  return names.empty() || rest ? std::to_string(value) : names;
}

std::optional<std::int64_t> EnumValueOf(const std::type_info& type, std::string_view name) {
  auto info = Enums().find(type);
  if (info == Enums().end()) return std::nullopt;
  auto& values = info->second.values;
  auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; };
  for (std::int64_t all = 0;;) {
    auto end = info->second.flags ? name.find(',') : name.npos;
    auto one = name.substr(0, end);
    // The exact spelling is tried first, so names that differ only in case can still be told
    // apart.
    auto found = std::ranges::find(values, one, &EnumValue::name);
    if (found == values.end())
      found = std::ranges::find_if(values, [&](const EnumValue& entry) {
        return std::ranges::equal(one, std::string_view(entry.name), {}, lower, lower);
      });
    if (found == values.end()) return std::nullopt;
    all |= found->value;
    if (end == name.npos) return all;
    // Skips the comma and the spaces after it. When nothing follows, min turns npos into the whole
    // length, and the empty name left over is looked up like any other.
    name.remove_prefix(std::min(name.size(), name.find_first_not_of(' ', end + 1)));
  }
}

std::int64_t ReadWhole(const ValueType& type, const void* value) {
  std::int64_t number = 0;
  std::memcpy(&number, value, type.size);  // little-endian, as all that we run on
  // Moves the value's top bit to the top of the 64 and back, which fills the upper bits with the
  // sign: four bytes of 0xFF read as -1, or as 4294967295 when unsigned.
  auto unused = 64 - 8 * type.size;
  return type.isSigned ? number << unused >> unused : number;
}

bool WriteWhole(const ValueType& type, void* value, std::int64_t number) {
  if (type.size < 8) {
    // What lies above the value's own bits must be all zeros, or all ones for a negative number in
    // a signed type. For 4 signed bytes, 2147483648 >> 31 is 1 and is refused, while -2147483648
    // >> 31 is -1 and fits. A refused number leaves the value untouched.
    auto bits = 8 * type.size - type.isSigned;
    if (number >> bits != 0 && (!type.isSigned || number >> bits != -1)) return false;
  }
  std::memcpy(value, &number, type.size);
  return true;
}

void CopyValue(const ValueType& type, void* to, const void* from) {
  type.Copy(to, from);
  OwnWhatItHolds(type, to);
}

// Both addresses must be those of whole objects of this type, since the offsets count from there.
// Members that were not listed keep what they have in the target.
void CopyFields(const TypeInfo& type, void* to, const void* from) {
  type.EachField([&](const Field& field) { CopyValue(*field.type, field.In(to), field.In(from)); });
}

void* MakeAs(const TypeInfo& type, const std::type_info& target) {
  // The address of the new object serves as that of its target part, because the Table accepts
  // only bases that come first.
  return type.make && type.Is(target) ? type.make() : nullptr;
}

}  // namespace engine
