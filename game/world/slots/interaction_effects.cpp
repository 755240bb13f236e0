#include "engine/core/time.h"
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "engine/render/particles.h"
#include "game/foundation/container.h"
#include "game/model/variables.h"
#include "game/ui/sound/sound_manager.h"
#include "game/ui/tween_nodes/tween_node.h"
#include "game/world/rooms/tap_detector.h"
#include "game/world/slots/effects.h"

// What a thing does when it is tapped. What its file has forgotten to name is logged then.
namespace world {

using ui::Need;

REFLECT(UserInteractionEffect, Component, disable)

// For what stands in no slot.
struct PlayEffectsOnClick : Component {
  void OnPointerClick(PointerEvent& event) override {
    if (!TapDetector::IsTap(event)) return;
    for (auto* effect : Object().GetAll<UserInteractionEffect>()) effect->TryPlay();
  }
};
REFLECT(PlayEffectsOnClick, Component)

struct BounceUserInteractionEffect : UserInteractionEffect {
  float Duration = .2f;
  Vec3 Target{1, .97f, 1};
  Ref<Node> Transform;  // none: its own object

  void OnWake() override {
    if (!Transform) Transform = &Object();
    originalScale = Transform->LocalScale();
  }
  void Play() override {
    Stop();
    Vec3 low{originalScale.x * Target.x, originalScale.y * Target.y, originalScale.z * Target.z};
    bounce = Sequence(*Transform)
                 .Append(Tween::Scale(*Transform, low, Duration / 2))
                 .Append(Tween::Scale(*Transform, originalScale, Duration / 2));
  }
  void OnDisable() override { Stop(); }

private:
  void Stop() {
    bounce.Kill();
    if (Transform) Transform->SetLocalScale(originalScale);
  }
  Vec3 originalScale;
  Tween bounce;
};
REFLECT(BounceUserInteractionEffect, UserInteractionEffect, Duration, Target, Transform)

struct ShakeUserInteractionEffect : UserInteractionEffect {
  float Duration = .2f;
  Curve ShakeCurve;  // how far it is from its place, in metres

  void OnWake() override { place = Object().LocalPosition(); }
  void Play() override {
    shake.Kill();
    shake = Tween::Value(*this, 0.f, 1, Duration, [this](float t) {
      Object().SetLocalPosition(place + Vec3{0, 0, t < 1 ? ShakeCurve.At(t) : 0});
    });
  }
  void OnDisable() override {
    shake.Kill();
    Object().SetLocalPosition(place);
  }

private:
  Vec3 place;
  Tween shake;
};
REFLECT(ShakeUserInteractionEffect, UserInteractionEffect, Duration, ShakeCurve)

struct AnimatorTriggerUserInteractionEffect : UserInteractionEffect {
  Ref<Animator> animator;
  std::string trigger;
  float duration = 0;  // so long it doesn't answer again

  void Play() override {
    if (lastPlayTime && Time::Now() - *lastPlayTime < duration) return;
    Need(animator).SetTrigger(trigger);
    lastPlayTime = Time::Now();
  }

private:
  std::optional<double> lastPlayTime;
};
REFLECT(AnimatorTriggerUserInteractionEffect, UserInteractionEffect, animator, trigger, duration)

struct PlayPauseAnimatorUserInteractionEffect : UserInteractionEffect {
  Ref<engine::Animator> Animator;
  void Play() override {
    auto& moving = Need(Animator);
    Tween::Field(moving, &engine::Animator::Speed, moving.Speed == 0 ? 1.f : 0.f, 1);
  }
};
REFLECT(PlayPauseAnimatorUserInteractionEffect, UserInteractionEffect, Animator)

struct SetActiveUserInteractionEffect : UserInteractionEffect {
  Ref<Node> Object;
  void Play() override { Need(Object).SetActive(!Object->IsActiveSelf()); }
};
REFLECT(SetActiveUserInteractionEffect, UserInteractionEffect, Object)

struct SoundInteractionEffect : UserInteractionEffect {
  Asset<Sound> audioClip;
  void Play() override { ui::SoundManager::PlayEffect(audioClip, ui::SoundChannelType::Gameplay); }
};
REFLECT(SoundInteractionEffect, UserInteractionEffect, audioClip)

struct AnimationUserInteractionEffect : UserInteractionEffect {
  Ref<ClipPlayer> animation;  // none: the first one below
  Asset<Sound> sound;

  void OnWake() override {
    if (!animation) animation = Object().GetBelow<ClipPlayer>(true);
  }
  void Play() override {
    if (!animation || animation->IsPlaying()) return;
    animation->Play();
    if (sound) ui::SoundManager::PlayEffect(sound, ui::SoundChannelType::Gameplay);
  }
};
REFLECT(AnimationUserInteractionEffect, UserInteractionEffect, animation, sound)

struct ParticlesUserInteractionEffect : UserInteractionEffect {
  bool SwitchMode = false;                // a second tap ends it
  std::vector<Ref<Particles>> particles;  // none: all below

  void OnWake() override {
    if (particles.empty())
      for (auto* one : Object().AllBelow<Particles>(true)) particles.push_back(one);
  }
  void Play() override {
    for (auto& one : particles) {
      if (!Need(one).IsPlaying()) one->Play();
      else if (SwitchMode) one->Stop(true);
    }
  }
};
REFLECT(ParticlesUserInteractionEffect, UserInteractionEffect, SwitchMode, particles)

// Goes through the values of a player's variable.
struct SwitchVariableUserInteractionEffect : UserInteractionEffect {
  std::string variable;
  std::vector<std::string> values;

  void Play() override {
    if (values.empty()) throw std::runtime_error("There are no values for " + variable);
    auto& variables = Container::Get<model::VariablesController>();
    auto at = std::ranges::find(values, variables.GetVariable(variable).value_or(""));
    bool isLast = at == values.end() || std::next(at) == values.end();
    variables.SetVariable(variable, isLast ? values.front() : *std::next(at));
  }
};
REFLECT(SwitchVariableUserInteractionEffect, UserInteractionEffect, variable, values)

}  // namespace world
