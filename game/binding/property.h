#pragma once
#include "engine/core/event.h"
#include "engine/core/reflect.h"

namespace binding {

// A value that views follow, whatever its type.
class AnyProperty {
public:
  engine::Event<> OnChange;  // after a change was stored

  virtual ~AnyProperty() = default;
  AnyProperty(const AnyProperty&) = delete;
  AnyProperty& operator=(const AnyProperty&) = delete;

  const engine::ValueType& Type() const { return *type; }
  const void* Address() const { return value; }
  virtual void SetStringValue(std::string_view text) = 0;  // what can't be read becomes the type's default
  virtual void SetObject(engine::Living* object) = 0;      // of a Ref; throws when it can't hold that
  std::string GetStringValue() const;
  double GetNumber() const;         // throws when it has none
  virtual bool IsNull() const = 0;  // holds no object, no asset, no value
  float GetFloatValue() const { return static_cast<float>(GetNumber()); }
  bool GetBoolValue() const { return GetNumber() != 0; }

protected:
  AnyProperty(const engine::ValueType& type, const void* value) : type(&type), value(value) {}
  bool Read(std::string_view text, void* into) const;
  void Refer(void* reference, engine::Living* object) const;

private:
  const engine::ValueType* type;
  const void* value;
};

// Tells its listeners of real changes only. What a listener of its own writes is dropped.
//   Property<int> Count;   Count = 3;   if (Count > 2) …
template <class T>
class Property : public AnyProperty {
public:
  Property() : Property(T{}) {}
  Property(T value) : AnyProperty(engine::valueType<T>, &this->value), value(std::move(value)) {}

  ~Property() override {
    if (telling) *telling = false;
  }

  const T& Value() const { return value; }
  operator const T&() const { return value; }
  const T* operator->() const { return &value; }
  Property& operator=(T to) {
    SetValue(std::move(to));
    return *this;
  }
  Property& operator=(const Property& other) { return *this = T(other.value); }
  Property& operator+=(const T& by) { return *this = value + by; }
  Property& operator-=(const T& by) { return *this = value - by; }
  friend bool operator==(const Property& property, std::string_view text)
    requires std::same_as<T, std::string>
  {
    return property.value == text;
  }

  virtual void SetValue(T to) {
    if (telling || !IsValueDifferent(to)) return;
    value = std::move(to);
    bool alive = true;  // a listener may end the model
    telling = &alive;
    OnChange();
    if (alive) telling = nullptr;
  }
  void SetStringValue(std::string_view text) override {
    T to{};
    if (!Read(text, &to)) to = T{};
    SetValue(std::move(to));
  }

  void SetObject(engine::Living* object) override {
    T to{};
    Refer(&to, object);
    SetValue(std::move(to));
  }
  bool IsNull() const override {
    if constexpr (std::is_class_v<T> && std::is_constructible_v<bool, const T&>) return !value;
    else return false;
  }

protected:
  virtual bool IsValueDifferent(const T& to) const { return !(value == to); }

private:
  T value;
  bool* telling = nullptr;  // while listeners are called
};

// Steps of a ten-thousandth or less are no change.
class FloatProperty : public Property<float> {
public:
  using Property::Property;
  using Property::operator=;

protected:
  bool IsValueDifferent(const float& to) const override { return !(std::abs(Value() - to) <= 1e-4f); }
};

// Only its owner writes it.
template <class T>
class ReadonlyProperty : public Property<T> {
public:
  using Property<T>::Property;
  void SetValue(T) override {}
  void InternalSetValue(T to) { Property<T>::SetValue(std::move(to)); }
};

// A plain member as it was when a view asked for it.
class Snapshot : public AnyProperty {
public:
  Snapshot(const engine::ValueType& type, std::shared_ptr<void> value)
      : AnyProperty(type, value.get()), kept(std::move(value)) {}
  void SetStringValue(std::string_view) override {}
  void SetObject(engine::Living*) override {}
  bool IsNull() const override;

private:
  std::shared_ptr<void> kept;
};

}  // namespace binding
