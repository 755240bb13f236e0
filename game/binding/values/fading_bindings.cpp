/*
 * Moves colours, alpha, scale and animation clips towards what a bound value asks for, instead of
 * jumping there. The soft visibility bindings share one path: a new value stops what still moves,
 * wakes the object if need be, then calls Show, which either sets the end state or starts a
 * movement that may deactivate the object when it is over. The two clip bindings do without that
 * base and steer the speed and time of a clip. Each visibility binding keeps its own flag to tell
 * the first value from later ones.
 */
#include "engine/async/waits.h"
#include "engine/motion/clip.h"
#include "engine/motion/tween.h"
#include "engine/ui/graphic.h"
#include "game/binding/values/boolean_binding.h"

// Colours and views that change little by little. The newest value wins.
namespace binding {

template <class Target>
struct TweenColorBinding : ValueBinding<Color> {
  float Duration = 1, Delay = 0;

protected:
  void OnChange() override {
    if (!Value()) return;
    // Ended before the new one starts, so that two tweens never pull the same colour towards
    // different values.
    tween.Kill();
    tween = Tween::Color(Own<Target>(), *Value(), Duration).After(Delay);
  }

private:
  Tween tween;
};
struct TweenColorGraphicBinding : TweenColorBinding<Graphic> {};
struct TweenColorShadowBinding : TweenColorBinding<Shadow> {};
REFLECT(TweenColorGraphicBinding, Binding, Duration, Delay)
REFLECT(TweenColorShadowBinding, Binding, Duration, Delay)

// Comes and goes little by little. The first value is there at once.
struct SoftVisibilityBinding : BooleanBinding {
  bool DeactivateWhenHidden = true;
  bool ResetValueOnUnbind = false;  // another model's first value is there at once, too

  void ApplyNewValue(bool isVisible) override {
    Kill();
    // Done before Show, so that a movement which makes the object visible starts on an active one.
    if (isVisible && DeactivateWhenHidden) Object().SetActive(true);
    // The exchange gives false just for the first value, so that one is immediate and later ones
    // move.
    Show(isVisible, !std::exchange(isInited, true));
  }

protected:
  virtual void Show(bool isVisible, bool immediate) = 0;
  virtual void Kill() = 0;  // whatever still moves
  void Unbind() override {
    BooleanBinding::Unbind();
    if (!ResetValueOnUnbind) return;
    Kill();
    isInited = false;
    ResetValue();
  }

private:
  // Outlives Unbind unless ResetValueOnUnbind is set; without it the first value of the next model
  // moves like any other.
  bool isInited = false;
};
REFLECT(SoftVisibilityBinding, BooleanBinding, DeactivateWhenHidden, ResetValueOnUnbind)

// Fades its group, its graphic or both.
struct AlphaVisibilityBinding : SoftVisibilityBinding {
  float Duration = .1f;

protected:
  void Show(bool isVisible, bool immediate) override {
    float seconds = immediate ? 0 : Duration;
    auto* group = Get<CanvasGroup>();
    auto* graphic = Get<Graphic>();
    // Showing starts from nothing even if a fade-out was half done; hiding starts from the alpha
    // of the moment.
    if (isVisible && group) group->Alpha = 0;
    if (isVisible && graphic) graphic->Color.a = 0;
    if (group) groupTween = Tween::Alpha(*group, isVisible, seconds);
    if (graphic) graphicTween = Tween::Alpha(*graphic, isVisible, seconds);
    if (isVisible || !DeactivateWhenHidden) return;
    auto hide = [object = Ref<Node>(Object())] { object->SetActive(false); };  // it lives while its tweens run
    // Both tweens last equally long, so one of them is enough to tell when the object may go.
    auto& last = graphic ? graphicTween : groupTween;
    // With zero seconds, or with nothing to fade, no tween may be running whose end could be
    // awaited; then the object is hidden right here.
    if (last.IsRunning()) last.OnEnd(hide);
    else hide();
  }
  void Kill() override {
    groupTween.Kill();
    graphicTween.Kill();
  }

private:
  Tween groupTween, graphicTween;
};
REFLECT(AlphaVisibilityBinding, SoftVisibilityBinding, Duration)

// Springs up out of nothing, and back into it.
struct ScaleVisibilityBinding : SoftVisibilityBinding {
  float BounceScale = 1.1f, FromZeroToBounceDuration = .2f, FromBounceToOneDuration = .1f, Delay = .1f;

protected:
  void Show(bool isVisible, bool immediate) override {
    if (!immediate) {
      springing = Spring(isVisible);  // goes on while the object is hidden
      return;
    }
    Object().SetLocalScale(Vec3{1, 1, 1} * (isVisible ? 1.f : 0.f));
    Complete(isVisible);
  }
  void Kill() override {
    // The task goes first: it waits for the tween, and must not go on to its next step when that
    // one ends.
    springing.Stop();
    tween.Kill();
  }

private:
  Task<> Spring(bool isVisible) {
    float first = FromZeroToBounceDuration, second = FromBounceToOneDuration;
    // Hiding mirrors showing: with the defaults it takes .1 s to grow to 1.1 and .2 s to shrink to
    // 0, where showing takes .2 s to reach 1.1 and .1 s to settle at 1.
    if (!isVisible) std::swap(first, second);
    co_await engine::Delay(Delay);
    // Kept in the member while it is awaited, so that Kill can reach the step that is under way.
    co_await (tween = Tween::Scale(Object(), BounceScale, first));
    co_await (tween = Tween::Scale(Object(), isVisible ? 1.f : 0.f, second));
    Complete(isVisible);
  }
  void Complete(bool isVisible) {
    if (!isVisible && DeactivateWhenHidden) Object().SetActive(false);
  }
  Tween tween;
  Task<> springing;
};
REFLECT(ScaleVisibilityBinding, SoftVisibilityBinding, BounceScale, FromZeroToBounceDuration, FromBounceToOneDuration,
        Delay)

// Plays a clip forwards to show and backwards to hide.
struct AnimationVisibilityBinding : BooleanBinding {
  std::string ClipName;
  float ShowingSpeed = 1, HiddingSpeed = 1;

  void OnEnable() override {
    // Puts the clip at its end pose again at each enabling, without playing it.
    if (auto value = GetCurrentValue()) Show(*value, true);
  }
  void ApplyNewValue(bool isVisible) override { Show(isVisible, !std::exchange(isInited, true)); }

private:
  bool isInited = false;
  void Show(bool isVisible, bool immediate) {
    auto& player = Own<ClipPlayer>();
    auto* clip = player.Find(ClipName);
    if (!clip) throw std::runtime_error("There is no clip " + ClipName);
    bool turns = !immediate && player.IsPlaying(ClipName);  // it goes back from where it is
    clip->Speed = immediate ? 0 : isVisible ? ShowingSpeed : -HiddingSpeed;
    if (turns) return;
    // An immediate change stands at the goal, 1 for visible and 0 for hidden. A played one starts
    // at the opposite end: at 0 to run forwards, at 1 to run backwards.
    clip->NormalizedTime = isVisible == immediate ? 1 : 0;
    player.Play(ClipName);
  }
};
REFLECT(AnimationVisibilityBinding, BooleanBinding, ClipName, ShowingSpeed, HiddingSpeed)

// The same beside other clips of the object.
struct BlendedAnimationVisibilityBinding : BooleanBinding {
  std::string ClipName;
  float ShowingSpeed = 1, HiddingSpeed = 1;
  bool ResetHidding = true;
  int Layer = 0;

  void ApplyNewValue(bool isVisible) override {
    auto& player = Own<ClipPlayer>();
    auto* clip = player.Find(ClipName);
    if (!clip) throw std::runtime_error("There is no clip " + ClipName);
    if (!std::exchange(isInited, true)) {
      clip->Speed = 0;
      clip->NormalizedTime = isVisible;
    } else {
      // At nearly full weight a time beyond the ends is brought back, say 1.7 to 1, so that a
      // change of direction is seen at once and the surplus need not be played back first.
      if (!ResetHidding && clip->Weight >= .99f) clip->NormalizedTime = std::clamp(clip->NormalizedTime, 0.f, 1.f);
      clip->Speed = isVisible ? ShowingSpeed : -HiddingSpeed;
    }
    clip->Layer = Layer;
    player.Blend(ClipName);
  }

private:
  bool isInited = false;
};
REFLECT(BlendedAnimationVisibilityBinding, BooleanBinding, ClipName, ShowingSpeed, HiddingSpeed, ResetHidding, Layer)

}  // namespace binding
