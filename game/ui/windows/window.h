#pragma once
#include "game/binding/binding.h"
#include "game/binding/values/visibility.h"

namespace ui {

enum class WindowBehaviour {
  Stackable = 0,  // hides the one below, which comes back when this one closes
  Popup = 1,      // leaves the one below in sight
  Screen = 2,     // stands behind all windows
  None = 3        // neither covers nor comes back, and the back key passes it by
};

// On the root of each window's view.
struct WindowView : engine::Component {
  WindowBehaviour Behaviour = WindowBehaviour::Stackable;
  int ScreenOrder = 0;  // among screens; higher ones are in front
};

// What players open and close. It is the model of its own view: UI/SettingsWindow/SettingsWindow, where its constructor
// says no other path.
//
//   struct SettingsWindow : Window {
//     Property<bool> HasSound;
//   };
//   REFLECT(SettingsWindow, Window, HasSound)
//
//   Make<SettingsWindow>()->SetActive(true);
//
// All calls return at once and act when the view is there. The view holds its window, so nobody else needs to.
class Window : public Context {
public:
  explicit Window(std::string templatePath = {}) : path(std::move(templatePath)) {}
  ~Window() override;

  // By the name of its class, with the services that its constructor asks for. Null, and logged, when there is none.
  static std::shared_ptr<Window> Open(std::string_view name);
  static void Open(const std::shared_ptr<Window>& window);  // one that has no view yet

  void SetActive(bool isActive);
  virtual void Destroy();  // hides it first
  // Also over when there will never be a view: ask IsDestroyed then.
  engine::Task<> WhenReady();
  engine::Completion<> WhenDestroyed() const { return gone; }  // until its view has gone

  bool IsDestroyed() const { return isDestroyed || (ready.IsOver() && !sceneObject); }
  bool IsAssetReady() const { return ready.IsOver(); }
  bool IsActive() const;  // also while its view is loading
  VisibilityState State() const;
  engine::Node* SceneObject() const { return sceneObject.Get(); }
  WindowView* View() const { return view.Get(); }
  const std::string& Path() const { return path; }

  virtual bool CanBeRestored() const { return true; }  // when the window above it closes
  virtual bool OnBackButtonClick() {                   // true: it has done something
    Destroy();
    return true;
  }

protected:
  virtual void OnActiveChanged(bool isActive) {}  // at the start of each show and hide, as the next two
  virtual void OnActivated() {}
  virtual void OnDeactivated() {}
  virtual void Dispose() {}  // hidden already, its view is still there

  // For windows of another kind.
  virtual void OnReady() {}                 // before the first of whoever waited for the view goes on
  virtual void OnRequest(bool isActive) {}  // to show or hide it
  virtual void OnEnd() {}                   // before Dispose
  virtual bool LocksInput() const;          // while it comes and goes

private:
  template <std::derived_from<Window> T, class... Args>
  friend std::shared_ptr<T> Make(Args&&... args);
  friend struct WindowRoot;
  static engine::Task<> Load(std::shared_ptr<Window> window);
  void SetReady(engine::Node& object);
  void Prepare();
  engine::Task<> ChangeActive(bool isActive);
  engine::Task<> Transition(bool isActive);
  engine::Task<> End();
  void Finish();
  void OnViewLost();  // somebody else has destroyed it

  std::string path;
  engine::Ref<engine::Node> sceneObject;
  engine::Ref<WindowView> view;
  engine::Ref<IVisibilityComponent> visibility;
  engine::Completion<> ready, gone;
  bool isDestroyed = false, isPrepared = false, isFinished = false;

public:
  engine::Scope scope;
};

// Constructs a window first, and only then lets its view come.
template <std::derived_from<Window> T, class... Args>
std::shared_ptr<T> Make(Args&&... args) {
  auto window = std::make_shared<T>(std::forward<Args>(args)...);
  Detach(Window::Load(window));
  return window;
}

}  // namespace ui
