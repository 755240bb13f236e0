/*
 * Moves and scales a node while it is pressed, and swaps a button's look when it can't be. The
 * pointer handlers start tweens that work through Show, so depth and scale stay what is applied at
 * the moment. DisabledLook compares its own flag with the button's in its late update.
 */
#include "engine/ui/press.h"

#include "engine/ui/controls.h"

namespace engine {

REFLECT(PressAnimation, Component, Face, Depth, Scale, Seconds, Spring, SpringSeconds)
REFLECT(DisabledLook, Component, Lip, Face, Glint, DisabledLip, DisabledFace, Label, LabelStyle)

// Others may move and scale it, too: only the difference is applied.
void PressAnimation::Show(float toDepth, float toScale) {
  Node& face = Face ? *Face : Object();
  // From 40, a depth of 8 gives 32; going back to 0 adds the 8 again.
  face.SetLocalPosition(face.LocalPosition() - Vec3{0, toDepth - std::exchange(depth, toDepth), 0});
  face.SetLocalScale(face.LocalScale() * (toScale / std::exchange(scale, toScale)));
}

void PressAnimation::OnPointerDown(PointerEvent&) {
  if (auto* button = Get<Button>(); button && !button->IsInteractable()) return;
  tween.Kill();
  tween = Tween::Value(*this, 0.f, 1.f, Seconds, [this, fromDepth = depth, fromScale = scale](float t) {
    Show(Lerp(fromDepth, Depth, t), Lerp(fromScale, Scale, t));
  });
  tween.InRealTime();
}

void PressAnimation::OnPointerUp(PointerEvent&) {
  if (depth == 0 && !tween.IsRunning()) return;
  tween.Kill();
  // The spring starts at the scale now shown, and the depth is gone at .45, where the scale peaks.
  Curve spring = Curve::Through({{0, scale}, {.45f, Spring}, {1, 1}});
  tween = Tween::Value(*this, 0.f, 1.f, SpringSeconds, [this, from = depth, spring](float t) {
    Show(from * std::max(0.f, 1 - t / .45f), spring.At(t));
  });
  tween.With(Ease::Linear).InRealTime();
}

void PressAnimation::OnDisable() {
  tween.Kill();
  Show(0, 1);
}

void DisabledLook::OnLateUpdate() {
  auto* button = Get<Button>();
  if (button && disabled == button->Interactable) Exchange();
}

void DisabledLook::Exchange() {
  // A second swap brings the normal look back; until then the Disabled fields hold it.
  disabled = !disabled;
  if (Lip) std::swap(Lip->Sprite, DisabledLip);
  if (Face) std::swap(Face->Sprite, DisabledFace);
  if (Glint) std::swap(Glint->Color.a, glint);
  if (Label) std::swap(Label->Style, LabelStyle);
}

}  // namespace engine
