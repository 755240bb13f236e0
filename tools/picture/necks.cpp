#include "tools/picture/necks.h"

#include "game/painting/poly_label.h"

namespace painting {
namespace {

constexpr float Widest = 6;
constexpr float Narrowing = 3;  // the room in either part is so many times the width of the neck
constexpr float Shortest = 12;  // way along the outline from one side of a neck to the other

struct Neck {
  int point, edge;  // of the outer contour
  Vec2 foot;        // on the edge, opposite the point
  float width = Widest;
};

// The narrowest place across the region for each point of its outline.
std::vector<Neck> FindNecks(const std::vector<Vec2>& ring) {
  int count = static_cast<int>(ring.size());
  std::vector<float> along(count + 1);
  for (int i = 0; i < count; ++i) along[i + 1] = along[i] + Distance(ring[i], ring[(i + 1) % count]);
  std::vector<Neck> necks(count, Neck{-1, -1, {}});
  for (int i = 0; i < count; ++i)
    for (int j = 0; j < count; ++j) {
      Vec2 from = ring[j], to = ring[(j + 1) % count], at = ring[i];
      if (std::min(from.x, to.x) - at.x > Widest || at.x - std::max(from.x, to.x) > Widest) continue;
      if (std::min(from.y, to.y) - at.y > Widest || at.y - std::max(from.y, to.y) > Widest) continue;
      float share = Clamp01(Dot(at - from, to - from) / std::max(Dot(to - from, to - from), 1e-6f));
      Vec2 foot = Lerp(from, to, share);
      float way = std::abs(along[j] + Distance(from, foot) - along[i]);
      if (std::min(way, along[count] - way) < Shortest) continue;
      if (float width = Distance(at, foot); width < necks[i].width) necks[i] = {i, j, foot, width};
    }
  // Where the region narrows evenly, towards a tip, there is none.
  std::vector<Neck> narrowest;
  for (int i = 0; i < count; ++i)
    if (necks[i].point >= 0 && necks[i].width <= necks[(i + 1) % count].width &&
        necks[i].width <= necks[(i + count - 1) % count].width)
      narrowest.push_back(necks[i]);
  std::ranges::sort(narrowest, {}, &Neck::width);
  return narrowest;
}

std::pair<Polygon, Polygon> Cut(const Polygon& region, const Neck& neck) {
  auto& ring = region.Contours[0].Points;
  int count = static_cast<int>(ring.size());
  auto part = [&](int first, int last) {
    std::vector<Vec2> points{neck.foot};
    for (int i = first;; i = (i + 1) % count) {
      if (Distance(ring[i], neck.foot) > 0) points.push_back(ring[i]);
      if (i == last) return std::vector{Contour(std::move(points))};
    }
  };
  auto one = part((neck.edge + 1) % count, neck.point), other = part(neck.point, neck.edge);
  Polygon oneOuter(one);
  for (std::size_t i = 1; i < region.Contours.size(); ++i)
    (oneOuter.IsContains(region.Contours[i].Points[0]) ? one : other).push_back(region.Contours[i]);
  return {Polygon(std::move(one)), Polygon(std::move(other))};
}

}  // namespace

std::vector<Polygon> CutAtNecks(Polygon region, float room) {
  std::vector<Polygon> parts{std::move(region)};
  for (std::size_t i = 0; i < parts.size();) {
    bool isCut = false;
    for (auto& neck : FindNecks(parts[i].Contours[0].Points)) {
      if (!parts[i].IsContains((parts[i].Contours[0].Points[neck.point] + neck.foot) / 2)) continue;
      auto [one, other] = Cut(parts[i], neck);
      if (one.Area() < other.Area()) std::swap(one, other);  // the small one has the quicker answer
      auto hasRoom = [&, least = std::max(room, neck.width * Narrowing)](const Polygon& part) {
        return std::min(part.Bounds.width, part.Bounds.height) >= 2 * least && -part.Area() >= Pi * least * least &&
               PolyLabel::GetPolyLabel(part, 1).DistanceToPolygon >= least;
      };
      if (!hasRoom(one) || !hasRoom(other)) continue;
      parts[i] = std::move(one);
      parts.push_back(std::move(other));
      isCut = true;
      break;
    }
    if (!isCut) ++i;
  }
  return parts;
}

}  // namespace painting
