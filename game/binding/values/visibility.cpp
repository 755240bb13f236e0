/*
 * Shows and hides a view by switching its object on or off, so the state is either Showed or
 * Hidden and the options change nothing.
 */
#include "game/binding/values/visibility.h"

namespace binding {

REFLECT_ENUM(VisibilityState, Hidden, Showing, Showed, Hiding)
REFLECT_ENUM(VisibilityOptions, None, Immediately, Destroying, All)
REFLECT(ActiveVisibilityComponent, Component)

VisibilityState ActiveVisibilityComponent::State() const {
  // A dead view counts as hidden, and its object isn't asked.
  return !IsDead() && Object().IsActiveSelf() ? VisibilityState::Showed : VisibilityState::Hidden;
}

void ActiveVisibilityComponent::SetVisible(bool isVisible, VisibilityOptions) { Object().SetActive(isVisible); }

}  // namespace binding
