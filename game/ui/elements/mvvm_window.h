#pragma once
#include "game/ui/elements/view_logic.h"
#include "game/ui/windows/window.h"

namespace ui {

// A window whose view is led by a logic, see view_logic.h. Like any other to all who deal with windows.
template <class TViewLogic>
class MvvmWindow : public Window {
public:
  using Window::Window;
  TViewLogic* Logic() const { return logic.get(); }
  void Show() { SetActive(true); }

  // Over when the window has been destroyed, or is shown this way again.
  engine::Task<> ShowAsync() {
    if (IsDestroyed()) co_return co_await WhenDestroyed();
    CancelShow();
    std::exchange(end, {}).Complete();
    shown = {};
    auto mine = end, mayGoOn = shown;
    Show();
    co_await mayGoOn;
    AfterShow();
    co_await mine;
  }
  void CancelShow() { shown.Complete(); }
  void Destroy() override {
    CancelShow();
    Window::Destroy();
  }

protected:
  virtual void AfterShow() {}
  bool LocksInput() const override { return true; }

private:
  void OnReady() override {
    auto made = std::make_unique<TViewLogic>();
    ViewFacade* facade = SceneObject()->template Get<ViewFacade>();
    if (!made->SetViewAndModel(facade, static_cast<typename TViewLogic::ModelType&>(*this)))
      return engine::Console::Error("The view of " + engine::TypeName(*this) + " lacks its facade");
    logic = std::move(made);
    logic->Initialize();
  }
  void OnRequest(bool isActive) override {
    if (typename TViewLogic::Base* any = logic.get()) isActive ? any->OnActivate() : any->OnDeactivate();
  }
  void OnEnd() override {
    if (logic) logic->DeInitialize();
    CancelShow();
    end.Complete();
  }

  std::unique_ptr<TViewLogic> logic;
  engine::Completion<> shown, end;
};

}  // namespace ui
