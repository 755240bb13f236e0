/*
 * Shows and hides marked objects by category. The manager holds one set of visible bits and a
 * stack of earlier sets; a change pushes the old set, Revert pops it, and both apply the new one
 * to the registered components.
 */
#include "game/world/rooms/scene_visibility.h"

#include "game/foundation/service.h"
#include "game/ui/elements/hud.h"

namespace world {

SERVICE(SceneVisibilityManager)
REFLECT_ENUM(SceneVisibilityCategory, None, WorldUi, Crowd, All)
REFLECT(SceneVisibilityComponent, Component, Category)

void SceneVisibilityComponent::OnWake() { Container::Get<SceneVisibilityManager>().Register(*this); }
void SceneVisibilityComponent::OnDestroy() {
  if (auto* manager = Container::Find<SceneVisibilityManager>()) manager->Unregister(*this);
}

void SceneVisibilityManager::Register(SceneVisibilityComponent& component) {
  components.push_back(&component);
  Apply(component);
}
void SceneVisibilityManager::Apply(SceneVisibilityComponent& component) const {
  // Shown if no bit of its category is missing from the state. Without Crowd (2) the state is
  // 0x7ffffffd: Crowd leaves 2 and is hidden, WorldUi (1) leaves 0 and is shown.
  component.Object().SetActive(Without(component.Category, currentState) == SceneVisibilityCategory::None);
}
void SceneVisibilityManager::SetVisible(SceneVisibilityCategory category) {
  history.push_back(currentState);
  SetNewState(currentState | category);
}
void SceneVisibilityManager::SetInvisible(SceneVisibilityCategory category) {
  history.push_back(currentState);
  SetNewState(Without(currentState, category));
}
void SceneVisibilityManager::Revert() {
  if (history.empty()) return;
  auto state = history.back();
  history.pop_back();
  SetNewState(state);
}
void SceneVisibilityManager::SetNewState(SceneVisibilityCategory state) {
  // The new state is stored before the loop, so whatever registers meanwhile is already judged by
  // it.
  if (std::exchange(currentState, state) == state) return;
  // Register would grow components and invalidate its iterators, hence the copy.
  for (auto* component : std::vector(components)) Apply(*component);  // what comes to life may bring others
}

Undisturbed::Undisturbed() : hud(ui::HUD::Hide()) {
  Get<SceneVisibilityManager>().SetInvisible(SceneVisibilityCategory::WorldUi | SceneVisibilityCategory::Crowd);
}
Undisturbed::~Undisturbed() {
  if (auto* manager = Find<SceneVisibilityManager>()) manager->Revert();
}

}  // namespace world
