#pragma once
#include "game/painting/packed_image.h"
#include "game/painting/polygon.h"

// Makes regions that fit without a gap out of shapes that nearly do.
namespace painting {

struct Silhouette {
  std::vector<std::vector<Vec2>> Rings;  // closed, in any direction
  bool EvenOdd = false;                  // else holes run the other way
};

struct Mosaic {
  static constexpr float Step = PointStep;

  struct Region {
    int Shape;
    Polygon Place;
  };
  struct Overlap {
    int Shape, Other;
    Polygon Place;
  };
  std::vector<Region> Regions;     // in the order of the shapes; one that is cut into parts has several
  std::vector<Overlap> Overlaps;   // the largest of each two shapes
  std::vector<Polygon> Uncovered;  // parts of the canvas

  // One that crosses itself or others so often that it can't be meant.
  struct Tangle {
    int Shape;
  };

  // Borders closer than a rounding error become one; what lies outside the canvas is cut away. Throws Tangle.
  Mosaic(std::span<const Silhouette> shapes, Rect canvas);
};

}  // namespace painting
