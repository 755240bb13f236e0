#include "engine/async/waits.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/motion/clip.h"
#include "engine/render/particles.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"
#include "game/binding/values/line.h"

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

enum class Space { Self, World };  // whose axes are meant
REFLECT_ENUM(Space, Self, World)

struct Turning : Component {
  Vec3 Axis{0, 1, 0};
  binding::Space Space{};

protected:
  void Turn(float degrees) {
    auto turn = Quat::Around(Axis, degrees);
    if (Space == binding::Space::World) Object().SetRotation(turn * Object().Rotation());
    else Object().SetLocalRotation(Object().LocalRotation() * turn);
  }
};
REFLECT(Turning, Component, Axis, Space)

struct AutoRotate : Turning {
  float Angle = 60;  // degrees a second
  void OnUpdate() override { Turn(Angle * Time::SmoothDelta()); }
};
REFLECT(AutoRotate, Turning, Angle)

struct AutoRotateDelayed : Turning {
  float Delay = 1, Angle = 30;  // each time
  void OnEnable() override { Run(TurnOn()); }

private:
  Task<> TurnOn() {
    for (;;) {
      co_await engine::Delay(Delay);
      Turn(Angle);
    }
  }
};
REFLECT(AutoRotateDelayed, Turning, Delay, Angle)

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
    if (scrollRect) UpdateRectPositionImmediate(scrollRect->Position());
  }
  void OnLateUpdate() override {
    if (!scrollRect) return;
    Vec2 now = Object().RectAnchors().Pivot, to = PivotFor(scrollRect->Position());
    if (Length(to - now) < .0005f) return UpdateRectPositionImmediate(scrollRect->Position());
    Place(SmoothDamp(now, to, velocity, elasticity, Time::Delta()));
  }
  void UpdateRectPositionImmediate(Vec2 position) {
    velocity = {};
    Place(PivotFor(position));
  }

private:
  Vec2 PivotFor(Vec2 position) const {
    return {scrollRect->Horizontal ? position.x : .5f, scrollRect->Vertical ? position.y : .5f};
  }
  void Place(Vec2 pivot) {
    auto anchors = Object().RectAnchors();
    anchors.Pivot = pivot;
    anchors.Position = {};
    Object().SetRectAnchors(anchors);
  }
  Vec2 velocity;
};
REFLECT(ScrollRectFollower, Component, scrollRect, elasticity)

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
    for (int i = 0; i < count; ++i) Object().Child(i)->SetActive(i == chosen);
  }
};
REFLECT(RandomChildEnablerOnStart, Component)

// Draws its object just above its surroundings.
struct OverrideSortingOrderOnEnable : Component {
  void OnEnable() override {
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

// Plays while it is pressed, then goes back to the first frame.
struct AnimationButton : Component {
  Ref<ClipPlayer> Animation;
  std::string Clip;
  float Speed = 1;
  void OnPointerDown(PointerEvent&) override { Begin(Speed); }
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

// Lets the clip beside it begin at some moment, so that several don't shine at once.
struct UIShineRandomDelay : Component {
  float min = 1, max = 5;
  void OnEnable() override { Run(PlayLater()); }

private:
  Task<> PlayLater() {
    co_await Delay(Random::Range(min, max));
    if (auto* shine = Get<ClipPlayer>()) shine->Play();
  }
};
REFLECT(UIShineRandomDelay, Component, min, max)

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
