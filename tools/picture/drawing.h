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

// How many seconds a colour takes to dry where a picture is painted against the clock; 0: it stays wet.
struct DryingTime {
  int Usual = 0, Easy = 0;  // the longer one is for beginners
};

// A picture as an artist has drawn it: an SVG of closed shapes, each in one plain colour.
struct Drawing {
  static constexpr Rect Canvas{-400, -300, 800, 600};  // y up; the drawing is scaled to fit

  struct Shape {
    std::string Name;  // "path "wing"", or "path 12" without an id
    int Line;
    engine::Color Color;
    Silhouette Outline;
    DryingTime Time;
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
