/*
 * Turns a press of Escape into one answer from the interface. The manager subscribes when it
 * wakes; on a press it hides a hint, then asks the current window or, without one, the current
 * screen. The last BackButtonHandler on that scene object decides, and its answer becomes
 * Processed or Skip. The handlers below are the ready choices for a view.
 */
#include "game/ui/windows/back_button.h"

#include "engine/device/input.h"
#include "game/binding/values/command_bindings.h"
#include "game/ui/windows/hint_manager.h"
#include "game/ui/windows/window_manager.h"

namespace ui {

REFLECT(BackButtonManager, Component)
REFLECT(BackButtonHandler, Component)

static bool HandleBy(Window& window) {
  if (!window.SceneObject()) return false;
  auto handlers = window.SceneObject()->GetAll<BackButtonHandler>();
  return !handlers.empty() && handlers.back()->Handle(window);  // a view's own follows that of its common frame
}

void BackButtonManager::OnWake() {
  Container::Register(*this);
  pressed = Container::Get<platform::InputService>().SubscribeOnKeyPress(Key::Escape,
                                                                         [this] { return OnBackButtonPressed(); });
}

platform::KeyPressResult BackButtonManager::OnBackButtonPressed() {
  using platform::KeyPressResult;
  if (BackButtonLock::IsLocked()) return KeyPressResult::Skip;
  // Hiding runs the hint's callback, which may open or close windows, so the top one is looked up
  // afterwards. The press still goes on to that window.
  if (auto* hints = Container::Find<HintManager>()) hints->HideHint();
  auto top = Container::Get<HistoryWindowManager>().GetCurrentWindowOrScreen();  // it answers for all below
  // Unused is asked when there is neither window nor screen. A window whose handler returns false
  // ends in Skip without it.
  bool isUsed = top ? HandleBy(*top) : Unused.Ask([](bool used) { return used; }).value_or(false);
  return isUsed ? KeyPressResult::Processed : KeyPressResult::Skip;
}

struct ClickBackButtonHandler : BackButtonHandler {
  Ref<OnClickBinding> button;
  bool Handle(Window&) override {
    if (!button || !button->Object().IsActive()) return false;
    button->Click();
    return true;
  }
};
REFLECT(ClickBackButtonHandler, BackButtonHandler, button)

struct ClickFirstBackButtonHandler : BackButtonHandler {
  std::vector<Ref<OnClickBinding>> buttons;
  bool Handle(Window&) override {
    // The order of the list is the priority: with the first button inactive and the next two
    // active, the second alone is clicked.
    for (auto& button : buttons)
      if (button && button->Object().IsActive()) {
        button->Click();
        return true;
      }
    return false;
  }
};
REFLECT(ClickFirstBackButtonHandler, BackButtonHandler, buttons)

struct CodeBackButtonHandler : BackButtonHandler {
  bool Handle(Window& window) override { return window.OnBackButtonClick(); }
};
REFLECT(CodeBackButtonHandler, BackButtonHandler)

struct DestroyBackButtonHandler : BackButtonHandler {
  bool Handle(Window& window) override {
    window.Destroy();
    return true;
  }
};
REFLECT(DestroyBackButtonHandler, BackButtonHandler)

struct IgnoreBackButtonHandler : BackButtonHandler {
  bool Handle(Window&) override { return false; }
};
REFLECT(IgnoreBackButtonHandler, BackButtonHandler)

}  // namespace ui
