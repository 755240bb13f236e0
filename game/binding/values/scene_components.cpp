/*
 * Each component reacts to its own callbacks, such as enabling, start, frame updates or pointer
 * events, and acts on its object, its children or the nodes it refers to. Those that wait do so in
 * a task started with Run. Turning holds the rotation that AutoRotate feeds by frame time and
 * AutoRotateDelayed by the steps of a tween. ScrollRectFollower turns a scroll position into a
 * pivot, and NavigationBarScroller then sets the children's sizes and colours from the same
 * position.
 */
#include "engine/async/waits.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/motion/clip.h"
#include "engine/motion/motion.h"
#include "engine/motion/tween.h"
#include "engine/render/particles.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"
#include "engine/ui/text.h"
#include "game/binding/values/line.h"

// Components with one small job each.
namespace binding {

struct AutoDestroy : Component {
  float Delay = 0;
  void OnEnable() override { Run(DestroyLater()); }

private:
  Task<> DestroyLater() {
    // The namespace is needed, since the field Delay hides the function here.
    co_await engine::Delay(Delay);
    Object().Destroy();
  }
};
REFLECT(AutoDestroy, Component, Delay)

enum class Space { Self, World };  // whose axes are meant
REFLECT_ENUM(Space, Self, World)

struct Turning : Component {
  Vec3 Axis{0, 1, 0};
  binding::Space Space{};

protected:
  // A world turn is multiplied from the left, so Axis is read in the world's axes. A local one
  // goes on the right, so Axis is read in the object's own axes as they are turned already.
  void Turn(float degrees) {
    auto turn = Quat::Around(Axis, degrees);
    if (Space == binding::Space::World) Object().SetRotation(turn * Object().Rotation());
    else Object().SetLocalRotation(Object().LocalRotation() * turn);
  }
};
REFLECT(Turning, Component, Axis, Space)

struct AutoRotate : Turning {
  float Angle = 60;  // degrees a second
  // At 60 degrees a second, a frame of 0.02 seconds turns it by 1.2 degrees.
  void OnUpdate() override { Turn(Angle * Time::SmoothDelta()); }
};
REFLECT(AutoRotate, Turning, Angle)

struct AutoRotateDelayed : Turning {
  float Delay = 1, Angle = 30;  // each time
  float Duration = 0;           // of a turn
  Ease Easing{};
  void OnEnable() override { Run(TurnOn()); }

private:
  Task<> TurnOn() {
    for (;;) {
      co_await engine::Delay(Delay);
      // While this holds, a turn that takes time is left out and the wait begins anew. A turn with
      // no Duration goes ahead regardless.
      if (Duration > 0 && Motion::Rests(0)) continue;
      // Without this, the first step of the next tween would turn the object back by the whole
      // Angle of the last one.
      turned = 0;
      co_await Tween::Value(*this, 0.f, Angle, Duration, [this](float angle) {
        // The tween gives the angle since its start, but Turn adds to the rotation, so only the
        // difference is passed on: 0, 10, 30 become turns of 0, 10 and 20.
        Turn(angle - std::exchange(turned, angle));
      }).With(Easing);
    }
  }
  float turned = 0;
};
REFLECT(AutoRotateDelayed, Turning, Delay, Angle, Duration, Easing)

// Follows at the distance that it has at the start.
struct CameraFollow : Component {
  Ref<Node> Target;
  float Smooth = 2;
  void OnStart() override {
    if (Target) offset = Object().Position() - Target->Position();
  }
  void OnLateUpdate() override {
    if (!Target) return;
    Vec3 to = Target->Position() + offset;
    // Each step is a share of the way that is left, so it slows down as it comes near: Smooth 2
    // and a frame of 0.02 seconds give 4% of it. Clamp01 keeps a long frame from shooting past the
    // target.
    if (Object().Position() != to)
      Object().SetPosition(Lerp(Object().Position(), to, Clamp01(Smooth * Time::SmoothDelta())));
  }

private:
  Vec3 offset;
};
REFLECT(CameraFollow, Component, Target, Smooth)

// Its pivot goes where a scroll view stands, so that what is longer than its place shows the same part of itself.
struct ScrollRectFollower : Component {
  Ref<ScrollView> scrollRect;
  float elasticity = .1f;  // the seconds that it lags behind
  void OnEnable() override {
    // It jumps when enabled, instead of gliding in from wherever its pivot was before.
    if (scrollRect) UpdateRectPositionImmediate(scrollRect->Position());
  }
  void OnLateUpdate() override {
    if (!scrollRect) return;
    Vec2 now = Object().RectAnchors().Pivot, to = PivotFor(scrollRect->Position());
    // This close, it takes the exact place and drops its velocity, where smoothing would go on
    // creeping towards it.
    if (Length(to - now) < .0005f) return UpdateRectPositionImmediate(scrollRect->Position());
    Place(SmoothDamp(now, to, velocity, elasticity, Time::Delta()));
  }
  // scrollRect must be set, because PivotFor reads it.
  void UpdateRectPositionImmediate(Vec2 position) {
    velocity = {};
    Place(PivotFor(position));
  }

protected:
  // An axis that the view doesn't scroll stays in the middle: a view that is only horizontal, at
  // (0.3, 1), gives (0.3, 0.5).
  Vec2 PivotFor(Vec2 position) const {
    return {scrollRect->Horizontal ? position.x : .5f, scrollRect->Vertical ? position.y : .5f};
  }

private:
  // The position is zeroed together with the pivot, so that the pivot point lies on the anchor and
  // a new pivot shows as a shift of the whole object.
  void Place(Vec2 pivot) {
    auto anchors = Object().RectAnchors();
    anchors.Pivot = pivot;
    anchors.Position = {};
    Object().SetRectAnchors(anchors);
  }
  Vec2 velocity;
};
REFLECT(ScrollRectFollower, Component, scrollRect, elasticity)

// Its children stand for places along the scroll view's way: the one where that is, is large.
struct NavigationBarScroller : ScrollRectFollower {
  float range = .1f;  // of the way, over which they change
  Vec3 focusedSize{1, 1, 1}, unfocusedSize{.7f, .7f, 1};
  Color focusedColor, unfocusedColor{1, 1, 1, .5f};  // of their texts

  void OnLateUpdate() override {
    ScrollRectFollower::OnLateUpdate();
    // The base's check only ends the base's step, so it is needed here again.
    if (!scrollRect) return;
    for (int i = 0, count = Object().ChildCount(); i < count; ++i) {
      float focus = CalculateFocusedFactor(i, count, scrollRect->Position().x);
      Node& child = *Object().Child(i);
      child.SetLocalScale(Lerp(unfocusedSize, focusedSize, focus));
      if (auto* text = child.GetBelow<Text>()) text->Color = Lerp(unfocusedColor, focusedColor, focus);
    }
  }

private:
  // Children stand evenly from 0 to 1, and focus falls from 1 to 0 over range. The second of five
  // stands at 0.25, so at position 0.3 with range 0.1 it is 0.05 away and gets 0.5.
  float CalculateFocusedFactor(int index, int count, float position) const {
    // A single child is in focus, and count - 1 would be a division by zero.
    if (count < 2) return 1;
    float away = std::abs(position - static_cast<float>(index) / static_cast<float>(count - 1));
    return range > 0 ? 1 - Clamp01(away / range) : 1;
  }
};
REFLECT(NavigationBarScroller, ScrollRectFollower, range, focusedSize, unfocusedSize, focusedColor, unfocusedColor)

REFLECT(Line, Component, p1, p2)

struct SetPositionToTargetOnEnable : Component {
  Ref<Node> target;
  void OnEnable() override {
    if (target) Object().SetPosition(target->Position());
  }
};
REFLECT(SetPositionToTargetOnEnable, Component, target)

struct DestroyOnDisable : Component {
  void OnDisable() override { Object().Destroy(); }
};
REFLECT(DestroyOnDisable, Component)

struct EmitOnPress : Component {
  std::vector<Ref<Particles>> ParticleSystems;
  void OnPointerDown(PointerEvent&) override {
    for (auto& particles : ParticleSystems)
      if (particles) particles->Emit(1);
  }
};
REFLECT(EmitOnPress, Component, ParticleSystems)

struct RandomChildEnablerOnStart : Component {
  void OnStart() override {
    int count = Object().ChildCount(), chosen = count ? Random::Range(0, count) : 0;
    // Each child is set either way, so the states they had in the scene don't matter.
    for (int i = 0; i < count; ++i) Object().Child(i)->SetActive(i == chosen);
  }
};
REFLECT(RandomChildEnablerOnStart, Component)

// Draws its object just above its surroundings.
struct OverrideSortingOrderOnEnable : Component {
  void OnEnable() override {
    // This is looked up before own is added, so that the search can't end at the new canvas. An
    // order of 3 above gives 4 here.
    auto* above = Object().GetAbove<Canvas>();
    own = Object().Add<Canvas>();
    if (!own) return;
    own->OwnOrder = true;
    own->Order = above ? above->Order + 1 : 1;
  }
  // The next enabling adds a new canvas, with the order that its surroundings have by then.
  void OnDisable() override {
    if (own) own->Destroy();
  }

private:
  Ref<Canvas> own;
};
REFLECT(OverrideSortingOrderOnEnable, Component)

// Plays while it is pressed, then goes back to the first frame.
struct AnimationButton : Component {
  Ref<ClipPlayer> Animation;
  std::string Clip;
  float Speed = 1;
  void OnPointerDown(PointerEvent&) override { Begin(Speed); }
  // With speed 0 the clip is rewound and played without moving on, which shows its first frame and
  // holds it there.
  void OnPointerUp(PointerEvent&) override { Begin(0); }

private:
  void Begin(float speed) {
    auto* clip = Animation ? Animation->Find(Clip) : nullptr;
    if (!clip) return;
    clip->Speed = speed;
    Animation->Rewind(Clip);
    Animation->Play(Clip);
  }
};
REFLECT(AnimationButton, Component, Animation, Clip, Speed)

// Lets the clip beside it begin at some moment, so that several don't shine at once. Hidden, it goes back to its start.
struct UIShineRandomDelay : Component {
  float min = 1, max = 5;
  std::string Clip;  // none: the first
  void OnEnable() override { Run(PlayLater()); }
  void OnDisable() override {
    if (auto* shine = Get<ClipPlayer>()) shine->Rewind(Clip);
  }

private:
  Task<> PlayLater() {
    co_await Delay(Random::Range(min, max));
    // The player is looked up after the wait, since it may be gone by then.
    if (auto* shine = Get<ClipPlayer>()) shine->Play(Clip);
  }
};
REFLECT(UIShineRandomDelay, Component, min, max, Clip)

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
