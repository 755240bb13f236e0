#pragma once
#include "game/painting/packed_image.h"
#include "tools/picture/drawing.h"

namespace painting {

// Text on the board: digits are 30 units high at scale 1.
constexpr float FontScaleFactor = .05f, MaxFontScale = 1.2f, DigitHeight = 30;

// A numbered picture made of a drawing.
struct Import {
  PictureInfo Info;     // without key and topic
  float MaxScale = 20;  // how far players can zoom in
  PackedSegmentedImage2 Image;
  std::vector<DryingTime> Times;  // of its colours
  std::vector<Fault> Faults;      // when there are any, there is no picture
  std::vector<Fault> Notes;       // what may be meant

  explicit Import(std::string_view svg);

private:
  void TellMisfits(const Drawing& drawing, const Mosaic& mosaic);  // where shapes overlap or leave gaps
  void AddSegments(const Drawing& drawing, const Mosaic& mosaic);
  PackedSegmentData2 MakeSegment(const Drawing& drawing, const Drawing::Shape& shape, const Polygon& place);
  int PaletteOf(const Drawing::Shape& shape);  // among those of the image; a new colour gets one
};

}  // namespace painting
