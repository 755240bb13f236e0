#pragma once
#include "engine/motion/tween.h"
#include "engine/ui/text.h"

namespace engine {

// Whatever can be pressed answers the finger: it sinks, and springs back when let go.
struct PressAnimation : Component {
  Ref<Node> Face;  // what sinks; none: the object itself
  float Depth = 8, Scale = .97f, Seconds = .07f;
  float Spring = 1.05f, SpringSeconds = .22f;  // how large it gets on its way back

  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override;
  void OnDisable() override;

private:
  void Show(float depth, float scale);
  Tween tween;
  float depth = 0, scale = 1;  // as shown
};

// A button's look while it can't be pressed: matt and grey.
struct DisabledLook : Component {
  Ref<Image> Lip, Face, Glint;
  Asset<Sprite> DisabledLip, DisabledFace;
  Ref<Text> Label;
  std::string LabelStyle = "Button-off";

  void OnLateUpdate() override;

private:
  void Exchange();
  float glint = .35f;
  bool disabled = false;
};

}  // namespace engine
