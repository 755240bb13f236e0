/*
 * Behaviours that act when an animator enters, leaves or updates a state, plus one component that
 * fires a trigger on a click. They reach the game through the animator they are given: its object,
 * the bindings on or below it, and its parameters. Sounds go through a shared base that picks a
 * clip and plays it in a detached task, so they outlast the state that began them.
 */
#include "engine/async/waits.h"
#include "engine/motion/animator.h"
#include "game/binding/input_lock.h"
#include "game/binding/values/command_bindings.h"
#include "game/foundation/random_utils.h"
#include "game/ui/elements/tutorial_state.h"
#include "game/ui/sound/sound_manager.h"

// What animators do beside playing clips, written into their states:
//
//   <State Name="Opened" Clip="Open"> <Behaviours> <LockInputAnimatorState/> </Behaviours> </State>
namespace ui {
namespace {

struct LockInputAnimatorState : StateBehaviour {
  // Held from entering to leaving. Entering again makes the new lock before the old one goes, so
  // there is no gap, and destroying the behaviour releases it as well.
  void OnEnter(Animator&) override { lock = std::make_unique<InputLock>(); }
  void OnLeave(Animator&) override { lock.reset(); }

private:
  std::unique_ptr<InputLock> lock;
};
REFLECT(LockInputAnimatorState, StateBehaviour)

// A button with it answers only when no lesson is played.
struct TriggerAnimatorOnClick : Component {
  Ref<Animator> animator;
  std::string triggerName;
  void OnPointerClick(PointerEvent&) override {
    auto* lessons = Container::Find<ITutorialController>();
    // When no lesson controller is found, no lesson counts as playing.
    if (animator && !(lessons && lessons->IsPlaying())) animator->SetTrigger(triggerName);
  }
};
REFLECT(TriggerAnimatorOnClick, Component, animator, triggerName)

struct DestroyOnEnter : StateBehaviour {
  void OnEnter(Animator& animator) override { animator.Object().Destroy(); }
};
REFLECT(DestroyOnEnter, StateBehaviour)

// Presses what has that name, as a finger would.
struct ClickButtonAnimatorState : StateBehaviour {
  bool IsOnEnter = true;  // else when the state is left
  std::string Name;
  void OnEnter(Animator& animator) override {
    if (IsOnEnter) Click(animator);
  }
  void OnLeave(Animator& animator) override {
    if (!IsOnEnter) Click(animator);
  }

private:
  void Click(Animator& animator) const {
    // Only the first binding with a matching object name is clicked; without a match nothing
    // happens.
    for (auto* binding : animator.Object().AllBelow<OnClickBinding>())
      if (binding->Object().Name == Name) return binding->Click();
  }
};
REFLECT(ClickButtonAnimatorState, StateBehaviour, IsOnEnter, Name)

// Calls the command that the animator's view has for its animation.
struct FireAnimationEventOnExit : StateBehaviour {
  void OnLeave(Animator& animator) override {
    // Looked up on the animator's own object, not below it.
    if (auto* binding = animator.Get<OnAnimationEventBinding>()) binding->OnAnimationEvent();
  }
};
REFLECT(FireAnimationEventOnExit, StateBehaviour)

// ---- sounds ----

struct SoundState : StateBehaviour {
  SoundChannelType channel{};
  float delay = 0;
  void OnEnter(Animator&) final {
    // A null choice means silence. Leaving the state does not cancel a sound that still waits for
    // its delay.
    if (auto* clip = Choose()) Detach(Play(*clip, channel, delay));
  }

protected:
  virtual const SoundManager::Clip* Choose() = 0;

private:
  // Takes the clip by value because Choose returns a pointer into the behaviour, which may be gone
  // before the delay is over.
  static Task<> Play(SoundManager::Clip clip, SoundChannelType channel, float delay) {
    if (delay > 0) co_await Delay(delay);
    SoundManager::PlayEffect(clip, channel);
  }
};
REFLECT(SoundState, StateBehaviour, channel, delay)

struct PlaySoundOnEnter : SoundState {
  SoundManager::Clip audioClip;
  const SoundManager::Clip* Choose() override { return &audioClip; }
};
REFLECT(PlaySoundOnEnter, SoundState, audioClip)

struct PlayRandomSoundOnEnter : SoundState {
  std::vector<SoundManager::Clip> audioClips;
  const SoundManager::Clip* Choose() override { return GetRandom(audioClips); }
};
REFLECT(PlayRandomSoundOnEnter, SoundState, audioClips)

// ---- parameters ----

struct SetBoolParameterOnEnter : StateBehaviour {
  std::string ParameterName;
  bool Value = false;
  void OnEnter(Animator& animator) override { animator.Set(ParameterName, Value); }
};
REFLECT(SetBoolParameterOnEnter, StateBehaviour, ParameterName, Value)

struct SetRandomFloatParameterOnEnter : StateBehaviour {
  std::string ParameterName;
  float Min = 0, Max = 0;
  void OnEnter(Animator& animator) override { animator.Set(ParameterName, Random::Range(Min, Max)); }
};
REFLECT(SetRandomFloatParameterOnEnter, StateBehaviour, ParameterName, Min, Max)

struct SetRandomIntParameterOnEnter : StateBehaviour {
  std::string ParameterName;
  int Min = 0, Max = 0;  // not Max itself
  void OnEnter(Animator& animator) override {
    // Min 1 and Max 4 give 1, 2 or 3. The upper end is raised to at least Min + 1 so that the
    // range is not empty: with both at 3 the result is 3.
    animator.Set(ParameterName, static_cast<float>(Random::Range(Min, std::max(Max, Min + 1))));
  }
};
REFLECT(SetRandomIntParameterOnEnter, StateBehaviour, ParameterName, Min, Max)

struct SwitchBlendParameterOnEnter : StateBehaviour {
  std::string parameter;
  // The upper end is excluded, so this is 0 or 1.
  void OnEnter(Animator& animator) override { animator.Set(parameter, static_cast<float>(Random::Range(0, 2))); }
};
REFLECT(SwitchBlendParameterOnEnter, StateBehaviour, parameter)

struct ModifyParameter : StateBehaviour {
  std::string Input, Output;
  float Factor = 1, Offset = 0;
  // An input of 2 with Factor .5 and Offset 1 writes 2. With one name for both, the result would
  // be fed back in on the next update.
  void OnUpdate(Animator& animator) override { animator.Set(Output, animator.Value(Input) * Factor + Offset); }
};
REFLECT(ModifyParameter, StateBehaviour, Input, Output, Factor, Offset)

// A clip that would repeat stays at its last frame.
struct ClampNormalizedTime : StateBehaviour {
  void OnUpdate(Animator& animator) override {
    auto now = animator.Present();
    // At 1.2 it is played again from 1, which is not above 1 and so is left alone by this check.
    // The name is copied into a string of its own before Play changes the state.
    if (now.NormalizedTime > 1) animator.Play(std::string(now.Name), 1);
    else if (now.NormalizedTime < 0) animator.Play(std::string(now.Name), 0);
  }
};
REFLECT(ClampNormalizedTime, StateBehaviour)

struct SetNormalizedTimeOnUpdate : StateBehaviour {
  std::string parameterName;
  void OnUpdate(Animator& animator) override {
    // Drops the finished rounds: 2.25 becomes .25, and exactly 1 becomes 0. A negative time keeps
    // its sign.
    animator.Set(parameterName, std::fmod(animator.Present().NormalizedTime, 1.f));
  }
};
REFLECT(SetNormalizedTimeOnUpdate, StateBehaviour, parameterName)

}  // namespace
}  // namespace ui
