#include "tools/picture/import.h"

#include <fmt/format.h>

#include <map>

#include "game/painting/poly_label.h"
#include "tools/picture/necks.h"

namespace painting {
namespace {

// The radius of the smallest circle in which a finger finds a number.
constexpr float SmallestRoom = 2;
// When the player zooms in as far as possible, the smallest digit is a thirtieth of the screen's height.
constexpr float LargestView = Drawing::Canvas.height / 30;
constexpr int MostPointsOfOne = 20'000;  // so many can have their outline drawn

const char* SizeOf(int segments) { return segments < 80 ? "S" : segments < 140 ? "M" : segments < 220 ? "L" : "XL"; }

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
  if (parts.size() == mosaic.Regions.size()) return;
  mosaic.Regions = Mosaic(parts, Drawing::Canvas).Regions;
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
    if (mosaic.Overlaps.empty()) CutNecks(mosaic);
    AddSegments(drawing, mosaic);
  } catch (const Mosaic::Tangle& tangle) {
    auto& shape = drawing.Shapes[tangle.Shape];
    Faults.push_back({shape.Line, fmt::format("{} crosses itself or others too often", shape.Name)});
  }
}

void Import::AddSegments(const Drawing& drawing, const Mosaic& mosaic) {
  auto& shapes = drawing.Shapes;
  std::vector<char> isCovered(shapes.size());
  for (auto& [one, other, place] : mosaic.Overlaps) {
    isCovered[one] = isCovered[other] = true;
    Vec2 middle = PolyLabel::GetPolyLabel(place, 1).Position;
    Faults.push_back({shapes[other].Line,
                      fmt::format("{} overlaps {} {}", shapes[other].Name, shapes[one].Name, drawing.Place(middle))});
  }
  for (auto& place : mosaic.Uncovered)
    Notes.push_back({0, fmt::format("nothing is drawn {}", drawing.Place(PolyLabel::GetPolyLabel(place, 9).Position))});

  std::vector<std::vector<int>> parts(shapes.size());
  std::map<std::array<float, 3>, int> palettes;
  float smallest = MaxFontScale;
  for (auto& [number, place] : mosaic.Regions) {
    auto& shape = shapes[number];
    auto fail = [&](std::string_view what) { Faults.push_back({shape.Line, fmt::format("{} {}", shape.Name, what)}); };
    Vec2 middle = MiddleOf(place);
    PackedSegmentData2 segment{{middle}, shape.Color, shape.Color};
    std::vector<Contour> contours;
    for (auto& contour : place.Contours) {
      auto points = contour.Points;
      for (auto& point : points) point = point - middle;
      segment.Shape.PackedPolygon.push_back({points});
      contours.emplace_back(std::move(points));
    }
    Polygon polygon(std::move(contours));
    if (CountPoints(polygon) > MostPointsOfOne) {
      fail("has too many points");
      continue;
    }
    auto room = PolyLabel::GetPolyLabel(polygon, 1);
    if (room.DistanceToPolygon < SmallestRoom)
      fail(fmt::format("is too small for a number {}", drawing.Place(middle + room.Position)));
    segment.TextPosition = room.Position;
    segment.TextScale = std::min(room.DistanceToPolygon * FontScaleFactor, MaxFontScale);
    segment.Area = std::abs(polygon.Area());
    smallest = std::min(smallest, segment.TextScale);

    int id = static_cast<int>(Image.Segments.size());
    parts[number].push_back(id);
    auto color = shape.Color;
    auto [palette, isNew] = palettes.try_emplace({color.r, color.g, color.b}, static_cast<int>(palettes.size()));
    if (isNew) {
      Image.colors.push_back(color);
      Image.Palettes.push_back({static_cast<int>(palettes.size()), {}, {color}});
      Times.push_back(shape.Time);
    }
    Image.Palettes[palette->second].segments.push_back(id);
    Image.Segments.push_back(std::move(segment));
  }
  for (std::size_t i = 0; i < shapes.size(); ++i) {
    if (parts[i].empty() && !isCovered[i])
      Faults.push_back(
          {shapes[i].Line, fmt::format("{} is too small, or lies outside the picture, {}", shapes[i].Name,
                                       drawing.Place(Contour(shapes[i].Outline.Rings[0]).Bounds.Center()))});
    // A shape in several parts is painted as a whole.
    if (parts[i].size() < 2) continue;
    auto color = shapes[i].Color;
    int id = static_cast<int>(Image.Groups.size()) + 1;
    Image.Groups.push_back({id, palettes[{color.r, color.g, color.b}] + 1, parts[i]});
  }
  float digit = smallest * DigitHeight / 1.5f;  // most numbers have two
  MaxScale = std::clamp(std::ceil(LargestView / digit), 4.f, 20.f);
  Info.SegmentsCount = static_cast<int>(Image.Segments.size());
  Info.Size = SizeOf(Info.SegmentsCount);
}

}  // namespace painting
