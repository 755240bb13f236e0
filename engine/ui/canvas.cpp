/*
 * Gives a canvas that fills the screen the proportions of the window, and scales its node from
 * interface units to world units.
 */
#include "engine/ui/canvas.h"

#include "engine/render/camera.h"

namespace engine {

REFLECT(CanvasOrder, Component, Order, OwnOrder)
REFLECT(ClipArea, Component)
REFLECT(Canvas, CanvasOrder, FillsScreen)

void Canvas::Fit() {
  if (!FillsScreen) return;
  auto screen = Screen::Size();
  Anchors anchors = Object().RectAnchors();
  // A window of 1440 by 1080 makes it 1440 units wide, one of 2880 by 2160 makes it 1920.
  anchors.Size = {Height * static_cast<float>(screen.x) / static_cast<float>(screen.y), Height};
  Object().SetRectAnchors(anchors);
  if (float scale = WorldHeight / Height; Object().LocalScale().x != scale)
    Object().SetLocalScale({scale, scale, scale});
}

}  // namespace engine
