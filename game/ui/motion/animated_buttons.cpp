/*
 * Answers pointer presses with tweens on scale, colour, position or material values. Squeezing and
 * letting go are shared through a base that remembers the node it moved, and the flashing button
 * adds a colour tween with its own saved look. The ripple is split in two: the button turns the
 * press into a world point and sees to it that an effect exists, and the effect draws it.
 * Disabling in mid-press runs the same clean-up paths as a release or a finished tween, so nothing
 * stays half pressed.
 */
#include "engine/assets/template.h"
#include "engine/motion/tween.h"
#include "engine/render/camera.h"
#include "engine/ui/controls.h"
#include "engine/ui/pointers.h"
#include "game/foundation/scene_utils.h"

// How things answer a press.
namespace ui {
namespace {

// Gives way to the finger and springs back. A new press starts from where the last one is.
struct SqueezedButton : Component {
  void OnDisable() override {  // nobody will let go of it
    if (!squeezed) return;
    tween.Kill();
    // Forgetting the node makes a pointer-up that comes after this do nothing in LetGo.
    std::exchange(squeezed, nullptr)->SetLocalScale({1, 1, 1});
  }

protected:
  void Squeeze(Node* node, float scale, float seconds) {
    squeezed = node ? node : &Object();
    tween.Kill();
    tween = Tween::Scale(*squeezed, scale, seconds);
  }
  void LetGo(float scale, float seconds) {
    if (!squeezed) return;
    tween.Kill();
    // With 1.1 and .1 it grows past its size for .07 s, then settles to 1 in .03 s. The node stays
    // remembered, so disabling in the middle of the spring still resets the scale.
    tween = Sequence(*squeezed)
                .Append(Tween::Scale(*squeezed, scale, seconds * .7f))
                .Append(Tween::Scale(*squeezed, 1, seconds * .3f));
  }

private:
  Ref<Node> squeezed;
  Tween tween;
};

}  // namespace

// Flashes, too.
struct BounceButton : SqueezedButton {
  float DownScale = .93f, DownDuration = .05f, UpScale = 1.1f, UpDuration = .1f;
  Ref<Image> Target;    // flashes
  Ref<Node> Transform;  // moves; none: its own object

  void OnPointerDown(PointerEvent&) override {
    Squeeze(Transform.Get(), DownScale, DownDuration);
    if (!Target) return;
    colorTweener.Complete();
    // Saved only when nothing is saved yet; else a press during a running flash would keep the
    // flash material as the original.
    if (!original) original = {Target->Material, Target->Color};
    Target->Material = LoadNow<Material>("UI/Brightness");
    Target->Color = AsDrawn;
    colorTweener = Tween::Color(*Target, Bright, DownDuration);
  }
  void OnPointerUp(PointerEvent&) override {
    LetGo(UpScale, UpDuration);
    // Nothing is saved once Restore has run, so a release after disabling does not start a flash.
    if (!Target || !original) return;
    colorTweener.Complete();
    colorTweener = Tween::Color(*Target, AsDrawn, UpDuration).OnEnd([this] { Restore(); });
  }
  void OnDisable() override {
    SqueezedButton::OnDisable();
    // Killed before Restore, or the tween would go on writing its colours over the restored one.
    colorTweener.Kill();
    Restore();
  }

private:
  static constexpr Color AsDrawn{.1f, 1, 1, 1}, Bright{.12f, 1, 1, 1};  // as the shader reads them
  Tween colorTweener;
  std::optional<std::pair<Asset<Material>, Color>> original;  // while it flashes

  void Restore() {
    if (Target && original) std::tie(Target->Material, Target->Color) = *original;
    original.reset();
  }
};
REFLECT(BounceButton, Component, DownScale, DownDuration, UpScale, UpDuration, Target, Transform)

struct DefaultAnimatedButton : SqueezedButton {
  Ref<Node> Target;  // none: its own object
  bool IsDisabled = false;

  void OnPointerDown(PointerEvent&) override {
    if (!IsDisabled) Squeeze(Target.Get(), .93f, .05f);
  }
  // Does not ask IsDisabled, so a button that is disabled while held still springs back.
  void OnPointerUp(PointerEvent&) override { LetGo(1.1f, .1f); }
};
REFLECT(DefaultAnimatedButton, Component, Target, IsDisabled)

// Says no.
struct ShakeAnimatedButton : Component {
  bool IsDisabled = false;
  void OnPointerDown(PointerEvent&) override {
    if (!IsDisabled && !shake.IsRunning()) shake = Tween::Punch(Object(), {7, 0, 0}, .8f);
  }

private:
  Tween shake;
};
REFLECT(ShakeAnimatedButton, Component, IsDisabled)

// Beside an image with the material UI/Ripple: a disc grows from a point, and fades.
struct RippleAnimationEffect : Component {
  engine::Color Color{1, 1, 1, .2f};
  float Radius = 0;  // of its corners

  void OnWake() override { Get<Image>()->Sprite = nullptr; }
  void OnEnable() override { Rest(); }

  void Activate(Vec3 worldPosition) {
    // A second touch is ignored until Deactivate has been called.
    if (std::exchange(isActivated, true)) return;
    auto& image = *Get<Image>();
    Rect area = GetWorldRect(Object());
    image.Set("_Color", Color);
    // The point becomes a share of the image's rectangle: x 150 in an area from 100 to 300 gives
    // .25.
    image.Set("_MousePos", Vec4{InverseLerp(area.x, area.x + area.width, worldPosition.x),
                                InverseLerp(area.y, area.y + area.height, worldPosition.y)});
    image.Set("_Aspect", area.height > 0 ? area.width / area.height : 1);
    // The radius is passed as a share of the height, 20 of 80 being .25; the floor of 1 keeps a
    // flat image from dividing by zero.
    image.Set("_Radius", Radius / std::max(1.f, Object().Size().y));
    tweener.Kill();
    image.SetEnabled(true);
    // Set before the tween, which starts from it: red runs from 0 to 1 while alpha stays at 1
    // until Deactivate lowers it.
    image.Color = Nothing;
    tweener = Tween::Color(image, {1, 0, 0, 1}, .4f).With(Ease::OutExpo);
  }
  void Deactivate() {
    // A release followed by disabling gets here twice; the second call must not restart the fade.
    if (!std::exchange(isActivated, false)) return;
    tweener.Kill();
    tweener = Tween::Alpha(*Get<Image>(), 0, FadeSeconds).With(Ease::Linear).OnEnd([this] { Rest(); });
  }

private:
  static constexpr engine::Color Nothing{0, 0, 0, 1};
  static constexpr float FadeSeconds = .25f;
  void Rest() { Get<Image>()->SetEnabled(false); }  // nothing is drawn between two touches
  Tween tweener;
  bool isActivated = false;
};
REFLECT(RippleAnimationEffect, Component, Color, Radius)

struct RippleAnimatedButton : Component {
  Ref<RippleAnimationEffect> Effect;  // none: on Face, from the first touch on
  Ref<Image> Face;

  void OnPointerDown(PointerEvent& event) override {
    if (auto* button = Get<Button>(); button && !button->IsInteractable()) return;
    if (!Effect && Face) {
      auto view = LoadNow<Template>("UI/Common/Ripple");
      Effect = Instantiate(*view->Root, &Face->Object()).Get<RippleAnimationEffect>();
      // Done only on creation; the effect is kept for later presses, so the scale is not
      // multiplied in again.
      Effect->Radius *= Face->BorderScale;
    }
    if (Effect && event.PressCamera) Effect->Activate(event.PressCamera->ScreenToWorld(event.Position));
  }
  void OnPointerUp(PointerEvent&) override { OnDisable(); }
  void OnDisable() override {
    if (Effect) Effect->Deactivate();
  }
};
REFLECT(RippleAnimatedButton, Component, Effect, Face)

}  // namespace ui
