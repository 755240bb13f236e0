#include "engine/async/waits.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/motion/clip.h"
#include "engine/render/particles.h"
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
    Object().SetLocalRotation(Object().LocalRotation() * Quat::Around(Axis, Angle * Time::SmoothDelta()));
  }
};
REFLECT(AutoRotate, Component, Angle, Axis)

struct AutoRotateDelayed : Component {
  float Delay = 1, Angle = 30;  // each time
  Vec3 Axis{0, 1, 0};
  void OnEnable() override { Run(Turn()); }

private:
  Task<> Turn() {
    for (;;) {
      co_await engine::Delay(Delay);
      Object().SetLocalRotation(Object().LocalRotation() * Quat::Around(Axis, Angle));
    }
  }
};
REFLECT(AutoRotateDelayed, Component, Delay, Angle, Axis)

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
