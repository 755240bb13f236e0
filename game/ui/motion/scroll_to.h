#pragma once
#include "engine/motion/tween.h"
#include "engine/ui/controls.h"

namespace ui {

// Where a list has to be for something in it to be in sight, as near to its middle as there is room.
engine::Vec2 PositionFor(const engine::Node& inside, const engine::ScrollView& list);

}  // namespace ui
