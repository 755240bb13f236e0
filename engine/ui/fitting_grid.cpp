#include "engine/ui/layout.h"

namespace engine {

// A grid that never leaves its rectangle: it takes as many rows as let its cells be largest, at most so many times
// their own size, and puts a last row that isn't full where the others begin, end or have their middle.
struct FittingGrid : LayoutGroup {
  Vec2 CellSize{100, 100}, Spacing;
  float Most = 1;

  void Place() override {
    auto children = Visible();
    int count = static_cast<int>(children.size()), columns = 1;
    float scale = 0;
    Vec2 whole = Object().Size(), room = whole - Vec2{Pad(0), Pad(1)};
    for (int rows = 1; rows <= count; ++rows) {
      int wide = (count + rows - 1) / rows;
      Vec2 needs = SizeOf(wide, rows);
      float fits = std::min({Most, room.x / needs.x, room.y / needs.y});
      if (fits > scale + .01f) {
        scale = fits;
        columns = wide;
      }
    }
    for (int i = 0; i < count; ++i) {
      Node& child = *children[i].node;
      child.SetLocalScale({scale, scale, 1});
      int row = i / columns;
      Vec2 used = SizeOf(std::min(columns, count - row * columns), (count + columns - 1) / columns) * scale;
      Vec2 pivot{child.RectAnchors().Pivot.x, 1 - child.RectAnchors().Pivot.y};
      Vec2 at = Vec2{static_cast<float>(i % columns), static_cast<float>(row)} * (CellSize + Spacing) * scale;
      for (int axis : {0, 1})
        Put(child, axis, Start(axis, used[axis], whole[axis]) + at[axis] + CellSize[axis] * (scale - 1) * pivot[axis],
            CellSize[axis], whole[axis]);
    }
  }
  float Preferred(int axis) const override { return Object().Size()[axis]; }

private:
  Vec2 SizeOf(int columns, int rows) const {
    return Vec2{static_cast<float>(columns), static_cast<float>(rows)} * (CellSize + Spacing) - Spacing;
  }
};
REFLECT(FittingGrid, LayoutGroup, CellSize, Spacing, Most)

}  // namespace engine
