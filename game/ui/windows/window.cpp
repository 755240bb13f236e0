/*
 * Takes a window from its loading to its end. Load fetches the view and binds it in SetReady, then
 * completes ready, on which showing, hiding and destroying wait. ChangeActive and End both move
 * the view through Transition, which tells the window's own hooks first, then the observers in its
 * view, then the manager. Destroy, a failed load and a view destroyed from outside come to Finish,
 * which does its work once.
 */
#include "game/ui/windows/window.h"

#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "game/binding/input_lock.h"
#include "game/ui/windows/plain_view.h"
#include "game/ui/windows/window_manager.h"
#include "game/ui/windows/window_observer.h"

namespace ui {

REFLECT_ENUM(WindowBehaviour, Stackable, Popup, Screen, None)
REFLECT(WindowView, Component, Behaviour, ScreenOrder)
REFLECT(Window, Context, Destroy)

namespace {

constexpr double LongestTransition = 5;  // seconds; a view that never settles must not keep the player waiting
constexpr double LongestLock = 1;        // before it moves; its view may have to come from afar

// A step that fails is logged, and the window goes on: else it would keep the player's touches for good.
template <class Step>
void Try(const Window& window, Step step) {
  try {
    step();
  } catch (...) {
    LogCurrentException(TypeName(window));
  }
}

// From the tap that asks for a window: the next one would ask for it again.
Task<> LockTouches(Window&, std::function<bool()> isOver) {
  InputLock lock;
  // The lock lives in the coroutine's frame and goes when this wait ends, after about one second
  // of real time at the latest.
  co_await Until([&, end = Time::Real() + LongestLock] { return isOver() || Time::Real() >= end; });
}

}  // namespace

// Holds the window for as long as its view lives.
struct WindowRoot : ItemDataContext {
  void OnDestroy() override {
    if (auto window = std::static_pointer_cast<Window>(Context)) window->OnViewLost();
  }
};
REFLECT(WindowRoot, ItemDataContext)

Window::~Window() {
  scope.End();
  // Lets whoever awaits WhenDestroyed go on even if the window dies without having gone through
  // Finish.
  gone.Complete();
}

std::shared_ptr<Window> Window::Open(std::string_view name) {
  auto* type = FindType<Window>(name);
  if (!type || !type->make) {
    Console::Error("There is no window " + std::string(name));
    return nullptr;
  }
  std::shared_ptr<Window> window(static_cast<Window*>(MakeAs(*type, typeid(Window))));
  Open(window);
  return window;
}

void Window::Open(const std::shared_ptr<Window>& window) {
  Detach(Load(window));
  window->SetActive(true);
}

struct OpenWindowOnClick : Component {
  std::string Window;
  void OnPointerClick(PointerEvent&) override { ui::Window::Open(Window); }
};
REFLECT(OpenWindowOnClick, Component, Window)

Task<> Window::Load(std::shared_ptr<Window> window) {
  // While there is no view, State() is Hidden and LocksInput() as defined here is true, so touches
  // stay locked until the view starts to move, the window is destroyed or the time is up.
  Detach(LockTouches(*window, [&window = *window] {
    return window.isDestroyed || !window.LocksInput() || window.State() != VisibilityState::Hidden;
  }));
  // Not done in the constructor of Window, where the object's dynamic type is still Window and not
  // the class that names the view.
  if (auto name = TypeName(*window); window->path.empty()) window->path = "UI/" + name + "/" + name;
  bool fails = false;
  try {
    auto& manager = Get<WindowManager>();
    Node* made = co_await manager.CreateWindow(window->path);
    if (!made) {
      Console::Error("There is no view " + window->path + " for " + TypeName(*window));
      made = &MakePlainView(*window, manager.Parent());
    }
    window->SetReady(*made);
  } catch (...) {
    LogCurrentException(TypeName(*window));
    window->isDestroyed = fails = true;
  }
  // Completed after a failure too, or those who wait for the view would wait for ever; they then
  // find isDestroyed set or no sceneObject.
  window->ready.Complete();
  if (fails || !window->sceneObject) window->Finish();
}

void Window::SetReady(Node& object) {
  sceneObject = object;
  object.Add<WindowRoot>()->SetContext(shared_from_this());
  view = object.Get<WindowView>();
  visibility = object.Get<IVisibilityComponent>();
  if (!visibility) visibility = object.Add<ActiveVisibilityComponent>();
  visibility->SetVisible(false, VisibilityOptions::Immediately);
  object.SetActive(false);
}

// When it is first asked for, since whoever made it may still have to tell it things.
void Window::Prepare() {
  // The flag is set before OnReady runs, so a call that comes back here from inside it doesn't
  // start it again.
  if (sceneObject && !std::exchange(isPrepared, true)) Try(*this, [&] { OnReady(); });
}

Task<> Window::WhenReady() {
  co_await ready;
  Prepare();
}

bool Window::IsActive() const { return !ready.IsOver() || State() != VisibilityState::Hidden; }
VisibilityState Window::State() const { return visibility ? visibility->State() : VisibilityState::Hidden; }
bool Window::LocksInput() const { return !dynamic_cast<ActiveVisibilityComponent*>(visibility.Get()); }

void Window::SetActive(bool isActive) { Detach(ChangeActive(isActive)); }

Task<> Window::ChangeActive(bool isActive) {
  co_await WhenReady();
  if (!sceneObject || isDestroyed) co_return;  // it hides by itself
  if (isActive || State() != VisibilityState::Hidden) sceneObject->SetActive(true);
  Try(*this, [&] { OnRequest(isActive); });
  co_await Transition(isActive);
}

Task<> Window::Transition(bool isActive) {
  Try(*this, [&] {
    // Leaves just this step: a hide of a hidden window still reaches the hooks, the observers and
    // the manager.
    if (!isActive && State() == VisibilityState::Hidden) return;
    visibility->SetVisible(isActive, isDestroyed ? VisibilityOptions::Destroying : VisibilityOptions::None);
  });
  Try(*this, [&] { OnActiveChanged(isActive); });
  Try(*this, [&] { isActive ? OnActivated() : OnDeactivated(); });
  if (sceneObject)
    for (auto* observer : sceneObject->AllBelow<IWindowObserver>())
      Try(*this, [&] { isActive ? observer->AfterActivate() : observer->AfterDeactivate(); });
  if (auto* manager = Find<WindowManager>())
    Try(*this, [&] { manager->NotifyWindowVisibilityChanged(*this, isActive); });

  std::optional<InputLock> lock;
  if (LocksInput()) lock.emplace();
  co_await NextFrame();
  co_await Until([this, left = LongestTransition]() mutable {
    if (State() != VisibilityState::Showing && State() != VisibilityState::Hiding) return true;
    if (left -= Time::RealDelta(); left > 0) return false;  // a sleep of the device counts as one frame
    Console::Error(path + " never ends to come or go");
    return true;
  });
}

void Window::Destroy() {
  // The flag is set at once, so a show still waiting for the view gives up in ChangeActive, and a
  // second Destroy does nothing.
  if (!std::exchange(isDestroyed, true)) Detach(End());
}

Task<> Window::End() {
  co_await ready;
  if (sceneObject && State() != VisibilityState::Hidden) co_await Transition(false);
  Finish();
}

void Window::Finish() {
  if (std::exchange(isFinished, true)) return;
  Try(*this, [&] { OnEnd(); });
  Try(*this, [&] { Dispose(); });
  // By now isFinished is set, so the OnViewLost that WindowRoot calls when the view goes returns
  // at once.
  if (auto view = std::exchange(sceneObject, nullptr)) view->Destroy();
  if (auto* manager = Find<WindowManager>()) manager->NotifyWindowDestroyed(*this);
  gone.Complete();
}

void Window::OnViewLost() {
  if (isFinished) return;
  // A view lost while visible is reported to the manager, but OnActiveChanged and OnDeactivated
  // don't run on this way; OnEnd and Dispose do, in Finish.
  bool wasActive = State() != VisibilityState::Hidden;
  isDestroyed = true;
  if (auto* manager = Find<WindowManager>(); manager && wasActive)
    Try(*this, [&] { manager->NotifyWindowVisibilityChanged(*this, false); });
  Finish();
}

}  // namespace ui
