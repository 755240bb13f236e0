#pragma once
#include "engine/motion/clip.h"
#include "game/ui/tween_nodes/tween_node.h"

namespace ui {

// An icon that an IconEffectTweenNode shows over a target while its clip plays. Each feature fills its own from the
// message: an amount, a picture.
struct AnimatedIconEffect : engine::Component {
  engine::Ref<engine::ClipPlayer> animation;

  virtual engine::Task<> Configure(TweenArgs arg) = 0;
  void SetTarget(const engine::Node& target);
  engine::Task<> PlayAnimation();
};

}  // namespace ui
