#pragma once
#include "engine/scene/node.h"
#include "game/binding/context.h"

// The frame of all components that connect views to models. Each finds the nearest DataContext above it, resolves its
// paths there when it starts, and again whenever something on their way is replaced.
namespace binding {

struct DataContext : engine::Component {
  std::shared_ptr<binding::Context> Context;
};

// On the root of a window's view and on each view that a list makes.
struct ItemDataContext : DataContext {
  int Index = 0;
  void SetContext(std::shared_ptr<binding::Context> context, bool includeInactive = false);  // and binds all below anew
};

// Stands before the paths of all bindings below it.
struct MasterPath : engine::Component {
  std::string Path;
  std::string GetFullPath() const;
};

struct BaseBinding : engine::Component {
  void OnStart() override { TryUpdateBinding(); }
  void OnDestroy() override { Unbind(); }
  void OnContextChange() { UpdateBinding(); }

  void UpdateBinding();
  void TryUpdateBinding() {  // for those that need their value before they start
    if (!updated) UpdateBinding();
  }
  void AskForPaths();  // binds and lets go again, without showing anything: for the check of content

protected:
  virtual void Bind() {}
  virtual void Unbind() { subscriptions.clear(); }
  virtual void OnChange() {}  // shows the value; also right after binding

  binding::Context* FindContext();
  std::string GetFullCleanPath(std::string_view path) const;
  // What lies at a path. Failures are logged and answer null.
  std::shared_ptr<AnyProperty> FindProperty(std::string_view path);
  template <class T>
  std::shared_ptr<Property<T>> FindProperty(std::string_view path) {
    auto* context = FindContext();
    return context ? context->FindProperty<T>(GetFullCleanPath(path), this) : nullptr;
  }
  std::shared_ptr<AnyCollection> FindCollection(std::string_view path);
  Command FindCommand(std::string_view path);

  // Calls OnChange whenever the property changes, until the next Unbind.
  void Follow(const std::shared_ptr<AnyProperty>& property);
  // The neighbour on the same object that shows the value. Asked for on use: views may be bound before they wake.
  template <class T>
  T& Own() const {
    if (T* found = Get<T>()) return *found;
    throw std::runtime_error("There is no " + engine::ShortName(typeid(T)) + " beside it");
  }
  std::vector<engine::Subscription> subscriptions;

private:
  void FindMaster();
  engine::Ref<DataContext> context;
  std::string master;
  bool updated = false;
};

struct Binding : BaseBinding {
  std::string Path;
};

struct MultiBinding : BaseBinding {
  std::vector<std::string> Paths;
};

// Follows one property of any type.
struct PropertyBinding : Binding {
protected:
  void Bind() override { Follow(property = FindProperty(Path)); }
  void Unbind() override {
    Binding::Unbind();
    property = nullptr;
  }
  std::shared_ptr<AnyProperty> property;
};

// Follows one property of a known type:  void OnChange() override { if (auto* value = Value()) … }
template <class T>
struct ValueBinding : Binding {
protected:
  void Bind() override { Follow(property = FindProperty<T>(Path)); }
  void Unbind() override {
    Binding::Unbind();
    property = nullptr;
  }
  const T* Value() const { return property ? &property->Value() : nullptr; }
  std::shared_ptr<Property<T>> property;
};

struct CommandBinding : Binding {
protected:
  void Bind() override { command = FindCommand(Path); }
  void Unbind() override { command = nullptr; }
  void Invoke() {
    if (auto call = command) call();  // it may end this view
  }
  Command command;
};

}  // namespace binding
