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
  if (auto arguments = full.find('<'); arguments != full.npos) full.resize(arguments);
  for (std::string_view hidden = "(anonymous namespace)::"; auto at = full.find(hidden);) {
    if (at == full.npos) break;
    full.erase(at, hidden.size());
  }
  auto end = full.rfind("::");
  if (end == full.npos) return {"", full};
  auto start = full.rfind("::", end - 1);
  start = start == full.npos ? 0 : start + 2;
  return {full.substr(start, end - start), full.substr(end + 2)};
}

struct Waiting {
  detail::TypeInit type;
  std::vector<detail::MemberInit> (*members)();
};
std::vector<Waiting>& WaitingTypes() {
  static std::vector<Waiting> types;
  return types;
}
struct EnumInfo {
  std::vector<EnumValue> values;
};
std::unordered_map<std::type_index, EnumInfo>& Enums() {
  static std::unordered_map<std::type_index, EnumInfo> enums;
  return enums;
}

struct Table {
  std::vector<std::unique_ptr<TypeInfo>> types;
  std::unordered_map<std::type_index, TypeInfo*> byType;
  std::unordered_multimap<std::string_view, TypeInfo*> byName;

  Table() {
    for (auto& [init, members] : WaitingTypes()) {
      if (byType.contains(*init.type)) continue;
      auto& info = *types.emplace_back(std::make_unique<TypeInfo>());
      info.name = init.name;
      if (auto colon = info.name.rfind("::"); colon != info.name.npos) info.name.remove_prefix(colon + 2);
      info.space = SpaceAndName(*init.type).first;
      info.type = init.type;
      if (!init.baseFirst)
        throw std::logic_error("The listed base of " + std::string(info.name) + " must be its first");
      info.make = init.make;
      info.hooks = init.hooks;
      for (auto& member : members()) {
        if (member.call) info.methods.push_back({member.name, member.parameter, std::move(member.call)});
        else info.fields.push_back({member.name, member.type, member.at});
      }
      byType[*init.type] = &info;
      byName.emplace(info.name, &info);
    }
    for (auto& waiting : WaitingTypes())
      if (auto base = byType.find(*waiting.type.base); base != byType.end())
        byType[*waiting.type.type]->base = base->second;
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
      std::shared_ptr<void> keep = pointer.New();
      pointer.Copy(keep.get(), value);
      pointer.Set(value, part);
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

bool detail::AddType(const TypeInit& type, std::vector<MemberInit> (*members)()) {
  WaitingTypes().push_back({type, members});
  return true;
}

bool detail::AddEnum(const std::type_info& type, std::initializer_list<EnumValue> values) {
  Enums()[type].values = values;
  return true;
}

const Field* TypeInfo::FindField(std::string_view wanted) const {
  for (auto* info = this; info; info = info->base)
    for (auto& field : info->fields)
      if (wanted == field.name) return &field;
  return nullptr;
}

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

void TypeInfo::EachField(const std::function<void(const Field&)>& call) const {
  if (base) base->EachField(call);
  for (auto& field : fields) call(field);
}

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

std::optional<std::int64_t> EnumValueOf(const std::type_info& type, std::string_view name) {
  auto same = [&](const EnumValue& entry) {
    return std::ranges::equal(name, std::string_view(entry.name), {}, ::tolower, ::tolower);
  };
  auto values = EnumValues(type);
  auto found = std::ranges::find(values, name, &EnumValue::name);
  if (found == values.end()) found = std::ranges::find_if(values, same);
  if (found == values.end()) return std::nullopt;
  return found->value;
}

std::int64_t ReadEnum(const ValueType& type, const void* value) {
  switch (type.size) {
    case 1: return *static_cast<const std::int8_t*>(value);
    case 2: return *static_cast<const std::int16_t*>(value);
    case 4: return *static_cast<const std::int32_t*>(value);
    default: return *static_cast<const std::int64_t*>(value);
  }
}

void WriteEnum(const ValueType& type, void* value, std::int64_t number) {
  std::memcpy(value, &number, type.size);  // little-endian, as all that we run on
}

void CopyValue(const ValueType& type, void* to, const void* from) {
  type.Copy(to, from);
  OwnWhatItHolds(type, to);
}

void CopyFields(const TypeInfo& type, void* to, const void* from) {
  type.EachField([&](const Field& field) { CopyValue(*field.type, field.In(to), field.In(from)); });
}

void* MakeAs(const TypeInfo& type, const std::type_info& target) {
  return type.make && type.Is(target) ? type.make() : nullptr;
}

}  // namespace engine
