#pragma once
#include "engine/motion/tween.h"
#include "engine/ui/controls.h"
#include "game/foundation/ranges.h"

namespace ui {

// Turns to something and keeps its apparent size, more or less, as that moves away.
struct ScaledCameraBillboard : engine::Component {
  foundation::FloatRange distanceRange, scaleRange;
  engine::Ref<engine::Node> targetTransform;

  void OnUpdate() override;
};

// Over when the content has had the same size for a frame.
engine::Task<> WaitUntilContentReady(engine::Ref<engine::ScrollView> scrollRect);
// Its size, with all that has changed in it; 0 without content.
engine::Vec2 ForceUpdateContentLayout(const engine::ScrollView& scrollRect);
// Centres an item of a row that is wider than the screen, unless it is one of the last on either side.
void ScrollTo(engine::ScrollView& scrollRect, engine::Vec2 itemPosition, float elementWidth);

}  // namespace ui
