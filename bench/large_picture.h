/*
 * Builds a picture in code, a grid of 50 by 40 regions centred on the origin, so that a benchmark
 * needs no picture from the content.
 */
#pragma once
#include "game/painting/packed_image.h"

// 2,000 round regions in 16 colours, on 800 x 600.
inline std::shared_ptr<painting::PackedSegmentedImage2> MakePicture() {
  using namespace painting;
  constexpr int Columns = 50, Rows = 40, Corners = 20, Colors = 16;
  auto picture = std::make_shared<PackedSegmentedImage2>();
  picture->Palettes.resize(Colors);
  Vec2 cell{800.f / Columns, 600.f / Rows};
  for (int i = 0; i < Columns * Rows; ++i) {
    PackedSegmentData2 segment;
    // A cell is 16 x 15, so region 0 lies at (-392, -292.5) and region 51, in the second row and
    // column, at (-376, -277.5).
    segment.Shape.Position = Vec2{(i % Columns + .5f) * cell.x - 400, (i / Columns + .5f) * cell.y - 300};
    auto& points = segment.Shape.PackedPolygon.emplace_back().Points;
    for (int corner = 0; corner < Corners; ++corner) {
      float angle = -2 * Pi * static_cast<float>(corner) / Corners;
      points.push_back(Vec2{std::cos(angle), std::sin(angle)} * cell / 2);
    }
    segment.Color = {static_cast<float>(i % Colors) / Colors, .5f, .3f, 1};
    segment.TextScale = .2f;
    picture->Segments.push_back(segment);
    // Palettes refer to regions by index: palette 3 gets 3, 19, 35 and so on.
    picture->Palettes[i % Colors].segments.push_back(i);
  }
  return picture;
}
