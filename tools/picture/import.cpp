/*
 * Turns the text of an SVG into a picture with numbered regions. The constructor parses it, stops
 * if the drawing itself has faults, lays the outlines into a Mosaic and cuts narrow necks when no
 * shapes overlap. TellMisfits then records overlaps and gaps, and AddSegments fills Image, Times,
 * MaxScale and the rest of Info through PaletteOf and MakeSegment. These steps go on after a fault
 * and append to the same list, so Image counts only when Faults is empty.
 */
#include "tools/picture/import.h"

#include <fmt/format.h>

#include "game/painting/poly_label.h"
#include "tools/picture/necks.h"

namespace painting {
namespace {

// The radius of the smallest circle in which a finger finds a number.
constexpr float SmallestRoom = 2;
// When the player zooms in as far as possible, the smallest digit is a thirtieth of the screen's height.
constexpr float LargestView = Drawing::Canvas.height / 30;
constexpr int MostPointsOfOne = 20'000;  // so many can have their outline drawn

// A limit belongs to the larger size: 79 segments are S, 80 are M and 220 are XL.
const char* SizeOf(int segments) { return segments < 80 ? "S" : segments < 140 ? "M" : segments < 220 ? "L" : "XL"; }

// The middle lies on the grid of the mosaic, so points that MakeSegment measures from it are still
// whole steps away.
Vec2 MiddleOf(const Polygon& place) {
  auto onGrid = [](float x) { return std::round(x / Mosaic::Step) * Mosaic::Step; };
  Vec2 middle = place.Bounds.Center();
  return {onGrid(middle.x), onGrid(middle.y)};
}

// Cuts regions at their necks and fits them together again: the cuts end in the borders of others.
void CutNecks(Mosaic& mosaic) {
  std::vector<Silhouette> parts;
  std::vector<int> shapes;
  for (auto& region : mosaic.Regions)
    for (auto& part : CutAtNecks(region.Place, 2 * SmallestRoom)) {
      auto& rings = parts.emplace_back().Rings;
      for (auto& contour : part.Contours) rings.push_back(contour.Points);
      shapes.push_back(region.Shape);
    }
  // Equal counts are taken to mean that no region was cut, which saves the second mosaic.
  if (parts.size() == mosaic.Regions.size()) return;
  mosaic.Regions = Mosaic(parts, Drawing::Canvas).Regions;
  // A new region names its part, and `shapes` leads from there to the drawing: with {0, 0, 1},
  // part 2 belongs to shape 1.
  for (auto& region : mosaic.Regions) region.Shape = shapes[region.Shape];
}

std::size_t CountPoints(const Polygon& place) {
  std::size_t count = 0;
  for (auto& contour : place.Contours) count += contour.Points.size();
  return count;
}

}  // namespace

Import::Import(std::string_view svg) {
  Drawing drawing(svg);
  Info.Title = drawing.Title;
  Info.Rarity = drawing.Rarity;
  Faults = std::move(drawing.Faults);
  if (!Faults.empty()) return;
  std::vector<Silhouette> outlines;
  for (auto& shape : drawing.Shapes) outlines.push_back(shape.Outline);
  try {
    Mosaic mosaic(outlines, Drawing::Canvas);
    // An overlap is a fault, so there will be no picture whose necks matter.
    if (mosaic.Overlaps.empty()) CutNecks(mosaic);
    TellMisfits(drawing, mosaic);
    AddSegments(drawing, mosaic);
  } catch (const Mosaic::Tangle& tangle) {
    auto& shape = drawing.Shapes[tangle.Shape];
    Faults.push_back({shape.Line, fmt::format("{} crosses itself or others too often", shape.Name)});
  }
}

void Import::TellMisfits(const Drawing& drawing, const Mosaic& mosaic) {
  for (auto& [one, other, place] : mosaic.Overlaps) {
    // The mosaic puts the lower index first, and SVG paints later shapes over earlier ones; the
    // fault goes to the later one's line.
    auto &below = drawing.Shapes[one], &above = drawing.Shapes[other];
    Vec2 middle = PolyLabel::GetPolyLabel(place, 1).Position;
    Faults.push_back({above.Line, fmt::format("{} overlaps {} {}", above.Name, below.Name, drawing.Place(middle))});
  }
  for (auto& place : mosaic.Uncovered)
    Notes.push_back({0, fmt::format("nothing is drawn {}", drawing.Place(PolyLabel::GetPolyLabel(place, 9).Position))});
}

void Import::AddSegments(const Drawing& drawing, const Mosaic& mosaic) {
  auto& shapes = drawing.Shapes;
  std::vector<std::vector<int>> parts(shapes.size());
  for (auto& [number, place] : mosaic.Regions) {
    auto& shape = shapes[number];
    if (CountPoints(place) > MostPointsOfOne) {
      Faults.push_back({shape.Line, shape.Name + " has too many points"});
      continue;
    }
    int id = static_cast<int>(Image.Segments.size());
    parts[number].push_back(id);
    // PaletteOf may lengthen Image.Palettes, but the element is looked up after it returns.
    Image.Palettes[PaletteOf(shape)].segments.push_back(id);
    Image.Segments.push_back(MakeSegment(drawing, shape, place));
  }
  for (std::size_t i = 0; i < shapes.size(); ++i) {
    // A shape that lost its whole place to an overlap has its fault from TellMisfits already, so
    // it isn't called too small as well.
    auto overlaps = [&](auto& two) { return two.Shape == static_cast<int>(i) || two.Other == static_cast<int>(i); };
    if (parts[i].empty() && std::ranges::none_of(mosaic.Overlaps, overlaps))
      Faults.push_back(
          {shapes[i].Line, fmt::format("{} is too small, or lies outside the picture, {}", shapes[i].Name,
                                       drawing.Place(Contour(shapes[i].Outline.Rings[0]).Bounds.Center()))});
    // A shape in several parts is painted as a whole.
    if (parts[i].size() < 2) continue;
    // Groups and palettes are numbered from 1, segments from 0.
    int id = static_cast<int>(Image.Groups.size()) + 1;
    Image.Groups.push_back({id, PaletteOf(shapes[i]) + 1, parts[i]});
  }
  float smallest = MaxFontScale;
  for (auto& segment : Image.Segments) smallest = std::min(smallest, segment.TextScale);
  float digit = smallest * DigitHeight / 1.5f;  // most numbers have two
  // LargestView is 20. A smallest scale of .1 gives digits 2 high and a zoom of 10; 1.2 gives 24
  // and would need less than 1, so 4 is used.
  MaxScale = std::clamp(std::ceil(LargestView / digit), 4.f, 20.f);
  Info.SegmentsCount = static_cast<int>(Image.Segments.size());
  Info.Size = SizeOf(Info.SegmentsCount);
}

PackedSegmentData2 Import::MakeSegment(const Drawing& drawing, const Drawing::Shape& shape, const Polygon& place) {
  Vec2 middle = MiddleOf(place);
  PackedSegmentData2 segment{{middle}, shape.Color, shape.Color};
  std::vector<Contour> contours;
  for (auto& contour : place.Contours) {
    auto points = contour.Points;
    for (auto& point : points) point = point - middle;
    // This copy has to come before the points are moved into the contour.
    segment.Shape.PackedPolygon.push_back({points});
    contours.emplace_back(std::move(points));
  }
  Polygon polygon(std::move(contours));
  auto room = PolyLabel::GetPolyLabel(polygon, 1);
  if (room.DistanceToPolygon < SmallestRoom)
    Faults.push_back({shape.Line, fmt::format("{} is too small for a number {}", shape.Name,
                                              drawing.Place(middle + room.Position))});
  segment.TextPosition = room.Position;
  // Room for a radius of 10 gives scale .5; from 24 on, the cap of 1.2 holds.
  segment.TextScale = std::min(room.DistanceToPolygon * FontScaleFactor, MaxFontScale);
  segment.Area = std::abs(polygon.Area());
  return segment;
}

// Finds the colour by red, green and blue alone and returns its index, one less than the palette's
// id. Colours, Palettes and Times grow together, so one index fits all three. The first shape of a
// colour decides its drying time.
int Import::PaletteOf(const Drawing::Shape& shape) {
  auto rgb = [](const Color& color) { return std::array{color.r, color.g, color.b}; };
  auto found = std::ranges::find(Image.colors, rgb(shape.Color), rgb);
  int palette = static_cast<int>(found - Image.colors.begin());
  if (found == Image.colors.end()) {
    Image.colors.push_back(shape.Color);
    Image.Palettes.push_back({palette + 1, {}, {shape.Color}});
    Times.push_back(shape.Time);
  }
  return palette;
}

}  // namespace painting
