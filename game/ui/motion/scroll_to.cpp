/*
 * Turns a node's place in a list's content into a scroll position from 0 to 1 on each axis.
 */
#include "game/ui/motion/scroll_to.h"

namespace ui {

Vec2 PositionFor(const Node& inside, const ScrollView& list) {
  Rect content = list.Content->LocalRect();
  Vec2 at = list.Content->ToLocal(inside.Position()), part = list.PartInSight(), to;
  for (int axis : {0, 1}) {
    float share = (at[axis] - (axis ? content.y : content.x)) / std::max(1.f, axis ? content.height : content.width);
    // With a fifth in sight, a node at .5 gives (.5 - .1) / .8 = .5, and one at .05 is clamped to
    // 0. Content that fits entirely stays at 0, which also avoids dividing by zero.
    to[axis] = part[axis] < 1 ? std::clamp((share - part[axis] / 2) / (1 - part[axis]), 0.f, 1.f) : 0;
  }
  return to;
}

}  // namespace ui
