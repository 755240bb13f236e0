#pragma once
#include "engine/ui/controls.h"
#include "game/binding/property.h"
#include "game/ui/elements/tutorial_state.h"

// Views that code leads, part by part. Three things belong together, named after their feature: the model (a window or
// an element), the view (a facade with the parts that its template fills in) and the logic between the two.
//
//   struct TeaView : ViewFacade { Ref<Button> Pour; Ref<Text> Cups; };
//   REFLECT(TeaView, ViewFacade, Pour, Cups)
//   struct TeaLogic : ViewLogic<TeaView, TeaModel> {
//     void InitializeInternal() override {
//       Subscriptions.ListenEvent(*View->Pour, [this] { Model->Cups += 1; });
//       Subscriptions.ListenEvent(Model->Cups, [this] { View->Cups->Value = std::to_string(Model->Cups); }, true);
//     }
//   };
namespace ui {

// On the root of such a view.
struct ViewFacade : engine::Component {};

// Remembers what a logic listens to, and lets go of all of it at once.
class SubscribeAggregator {
public:
  // A lockable one is deaf to buttons and views while a tutorial leads the player; changes of models always reach it.
  explicit SubscribeAggregator(bool isLockable = false) : isLockable(isLockable) {}

  template <class... Args, class Handler>
  void ListenEvent(engine::Event<Args...>& event, Handler handler) {
    subscriptions.push_back(event.Subscribe([this, handler](Args... args) {
      if (!IsLock()) handler(args...);
    }));
  }
  template <class Handler>
  void ListenEvent(engine::Event<>& event, Handler handler, bool invokeAfterSubscribe) {
    ListenEvent(event, handler);
    if (invokeAfterSubscribe && !IsLock()) handler();
  }
  void ListenEvent(engine::Button& button, std::function<void()> handler, bool invokeAfterSubscribe = false);
  void ListenEvent(AnyProperty& property, std::function<void()> handler, bool invokeAfterSubscribe = false);
  void Unsubscribe() { subscriptions.clear(); }
  bool IsLock() const;

private:
  std::vector<engine::Subscription> subscriptions;
  bool isLockable;
};

template <class TViewFacade, class TViewModel>
class ViewLogic {
public:
  using ModelType = TViewModel;
  using Base = ViewLogic;
  virtual ~ViewLogic() { Subscriptions.Unsubscribe(); }
  // False when the view is of another kind: then there is nothing to lead.
  bool SetViewAndModel(ViewFacade* view, TViewModel& model) {
    View = dynamic_cast<TViewFacade*>(view);
    Model = &model;
    return static_cast<bool>(View);
  }
  void Initialize() { InitializeInternal(); }
  void DeInitialize() {
    DeInitializeInternal();
    Subscriptions.Unsubscribe();
  }
  virtual void OnActivate() {}  // the window is asked to show itself
  virtual void OnDeactivate() {}

protected:
  explicit ViewLogic(bool isLockable = false) : Subscriptions(isLockable) {}
  virtual void InitializeInternal() = 0;
  virtual void DeInitializeInternal() {}

  SubscribeAggregator Subscriptions;
  engine::Ref<TViewFacade> View;
  TViewModel* Model = nullptr;  // owns this

public:
  engine::Scope scope;
};

template <class TViewFacade, class TViewModel>
struct LockableViewLogic : ViewLogic<TViewFacade, TViewModel> {
protected:
  LockableViewLogic() : ViewLogic<TViewFacade, TViewModel>(true) {}
};

}  // namespace ui
