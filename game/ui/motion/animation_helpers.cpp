/*
 * Small components whose plain fields a clip can write, and which carry those values on to
 * transforms, cameras, layouts, texts, child clips or animators. One group eases towards its
 * target by a share of the remaining way each frame, the other applies the value as it stands.
 * Several read a starting state in OnEnable and compute from it in OnUpdate, so they must be
 * enabled while the object still shows its resting state. Some put that state back in OnDisable.
 */
#include "engine/core/time.h"
#include "engine/motion/animator.h"
#include "engine/render/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "game/ui/motion/type_writer.h"

// What clips can't move by themselves: a clip changes a field of such a helper, and the helper brings it to where it
// counts.
namespace ui {
namespace {

// ---- softly, on the way to a value that jumps ----

struct SmoothHelper : Component {
  float LerpFactor = 10;

protected:
  template <class V>
  V Near(V now, V target) const {
    // The step is a share of what is left, so it slows as it nears: with 10 and a frame of .02 s a
    // distance of 100 becomes 80, then 64.
    return Lerp(now, target, LerpFactor * Time::Delta());
  }
};
REFLECT(SmoothHelper, Component, LerpFactor)

struct PositionAnimationHelper : SmoothHelper {
  Vec3 Position;
  void OnUpdate() override { Object().SetLocalPosition(Near(Object().LocalPosition(), Position)); }
};
REFLECT(PositionAnimationHelper, SmoothHelper, Position)

struct RotationAnimationHelper : SmoothHelper {
  Vec3 Rotation;  // in degrees
  void OnUpdate() override {
    // A long frame would give a share above 1, such as 10 * .2 = 2; clamped, it lands on the
    // target instead of turning past it.
    float part = Clamp01(LerpFactor * Time::Delta());
    // This blends orientations, so a Rotation of 360 is the same as 0 and causes no turn.
    Object().SetLocalRotation(Slerp(Object().LocalRotation(), Quat::Euler(Rotation), part));
  }
};
REFLECT(RotationAnimationHelper, SmoothHelper, Rotation)

struct ScaleAnimationHelper : SmoothHelper {
  Vec3 Scale{1, 1, 1};
  void OnUpdate() override { Object().SetLocalScale(Near(Object().LocalScale(), Scale)); }
};
REFLECT(ScaleAnimationHelper, SmoothHelper, Scale)

// All three; the angles as plain numbers, so that it can turn more than once.
struct TransformAnimationHelper : SmoothHelper {
  Vec3 Position, Rotation, Scale{1, 1, 1};
  // The angles are kept here and not read back from the object, since a quaternion cannot tell 720
  // degrees from 0. With Rotation at 720 and a start at 0, it really turns twice.
  void OnEnable() override { turned = Object().LocalRotation().ToEuler(); }
  void OnUpdate() override {
    turned = Near(turned, Rotation);
    Object().SetLocalPosition(Near(Object().LocalPosition(), Position));
    Object().SetLocalRotation(Quat::Euler(turned));
    Object().SetLocalScale(Near(Object().LocalScale(), Scale));
  }

private:
  Vec3 turned;
};
REFLECT(TransformAnimationHelper, SmoothHelper, Position, Rotation, Scale)

struct OrthoSizeAnimationHelper : SmoothHelper {
  Ref<engine::Camera> Camera;
  float OrthoSize = 5;
  void OnUpdate() override {
    if (Camera) Camera->Size = Near(Camera->Size, OrthoSize);
  }
};
REFLECT(OrthoSizeAnimationHelper, SmoothHelper, Camera, OrthoSize)

// ---- as it is ----

struct ElementLifterAnimationHelper : Component {
  int SortingOrder = 0;
  void OnEnable() override {
    // The canvas lives only while this is enabled. SortingOrder is read here once, so a change
    // made later shows after the next enabling.
    canvas = Object().Add<Canvas>();
    if (!canvas) return;
    canvas->OwnOrder = true;
    canvas->Order = SortingOrder;
  }
  void OnDisable() override {
    if (canvas) canvas->Destroy();
  }

private:
  Ref<Canvas> canvas;
};
REFLECT(ElementLifterAnimationHelper, Component, SortingOrder)

struct EnableComponentAnimationHelper : Component {
  bool isEnabled = false;
  Ref<Component> targetComponent;
  void OnUpdate() override {
    // Written each frame, so whatever else switches the target is overruled while this helper
    // runs.
    if (targetComponent) targetComponent->SetEnabled(isEnabled);
  }
};
REFLECT(EnableComponentAnimationHelper, Component, isEnabled, targetComponent)

struct LayoutElementAnimationHelper : Component {
  Ref<engine::LayoutElement> LayoutElement;
  float Width = 0, Height = 0, Factor = 1;
  void OnUpdate() override {
    if (LayoutElement) LayoutElement->Preferred = Vec2{Width, Height} * Factor;
  }
};
REFLECT(LayoutElementAnimationHelper, Component, LayoutElement, Width, Height, Factor)

// Stays as large as it is while its parent grows, and takes so much room in its row.
struct InverseTransformScaler : Component {
  Ref<ui::LayoutElementAnimationHelper> LayoutElementAnimationHelper;
  void OnUpdate() override {
    // A parent at 1.25 gives .8, and the two multiply to 1. The floor keeps a parent scaled to
    // zero from dividing by zero and limits the factor to 1000. Only x is read, so the parent is
    // taken to scale evenly.
    float factor = 1 / std::max(.001f, Object().Parent()->LocalScale().x);
    Object().SetLocalScale({factor, factor, factor});
    // The same factor shrinks the preferred size, so the row reserves room in step with the scale.
    if (LayoutElementAnimationHelper) LayoutElementAnimationHelper->Factor = factor;
  }
};
REFLECT(InverseTransformScaler, Component, LayoutElementAnimationHelper)

// To where the row begins in which it stands, and back.
struct LayoutGroupOffsetterAmimationHelper : Component {
  float LerpFactor = 0;  // 1 is there
  void OnEnable() override {
    auto* group = Object().GetAbove<LayoutGroup>();
    // Both ends are fixed on enabling, and OnUpdate blends between them rather than from the
    // present position, so the offset does not add up over frames. Without a group both ends are
    // equal and it stays where it is.
    originalPosition = Object().LocalPosition();
    targetPosition = group ? Object().ToLocal(group->Object().Position()) : originalPosition;
  }
  void OnUpdate() override { Object().SetLocalPosition(Lerp(originalPosition, targetPosition, LerpFactor)); }
  void OnDisable() override { Object().SetLocalPosition(originalPosition); }

private:
  Vec3 originalPosition, targetPosition;
};
REFLECT(LayoutGroupOffsetterAmimationHelper, Component, LerpFactor)

struct NumberTextAnimationHelper : Component {
  int targetValue = 0;
  float t = 0;
  // A text without a number counts as 0.
  void OnEnable() override { originalValue = Get<Text>() ? NumberIn(Get<Text>()->Value).value_or(0) : 0; }
  // From 11 to 14 at .5 this is 12.5 before rounding. It starts from the remembered number, not
  // the one shown, so t may run backwards or jump.
  void OnUpdate() override { Show(Round(originalValue + (targetValue - originalValue) * double(Clamp01(t)))); }
  // Puts the first number back, so the next enabling does not take a half-counted one for the
  // start.
  void OnDisable() override { Show(originalValue); }

private:
  void Show(double number) {
    if (auto* text = Get<Text>()) text->Value = std::to_string(static_cast<int>(number));
  }
  double originalValue = 0;
};
REFLECT(NumberTextAnimationHelper, Component, targetValue, t)

// ---- clips of children, one after the other ----

struct AnimationChild : Component {
  Ref<ClipPlayer> animation;
  void Animate(float t) {
    if (animation) animation->Sample({}, t);
  }
};
REFLECT(AnimationChild, Component, animation)

struct AnimationParent : Component {
  float Time = 0, Intersection = 0;  // how much of each clip runs together with the one before it
  void OnEnable() override {
    // Emptied first, or each enabling would list the children again. Children added later are
    // picked up at the next enabling.
    children.clear();
    for (auto* child : Object().AllBelow<AnimationChild>()) children.push_back(child);
  }
  void OnUpdate() override {
    float step = 1 - Intersection, count = static_cast<float>(children.size());
    // The whole run measured in clip lengths. Three children with Intersection .25 take 3 - .5 =
    // 2.5 and begin at 0, .75 and 1.5. At Time .5 this is 1.25, so the first is at its end, the
    // second at .5 and the third at its start.
    float now = Clamp01(Time) * (count - Intersection * (count - 1));
    for (auto& child : children) {
      if (child) child->Animate(Clamp01(now));
      // Counted down for a vanished child too, so the others keep their places in time.
      now -= step;
    }
  }

private:
  std::vector<Ref<AnimationChild>> children;
};
REFLECT(AnimationParent, Component, Time, Intersection)

// ---- animators ----

struct SetBoolParameterOnEnableAnimationHelper : Component {
  std::string parameterName;
  bool parameterValue = false;
  void OnEnable() override {
    if (auto* animator = Get<Animator>()) animator->Set(parameterName, parameterValue);
  }
};
REFLECT(SetBoolParameterOnEnableAnimationHelper, Component, parameterName, parameterValue)

struct TriggerOnEnableAnimationHelper : Component {
  std::string parameterName;
  void OnEnable() override {
    if (auto* animator = Get<Animator>()) animator->SetTrigger(parameterName);
  }
};
REFLECT(TriggerOnEnableAnimationHelper, Component, parameterName)

struct TriggerAnimatorWhenRendererBecameInvisible : Component {
  Ref<Animator> animator;
  std::string parameterName;
  // The animator is a given one and may sit on another object than the one that went out of sight.
  void OnInvisible() override {
    if (animator) animator->SetTrigger(parameterName);
  }
};
REFLECT(TriggerAnimatorWhenRendererBecameInvisible, Component, animator, parameterName)

}  // namespace
}  // namespace ui
