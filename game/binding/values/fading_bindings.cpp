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

// Fades its group, its graphic or both. The first value is there at once.
struct AlphaVisibilityBinding : BooleanBinding {
  float Duration = .1f;
  bool DeactivateWhenHidden = true;
  bool ResetValueOnUnbind = false;  // another model's first value is there at once, too

  void ApplyNewValue(bool isVisible) override {
    if (isVisible && DeactivateWhenHidden) Object().SetActive(true);
    float seconds = std::exchange(isInited, true) ? Duration : 0;
    auto* group = Get<CanvasGroup>();
    auto* graphic = Get<Graphic>();
    Kill();
    if (isVisible && group) group->Alpha = 0;
    if (isVisible && graphic) graphic->Color.a = 0;
    if (group) groupTween = Tween::Alpha(*group, isVisible, seconds);
    if (graphic) graphicTween = Tween::Alpha(*graphic, isVisible, seconds);
    if (isVisible || !DeactivateWhenHidden) return;
    auto hide = [object = Ref<Node>(Object())] { object->SetActive(false); };  // it lives while its tweens run
    auto& last = graphic ? graphicTween : groupTween;
    if (last.IsRunning()) last.OnEnd(hide);
    else hide();
  }

protected:
  void Unbind() override {
    BooleanBinding::Unbind();
    if (!ResetValueOnUnbind) return;
    Kill();
    isInited = false;
    ResetValue();
  }

private:
  void Kill() { groupTween.Kill(), graphicTween.Kill(); }
  Tween groupTween, graphicTween;
  bool isInited = false;
};
REFLECT(AlphaVisibilityBinding, BooleanBinding, Duration, DeactivateWhenHidden, ResetValueOnUnbind)

// Springs up out of nothing, and back into it. The first value is there at once.
struct ScaleVisibilityBinding : BooleanBinding {
  bool DeactivateWhenHidden = true;
  float BounceScale = 1.1f, FromZeroToBounceDuration = .2f, FromBounceToOneDuration = .1f, Delay = .1f;
  bool ResetValueOnUnbind = false;

  void ApplyNewValue(bool isVisible) override {
    Kill();
    if (isVisible && DeactivateWhenHidden) Object().SetActive(true);
    if (std::exchange(isInited, true)) {
      springing = Spring(isVisible);  // goes on while the object is hidden
      return;
    }
    Object().SetLocalScale(Vec3{1, 1, 1} * (isVisible ? 1.f : 0.f));
    Complete(isVisible);
  }

protected:
  void Unbind() override {
    BooleanBinding::Unbind();
    if (!ResetValueOnUnbind) return;
    Kill();
    isInited = false;
    ResetValue();
  }

private:
  Task<> Spring(bool isVisible) {
    co_await engine::Delay(Delay);
    co_await (tween =
                  Tween::Scale(Object(), BounceScale, isVisible ? FromZeroToBounceDuration : FromBounceToOneDuration));
    co_await (tween = Tween::Scale(Object(), isVisible ? 1.f : 0.f,
                                   isVisible ? FromBounceToOneDuration : FromZeroToBounceDuration));
    Complete(isVisible);
  }
  void Complete(bool isVisible) {
    if (!isVisible && DeactivateWhenHidden) Object().SetActive(false);
  }
  void Kill() { springing.Stop(), tween.Kill(); }
  Tween tween;
  bool isInited = false;
  Task<> springing;
};
REFLECT(ScaleVisibilityBinding, BooleanBinding, DeactivateWhenHidden, BounceScale, FromZeroToBounceDuration,
        FromBounceToOneDuration, Delay, ResetValueOnUnbind)

// Plays a clip forwards to show and backwards to hide.
struct AnimationVisibilityBinding : BooleanBinding {
  std::string ClipName;
  float ShowingSpeed = 1, HiddingSpeed = 1;

  void OnEnable() override {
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
