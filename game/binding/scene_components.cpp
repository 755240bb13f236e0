/*
 * Small behaviours that need no caller: each starts from an engine hook, such as enabling, an
 * update or a click, and acts on its own object or on a player it refers to.
 */
#include "engine/core/time.h"
#include "engine/motion/clip.h"
#include "engine/ui/canvas.h"

// Components with one small job each.
namespace binding {

struct AutoDestroy : Component {
  float Delay = 0;
  void OnEnable() override { Run(DestroyLater()); }

private:
  Task<> DestroyLater() {
    co_await engine::Delay(Delay);
    Object().Destroy();
  }
};
REFLECT(AutoDestroy, Component, Delay)

struct AutoRotate : Component {
  float Angle = 60;  // degrees a second
  Vec3 Axis{0, 1, 0};
  void OnUpdate() override {
    // Scaled by the frame's time, so the speed doesn't hang on the frame rate: at 60 degrees a
    // second, .02 seconds turn it by 1.2.
    Object().SetLocalRotation(Object().LocalRotation() * Quat::Around(Axis, Angle * Time::SmoothDelta()));
  }
};
REFLECT(AutoRotate, Component, Angle, Axis)

// Draws its object just above its surroundings.
struct OverrideSortingOrderOnEnable : Component {
  void OnEnable() override {
    // Looked up before the own canvas is added, so the search can't meet that one.
    auto* above = Object().GetAbove<Canvas>();
    own = Object().Add<Canvas>();
    if (!own) return;
    own->OwnOrder = true;
    own->Order = above ? above->Order + 1 : 1;
  }
  void OnDisable() override {
    if (own) own->Destroy();
  }

private:
  Ref<Canvas> own;
};
REFLECT(OverrideSortingOrderOnEnable, Component)

struct PlayOnClick : Component {
  Ref<ClipPlayer> Animation;
  std::string Clip;
  bool Reset = true;
  void OnPointerClick(PointerEvent&) override {
    if (!Animation) return;
    if (Reset) Animation->Rewind(Clip);
    Animation->Play(Clip);
  }
};
REFLECT(PlayOnClick, Component, Animation, Clip, Reset)

}  // namespace binding
