/*
 * Shows and hides parts of the main screen by a bit mask of their types. The manager keeps the
 * mask and the registered elements, and applies the one to the others at each change; an element
 * acts only when its own state differs. The resolver works out the mask from the dialogs that are
 * open and passes it on through the main screen, first what to show and then what to hide.
 */
#include "game/meta/main_screen/elements.h"

#include "engine/async/waits.h"
#include "game/foundation/service.h"
#include "game/meta/main_screen/main_screen.h"
#include "game/story/tutorial/lesson_word.h"

namespace meta {

REFLECT_ENUM(MainScreenElementType, None, Gold, Energy, Star, Settings, Play, Quests, Other, Bucks, All)
REFLECT(MainScreenElement, ui::CoversRoom, Type)
REFLECT(MainScreenDialogComponent, Component, RequiredElements, ForbidedElements)
SERVICE(MainScreenElementManager)

void MainScreenElement::OnWake() {
  // Registering applies the current mask at once, so an element that wakes late matches the
  // others.
  Container::Get<MainScreenElementManager>().Register(*this);
  shown.reset();  // the next change counts in any case
}

void MainScreenElement::OnDestroy() {
  // Uses Find, not Get, because the manager may already be gone when the element is destroyed.
  if (auto* manager = Container::Find<MainScreenElementManager>()) manager->Unregister(*this);
}

void MainScreenElement::SetVisible(bool isVisible) {
  // While shown is empty it equals neither value, so the first call acts.
  if (shown == isVisible) return;
  shown = isVisible;
  // Without this, a Show that is still waiting would bring the element back after it was hidden.
  showing.Stop();
  if (isVisible) showing = Show();
  else if (auto* view = Get<IVisibilityComponent>()) view->SetVisible(false, VisibilityOptions::None);
  else Object().SetActive(false);
}

Task<> MainScreenElement::Show() {
  co_await Delay(.25);
  if (auto* view = Get<IVisibilityComponent>()) view->SetVisible(true, VisibilityOptions::None);
  else Object().SetActive(true);
}

void MainScreenElementManager::Register(MainScreenElement& element) {
  elements.insert(&element);
  Apply(element);
}

void MainScreenElementManager::SetVisible(bool isVisible, MainScreenElementType filter) {
  // Hiding Energy (2) from a mask of Gold and Energy (3) leaves 1, Gold alone.
  mask = isVisible ? mask | filter : Without(mask, filter);
  // An element of type None shares no bit with the mask, so it is hidden.
  for (auto* element : elements) Apply(*element);
}

void MainScreenElementVisibilityResolver::OnWindowVisibilityChanged(ui::Window& window, bool isVisible) {
  auto screen = Get<ui::WindowManager>().GetWindow<MainScreen>();
  auto* dialog = window.SceneObject() ? window.SceneObject()->Get<MainScreenDialogComponent>() : nullptr;
  if (!screen) return;
  // A window without the component changes no visibility; when it closes, the components are only
  // updated.
  if (!dialog) return isVisible ? void() : screen->UpdateComponents();
  std::erase_if(openedDialogs, [dialog](auto& other) { return !other || other == dialog; });  // it may be told twice
  if (isVisible) openedDialogs.emplace_back(dialog);

  auto visible = openedDialogs.empty() ? MainScreenElementType::All : MainScreenElementType::None;
  for (auto& other : openedDialogs) visible = visible | other->RequiredElements;
  // A second pass, so that a ban wins whatever the order of the dialogs: if one requires Gold and
  // Energy and another forbids Energy, 3 without 2 leaves Gold.
  for (auto& other : openedDialogs) visible = Without(visible, other->ForbidedElements);
  screen->SetVisible(true, visible);
  screen->SetVisible(false, Without(MainScreenElementType::All, visible));
}

// "home without Gold,Energy": while a lesson is about something else.
static const story::LessonWord without("home without Elements", [](story::LessonCall call) {
  auto elements = call.Get(0, MainScreenElementType::None);
  if (auto* home = Find<MainScreen>()) home->SetVisible(false, elements);
  // Looks the screen up again at the end, since the one from the start may have gone.
  return story::Afterwards([elements] {
    if (auto* home = Find<MainScreen>()) home->SetVisible(true, elements);
  });
});

}  // namespace meta
