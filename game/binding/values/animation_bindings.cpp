/*
 * Bindings that answer a change of a model value with motion: they play a clip, set an animator's
 * parameter, spin a wheel or count a number up. The work starts in OnChange, and several treat the
 * first value differently from later ones or take care of being disabled halfway. The counting
 * ones share a base that keeps the number on show and the running tween, while the classes derived
 * from it decide when to count and when to jump.
 */
#include <charconv>

#include "engine/async/waits.h"
#include "engine/core/format.h"
#include "engine/core/random.h"
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "engine/ui/text.h"
#include "game/binding/values/progress_binding.h"
#include "game/binding/values/words.h"

// Values that set something in motion.
namespace binding {

// ---- clips and animators ----

struct PlayAnimationBinding : ValueBinding<std::string> {
  void OnChange() override {
    // No value or an empty name leaves whatever is playing alone.
    if (!Value() || Value()->empty()) return;
    auto& player = Own<ClipPlayer>();
    player.Rewind(*Value());
    player.Play(*Value());
  }
};
REFLECT(PlayAnimationBinding, Binding)

struct AnimationState {
  int State = 0;
  std::string Animation;
};
REFLECT(AnimationState, void, State, Animation)

struct StateAnimationBinding : ValueBinding<int> {
  std::vector<AnimationState> States;
  void OnEnable() override { OnChange(); }
  void OnChange() override {
    if (!Value()) return;
    auto& player = Own<ClipPlayer>();
    for (auto& state : States) {
      // The search doesn't stop at a match: of two entries for the same state both are played, in
      // their order.
      if (state.State != *Value()) continue;
      player.Rewind(state.Animation);
      player.Play(state.Animation);
    }
  }
};
REFLECT(StateAnimationBinding, Binding, States)

struct AnimatorBinding : PropertyBinding {
  std::string Parameter;
  AnimatorParameterType Type = AnimatorParameterType::Float;
  bool DoNotRestoreOnEnable = false;
  bool UpdateAnimatorImmediately = false, RestartAnimatorOnInit = false;

  void OnEnable() override {
    // Sets the parameter again from the model. A trigger is left out, as enabling the object would
    // otherwise fire it with no change behind it.
    if (!DoNotRestoreOnEnable && Type != AnimatorParameterType::Trigger) OnChange();
  }
  void OnChange() override {
    if (!property) return;
    auto& animator = Own<Animator>();
    // True at most once, at the first change that finds a property. The reset comes before the
    // parameter is set, and the update by 0 after it.
    bool restart = !std::exchange(isInited, true) && RestartAnimatorOnInit;
    if (restart) animator.Reset();
    switch (Type) {
      case AnimatorParameterType::Float: animator.Set(Parameter, property->GetFloatValue()); break;
      // Cut towards zero: 2.7 is set as 2, and -2.7 as -2.
      case AnimatorParameterType::Int: animator.Set(Parameter, std::trunc(property->GetFloatValue())); break;
      case AnimatorParameterType::Bool: animator.Set(Parameter, property->GetBoolValue()); break;
      case AnimatorParameterType::Trigger:
        // The first value only arms the trigger; from the second change on, each one fires it,
        // whatever the value is.
        if (std::exchange(isTriggerInit, true)) animator.SetTrigger(Parameter);
        break;
    }
    if (restart || UpdateAnimatorImmediately) animator.Update(0);
  }

private:
  bool isInited = false, isTriggerInit = false;
};
REFLECT(AnimatorBinding, PropertyBinding, Parameter, Type, DoNotRestoreOnEnable, UpdateAnimatorImmediately,
        RestartAnimatorOnInit)

// Now and then, while a bar is full.
struct FullProgressRandomTriggerBinding : BaseProgressBinding {
  std::string triggerName;
  Vec2 repeatTime;  // the shortest and the longest

  void OnEnable() override { Restart(); }
  void ApplyNewValue(float value) override {
    isFull = value >= 1;
    Restart();
  }

private:
  bool isFull = false;
  void Restart() {
    // Stops the loop that is waiting, so there is never a second one. Each new value therefore
    // starts the pause afresh, even when the bar was full already.
    StopTasks();
    if (isFull && IsActive()) Run(Trigger());
  }
  Task<> Trigger() {
    for (;;) {
      // The pause comes first: a bar that has just filled doesn't fire at once.
      co_await Delay(Random::Range(repeatTime.x, repeatTime.y));
      Own<Animator>().SetTrigger(triggerName);
    }
  }
};
REFLECT(FullProgressRandomTriggerBinding, BaseProgressBinding, triggerName, repeatTime)

// ---- the wheel of fortune ----

struct SpinBinding : ValueBinding<int> {
  std::string IsSpinningPath;  // a flag of the model that this writes
  float Duration = 20;
  float SectorAngle = 45;  // in degrees
  int NumLoops = 10;
  engine::Curve Curve = engine::Curve::Through({{0, 0}, {1, 1}});
  SpinBinding() {
    for (auto& key : Curve.keys) key.in = key.out = 0;  // in and out gently
  }

  void OnDisable() override { spin.Complete(); }  // nobody would see it stop

protected:
  void Bind() override {
    ValueBinding::Bind();
    if (property && !IsSpinningPath.empty()) isSpinning = FindProperty<bool>(IsSpinningPath);
  }
  void OnChange() override {
    // A negative number means no result yet, and a spin under way goes on.
    if (!Value() || *Value() < 0) return;
    spin.Kill();
    // Stops somewhere within the sector, but off its edges: with 45 degrees, half is 22.5 and the
    // jitter at most 20.25 either way.
    float half = std::abs(SectorAngle) * .5f, jitter = Random::Range(-.9f * half, .9f * half);
    Vec3 angles = Object().LocalRotation().ToEuler();
    // Sector 3 of 45 degrees with ten loops gives 135 + 3600 = 3735, plus the jitter. The tween
    // starts from the angle the wheel has now.
    float to = jitter + SectorAngle * static_cast<float>(*Value()) + static_cast<float>(NumLoops * 360);
    Tell(true);
    spin = Tween::Value(
               *this, angles.z, to, Duration,
               [this, angles](float angle) { Object().SetLocalRotation(Quat::Euler({angles.x, angles.y, angle})); })
               .With(Curve)
               .OnEnd([this] { Tell(false); });
  }

private:
  std::shared_ptr<Property<bool>> isSpinning;  // kept when the model goes: the wheel stops all the same
  Tween spin;
  void Tell(bool spinning) {
    // The copy keeps the flag alive while its listeners run, even if one of them makes this
    // binding let go of it.
    if (auto flag = isSpinning) *flag = spinning;
  }
};
REFLECT(SpinBinding, Binding, IsSpinningPath, Duration, SectorAngle, NumLoops, Curve)

// ---- numbers that count ----

struct CountingBinding : ValueBinding<int> {
  std::string Format = "{0:N0}";
  float Duration = 1;

  void OnDisable() override {
    // Jumps to the end, so a number switched off halfway doesn't stay at a value the model never
    // had.
    if (!count.IsRunning()) return;
    count.Kill();
    Show(target);
  }

protected:
  void Bind() override {
    ValueBinding::Bind();
    // When the words change, the number goes through OnChange again and so gets its format anew.
    FollowWords(subscriptions, [this] { OnChange(); });
  }
  bool IsCounting() const { return count.IsRunning(); }
  void Show(double number) {
    shown = std::trunc(number);
    Own<Text>().Value = engine::Format(Format, static_cast<std::int64_t>(*shown));
  }
  void CountTo(int number, float delay, float seconds) {
    count.Kill();
    // A count that is interrupted goes on from the number on show: halfway from 0 to 100, a new
    // target of 200 starts at 50. The text is read only if nothing has been shown yet.
    double from = shown ? *shown : Read();
    target = number;
    count =
        Tween::Value(*this, 0.f, 1.f, seconds,
                     [this, from](float t) { Show(t >= 1 ? target : from + (target - from) * static_cast<double>(t)); })
            .After(delay)
            .With(Ease::Linear);
  }

private:
  int Read() const {
    auto& text = Own<Text>().Value;
    int number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text has to be a plain number: "250" counts from 250, while "1,250" or "250 coins"
    // counts from 0.
    return error == std::errc() && end == text.data() + text.size() ? number : 0;
  }
  std::optional<double> shown;  // formats may add words and commas
  double target = 0;
  Tween count;
};
REFLECT(CountingBinding, Binding, Format, Duration)

// The first value is there at once.
struct TweenNumberBinding : CountingBinding {
  float Delay = 0;

protected:
  void OnChange() override {
    if (!Value()) return;
    // The exchange stands first, so a value that arrives while the object is inactive also counts
    // as the first one.
    if (!std::exchange(isInited, true) || !IsActive()) return Show(*Value());
    // One that counts already goes on without a pause.
    if (IsCounting()) CountTo(*Value(), 0, Delay + Duration);
    else CountTo(*Value(), Delay, Duration);
  }

private:
  bool isInited = false;
};
REFLECT(TweenNumberBinding, CountingBinding, Delay)

// The first value counts up, too, from what the text says.
struct TweenNumberOnEnable : CountingBinding {
protected:
  void OnChange() override {
    if (!Value()) return;
    // No check for a first value here: with "0" in the text and 50 in the model, the view opens
    // counting from 0.
    if (IsActive()) CountTo(*Value(), 0, Duration);
    else Show(*Value());
  }
};
REFLECT(TweenNumberOnEnable, CountingBinding)

}  // namespace binding
