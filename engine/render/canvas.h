#pragma once
#include "engine/scene/component.h"

// What canvases and masks of the interface tell the renderers below them.
namespace engine {

// The nearest one that sets an order decides for all renderers below it; the outermost always does.
struct CanvasOrder : Component {
  int Order = 0;
  bool OwnOrder = false;
};

// Cuts off whatever leaves the rectangle of its object. Nested ones intersect.
struct ClipArea : Component {
  Vec4 Soft;  // so far from its left, lower, right and upper edge all fades away
};

}  // namespace engine
