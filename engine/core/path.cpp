/*
 * Walks a dotted path through objects of which only the address and the listed type are known.
 * Each step leads from one Member to the next, and the kind of the value reached decides whether
 * the name is a field, a place or Id, a key or a table entry. A step that leads nowhere throws.
 * The result points into the object itself, so SetMember changes it in place.
 */
#include "engine/core/path.h"

#include <charconv>

namespace engine {
namespace {

Member FindField(const TypeInfo* info, void* object, std::string_view name) {
  auto* field = info && object ? info->FindField(name) : nullptr;
  if (!field) throw std::runtime_error("Member " + std::string(name) + " not found");
  return {field->type, field->In(object)};
}

// The object that a record is or a pointer owns.
std::pair<const TypeInfo*, void*> ObjectOf(const Member& member) {
  if (member.type->kind != ValueType::Pointer) return {member.type->Info(), member.value};
  auto& pointer = static_cast<const PointerType&>(*member.type);
  // Goes by the dynamic type, so fields of a derived type are found, too. An empty pointer gives
  // two nulls, which FindField answers by throwing.
  auto* type = pointer.DynamicType(member.value);
  return {type ? FindType(*type) : nullptr, pointer.Get(member.value)};
}

Member FindItem(const ListType& type, void* list, std::string_view name) {
  auto count = type.Count(list);
  std::size_t index = 0;
  // A name of digits alone is a place and never an Id: among 3 elements "2" is the last and "3"
  // throws. A number too big for the index throws as well, while "12a" goes on to the search by
  // Id.
  if (auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), index);
      end == name.data() + name.size() && !name.empty()) {
    if (error == std::errc() && index < count) return {type.item, type.At(list, index)};
    throw std::runtime_error("There is no element " + std::string(name) + " among " + std::to_string(count));
  }
  // An empty list counts as having ids, so its error says that the element is missing, not that
  // the elements lack an Id.
  bool haveIds = count == 0;
  for (std::size_t i = 0; i < count; ++i) {
    Member item{type.item, type.At(list, i)};
    auto [info, object] = ObjectOf(item);
    auto* id = info && object ? info->FindField("Id") : nullptr;
    if (!id) continue;
    if (ToText(*id->type, id->In(object)) == name) return item;
    haveIds = true;
  }
  if (haveIds) throw std::runtime_error("Can't find element with id = " + std::string(name) + " in collection");
  throw std::runtime_error("Can't access to element of list by Id (" + std::string(name) +
                           "). Please implement IReferable interface for elements");
}

Member Next(const Member& from, std::string_view name) {
  switch (from.type->kind) {
    case ValueType::List: return FindItem(static_cast<const ListType&>(*from.type), from.value, name);
    case ValueType::Map: {
      auto& map = static_cast<const MapType&>(*from.type);
      // The name goes through the key's type and back, so both sides are compared in the spelling
      // that ToText gives.
      auto key = map.key->New();
      Parse(*map.key, key.get(), name);
      auto wanted = ToText(*map.key, key.get());
      for (std::size_t i = 0, count = map.Count(from.value); i < count; ++i)
        if (auto entry = map.At(from.value, i); ToText(*map.key, entry.key) == wanted) return {map.item, entry.item};
      throw std::runtime_error("Member " + std::string(name) + " not found");
    }
    case ValueType::Table: {
      auto& table = static_cast<const TableType&>(*from.type);
      for (std::size_t i = 0, count = table.Count(from.value); i < count; ++i)
        if (auto member = table.At(from.value, i); member.name == name) return {member.type, member.value};
      throw std::runtime_error("Member " + std::string(name) + " not found");
    }
    case ValueType::Optional: {
      auto& optional = static_cast<const OptionalType&>(*from.type);
      // An optional takes no step of its own: the same name is looked up in what it holds.
      if (void* item = optional.Get(from.value)) return Next({optional.item, item}, name);
      throw std::runtime_error("Member " + std::string(name) + " not found");
    }
    default: {
      auto [info, object] = ObjectOf(from);
      return FindField(info, object, name);
    }
  }
}

}  // namespace

Member FindByPath(Member from, std::string_view path) {
  for (;;) {
    auto dot = path.find('.');
    from = Next(from, path.substr(0, dot));
    if (dot == path.npos) return from;
    path.remove_prefix(dot + 1);
  }
}

Member detail::FindByPath(const std::type_info& type, void* object, std::string_view path) {
  auto dot = path.find('.');
  // The start has no ValueType, only a listed type, so the first name must be a field.
  Member member = FindField(FindType(type), object, path.substr(0, dot));
  return dot == path.npos ? member : engine::FindByPath(member, path.substr(dot + 1));
}

void SetMember(const Member& member, const Json& json) {
  // The new value is filled apart from the member: if that throws, the member still has its old
  // one.
  auto value = member.type->New();
  FillValue(*member.type, value.get(), json);
  member.type->Copy(member.value, value.get());
}

}  // namespace engine
