#pragma once
#include "game/binding/binding.h"

namespace binding {

// A model that answers for its values itself, whatever path a view asks for: "Weather.Lisbon.Degrees" reaches it as it
// stands. For what is known by name only, such as values that a server sends.
struct IModelContextProvider {
  virtual ~IModelContextProvider() = default;
  virtual std::shared_ptr<AnyProperty> GetProperty(std::string_view path) = 0;  // null: there is none
};

class ModelContext : public Context {
public:
  explicit ModelContext(std::shared_ptr<IModelContextProvider> provider = nullptr) : provider(std::move(provider)) {}
  using Context::FindProperty;
  std::shared_ptr<AnyProperty> FindProperty(std::string_view path, BaseBinding*) override {
    return provider ? provider->GetProperty(path) : nullptr;
  }

private:
  std::shared_ptr<IModelContextProvider> provider;
};

// On the root of a view of such a model.
struct ModelDataContext : ItemDataContext {
  void SetContext(std::shared_ptr<IModelContextProvider> provider, bool includeInactive = false) {
    ItemDataContext::SetContext(std::make_shared<ModelContext>(std::move(provider)), includeInactive);
  }
};

}  // namespace binding
