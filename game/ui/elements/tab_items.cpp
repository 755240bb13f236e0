/*
 * Lists the fields of the tab views for reflection and plays a tab's clips, or samples them at 1
 * while the player is inactive.
 */
#include "game/ui/elements/tab_items.h"

namespace ui {

REFLECT(TabItemElementView, ViewFacade, TabButton, Text, Animation, SetAnimationName, ActivateAnimationName,
        DeactivateAnimationName)
REFLECT(TabItemsElementView, ViewFacade, TabsContainer, Scroller, ScrollLeftBorderPositionForCurrentTab)

void TabItemElementView::Play(const std::string& clip) {
  if (clip.empty() || !Animation) return;
  if (Animation->IsActive()) Animation->Play(clip);
  else Animation->Sample(clip, 1);  // its window is still to come
}

}  // namespace ui
