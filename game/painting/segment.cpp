/*
 * Gives segments their number labels, measures how far a point lies from their mesh, and gathers
 * them into palette items and groups. A palette item writes its id into a segment and onto its
 * label. A group takes only segments that already carry its palette's number, so palette items
 * have to be filled before groups.
 */
#include "game/painting/segment.h"

namespace painting {
namespace {

float DistanceToLine(Vec2 at, Vec2 a, Vec2 b) {
  Vec2 line = b - a;
  // t is the nearest point's share of the way from a to b, held between the ends. A line without
  // length counts as the point a.
  float length = Dot(line, line), t = length > 0 ? Clamp01(Dot(at - a, line) / length) : 0;
  return Distance(at, a + line * t);
}

}  // namespace

REFLECT(Segment, Component)

void Segment::SetText(std::string text) {
  auto& label = Text->Object();
  if (!originalTextScale) originalTextScale = label.LocalScale();
  // Always starts from the first scale, so repeated calls don't shrink the label further. One
  // digit divides by 1, two by 1.5, three by 2.
  label.SetLocalScale(*originalTextScale / (static_cast<float>(text.size()) * .5f + .5f));
  Text->Value = std::move(text);
}
void Segment::SetTextColor(engine::Color color) { Text->Color = color.WithAlpha(Text->Color.a); }
void Segment::SetVisibilityDistance(float normalizedDistance) {
  if (Text) Text->Color.a = normalizedDistance;
}

float Segment::DistanceTo(Vec2 at) const {
  auto& mesh = *Shape->Mesh;
  at = at - Vec2(Object().LocalPosition());
  float nearest = 1e9f;
  for (std::size_t i = 0; i + 2 < mesh.triangles.size(); i += 3) {
    Vec2 a = mesh.vertices[mesh.triangles[i]].position, b = mesh.vertices[mesh.triangles[i + 1]].position,
         c = mesh.vertices[mesh.triangles[i + 2]].position;
    // Equal signs put the point on the same side of all three edges, whichever way the triangle
    // winds. A zero lies on an edge's line and fits either sign.
    float ab = Cross(b - a, at - a), bc = Cross(c - b, at - b), ca = Cross(a - c, at - c);
    if ((ab <= 0 && bc <= 0 && ca <= 0) || (ab >= 0 && bc >= 0 && ca >= 0)) return 0;
    nearest = std::min({nearest, DistanceToLine(at, a, b), DistanceToLine(at, b, c), DistanceToLine(at, c, a)});
  }
  return nearest;
}

namespace LevelEditor {

void PaletteItem::AddSegment(Segment& segment) {
  segments.push_back(&segment);
  segment.PaletteItemId = id;
  segment.SetText(std::to_string(id));
}

std::vector<engine::Color> PaletteItem::GetMainColors() const {
  if (!mainColors.empty()) return mainColors;
  struct Share {
    engine::Color color;
    int count = 0;
    float area = 0;
  };
  std::vector<Share> shares;
  for (auto* segment : segments) {
    auto share = std::ranges::find(shares, segment->Color, &Share::color);
    if (share == shares.end()) share = shares.insert(share, {segment->Color});
    ++share->count;
    // Areas count by their size, since they can be negative.
    share->area += std::abs(segment->Area);
  }
  std::vector<engine::Color> colors;
  while (colors.size() < 2 && !shares.empty()) {  // the first of equal ones
    auto most = std::ranges::max_element(shares, {}, [](auto& share) { return std::pair(share.count, share.area); });
    colors.push_back(most->color);
    shares.erase(most);
  }
  return colors;
}

void SegmentsGroup::AddSegment(Segment& segment) {
  if (segment.PaletteItemId != paletteId) {
    Console::Error("Can't add segment from palette " + std::to_string(segment.PaletteItemId));
    Console::Error("Group " + std::to_string(id) + " contains segments only from palette " + std::to_string(paletteId));
    return;
  }
  segments.push_back(&segment);
  segment.GroupId = id;
}

}  // namespace LevelEditor

}  // namespace painting
