/*
 * Moves or colours things while they are pressed. Pointer down starts an effect and, except for
 * the shake, pointer up ends it; the tweens are kept as members, so that the next press can deal
 * with one that still runs. Squeeze does the scaling for two of the components.
 * RippleAnimatedButton passes the place of the press on to a RippleAnimationEffect, which paints
 * through its own image.
 */
#include "engine/motion/tween.h"
#include "engine/render/camera.h"
#include "engine/ui/graphic.h"
#include "engine/ui/pointers.h"
#include "game/foundation/scene_utils.h"

// How things answer a press.
namespace ui {
namespace {

// Gives way to the finger and springs back. A new press starts from where the last one is.
class Squeeze {
public:
  void Down(Node& node, float scale, float seconds) {
    tween.Kill();
    tween = Tween::Scale(node, scale, seconds);
  }
  // Overshoots in the first 70% of the time and settles in the rest: with 1.1 and .1 s it reaches
  // 1.1 after .07 s and 1 after .03 s more. It ends at 1, whatever the scale was before the press.
  void Up(Node& node, float scale, float seconds) {
    tween.Kill();
    tween =
        Sequence(node).Append(Tween::Scale(node, scale, seconds * .7f)).Append(Tween::Scale(node, 1, seconds * .3f));
  }

private:
  Tween tween;
};

}  // namespace

// Flashes, too.
struct BounceButton : Component {
  float DownScale = .93f, DownDuration = .05f, UpScale = 1.1f, UpDuration = .1f;
  Ref<Image> Target;    // flashes
  Ref<Node> Transform;  // moves; none: its own object

  void SetEnabled(bool value) { isDisabled = !value; }

  void OnPointerDown(PointerEvent&) override {
    if (isDisabled) return;
    squeeze.Down(Transform ? *Transform : Object(), DownScale, DownDuration);
    if (!Target) return;
    colorTweener.Complete();
    // Stored once per flash: a press that comes while the image still flashes would otherwise keep
    // the flash's own material and colour as the original.
    if (!original) original = {Target->Material, Target->Color};
    Target->Material = LoadNow<Material>("UI/Brightness");
    Target->Color = AsDrawn;
    colorTweener = Tween::Color(*Target, Bright, DownDuration);
  }
  void OnPointerUp(PointerEvent&) override {
    // Switched off in the middle of a press, it still has to give the image its own look back.
    if (isDisabled && !original) return;
    if (Target && original) {
      colorTweener.Complete();
      colorTweener = Tween::Color(*Target, AsDrawn, UpDuration).OnEnd([this] {
        if (Target) std::tie(Target->Material, Target->Color) = *original;
        original.reset();
      });
    }
    squeeze.Up(Transform ? *Transform : Object(), UpScale, UpDuration);
  }

private:
  static constexpr Color AsDrawn{.1f, 1, 1, 1}, Bright{.12f, 1, 1, 1};  // as the shader reads them
  Squeeze squeeze;
  Tween colorTweener;
  std::optional<std::pair<Asset<Material>, Color>> original;  // while it flashes
  bool isDisabled = false;
};
REFLECT(BounceButton, Component, DownScale, DownDuration, UpScale, UpDuration, Target, Transform, SetEnabled)

struct DefaultAnimatedButton : Component {
  Ref<Node> Target;  // none: its own object
  bool IsDisabled = false;

  void OnPointerDown(PointerEvent&) override {
    if (!IsDisabled) squeeze.Down(Target ? *Target : Object(), .93f, .05f);
  }
  void OnPointerUp(PointerEvent&) override {
    if (!IsDisabled) squeeze.Up(Target ? *Target : Object(), 1.1f, .1f);
  }

private:
  Squeeze squeeze;
};
REFLECT(DefaultAnimatedButton, Component, Target, IsDisabled)

// Says no.
struct ShakeAnimatedButton : Component {
  bool IsDisabled = false;
  void OnPointerDown(PointerEvent&) override {
    // A press during the shake is dropped, so shakes don't pile up.
    if (!IsDisabled && !shake.IsRunning()) shake = Tween::Punch(Object(), {7, 0, 0}, .8f);
  }

private:
  Tween shake;
};
REFLECT(ShakeAnimatedButton, Component, IsDisabled)

// Beside an image with the material UI/Ripple: a disc grows from a point, and fades.
struct RippleAnimationEffect : Component {
  engine::Color Color{1, 1, 1, .2f};

  void OnWake() override { Get<Image>()->Sprite = nullptr; }
  void OnEnable() override { Get<Image>()->Color = Nothing; }

  void Activate(Vec3 worldPosition) {
    if (std::exchange(isActivated, true)) return;
    auto& image = *Get<Image>();
    Rect area = GetWorldRect(Object());
    image.Set("_Color", Color);
    // The place as a share of the rectangle's sides: 50 from the left edge of 200 gives .25.
    image.Set("_MousePos", Vec4{InverseLerp(area.x, area.x + area.width, worldPosition.x),
                                InverseLerp(area.y, area.y + area.height, worldPosition.y)});
    image.Set("_Aspect", area.height > 0 ? area.width / area.height : 1);
    tweener.Kill();
    // The image's colour carries the progress, while the tint goes in as _Color: red climbs from 0
    // to 1 at full alpha, and Deactivate lowers the alpha. An earlier disc may have stopped
    // halfway, hence the reset.
    image.Color = Nothing;
    tweener = Tween::Color(image, {1, 0, 0, 1}, .4f).With(Ease::OutExpo);
  }
  void Deactivate() {
    if (!std::exchange(isActivated, false)) return;
    tweener.Kill();
    tweener = Tween::Alpha(*Get<Image>(), 0, .1f).With(Ease::Linear);
  }

private:
  static constexpr engine::Color Nothing{0, 0, 0, 1};
  Tween tweener;
  bool isActivated = false;
};
REFLECT(RippleAnimationEffect, Component, Color)

struct RippleAnimatedButton : Component {
  Ref<RippleAnimationEffect> Effect;

  void OnPointerDown(PointerEvent& event) override {
    if (Effect && event.PressCamera) Effect->Activate(event.PressCamera->ScreenToWorld(event.Position));
  }
  // Disabling in the middle of a press ends the disc as letting go does; when both happen, the
  // second finds isActivated false and does nothing.
  void OnPointerUp(PointerEvent&) override { OnDisable(); }
  void OnDisable() override {
    if (Effect) Effect->Deactivate();
  }
};
REFLECT(RippleAnimatedButton, Component, Effect)

}  // namespace ui
