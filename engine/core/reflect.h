#pragma once
#include <bit>
#include <cstddef>
#include <cstdint>
#include <functional>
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
  enum Kind { Bool, Int, Long, Float, Double, Text, Enum, Record, Optional, List, Map, Pointer, Reference, Other };
  Kind kind;
  const std::type_info* type;
  std::size_t size;

  constexpr ValueType(Kind kind, const std::type_info& type, std::size_t size) : kind(kind), type(&type), size(size) {}
  virtual void Copy(void* to, const void* from) const = 0;
  virtual void Reset(void* value) const = 0;  // back to what it holds when made
  virtual std::shared_ptr<void> New() const = 0;
  virtual const TypeInfo* Info() const { return nullptr; }  // of records that are listed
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
  virtual void* At(void* list, std::size_t index) const = 0;
  virtual void* Add(void* list) const = 0;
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
  virtual Entry Add(void* map) const = 0;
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

namespace detail {

template <class T, class Base>
struct Valued : Base {
  using Base::Base;
  void Copy(void* to, const void* from) const override {
    if constexpr (std::is_copy_assignable_v<T>) *static_cast<T*>(to) = *static_cast<const T*>(from);
  }
  void Reset(void* value) const override {
    if constexpr (std::is_default_constructible_v<T> && std::is_move_assignable_v<T>) *static_cast<T*>(value) = T{};
  }
  std::shared_ptr<void> New() const override {
    if constexpr (std::is_default_constructible_v<T>) return std::make_shared<T>();
    else return nullptr;
  }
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

}  // namespace detail

// Specialise this to add a kind of field. `Type` is made without arguments.
template <class T>
struct ValueTypeFor {
  static_assert(detail::PlainKind<T>() != ValueType::Int || sizeof(T) == 4, "whole numbers have 32 or 64 bits");
  struct Type : detail::Valued<T, ValueType> {
    constexpr Type() : detail::Valued<T, ValueType>(detail::PlainKind<T>(), typeid(T), sizeof(T)) {}
    const TypeInfo* Info() const override {
      if constexpr (detail::PlainKind<T>() != ValueType::Record) return nullptr;
      static const TypeInfo* info = FindType(typeid(T));
      return info;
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
    void* Add(void* l) const override { return &static_cast<Self*>(l)->emplace_back(); }
  };
};

template <class K, class V>
struct ValueTypeFor<OrderedMap<K, V>> {
  using Self = OrderedMap<K, V>;
  struct Type : detail::Valued<Self, MapType> {
    constexpr Type() : detail::Valued<Self, MapType>(typeid(Self), sizeof(Self), &valueType<K>, &valueType<V>) {}
    std::size_t Count(const void* m) const override { return static_cast<const Self*>(m)->size(); }
    MapType::Entry At(void* m, std::size_t i) const override {
      auto& entry = (*static_cast<Self*>(m))[i];
      return {&entry.first, &entry.second};
    }
    MapType::Entry Add(void* m) const override {
      auto& entry = static_cast<Self*>(m)->emplace_back();
      return {&entry.first, &entry.second};
    }
  };
};

template <class T>
struct ValueTypeFor<std::shared_ptr<T>> {
  using Self = std::shared_ptr<T>;
  struct Type : detail::Valued<Self, PointerType> {
    constexpr Type() : detail::Valued<Self, PointerType>(typeid(Self), sizeof(Self), typeid(T)) {}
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
  const char* name;
  const ValueType* type;
  std::ptrdiff_t at;
  void* In(void* object) const { return static_cast<char*>(object) + at; }
  const void* In(const void* object) const { return static_cast<const char*>(object) + at; }
};

struct Method {
  const char* name;
  const ValueType* parameter;  // null when it takes nothing
  std::function<void(void* self, const void* argument)> call;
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
  std::vector<Field> fields;       // own ones, as listed
  std::vector<Method> methods;

  const Field* FindField(std::string_view name) const;    // also in bases
  const Method* FindMethod(std::string_view name) const;  // also in bases
  bool Is(const std::type_info& other) const;             // this type or one below it
  template <class T>
  bool Is() const {
    return Is(typeid(T));
  }
  void EachField(const std::function<void(const Field&)>& call) const;  // the base's first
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

struct EnumValue {
  const char* name;
  std::int64_t value;
};
std::span<const EnumValue> EnumValues(const std::type_info& type);  // in the order listed
const char* EnumName(const std::type_info& type, std::int64_t value);
std::optional<std::int64_t> EnumValueOf(const std::type_info& type, std::string_view name);  // "Gold" and "gold"
template <class E>
std::string EnumName(E value) {
  const char* name = EnumName(typeid(E), static_cast<std::int64_t>(value));
  return name ? name : std::to_string(static_cast<std::int64_t>(value));
}
std::int64_t ReadEnum(const ValueType& type, const void* value);
void WriteEnum(const ValueType& type, void* value, std::int64_t number);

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

struct MemberInit {
  const char* name;
  const ValueType* type = nullptr;
  std::ptrdiff_t at = 0;
  const ValueType* parameter = nullptr;
  std::function<void(void*, const void*)> call;
};
template <class T, class C, class F>
  requires(!std::is_function_v<F>)
MemberInit MemberOf(const char* name, F C::* member) {
  F T::* own = member;
  return {name, &valueType<std::remove_const_t<F>>, std::bit_cast<std::ptrdiff_t>(own), nullptr, nullptr};
}
template <class T, class C, class R>
MemberInit MemberOf(const char* name, R (C::*method)()) {
  return {name, nullptr, 0, nullptr, [method](void* self, const void*) { (void)(static_cast<T*>(self)->*method)(); }};
}
template <class T, class C, class R, class A>
MemberInit MemberOf(const char* name, R (C::*method)(A)) {
  using Argument = std::remove_cvref_t<A>;
  return {name, nullptr, 0, &valueType<Argument>, [method](void* self, const void* argument) {
            (void)(static_cast<T*>(self)->*method)(*static_cast<const Argument*>(argument));
          }};
}

struct TypeInit {
  const char* name;
  const std::type_info *type, *base;
  bool baseFirst;
  void* (*make)();
  unsigned hooks;
};
bool AddType(const TypeInit& type, std::vector<MemberInit> (*members)());
bool AddEnum(const std::type_info& type, std::initializer_list<EnumValue> values);

template <class T>
void* New() {
  return Create<T>().release();
}
template <class T>
constexpr auto Maker() -> void* (*)() {
  if constexpr (std::is_abstract_v<T>) return nullptr;
  else return &New<T>;
}
template <class T, class Base>
bool BaseFirst() {
  if constexpr (std::is_void_v<Base>) return true;
  else return static_cast<void*>(static_cast<Base*>(reinterpret_cast<T*>(4096))) == reinterpret_cast<void*>(4096);
}
// Components have their own, see component.h.
constexpr unsigned HooksOf(const void*) { return 0; }

}  // namespace detail

}  // namespace engine

#define ENGINE_MEMBER(T, x) ::engine::detail::MemberOf<T>(#x, &T::x),
#define ENGINE_ENUM_VALUE(T, x) {#x, static_cast<std::int64_t>(T::x)},

#define REFLECT(T, Base, ...) ENGINE_REFLECT(T, Base, __COUNTER__, __VA_ARGS__)
#define ENGINE_REFLECT(T, Base, N, ...)                                                                       \
  [[maybe_unused]] static const bool ENGINE_JOIN(reflected, N) = [] {                                         \
    using namespace ::engine::detail;                                                                         \
    return AddType({#T, &typeid(T), &typeid(Base), BaseFirst<T, Base>(), Maker<T>(), HooksOf((T*)nullptr)},   \
                   []() -> std::vector<MemberInit> { return {ENGINE_EACH(ENGINE_MEMBER, T, __VA_ARGS__)}; }); \
  }();

#define REFLECT_ENUM(T, ...) ENGINE_REFLECT_ENUM(T, __COUNTER__, __VA_ARGS__)
#define ENGINE_REFLECT_ENUM(T, N, ...)                        \
  [[maybe_unused]] static const bool ENGINE_JOIN(listed, N) = \
      ::engine::detail::AddEnum(typeid(T), {ENGINE_EACH(ENGINE_ENUM_VALUE, T, __VA_ARGS__)});
