#pragma once
#include "game/foundation/pool.h"
#include "game/platform/asset_service.h"
#include "game/ui/elements/view_logic.h"

namespace ui {

// A part of a window that has a view of its own. Whoever makes it destroys it.
struct IWindowElement : engine::Living {
  virtual void Destroy() = 0;
  virtual void Create(engine::Node& parent) = 0;  // makes its view
  virtual void Set(engine::Node& view) = 0;       // takes one that is there already, and leaves it when it ends
};

using ViewPool = foundation::Pool<ViewFacade>;

// The model of an element. Its view comes from the template at a path, or from a pool and goes back there.
template <class TViewLogic>
class MvvmElement : public IWindowElement {
public:
  explicit MvvmElement(std::string templatePath = {}) : path(std::move(templatePath)) {}
  explicit MvvmElement(std::shared_ptr<ViewPool> pool) : pool(std::move(pool)) {}

  TViewLogic* Logic() const { return logic.get(); }
  ViewFacade* View() const { return facade.Get(); }
  engine::Node* Transform() const { return facade ? &facade->Object() : nullptr; }

  void Create(engine::Node& parent) override {
    if (pool) {
      ViewFacade& view = pool->Spawn();
      view.Object().SetParent(&parent, engine::Placement::KeepLocal);
      return Set(view.Object());
    }
    isCreate = true;
    Set(platform::AssetService::GetAssetInstanceSync(path, &parent));
  }

  void Set(engine::Node& view) override {
    facade = view.Get<ViewFacade>();
    if (logic) return;  // it keeps the view that it was given first
    auto made = std::make_unique<TViewLogic>();
    if (!made->SetViewAndModel(facade.Get(), static_cast<typename TViewLogic::ModelType&>(*this)))
      throw std::runtime_error("The view of " + engine::TypeName(*this) + " lacks its facade");
    logic = std::move(made);
    logic->Initialize();
  }

  void Destroy() override {
    auto ending = std::move(logic);
    if (!ending) return;
    ending->DeInitialize();
    Dispose();
    if (!facade) return;
    if (pool) pool->Unspawn(facade.Get());
    else if (isCreate) facade->Object().DestroyNow();
    facade = nullptr;
  }

protected:
  virtual void Dispose() {}  // its view is still there

private:
  std::string path;
  std::shared_ptr<ViewPool> pool;
  engine::Ref<ViewFacade> facade;
  std::unique_ptr<TViewLogic> logic;
  bool isCreate = false;
};

}  // namespace ui
