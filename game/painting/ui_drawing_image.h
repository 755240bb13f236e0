#pragma once
#include "game/painting/segment_shape.h"
#include "game/painting/segmented_image.h"

namespace painting {

// A picture of the interface that fills itself in. Nobody paints it, counts it or saves it.
struct UiDrawingImage : Component {
  struct UiDrawingSegment {
    int Id = 0;  // from 1
    bool IsPainted = false;
    Ref<painting::Segment> Segment;
    SegmentShape Shape;
  };

  void Initialize(float paintDuration, Color unpaintedColor, SegmentedImage& image);  // an unpacked one
  bool Paint(int segmentId);  // false when it is painted; throws when there is none
  std::vector<UiDrawingSegment>& Segments() { return segments; }
  int NumPaintedFragments() const { return painted; }

private:
  std::vector<UiDrawingSegment> segments;
  float duration = 0;
  int painted = 0;
};

}  // namespace painting
