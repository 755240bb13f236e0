#pragma once
#include "engine/render/mesh_renderer.h"
#include "engine/ui/text.h"

namespace painting {

// A region of a picture: it is painted with one tap.
struct Segment : Component {
  engine::Color Color, OriginalColor;  // its paint, and what the artist gave it
  Ref<MeshRenderer> Shape;
  Ref<engine::Text> Text;  // its number
  float Area = 0;
  int Id = 0;                          // from 0
  int PaletteItemId = 0, GroupId = 0;  // from 1; 0 is none

  // The number's, before it shrinks to make room for several digits.
  float TextScale() const { return originalTextScale ? originalTextScale->x : Text->Object().LocalScale().x; }
  void SetText(std::string text);
  void SetTextColor(engine::Color color);  // but not its alpha, which is this:
  void SetVisibilityDistance(float normalizedDistance);
  float DistanceTo(Vec2 at) const;  // from a point of the picture; 0 inside

private:
  std::optional<Vec3> originalTextScale;
};

// Lists of segments that the picture's data name.
namespace LevelEditor {

// All segments with one number.
struct PaletteItem {
  int id = 0;
  std::vector<engine::Color> mainColors;
  std::vector<Segment*> segments;

  void AddSegment(Segment& segment);
  // The one or two colours of its cell: without any of its own, those of most segments, then of the largest area.
  std::vector<engine::Color> GetMainColors() const;
};

// Segments of one palette that are painted together.
struct SegmentsGroup {
  int id = 0, paletteId = 0;
  std::vector<Segment*> segments;

  void AddSegment(Segment& segment);  // logs and refuses one with another number
};

}  // namespace LevelEditor

}  // namespace painting
