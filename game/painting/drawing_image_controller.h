#pragma once
#include "game/painting/content_scaler.h"
#include "game/painting/drawing_image.h"
#include "game/ui/touch/input_module.h"
#include "game/ui/touch/tap_detectors.h"

namespace painting {

enum class PaintMode { Click, Dragging };  // in Dragging, a finger that moves paints instead of panning
enum class PaintEventResult { Continue, Break };

struct PaintTouch {
  Vec3 Point;                             // in the world
  std::vector<DrawingSegment*> Segments;  // below the finger, the likeliest first
  PaintMode Mode = PaintMode::Click;
  bool IsSecond = false;  // of a double tap, which zooms if it paints nothing
};

// Turns what fingers do on the board into touches for the tools, which are asked one after the other until one answers
// Break, and into pans and zooms.
struct DrawingImageController : Component, ui::IPinchEventHandler {
  Ref<ContentScaler> Scaler;
  Ref<DrawingImage> Image;
  Event<PaintEventResult(PaintTouch)> OnPaintEvent;
  Event<> OnAnyActionEvent;
  Event<bool> OnStroke;                         // in Dragging: a finger begins to paint, or has lifted
  Event<bool(const DrawingSegment&)> IsLocked;  // no finger reaches what anybody says true of

  void SetPaintsByDragging(bool paints) { paintsByDragging = paints; }

  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;
  void OnPointerClick(PointerEvent& event) override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  void OnScroll(PointerEvent& event) override;
  void OnPinch(const ui::PinchEventData& event) override;

private:
  void Unpress();
  bool SendPaintEvent(Vec2 screen, PaintMode mode, bool isSecond = false);  // false when it painted nothing
  Vec3 BoardPoint(Vec2 screen) const;
  std::vector<DrawingSegment*> SegmentsBelow(Vec3 point) const;
  DrawingSegment* FindChosen(Vec3 point) const;  // which the point tool would paint there; or null
  Ref<DrawingSegment> pressed;
  double pressedAt = -1;
  ui::DoubleTap taps;  // which painted nothing: a second one zooms
  bool paintsByDragging = false;
  bool isPinching = false;  // since a finger came down last
  bool strokes = false;     // this finger paints by dragging, also when the brush has run dry on the way
  bool isHeard = false;
};

}  // namespace painting
