/*
 * Turns pointer, wheel and pinch events into touches for the tools and moves of the Scaler.
 * OnPointerDown settles whether the finger strokes or pans, and the drag and click after it go by
 * that. Painting goes through SendPaintEvent, which asks the tools and then compares how many
 * segments are painted. A tap that painted nothing is remembered in taps, so that a second one can
 * zoom.
 */
#include "game/painting/drawing_image_controller.h"

#include "engine/core/time.h"
#include "engine/device/input.h"
#include "engine/render/camera.h"
#include "engine/scene/scene.h"

namespace painting {
namespace {

constexpr float Reach = .01f;                  // of the width of the picture
constexpr float Fingertip = 26 * 10 / 1080.f;  // in the world, whatever the zoom
constexpr double DoubleTapTime = .3, SlipTime = .2;
constexpr float SlipWay = 3;      // drag thresholds
constexpr float StrokeStep = 24;  // pixels
constexpr float DoubleTapDistance = 60, DoubleTapZoom = 2.5f;

}  // namespace

REFLECT(DrawingImageController, Component, Scaler)

Vec3 DrawingImageController::BoardPoint(Vec2 screen) const {
  Vec3 point;
  if (auto* camera = Camera::Main()) camera->PointOn(Image->Object(), screen, point);
  return point;
}

// What lies within the reach; then, for small regions, whatever a fingertip covers.
std::vector<DrawingSegment*> DrawingImageController::SegmentsBelow(Vec3 point) const {
  float reach = Image->Image().GetSize().x * Image->Object().WorldScale().x * Reach;
  auto near = Image->SegmentsAt(point, reach);
  // On a board 10 wide in the world the reach is .1, less than the .24 of a fingertip, so the
  // wider search adds to the list. What the first search found stays in front and is not listed
  // twice.
  if (reach < Fingertip)
    for (auto* segment : Image->SegmentsAt(point, Fingertip))
      if (!std::ranges::count(near, segment)) near.push_back(segment);
  std::erase_if(near, [this](auto* segment) { return IsLocked.Ask(std::identity(), *segment).value_or(false); });
  return near;
}

bool DrawingImageController::SendPaintEvent(Vec2 screen, PaintMode mode, bool isSecond) {
  if (!Image) return false;
  Vec3 point = BoardPoint(screen);
  auto before = Image->PaintedSegments().size();
  OnPaintEvent.Ask([](PaintEventResult result) { return result == PaintEventResult::Break; },
                   PaintTouch{point, SegmentsBelow(point), mode, isSecond});
  // A tool may answer Break without painting, so only a longer list counts. Image is tested again
  // because a listener may have ended the board.
  return Image && Image->PaintedSegments().size() > before;
}

void DrawingImageController::OnPointerDown(PointerEvent& event) {
  isPinching = false;
  // Set before the return below, since OnDrag and OnPointerClick go by it even when nothing is
  // pressed here.
  strokes = paintsByDragging;
  if (!Image || (strokes && Input::Touches().size() > 1)) return;
  Unpress();
  Scaler->Hold();
  pressedAt = Time::Real();
  if (paintsByDragging) {
    OnStroke(isHeard = true);
    SendPaintEvent(event.Position, PaintMode::Dragging);
    return;
  }
  pressed = FindChosen(BoardPoint(event.Position));
  if (pressed) pressed->SetPressed(true);
}

DrawingSegment* DrawingImageController::FindChosen(Vec3 point) const {
  auto* color = Image->Palette().SelectedItem();
  for (auto* segment : SegmentsBelow(point))
    if (color && !segment->IsPainted && segment->ColorId == color->Id) return segment;
  return nullptr;
}

void DrawingImageController::OnPointerUp(PointerEvent&) {
  Unpress();
  if (std::exchange(isHeard, false)) OnStroke(false);
}

void DrawingImageController::Unpress() {
  if (auto segment = std::exchange(pressed, nullptr)) segment->SetPressed(false);
}

void DrawingImageController::OnPointerClick(PointerEvent& event) {
  OnAnyActionEvent();
  bool twoRest = Input::Touches().size() > 2;  // one may rest, and two thumbs paint by turns
  // A stroke has asked the tools on its way down already, so its click must not ask them again.
  if (event.Dragging || isPinching || twoRest || strokes) return;
  bool isSecond = taps.Next(event.Position, DoubleTapTime, DoubleTapDistance);
  // After paint the tap is forgotten, or the next quick one would count as its second and might
  // zoom.
  if (SendPaintEvent(event.Position, PaintMode::Click, isSecond)) return taps.Forget();
  if (!isSecond || !Image) return;
  taps.Forget();
  // With a SoftRange.Min of 1, a double tap at scale 1.2 zooms in, and one at 1.5 zooms out.
  bool isWhole = Scaler->CurrentScale() < Scaler->SoftRange.Min * 1.3f;
  if (isWhole) Scaler->FocusOn(BoardPoint(event.Position), DoubleTapZoom, .35f);
  else Scaler->FocusOut(.35f);
}

void DrawingImageController::OnBeginDrag(PointerEvent& event) {
  OnAnyActionEvent();
  Unpress();
  Scaler->BeginDrag();
}

void DrawingImageController::OnDrag(PointerEvent& event) {
  if (!strokes) return Scaler->Drag(event.Position - event.Delta, event.Position);
  // A quick finger is seen far apart. The brush may run dry on the way.
  float steps = std::ceil(Length(event.Delta) / StrokeStep);
  // A move of 60 pixels makes ceil(60 / 24) = 3 steps, which paint 20, 40 and 60 pixels from where
  // the last event was. No move makes no step.
  for (float step = 1; step <= steps && paintsByDragging; ++step)
    SendPaintEvent(event.Position - event.Delta * (1 - step / steps), PaintMode::Dragging);
}

// A finger that taps in a hurry slips a little.
void DrawingImageController::OnEndDrag(PointerEvent& event) {
  Scaler->EndDrag();
  bool slipped =
      Time::Real() - pressedAt < SlipTime && !isPinching && !strokes &&
      Distance(event.Position, event.PressPosition) < SlipWay * static_cast<float>(EventSystem::DragThreshold());
  // A slip that ends on no blank region of the chosen colour stays a small pan.
  if (!slipped || !FindChosen(BoardPoint(event.Position))) return;
  Scaler->Hold();
  SendPaintEvent(event.Position, PaintMode::Click);
}

void DrawingImageController::OnScroll(PointerEvent& event) {
  float notch = Input::KeyHeld(Key::Control) ? 2 : 1.1f;
  Scaler->Wheel(event.Position, std::pow(notch, event.Scroll.y / 10));
}

void DrawingImageController::OnPinch(const ui::PinchEventData& event) {
  OnAnyActionEvent();
  Unpress();
  // Stays set until a finger comes down again, so that lifting the fingers of a pinch neither
  // clicks nor counts as a slip.
  isPinching = true;
  Scaler->Pinch(event.Position, event.DeltaPosition, event.Scale);
}

}  // namespace painting
