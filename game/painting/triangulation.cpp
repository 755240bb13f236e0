#include "game/painting/triangulation.h"

#include <numeric>
#include <stdexcept>

namespace painting {
namespace {

// A line sweeps over the points from left to right. Between a lower and an upper edge that it meets lies a span of the
// polygon. Whatever a span has left of the line and not in triangles is bounded there by a chain of points, from the
// lower edge to the upper one. The chain only bends towards the line, so its newest point, the rightmost, sees the
// line.
class Sweep {
public:
  explicit Sweep(const Polygon& polygon) {
    for (auto& contour : polygon.Contours) AddRing(contour.Points);
    if (points.size() > 65'535) throw std::runtime_error("an outline has too many points");
    edges.resize(points.size());
    for (int point : Order()) Visit(point);
  }

  std::vector<std::uint16_t> Triangles() const {
    // By their first edge on the outline, so that whoever follows the outline of the mesh begins where the contour
    // does.
    std::vector<std::array<int, 3>> byEdge(points.size(), {-1, -1, -1}), inner;
    for (auto corners : triangles) {
      int first = -1;
      for (int i = 0; i < 3; ++i) {
        int from = corners[i], to = corners[(i + 1) % 3];
        // The outline of a polygon that runs the wrong way is that of the mesh in reverse.
        if ((next[from] == to || next[to] == from) && (first < 0 || from < corners[first])) first = i;
      }
      std::ranges::rotate(corners, corners.begin() + std::max(first, 0));
      if (first < 0 || byEdge[corners[0]][0] >= 0) inner.push_back(corners);
      else byEdge[corners[0]] = corners;
    }
    std::vector<std::uint16_t> result;
    result.reserve(triangles.size() * 3);
    for (auto* list : {&byEdge, &inner})
      for (auto& corners : *list)
        if (corners[0] >= 0)
          for (int corner : corners) result.push_back(static_cast<std::uint16_t>(corner));
    return result;
  }

private:
  struct Link {  // of a chain
    int point, below = -1, above = -1;
  };
  struct Span {
    int lowerEdge, upperEdge;
    int lowest, highest, newest;  // links
    bool open = true;
  };
  struct Edge {  // from the point with its number to the next one
    int span = -1;
    bool isUpper = false;
  };

  std::vector<Vec2> points;
  std::vector<int> next, previous;
  std::vector<Edge> edges;
  std::vector<Link> links;
  std::vector<Span> spans;
  std::vector<std::array<int, 3>> triangles;

  void AddRing(const std::vector<Vec2>& ring) {
    int start = static_cast<int>(points.size()), last = -1, first = -1;
    points.insert(points.end(), ring.begin(), ring.end());
    next.resize(points.size(), -1);
    previous.resize(points.size(), -1);
    for (int i = start; i < static_cast<int>(points.size()); ++i) {
      if (last >= 0 && IsSame(i, last)) continue;  // a point that stands there twice
      if (last >= 0) Join(last, i);
      else first = i;
      last = i;
    }
    for (; last > first && IsSame(last, first); last = previous[last]) next[last] = -1;
    if (last >= 0) Join(last, first);
  }
  void Join(int from, int to) {
    next[from] = to;
    previous[to] = from;
  }

  bool IsSame(int a, int b) const { return points[a].x == points[b].x && points[a].y == points[b].y; }
  bool IsBefore(int a, int b) const {
    return points[a].x != points[b].x ? points[a].x < points[b].x : points[a].y < points[b].y;
  }
  // Positive when c lies to the left of the way from a to b.
  double Side(int a, int b, int c) const {
    double x = points[a].x, y = points[a].y;
    return (points[b].x - x) * (points[c].y - y) - (points[b].y - y) * (points[c].x - x);
  }
  int LowerOnTheRight(int at) const { return Side(at, previous[at], next[at]) > 0 ? previous[at] : next[at]; }

  // Where an outline touches itself, spans end before others begin, and wide ones begin before those within them.
  std::vector<int> Order() const {
    std::vector<int> order;
    std::vector<char> begins(points.size());
    for (int i = 0; i < static_cast<int>(points.size()); ++i) {
      if (next[i] < 0 || next[next[i]] == i) continue;  // a line at most
      order.push_back(i);
      begins[i] = IsBefore(i, next[i]) && IsBefore(i, previous[i]);
    }
    std::ranges::sort(order, [&](int a, int b) {
      if (!IsSame(a, b)) return IsBefore(a, b);
      if (begins[a] != begins[b]) return begins[a] < begins[b];
      return begins[a] && Side(a, LowerOnTheRight(a), LowerOnTheRight(b)) > 0;
    });
    return order;
  }

  void Visit(int at) {
    int in = previous[at], out = at;  // its two edges
    bool leftIn = IsBefore(previous[at], at), leftOut = IsBefore(next[at], at);
    if (!leftIn && !leftOut) return Begin(at);
    if (leftIn != leftOut) {
      int ending = leftIn ? in : out, starting = leftIn ? out : in;
      auto [span, isUpper] = edges[ending];
      if (isUpper) AddAbove(spans[span], at);
      else AddBelow(spans[span], at);
      return Bound(span, starting, isUpper);
    }
    if (edges[in].span == edges[out].span) return End(spans[edges[in].span], at);
    if (edges[in].isUpper == edges[out].isUpper) throw std::runtime_error("an outline crosses itself");
    if (edges[in].isUpper) Join(edges[in].span, edges[out].span, at);
    else Join(edges[out].span, edges[in].span, at);
  }

  void Bound(int span, int edge, bool isUpper) {
    edges[edge] = {span, isUpper};
    (isUpper ? spans[span].upperEdge : spans[span].lowerEdge) = edge;
  }

  // Both edges lead to the right: a new span, or a gap in one.
  void Begin(int at) {
    bool isOutLower = LowerOnTheRight(at) == next[at];
    int lower = isOutLower ? at : previous[at], upper = isOutLower ? previous[at] : at;
    auto isAbove = [&](int edge) {
      int from = edge, to = next[edge];
      if (IsBefore(to, from)) std::swap(from, to);
      double side = Side(from, to, at);
      if (side == 0) side = Side(from, to, next[at]);
      if (side == 0) side = Side(from, to, previous[at]);
      return side > 0;
    };
    auto around = std::ranges::find_if(
        spans, [&](auto& span) { return span.open && isAbove(span.lowerEdge) && !isAbove(span.upperEdge); });
    int below = static_cast<int>(around - spans.begin()), above = static_cast<int>(spans.size());
    if (around == spans.end()) {
      int link = AddLink(at);
      spans.push_back({lower, upper, link, link, link});
      Bound(above, lower, false);
      Bound(above, upper, true);
      return;
    }
    // The newest point of its chain belongs to both halves.
    int shared = around->newest, copy = AddLink(links[shared].point);
    links[copy].above = std::exchange(links[shared].above, -1);
    if (links[copy].above >= 0) links[links[copy].above].below = copy;
    spans.push_back({upper, around->upperEdge, copy, around->highest == shared ? copy : around->highest, copy});
    spans[below].highest = shared;
    Bound(above, spans[below].upperEdge, true);
    Bound(above, upper, false);
    Bound(below, lower, true);
    AddAbove(spans[below], at);
    AddBelow(spans[above], at);
  }

  void Join(int below, int above, int at) {
    Span &lower = spans[below], &upper = spans[above];
    AddAbove(lower, at);
    AddBelow(upper, at);
    links[lower.highest].above = links[upper.lowest].above;
    if (links[upper.lowest].above >= 0) links[links[upper.lowest].above].below = lower.highest;
    lower.highest = upper.highest;
    upper.open = false;
    Bound(below, upper.upperEdge, true);
  }

  // The chain has nothing left to cut but points on a line, whose edges still belong to the outline of the mesh.
  void End(Span& span, int at) {
    AddBelow(span, at);
    span.open = false;
    while (links[span.lowest].above != span.highest) Cut(links[span.lowest].above);
  }

  int AddLink(int point) {
    links.push_back({point});
    return static_cast<int>(links.size()) - 1;
  }
  void Cut(int link) {
    auto [point, below, above] = links[link];
    triangles.push_back({links[below].point, point, links[above].point});
    links[below].above = above;
    links[above].below = below;
  }
  bool CanCut(int link) const {
    auto [point, below, above] = links[link];
    if (below < 0 || above < 0) return false;
    int a = links[below].point, b = links[above].point;
    return Side(a, point, b) < 0 || IsSame(a, point) || IsSame(point, b) || IsSame(a, b);
  }
  void AddAbove(Span& span, int at) {
    int link = AddLink(at), below = span.highest;
    links[link].below = below;
    links[below].above = link;
    span.highest = span.newest = link;
    while (CanCut(links[link].below)) Cut(links[link].below);
  }
  void AddBelow(Span& span, int at) {
    int link = AddLink(at), above = span.lowest;
    links[link].above = above;
    links[above].below = link;
    span.lowest = span.newest = link;
    while (CanCut(links[link].above)) Cut(links[link].above);
  }
};

}  // namespace

std::vector<std::uint16_t> Triangulate(const Polygon& polygon) { return Sweep(polygon).Triangles(); }

}  // namespace painting
