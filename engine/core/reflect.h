#pragma once
#include <array>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/core/create.h"
#include "engine/core/each.h"
#include "engine/core/ordered_map.h"
#include "engine/core/ref.h"

// The table of types: everything that content, saved games and bindings reach by name. One line below a type's
// definition, in a .cpp, makes it known:
//
//   REFLECT(HasResourceRestrictionDef, RestrictionDef, Type, Amount)      type, base or void, fields and methods
//   REFLECT_ENUM(ResourceType, Gold, Energy)
//
// Fields are of the kinds below; methods take nothing or one value.
namespace engine {

struct TypeInfo;
const TypeInfo* FindType(const std::type_info& type);  // null when it was never listed

// What can be done with a value of which only the address is known. One for each type of field, not for each class.
struct ValueType {
  enum Kind {
    Bool,
    Int,
    Long,
    Float,
    Double,
    Text,
    Enum,
    Record,
    Optional,
    List,
    Map,
    Pointer,
    Reference,
    Asset,
    Table,
    Other
  };
  Kind kind;
  bool isSigned;  // of whole numbers and enumerations
  const std::type_info* type;
  std::size_t size;

  constexpr ValueType(Kind kind, const std::type_info& type, std::size_t size, bool isSigned = true)
      : kind(kind), isSigned(isSigned), type(&type), size(size) {}
  virtual void Copy(void* to, const void* from) const = 0;
  virtual void Reset(void* value) const = 0;  // back to what it holds when made
  virtual void* Make() const = 0;
  virtual void Delete(void* value) const = 0;
  std::shared_ptr<void> New() const;
  virtual const TypeInfo* Info() const { return nullptr; }  // of a record or what a pointer owns, when it is listed
};

struct OptionalType : ValueType {
  const ValueType* item;
  constexpr OptionalType(const std::type_info& type, std::size_t size, const ValueType* item)
      : ValueType(Optional, type, size), item(item) {}
  virtual void* Get(void* optional) const = 0;      // null when empty
  virtual void* Emplace(void* optional) const = 0;  // keeps what is there
};

struct ListType : ValueType {
  const ValueType* item;
  constexpr ListType(const std::type_info& type, std::size_t size, const ValueType* item)
      : ValueType(List, type, size), item(item) {}
  virtual std::size_t Count(const void* list) const = 0;
  virtual void* At(void* list, std::size_t index) const = 0;  // the next one lies item->size further
  virtual void Resize(void* list, std::size_t count) const = 0;
  void* Add(void* list) const {
    auto count = Count(list);
    Resize(list, count + 1);
    return At(list, count);
  }
};

struct MapType : ValueType {
  const ValueType *key, *item;
  constexpr MapType(const std::type_info& type, std::size_t size, const ValueType* key, const ValueType* item)
      : ValueType(Map, type, size), key(key), item(item) {}
  struct Entry {
    void *key, *item;
  };
  virtual std::size_t Count(const void* map) const = 0;
  virtual Entry At(void* map, std::size_t index) const = 0;
  virtual void Resize(void* map, std::size_t count) const = 0;
};

// An owned object of a type below `target`.
struct PointerType : ValueType {
  const std::type_info* target;
  constexpr PointerType(const std::type_info& type, std::size_t size, const std::type_info& target)
      : ValueType(Pointer, type, size), target(&target) {}
  virtual void* Get(const void* pointer) const = 0;                          // the whole object; null when empty
  virtual const std::type_info* DynamicType(const void* pointer) const = 0;  // null when empty
  virtual void Set(void* pointer, void* object) const = 0;                   // as the `target` part of a new object
};

// A Ref to a node or component.
struct ReferenceType : ValueType {
  const std::type_info* target;
  constexpr ReferenceType(const std::type_info& type, std::size_t size, const std::type_info& target)
      : ValueType(Reference, type, size), target(&target) {}
  virtual Living* Get(const void* reference) const = 0;
  virtual bool Set(void* reference, Living* object) const = 0;  // false, and empty, when it is of another type
};

// An Asset: what is loaded by its key.
struct AssetType : ValueType {
  const std::type_info* target;
  constexpr AssetType(const std::type_info& type, std::size_t size, const std::type_info& target)
      : ValueType(Asset, type, size), target(&target) {}
  virtual std::string_view Key(const void* asset) const = 0;      // empty when it holds nothing
  virtual bool Set(void* asset, std::string_view key) const = 0;  // loads it; false, and empty, when it can't
};

// An object whose members are known only when the game runs.
struct TableType : ValueType {
  struct Member {
    std::string_view name;
    const ValueType* type;
    void* value;
  };
  constexpr TableType(const std::type_info& type, std::size_t size) : ValueType(Table, type, size) {}
  virtual std::size_t Count(const void* table) const = 0;
  virtual Member At(const void* table, std::size_t index) const = 0;
};

namespace detail {

template <class T>
const TypeInfo* InfoOf() {
  static const TypeInfo* info = FindType(typeid(T));
  return info;
}

template <class T, class Base>
struct Valued : Base {
  using Base::Base;
  void Copy(void* to, const void* from) const override {
    if constexpr (std::is_copy_assignable_v<T>) *static_cast<T*>(to) = *static_cast<const T*>(from);
  }
  void Reset(void* value) const override {
    if constexpr (std::is_default_constructible_v<T> && std::is_move_assignable_v<T>) *static_cast<T*>(value) = T{};
  }
  void* Make() const override {
    if constexpr (std::is_default_constructible_v<T>) return new T();
    else return nullptr;
  }
  void Delete(void* value) const override { delete static_cast<T*>(value); }
};

template <class T>
constexpr ValueType::Kind PlainKind() {
  if constexpr (std::is_same_v<T, bool>) return ValueType::Bool;
  else if constexpr (std::is_enum_v<T>) return ValueType::Enum;
  else if constexpr (std::is_integral_v<T>) return sizeof(T) == 8 ? ValueType::Long : ValueType::Int;
  else if constexpr (std::is_same_v<T, float>) return ValueType::Float;
  else if constexpr (std::is_same_v<T, double>) return ValueType::Double;
  else if constexpr (std::is_same_v<T, std::string>) return ValueType::Text;
  else return ValueType::Record;
}
template <class T>
constexpr bool IsSigned() {
  if constexpr (std::is_enum_v<T>) return std::is_signed_v<std::underlying_type_t<T>>;
  else return std::is_signed_v<T>;
}

}  // namespace detail

// Specialise this to add a kind of field. `Type` is made without arguments.
template <class T>
struct ValueTypeFor {
  static constexpr auto Kind = detail::PlainKind<T>();
  static_assert(Kind != ValueType::Int || sizeof(T) == 4, "whole numbers have 32 or 64 bits");
  static_assert(Kind != ValueType::Long || std::is_signed_v<T>, "whole numbers of 64 bits are signed");
  struct Type : detail::Valued<T, ValueType> {
    constexpr Type() : detail::Valued<T, ValueType>(Kind, typeid(T), sizeof(T), detail::IsSigned<T>()) {}
    const TypeInfo* Info() const override {
      if constexpr (Kind == ValueType::Record) return detail::InfoOf<T>();
      else return nullptr;
    }
  };
};

template <class T>
inline constexpr typename ValueTypeFor<T>::Type valueType{};

template <class T>
struct ValueTypeFor<std::optional<T>> {
  using Self = std::optional<T>;
  struct Type : detail::Valued<Self, OptionalType> {
    constexpr Type() : detail::Valued<Self, OptionalType>(typeid(Self), sizeof(Self), &valueType<T>) {}
    void* Get(void* o) const override { return *static_cast<Self*>(o) ? &**static_cast<Self*>(o) : nullptr; }
    void* Emplace(void* o) const override {
      auto& self = *static_cast<Self*>(o);
      return self ? &*self : &self.emplace();
    }
  };
};

template <class T>
struct ValueTypeFor<std::vector<T>> {
  static_assert(!std::is_same_v<T, bool>, "a list of flags is a list of int");
  using Self = std::vector<T>;
  struct Type : detail::Valued<Self, ListType> {
    constexpr Type() : detail::Valued<Self, ListType>(typeid(Self), sizeof(Self), &valueType<T>) {}
    std::size_t Count(const void* l) const override { return static_cast<const Self*>(l)->size(); }
    void* At(void* l, std::size_t i) const override { return &(*static_cast<Self*>(l))[i]; }
    void Resize(void* l, std::size_t count) const override { static_cast<Self*>(l)->resize(count); }
  };
};

template <class K, class V>
struct ValueTypeFor<OrderedMap<K, V>> {
  using Self = OrderedMap<K, V>;
  struct Type : detail::Valued<Self, MapType> {
    constexpr Type() : detail::Valued<Self, MapType>(typeid(Self), sizeof(Self), &valueType<K>, &valueType<V>) {}
    std::size_t Count(const void* m) const override { return static_cast<const Self*>(m)->size(); }
    MapType::Entry At(void* m, std::size_t i) const override {
      auto& entry = static_cast<Self*>(m)->data()[i];  // [i] would look for a key
      return {&entry.first, &entry.second};
    }
    void Resize(void* m, std::size_t count) const override { static_cast<Self*>(m)->resize(count); }
  };
};

template <class T>
struct ValueTypeFor<std::shared_ptr<T>> {
  using Self = std::shared_ptr<T>;
  struct Type : detail::Valued<Self, PointerType> {
    constexpr Type() : detail::Valued<Self, PointerType>(typeid(Self), sizeof(Self), typeid(T)) {}
    const TypeInfo* Info() const override { return detail::InfoOf<T>(); }
    void* Get(const void* p) const override {
      T* object = static_cast<const Self*>(p)->get();
      if constexpr (std::is_polymorphic_v<T>)
        return object ? const_cast<void*>(dynamic_cast<const void*>(object)) : nullptr;
      else return object;
    }
    const std::type_info* DynamicType(const void* p) const override {
      T* object = static_cast<const Self*>(p)->get();
      return object ? &typeid(*object) : nullptr;
    }
    void Set(void* p, void* object) const override { *static_cast<Self*>(p) = Self(static_cast<T*>(object)); }
  };
};

template <class T>
struct ValueTypeFor<Ref<T>> {
  struct Type : detail::Valued<Ref<T>, ReferenceType> {
    constexpr Type() : detail::Valued<Ref<T>, ReferenceType>(typeid(Ref<T>), sizeof(Ref<T>), typeid(T)) {}
    Living* Get(const void* r) const override {
      T* to = static_cast<const Ref<T>*>(r)->Get();
      if constexpr (std::is_convertible_v<T*, Living*>) return to;
      else return dynamic_cast<Living*>(to);
    }
    bool Set(void* r, Living* object) const override {
      T* to = dynamic_cast<T*>(object);
      *static_cast<Ref<T>*>(r) = to;
      return to || !object;
    }
  };
};

struct Field {
  std::string_view name;
  const ValueType* type;
  std::ptrdiff_t at;
  void* In(void* object) const { return static_cast<char*>(object) + at; }
  const void* In(const void* object) const { return static_cast<const char*>(object) + at; }
};

struct Method {
  using Invoke = void (*)(void* self, const void* argument);
  std::string_view name;
  const ValueType* parameter;  // null when it takes nothing
  Invoke call;
};

// A value of a type known at run time: the constant that a callback passes.
struct Value {
  const ValueType* type = nullptr;
  std::shared_ptr<void> data;
  explicit operator bool() const { return data != nullptr; }
};

struct TypeInfo {
  std::string_view name;  // "HasResourceRestrictionDef"
  std::string space;      // "model": the innermost namespace
  const std::type_info* type = nullptr;
  const TypeInfo* base = nullptr;  // shares the address of the object
  void* (*make)() = nullptr;       // null for abstract types; services come through Create
  unsigned hooks = 0;              // of components: which hooks the type overrides
  std::vector<Field> fields;       // the base's first, in the order listed
  std::vector<Method> methods;     // own ones

  // Of an abstract type: what "$Type" can name, and what a bare number or text becomes. The base names the latter:
  // struct IntDef { using Constant = ConstIntDef; … }. Its last field takes the value.
  std::vector<const TypeInfo*> kinds;  // directly below it, sorted by name
  const TypeInfo* constant = nullptr;

  const Field* FindField(std::string_view name) const;
  const Method* FindMethod(std::string_view name) const;  // also in bases
  const TypeInfo* FindKind(std::string_view name) const;  // throws when two share the name
  bool Is(const std::type_info& other) const;             // this type or one below it
  template <class T>
  bool Is() const {
    return Is(typeid(T));
  }
  template <class Call>
  void EachField(const Call& call) const {
    for (auto& field : fields) call(field);
  }

  std::vector<std::uint16_t> byName;  // places in `fields`, sorted for FindField
};

// By short name or "space.Name", among the types below a base. Logs and answers null when several fit.
const TypeInfo* FindType(std::string_view name, const std::type_info& below);
template <class Below>
const TypeInfo* FindType(std::string_view name) {
  return FindType(name, typeid(Below));
}
std::vector<const TypeInfo*> TypesBelow(const std::type_info& base);  // those that can be made, sorted by name

// Short name of a live object, also of a type that was never listed.
std::string ShortName(const std::type_info& type);
template <class T>
std::string TypeName(const T& object) {
  return ShortName(typeid(object));
}

// Enumerations whose values can be joined by | are flags: their text is "Left,Top".
struct EnumValue {
  const char* name;
  std::int64_t value;
};
std::span<const EnumValue> EnumValues(const std::type_info& type);  // in the order listed
const char* EnumName(const std::type_info& type, std::int64_t value);
std::string EnumText(const std::type_info& type, std::int64_t value);  // the number when it has no name
std::optional<std::int64_t> EnumValueOf(const std::type_info& type, std::string_view name);  // "Gold" and "gold"
template <class E>
std::string EnumName(E value) {
  return EnumText(typeid(E), static_cast<std::int64_t>(value));
}

std::int64_t ReadWhole(const ValueType& type, const void* value);          // of whole numbers and enumerations
bool WriteWhole(const ValueType& type, void* value, std::int64_t number);  // false when it does not fit

// Deep copies: owned objects are copied, too, references stay as they are.
void CopyValue(const ValueType& type, void* to, const void* from);
void CopyFields(const TypeInfo& type, void* to, const void* from);
// Makes an object of the type and answers its `target` part, or null for an abstract type.
void* MakeAs(const TypeInfo& type, const std::type_info& target);
// A copy of the listed fields in a new object of the same type. Null when the type was never listed.
template <class T>
std::unique_ptr<T> Clone(const T& object) {
  const TypeInfo* type = FindType(typeid(object));
  T* copy = type ? static_cast<T*>(MakeAs(*type, typeid(T))) : nullptr;
  if (copy) CopyFields(*type, dynamic_cast<void*>(copy), dynamic_cast<const void*>(&object));
  return std::unique_ptr<T>(copy);
}

// The start ends with a message that names both when two types of a family that is found by name share one.
// `base` names the family; call it where the family lives.
void RequireOwnNames(const std::type_info& base);

namespace detail {

// What a type's table is made of: constants that cost neither code nor time at the start.
struct MemberInit {
  const char* name;
  const ValueType* type;  // of a field, or what a method takes
  const void* pointer;    // to the pointer to the member
  Method::Invoke invoke;  // null for fields
};
template <class Pointer, auto Member>
inline constexpr Pointer memberPointer = Member;

template <class T, auto M, class C, class F>
  requires(!std::is_function_v<F>)
consteval MemberInit MemberOf(const char* name, F C::*) {
  return {name, &valueType<std::remove_const_t<F>>, &memberPointer<F T::*, M>, nullptr};
}
template <class T, auto M, class C, class R>
consteval MemberInit MemberOf(const char* name, R (C::*)()) {
  return {name, nullptr, nullptr, [](void* self, const void*) { (void)(static_cast<T*>(self)->*M)(); }};
}
template <class T, auto M, class C, class R, class A>
consteval MemberInit MemberOf(const char* name, R (C::*)(A)) {
  using Argument = std::remove_cvref_t<A>;
  return {name, &valueType<Argument>, nullptr, [](void* self, const void* argument) {
            (void)(static_cast<T*>(self)->*M)(*static_cast<const Argument*>(argument));
          }};
}

struct TypeInit {
  const char* name;
  const std::type_info *type, *base;
  bool baseFirst, constant;
  void* (*make)();
  unsigned hooks;
};
bool AddType(const TypeInit& type, const MemberInit* members, std::size_t count);
bool AddEnum(const std::type_info& type, bool flags, std::initializer_list<EnumValue> values);

template <class T>
constexpr auto Maker() -> void* (*)() {
  if constexpr (std::is_abstract_v<T>) return nullptr;
  else return [] { return static_cast<void*>(New<T>()); };
}
template <class T, class Base>
bool BaseFirst() {
  if constexpr (std::is_void_v<Base>) return true;
  else return static_cast<void*>(static_cast<Base*>(reinterpret_cast<T*>(4096))) == reinterpret_cast<void*>(4096);
}
template <class T>
constexpr bool IsConstant() {
  if constexpr (requires { typename T::Constant; }) return std::is_same_v<T, typename T::Constant>;
  else return false;
}
template <class E>
constexpr bool IsFlags() {
  if constexpr (requires(E a) { a | a; }) return std::is_same_v<decltype(E() | E()), E>;
  else return false;
}
// Components have their own, see component.h.
constexpr unsigned HooksOf(const void*) { return 0; }

}  // namespace detail

}  // namespace engine

#define ENGINE_MEMBER(T, x) ::engine::detail::MemberOf<T, &T::x>(#x, &T::x),
#define ENGINE_ENUM_VALUE(T, x) {#x, static_cast<std::int64_t>(T::x)},

#define REFLECT(T, Base, ...) ENGINE_REFLECT(T, Base, __COUNTER__, __VA_ARGS__)
#define ENGINE_REFLECT(T, Base, N, ...)                                                                           \
  [[maybe_unused]] static const bool ENGINE_JOIN(reflected, N) = [] {                                             \
    using namespace ::engine::detail;                                                                             \
    static constexpr std::array<MemberInit, ENGINE_COUNT(__VA_ARGS__)> members{                                   \
        ENGINE_EACH(ENGINE_MEMBER, T, __VA_ARGS__)};                                                              \
    return AddType(                                                                                               \
        {#T, &typeid(T), &typeid(Base), BaseFirst<T, Base>(), IsConstant<T>(), Maker<T>(), HooksOf((T*)nullptr)}, \
        members.data(), members.size());                                                                          \
  }();

#define REFLECT_ENUM(T, ...) ENGINE_REFLECT_ENUM(T, __COUNTER__, __VA_ARGS__)
#define ENGINE_REFLECT_ENUM(T, N, ...)                                                   \
  [[maybe_unused]] static const bool ENGINE_JOIN(listed, N) = ::engine::detail::AddEnum( \
      typeid(T), ::engine::detail::IsFlags<T>(), {ENGINE_EACH(ENGINE_ENUM_VALUE, T, __VA_ARGS__)});
