#include "game/play/tool.h"

namespace play {

void BaseTool::SetEnabled(bool to) {
  if (std::exchange(enabled, to) == to) return;
  if (to) {
    touches = controller->OnPaintEvent.Subscribe([this](const PaintTouch& touch) { return OnPaint(touch); });
    OnEnabled();
  } else {
    touches.End();
    OnDisabled();
  }
  if (enabled != to) return;  // its work was done at once, and that has been told
  IsEnabledChanged(this);
}

PaintEventResult PointTool::OnPaint(const PaintTouch& touch) {
  auto* color = Image().Palette().SelectedItem();
  if (touch.Mode == painting::PaintMode::Dragging || !color) return PaintEventResult::Continue;
  auto found = std::ranges::find_if(
      touch.Segments, [&](DrawingSegment* segment) { return !segment->IsPainted && segment->ColorId == color->Id; });
  if (found != touch.Segments.end()) {
    for (auto* segment : Image().GroupOf(**found)) Image().Paint(*segment, touch.Point);
    Painted(touch.Point);
  } else if (!touch.Segments.empty() && !touch.Segments[0]->IsPainted) {
    WrongColorTouched(touch.Segments[0]);
  }
  return PaintEventResult::Continue;
}

}  // namespace play
