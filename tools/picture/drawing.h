#pragma once
#include <string>
#include <vector>

#include "tools/picture/mosaic.h"

namespace painting {

// What is wrong, with the element and its place in the file and in the drawing.
struct Fault {
  int Line = 0;
  std::string Text;
};

// A picture as an artist has drawn it: an SVG of closed shapes, each in one plain colour.
struct Drawing {
  static constexpr Rect Canvas{-400, -300, 800, 600};  // y up; the drawing is scaled to fit

  struct Shape {
    std::string Name;  // "path "wing"", or "path 12" without an id
    int Line;
    engine::Color Color;
    Silhouette Outline;
  };
  std::string Title, Rarity = "Common";
  std::vector<Shape> Shapes;
  std::vector<Fault> Faults;

  explicit Drawing(std::string_view svg);
  std::string Place(Vec2 point) const;  // in the drawing's own units, "at 120,84"

private:
  Vec2 middle{400, 300};
  float scale = 1;
  friend class Reader;
};

}  // namespace painting
