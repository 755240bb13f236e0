#include "game/world/rooms/widget_target_follower.h"

#include "game/ui/elements/hud.h"
#include "game/world/rooms/location_manager.h"

namespace world {

REFLECT(WidgetTargetFollower, Component, target, RestrictByScreen)

void WidgetTargetFollower::OnLateUpdate() {
  Node* parent = Object().Parent();
  if (target) point = target->Position();
  if (!point || !parent) return;
  auto corners = (ui::FreeArea::Now() ? ui::FreeArea::Now() : parent)->WorldCorners();
  Vec2 least = parent->ToLocal(corners[0]), most = parent->ToLocal(corners[2]);
  Rect own = Object().LocalRect();
  Vec2 at = parent->ToLocal(OnScreen(*point));
  if (RestrictByScreen)
    for (int axis : {0, 1})
      at[axis] = std::max(least[axis] - own.Min()[axis], std::min(at[axis], most[axis] - own.Max()[axis]));
  Object().SetLocalPosition(at);
}

}  // namespace world
