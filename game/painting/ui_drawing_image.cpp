/*
 * Builds one paintable shape for each segment of the image, then fills them singly by id with the
 * duration kept from Initialize.
 */
#include "game/painting/ui_drawing_image.h"

namespace painting {

REFLECT(UiDrawingImage, Component)

void UiDrawingImage::Initialize(float paintDuration, Color unpaintedColor, SegmentedImage& image) {
  duration = paintDuration;
  for (auto* segment : image.segments) {
    auto& drawing = segments.emplace_back(static_cast<int>(segments.size()) + 1, false, segment);
    drawing.Shape.Construct(*segment->Shape, image.overlapSegments ? SegmentShape::Overlap : 0);
    drawing.Shape.SetUnpaintedColor(unpaintedColor);
  }
  image.SetUpVisibilityDistances();
}

bool UiDrawingImage::Paint(int segmentId) {
  // Id 1 is element 0; for an id of 0 or past the last, at() throws before anything has changed.
  auto& segment = segments.at(segmentId - 1);
  if (std::exchange(segment.IsPainted, true)) return false;
  ++painted;
  segment.Segment->Text->Object().SetActive(false);
  segment.Shape.Paint(segment.Segment->Color, {.5f, .5f}, duration);
  return true;
}

}  // namespace painting
