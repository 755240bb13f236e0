/*
 * Turns colliders that enter and leave a place into actions. TagTrigger picks out who matters;
 * ColliderTrigger passes that on to a TrigerredAction, which may be a collection of others, and
 * VariableColliderTriggerBinding writes it to a variable. Actions built on CountingAction switch
 * for the first who comes and the last who leaves, so they need a Deactivate for every Activate.
 */
#include "engine/motion/animator.h"
#include "engine/space/collider.h"
#include "game/foundation/container.h"
#include "game/model/variables.h"
#include "game/world/rooms/transitions.h"

// What happens while somebody stands in a place: a door opens, a curtain of leaves fades.
namespace world {

struct TrigerredAction : Component {
  virtual void Activate() = 0;
  virtual void Deactivate() = 0;
};
REFLECT(TrigerredAction, Component)

// Notices who comes and leaves.
struct TagTrigger : Component {
  std::string Tag;  // none: whoever comes
  void OnTriggerEnter(Collider& other) override {
    if (Concerns(other)) OnCome();
  }
  void OnTriggerLeave(Collider& other) override {
    if (Concerns(other)) OnLeave();
  }

protected:
  virtual void OnCome() = 0;
  virtual void OnLeave() = 0;

private:
  // Coming and leaving pass the same test, which keeps the counts further down balanced as long as
  // neither tag changes in between.
  bool Concerns(const Collider& other) const { return Tag.empty() || other.Object().Tag == Tag; }
};
REFLECT(TagTrigger, Component, Tag)

struct ColliderTrigger : TagTrigger {
  Ref<TrigerredAction> Action;
  void OnCome() override {
    if (Action) Action->Activate();
  }
  void OnLeave() override {
    if (Action) Action->Deactivate();
  }
};
REFLECT(ColliderTrigger, TagTrigger, Action)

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
    // Two come and one leaves: the counter goes 1, 2, 1 and there is one Switch. The second to
    // leave brings it to 0 and causes the other.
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
  // Needs a ClipPlayer on the same object. If the clip is still running, PlayTo turns it round
  // where it is.
  void Switch(bool isTriggered) override { PlayTo(*Get<ClipPlayer>(), ClipName, isTriggered); }
};
// CountingAction has no REFLECT of its own, so the base named here is the one above it.
REFLECT(StateAnimationAction, TrigerredAction, ClipName)

struct TweenRotationAction : CountingAction {
  Vec3 DefaultRotation, TrigerredRotation;
  float Duration = 1;
  void Switch(bool isTriggered) override {
    // The old turn has to end first, or two tweens would pull at one rotation. The new one is
    // given the whole Duration even from half-way.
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
  // Nothing is counted here: the latest call decides the parameter.
  void Activate() override { Get<Animator>()->Set(Parameter, !Inverse); }
  void Deactivate() override { Get<Animator>()->Set(Parameter, Inverse); }
};
REFLECT(StateAnimatorAction, TrigerredAction, Parameter, Inverse)

// Fades the body beside it in and out. That needs the material RoomFading.
struct FadeEffect : Component {
  float Speed = 1;
  // Noted before a fade changes it, as this is what counts as visible. A body of .6 fades between
  // 0 and .6, which takes .6 seconds at Speed 1; turned round at .3 it needs .3.
  void OnWake() override { originalAlpha = Get<MeshRenderer>()->Value("_Alpha").x; }
  void SetVisible(bool isVisible, bool atOnce = false) {
    tween.Kill();
    // FadeTo takes a speed of 0 as at once.
    tween = FadeTo(*Get<MeshRenderer>(), isVisible ? originalAlpha : 0, atOnce ? 0 : Speed);
  }
  void Show() { SetVisible(true); }
  void Hide() { SetVisible(false); }

private:
  float originalAlpha = 1;
  Tween tween;
};
REFLECT(FadeEffect, Component, Speed, Show, Hide)

struct VisibilityAction : CountingAction {
  bool Inverse = false;                      // hides them meanwhile
  std::vector<Ref<FadeEffect>> FadeEffects;  // none: the one beside it
  void OnStart() override {
    if (FadeEffects.empty()) FadeEffects = {Get<FadeEffect>()};
    // The state with nobody there, without a fade. It waits for OnStart because SetVisible relies
    // on the alpha that FadeEffect notes in OnWake.
    Show(Inverse, true);
  }
  // Visible if just one of the two is true: with Inverse, somebody's coming gives true != true,
  // and the bodies fade out.
  void Switch(bool isTriggered) override { Show(isTriggered != Inverse, false); }

private:
  void Show(bool isVisible, bool atOnce) {
    for (auto& effect : FadeEffects)
      if (effect) effect->SetVisible(isVisible, atOnce);
  }
};
REFLECT(VisibilityAction, TrigerredAction, Inverse, FadeEffects)

// Lets bindings elsewhere know that somebody is here. Nobody is when the place opens.
struct VariableColliderTriggerBinding : TagTrigger {
  std::string VariableName;
  void OnWake() override { Set(false); }
  void OnCome() override {
    // Counts like CountingAction, so a second visitor doesn't write again and the first to leave
    // doesn't clear the variable.
    if (inside++ == 0) Set(true);
  }
  void OnLeave() override {
    if (--inside == 0) Set(false);
  }

private:
  int inside = 0;
  void Set(bool isHere) {
    // Without variables there is nothing to tell, and the call does nothing.
    if (!Container::Find<model::VariablesData>()) return;
    auto& variables = Container::Get<model::VariablesController>();
    // Anything but "1" counts as nobody here. The variable is written when the answer changes, so
    // waking leaves one that isn't "1" as it is.
    if ((variables.GetVariable(VariableName) == "1") != isHere) variables.SetVariable(VariableName, isHere ? "1" : "0");
  }
};
REFLECT(VariableColliderTriggerBinding, TagTrigger, VariableName)

}  // namespace world
