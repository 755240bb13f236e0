#pragma once
#include <map>

#include "engine/async/task.h"
#include "game/binding/property.h"

// What views can follow by name. A model derives from Context and lists its members:
//
//   struct ShopWindow : Context {
//     Property<int> Count;                 "Count"
//     Collection<ShopItem> Items;          "Items", "Items.0.Name", "Items.SelectedItem.Name"
//     VariableContext<Player> Owner;       "Owner.Name": a model that can be replaced
//     void OnBuyButtonClick();             a command
//   };
//   REFLECT(ShopWindow, Context, Count, Items, Owner, OnBuyButtonClick)
namespace binding {

struct BaseBinding;
class AnyCollection;
class AnySlot;

using Command = std::function<void()>;
template <class T>
class Collection;

class Context : public engine::Living, public std::enable_shared_from_this<Context> {
public:
  // A binding that asks is told when something on the way to what it found is replaced.
  virtual std::shared_ptr<AnyProperty> FindProperty(std::string_view path, BaseBinding* binding);
  virtual Command FindCommand(std::string_view path, BaseBinding* binding);
  virtual std::shared_ptr<AnyCollection> FindCollection(std::string_view path, BaseBinding* binding);
  virtual std::shared_ptr<Context> FindContext(std::string_view path, BaseBinding* binding);
  template <class T>
  std::shared_ptr<Property<T>> FindProperty(std::string_view path, BaseBinding* binding) {
    auto found = FindProperty(path, binding);
    if (auto live = std::dynamic_pointer_cast<Property<T>>(found)) return live;
    if (found && found->Type().type != engine::valueType<T>.type) OnOtherKind(path, binding);
    if (!found || found->Type().type != engine::valueType<T>.type || !std::dynamic_pointer_cast<Snapshot>(found))
      return nullptr;
    return std::make_shared<Property<T>>(*static_cast<const T*>(found->Address()));
  }
  virtual void AddBindingDependency(BaseBinding* binding) {}

protected:
  // For what the player pays, watches or opens: it goes on when his page has closed, and the model stays until then.
  //
  //   buying = ToEnd(BuyPicture(good));      Detach(ToEnd(Buy(pack)));
  template <class T>
  engine::Task<T> ToEnd(engine::Task<T> task) {
    return KeepFor(shared_from_this(), std::move(task));
  }
  // A binding wants another kind of value than lies there: it gets none.
  virtual void OnOtherKind(std::string_view path, BaseBinding* binding) {}

private:
  template <class T>
  static engine::Task<T> KeepFor(std::shared_ptr<Context> model, engine::Task<T> task) {
    co_return co_await task;
  }
};

// Those to be bound again when something is replaced. They come and go with their views, unlike the model.
class Dependents {
public:
  void Add(BaseBinding* binding);
  void Rebind();  // each once; a failing one is logged and the next one goes on

private:
  std::vector<engine::Ref<BaseBinding>> bindings;
};

class AnySlot : public Context {
public:
  engine::Event<> OnChange;
  void AddBindingDependency(BaseBinding* binding) override { dependents.Add(binding); }
  const std::shared_ptr<Context>& BaseValue() const { return value; }

protected:
  void Set(std::shared_ptr<Context> to) {
    if (value == to) return;
    auto old = std::exchange(value, std::move(to));
    engine::Ref<AnySlot> self = this;
    dependents.Rebind();
    if (self) OnChange();  // a view may have ended the model
  }
  std::shared_ptr<Context> value;
  Dependents dependents;
};

// Holds a model that can be replaced: all that was bound through it follows.
template <class T>
class VariableContext : public AnySlot {
public:
  using Item = T;
  VariableContext(std::shared_ptr<T> to = nullptr) { value = std::move(to); }
  std::shared_ptr<T> Value() const { return std::static_pointer_cast<T>(value); }
  T* operator->() const { return static_cast<T*>(value.get()); }
  explicit operator bool() const { return value != nullptr; }
  VariableContext& operator=(std::shared_ptr<T> to) {
    Set(std::move(to));
    return *this;
  }
};

// A list of models with a selection. Its events come before the change, so that listeners still see what goes.
class AnyCollection : public Context {
public:
  engine::Event<int, std::shared_ptr<Context>> OnItemInsert;
  engine::Event<int> OnItemRemove;
  engine::Event<> OnItemsClear;
  engine::Event<> OnSelectionChange;

  ReadonlyProperty<int> SelectedIndex{-1}, ItemsCount;
  ReadonlyProperty<bool> HasItems, HasSelection, FirstItemSelected, LastItemSelected;
  VariableContext<Context> SelectedItem;

  ~AnyCollection() override = 0;  // only collections of a type are made
  int Count() const { return static_cast<int>(items.size()); }
  std::shared_ptr<Context> GetBaseItem(int index) const {
    return index >= 0 && index < Count() ? items[index] : nullptr;
  }
  const std::vector<std::shared_ptr<Context>>& BaseItems() const { return items; }
  void SelectItem(int index);  // any other index selects nothing
  void Remove(int index);
  void Clear();
  AnySlot& GetItemPlaceholder(int index);  // what lies there now, and whatever comes there
  void AddBindingDependency(BaseBinding* binding) override { dependents.Add(binding); }

protected:
  explicit AnyCollection(bool autoSelect) : autoSelect(autoSelect) {}
  void InsertBase(int position, std::shared_ptr<Context> item);
  std::vector<std::shared_ptr<Context>> items;

private:
  void Update();
  bool autoSelect;
  std::map<int, VariableContext<Context>> placeholders;
  Dependents dependents;
};

template <class T>
class Collection : public AnyCollection {
public:
  using Item = T;
  explicit Collection(bool autoSelect = false) : AnyCollection(autoSelect) {}

  void Insert(int position, std::shared_ptr<T> item) { InsertBase(position, std::move(item)); }
  void Add(std::shared_ptr<T> item) { InsertBase(Count(), std::move(item)); }
  void SetItems(const std::vector<std::shared_ptr<T>>& all) {
    Clear();
    for (auto& item : all) Add(item);
  }
  using AnyCollection::Remove;
  bool Remove(const std::shared_ptr<T>& item) {
    int index = IndexOf(item.get());
    if (index < 0) return false;
    if (SelectedItem.BaseValue() == item) SelectItem(-1);
    Remove(index);
    return true;
  }
  int IndexOf(const T* item) const {
    for (int i = 0; i < Count(); ++i)
      if (items[i].get() == item) return i;
    return -1;
  }
  std::shared_ptr<T> GetItem(int index) const { return std::static_pointer_cast<T>(GetBaseItem(index)); }
  std::shared_ptr<T> Selected() const { return std::static_pointer_cast<T>(SelectedItem.BaseValue()); }
  std::shared_ptr<T> operator[](int index) const { return std::static_pointer_cast<T>(items[index]); }

  struct Iterator {
    const std::shared_ptr<Context>* at;
    std::shared_ptr<T> operator*() const { return std::static_pointer_cast<T>(*at); }
    Iterator& operator++() {
      ++at;
      return *this;
    }
    bool operator!=(const Iterator& other) const { return at != other.at; }
  };
  Iterator begin() const { return {items.data()}; }
  Iterator end() const { return {items.data() + items.size()}; }
};

// How the lookups see members of these kinds.
struct ModelType : engine::ValueType {
  using ValueType::ValueType;
  virtual AnyProperty* AsProperty(void* member) const { return nullptr; }
  virtual Context* AsContext(void* member) const { return nullptr; }  // collections and slots, too

  // Of the type alone, for the check of views.
  virtual std::shared_ptr<AnyProperty> NewProperty() const { return nullptr; }
  virtual std::shared_ptr<AnyCollection> NewCollection() const { return nullptr; }
  virtual const std::type_info* Model() const { return nullptr; }  // in the slot, the list or itself
};

namespace detail {
template <class T>
struct Pointee {
  using Type = T;
};
template <class T>
struct Pointee<std::shared_ptr<T>> {
  using Type = T;
};

template <class Member, class Base>
struct MemberType : ModelType {
  constexpr MemberType() : ModelType(ValueType::Other, typeid(Member), sizeof(Member)) {}
  void Copy(void*, const void*) const override {}  // models are never copied
  void Reset(void*) const override {}
  void* Make() const override { return nullptr; }
  void Delete(void*) const override {}
  AnyProperty* AsProperty(void* member) const override {
    if constexpr (std::is_same_v<Base, AnyProperty>) return Get(member);
    else return nullptr;
  }
  Context* AsContext(void* member) const override {
    if constexpr (std::is_same_v<Base, Context>) return Get(member);
    else return nullptr;
  }

  std::shared_ptr<AnyProperty> NewProperty() const override { return New<AnyProperty>(); }
  std::shared_ptr<AnyCollection> NewCollection() const override { return New<AnyCollection>(); }
  const std::type_info* Model() const override {
    if constexpr (requires { sizeof(typename Whole::Item); }) return &typeid(typename Whole::Item);
    else if constexpr (std::is_base_of_v<Context, Whole>) return &typeid(Whole);
    else return nullptr;
  }

private:
  using Whole = typename Pointee<Member>::Type;  // also of a shared one
  template <class Kind>
  static std::shared_ptr<Kind> New() {
    if constexpr (std::is_base_of_v<Kind, Whole> && std::is_default_constructible_v<Whole>)
      return std::make_shared<Whole>();
    else return nullptr;
  }
  static Base* Get(void* member) {
    if constexpr (std::is_base_of_v<Base, Member>) return static_cast<Member*>(member);
    else return static_cast<Member*>(member)->get();  // shared with its owner
  }
};
}  // namespace detail

}  // namespace binding

template <class T>
  requires std::derived_from<T, binding::AnyProperty>
struct engine::ValueTypeFor<T> {
  using Type = binding::detail::MemberType<T, binding::AnyProperty>;
};
template <class T>
  requires std::derived_from<T, binding::AnyCollection> || std::derived_from<T, binding::AnySlot>
struct engine::ValueTypeFor<T> {
  using Type = binding::detail::MemberType<T, binding::Context>;
};
template <class T>
  requires std::derived_from<T, binding::AnyProperty>
struct engine::ValueTypeFor<std::shared_ptr<T>> {
  using Type = binding::detail::MemberType<std::shared_ptr<T>, binding::AnyProperty>;
};
template <class T>
  requires std::derived_from<T, binding::Context>
struct engine::ValueTypeFor<std::shared_ptr<T>> {
  using Type = binding::detail::MemberType<std::shared_ptr<T>, binding::Context>;
};
