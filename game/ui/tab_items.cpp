/*
 * Registers two tab views for reflection and plays a tab's clip by name; an empty name or a
 * missing Animation does nothing.
 */
#include "game/ui/tab_items.h"

namespace ui {

REFLECT(TabItemElementView, ViewFacade, TabButton, Text, Animation, SetAnimationName, ActivateAnimationName,
        DeactivateAnimationName)
REFLECT(TabItemsElementView, ViewFacade, TabsContainer, Scroller, ScrollLeftBorderPositionForCurrentTab)

void TabItemElementView::Play(const std::string& clip) {
  if (!clip.empty() && Animation) Animation->Play(clip);
}

}  // namespace ui
