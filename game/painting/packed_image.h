#pragma once
#include <string>
#include <vector>

#include "engine/core/math.h"

// A numbered picture as it lies in its file. Segments are named by their place in the list, palettes and groups by
// their place plus one.
namespace painting {

// Outlines lie on a grid so coarse that sums and differences of their points are exact.
constexpr float PointStep = 1 / 64.f;

struct PackedContour {
  std::vector<Vec2> Points;
};

struct PackedMeshData2 {
  Vec2 Position;                             // the middle of the segment, on the picture
  std::vector<PackedContour> PackedPolygon;  // around the position; see Polygon
  int SortingOrder = 0;                      // -128 to 127
};

struct PackedSegmentData2 {
  PackedMeshData2 Shape;
  engine::Color Color, OriginalColor;
  Vec2 TextPosition;    // of its number, from its position
  float TextScale = 1;  // for a number of one digit
  float Area = 0;
};

struct PackedPaletteData {
  int id = 0;
  std::vector<int> segments;
  std::vector<Color> mainColors;
};

// Segments that are painted together.
struct SegmentsGroupData {
  int id = 0, paletteId = 0;
  std::vector<int> segments;
};

// Segments that share one outline.
struct UnitedSegmentsData {
  std::vector<int> Segments;
};

struct PackedSegmentedImage2 {
  std::vector<PackedSegmentData2> Segments;
  std::vector<PackedPaletteData> Palettes;
  std::vector<SegmentsGroupData> Groups;
  std::vector<Color> colors;
  std::vector<painting::UnitedSegmentsData> UnitedSegmentsData;
};

std::string ToFile(PackedSegmentedImage2 image);
PackedSegmentedImage2 FromFile(std::string_view file);  // throws when it is damaged

// What lists of pictures show.
struct PictureInfo {
  std::string Key, Title, Topic, Rarity, Size;  // "Nature/NewButterfly", …, Common, Rare or Legendary, S to XL
  int SegmentsCount = 0;
  std::vector<Color> Colors;  // some of those with most segments
};
struct PictureIndex {
  int Version = 0;  // of the program that has built them
  std::vector<PictureInfo> Pictures;
};

}  // namespace painting
