#pragma once
#include "game/painting/drawing_segment.h"
#include "game/painting/image_palette.h"
#include "game/painting/segmented_image.h"

namespace painting {

// The board of one level: which segments are painted, and with what. Tools, saving and replay go through it.
struct DrawingImage : Component {
  Event<DrawingSegment*> OnFragmentPainted, OnFragmentUnpainted;
  Event<> OnFinished;  // by a paint that makes it complete, also when that is restored

  void Initialize(SegmentedImage& image);  // an unpacked one
  void OnUpdate() override { SegmentShape::RestWhenDry(); }
  void OnDestroy() override { SegmentShape::Rest(); }
  SegmentedImage& Image() const { return *image; }
  ImagePalette& Palette() { return *palette; }
  const std::vector<DrawingSegment*>& Segments() const { return segments; }
  const std::vector<DrawingSegment*>& PaintedSegments() const { return painted; }  // in that order
  DrawingSegment* GetFragment(int id) const;                                       // null when there is none
  float PaintedPart() const;                                                       // 0 to 1
  bool IsFinished() const { return !segments.empty() && painted.size() >= segments.size(); }

  // Colour runs out from `from`, after a while if it has to come there first. False when it was painted already.
  bool Paint(DrawingSegment& segment, Vec3 from, float delay = 0);
  bool Unpaint(DrawingSegment& segment, Vec3 to);  // false when it was not painted
  void Restore(DrawingSegment& segment);           // as it was saved: at once, and without a word of it

  // It and those that are painted together with it; only what is blank, unless all are asked for.
  std::vector<DrawingSegment*> GroupOf(DrawingSegment& segment, bool all = false) const;
  // Those that a disc touches: the one under its middle first, then by the distance of their own middles.
  std::vector<DrawingSegment*> SegmentsAt(Vec3 world, float radius) const;

  // Of the chosen colour, for hints: what is hard to hit without zooming; what is hard to find, since it is tiny or
  // beyond the upper or right edge of the screen. Null when there is none.
  DrawingSegment* GetSegmentToZoom() const;
  DrawingSegment* GetSegmentToSearch() const;

  void ResetView(float seconds);
  void RestoreView(bool immediate);

private:
  bool Enter(DrawingSegment& segment);
  void SelectFragments(int colorId);
  DrawingSegment* SmallestLeft() const;
  Ref<SegmentedImage> image;
  std::optional<ImagePalette> palette;
  std::vector<DrawingSegment*> segments, painted;
  std::vector<Rect> boxes;  // of the segments, on the picture: few of them are near a finger
};

}  // namespace painting
