/*
 * Turns clicks into a button's events and touches into a slider's value. Pressing and dragging a
 * slider both end in SetValue, which shows the new value before it tells anybody.
 */
#include "engine/ui/controls.h"

#include "engine/render/camera.h"
#include "engine/ui/graphic.h"

namespace engine {

REFLECT(Button, Component, Interactable, OnClick)
REFLECT(Slider, Component, Fill, Handle, Value, Least, Most, OnValue, SetValue)

bool Button::IsInteractable() const {
  auto* group = CanvasGroup::Above(Object());
  return Interactable && (!group || group->ShownTakesTouches());
}

void Button::OnPointerClick(PointerEvent&) {
  // Whoever hears Clicked may destroy the button, so it is looked at again before OnClick.
  Ref<Button> self = this;
  Clicked();
  if (self) OnClick();
}

void Slider::SetValue(float value) {
  // Least may be the larger one, for a slider that runs backwards; clamp needs its bounds in
  // order.
  value = std::clamp(value, std::min(Least, Most), std::max(Least, Most));
  if (std::exchange(Value, value) == value) return;
  Show();
  Changed(value);
  OnValue();
}

void Slider::Follow(PointerEvent& event) {
  Vec3 at;
  if (!event.PressCamera || !event.PressCamera->PointOn(Object(), event.Position, at)) return;
  Rect rect = Object().LocalRect();
  // With x from -100, a width of 200 and a touch at 50, the part is .75; between 0 and 10 that
  // gives 7.5.
  SetValue(Lerp(Least, Most, InverseLerp(rect.x, rect.x + rect.width, Object().ToLocal(at).x)));
}

void Slider::Show() {
  float part = InverseLerp(Least, Most, Value);
  if (Fill) {
    Anchors anchors = Fill->RectAnchors();
    anchors.Max.x = part;
    Fill->SetRectAnchors(anchors);
  }
  if (Handle) {
    Anchors anchors = Handle->RectAnchors();
    anchors.Min.x = anchors.Max.x = part;
    Handle->SetRectAnchors(anchors);
  }
}

}  // namespace engine
