#include "engine/motion/animator.h"
#include "engine/motion/clip.h"
#include "engine/motion/tween.h"
#include "engine/render/mesh_renderer.h"
#include "engine/space/collider.h"

// What happens while somebody stands in a place: a door opens, a curtain of leaves fades.
namespace world {

struct TrigerredAction : Component {
  virtual void Activate() = 0;
  virtual void Deactivate() = 0;
};
REFLECT(TrigerredAction, Component)

struct ColliderTrigger : Component {
  std::string Tag;  // none: whoever comes
  Ref<TrigerredAction> Action;
  void OnTriggerEnter(Collider& other) override {
    if (Concerns(other)) Action->Activate();
  }
  void OnTriggerLeave(Collider& other) override {
    if (Concerns(other)) Action->Deactivate();
  }

private:
  bool Concerns(const Collider& other) const { return Action && (Tag.empty() || other.Object().Tag == Tag); }
};
REFLECT(ColliderTrigger, Component, Tag, Action)

struct CollectionAction : TrigerredAction {
  std::vector<Ref<TrigerredAction>> Actions;
  void Activate() override {
    for (auto& action : Actions) action->Activate();
  }
  void Deactivate() override {
    for (auto& action : Actions) action->Deactivate();
  }
};
REFLECT(CollectionAction, TrigerredAction, Actions)

namespace {

// Stays as it is until the last one has left.
struct CountingAction : TrigerredAction {
  void Activate() override {
    if (counter++ == 0) Switch(true);
  }
  void Deactivate() override {
    if (--counter == 0) Switch(false);
  }

protected:
  virtual void Switch(bool isTriggered) = 0;

private:
  int counter = 0;
};

}  // namespace

struct StateAnimationAction : CountingAction {
  std::string ClipName;
  void Switch(bool isTriggered) override {
    auto* player = Get<ClipPlayer>();
    auto* clip = player->Find(ClipName);
    if (!clip) return;
    if (!player->IsPlaying(ClipName)) {
      player->Play(ClipName);
      clip->NormalizedTime = isTriggered ? 0 : 1;
    }
    clip->Speed = isTriggered ? 1 : -1;
  }
};
REFLECT(StateAnimationAction, TrigerredAction, ClipName)

struct TweenRotationAction : CountingAction {
  Vec3 DefaultRotation, TrigerredRotation;
  float Duration = 1;
  void Switch(bool isTriggered) override {
    tween.Kill();
    tween = Tween::Turn(Object(), Quat::Euler(isTriggered ? TrigerredRotation : DefaultRotation), Duration);
  }

private:
  Tween tween;
};
REFLECT(TweenRotationAction, TrigerredAction, DefaultRotation, TrigerredRotation, Duration)

struct StateAnimatorAction : TrigerredAction {
  std::string Parameter;
  bool Inverse = false;
  void Activate() override { Get<Animator>()->Set(Parameter, !Inverse); }
  void Deactivate() override { Get<Animator>()->Set(Parameter, Inverse); }
};
REFLECT(StateAnimatorAction, TrigerredAction, Parameter, Inverse)

}  // namespace world
