/*
 * Cuts the canvas into regions with one owner each and finds where shapes overlap or leave gaps.
 * Outlines are rounded to an integer grid and become walls, which Map merges into lines and splits
 * until lines meet in common points. The sides of the lines are linked into cycles and faces, and
 * a walk from the outer face finds the shapes that cover each. FindOwners picks owners, and the
 * constructor joins neighbours, rounds their borders and collects outlines. Too much work ends in
 * a Tangle that names a shape.
 */
#include "tools/picture/mosaic.h"

#include <cmath>
#include <numeric>
#include <stdexcept>
#include <unordered_map>

namespace painting {
namespace {

// All in steps of the grid.
constexpr int Apart = 13;   // points closer than this become one
constexpr int Reach = 6;    // and lines that pass a point closer than this pass through it; less than half of the above
constexpr int Sliver = 48;  // gaps and overlaps narrower than this are no more than rounding
constexpr double MostBend = 5.5;  // how far a line may bend without meeting others: less than Reach
constexpr int CellSize = 512;
constexpr std::size_t MostCrossings = 200'000;
constexpr std::int64_t MostTests = 100'000'000;  // a rich picture needs a hundredth

struct Point {
  int x, y;
};
using Wide = std::int64_t;
// Twice the area of the triangle, so divided by the length from a to b it is the distance of c
// from that line. The factors are widened before they are multiplied, as the products may not fit
// an int. For (0,0), (10,0) and (0,5) it is 50.
Wide Bend(Point a, Point b, Point c) {  // positive when c lies to the left of the way from a to b
  return Wide(b.x - a.x) * (c.y - a.y) - Wide(b.y - a.y) * (c.x - a.x);
}
double Length(Point a, Point b) { return std::hypot(b.x - a.x, b.y - a.y); }

// The plane, cut along all outlines.
class Map {
public:
  Map(std::span<const Silhouette> shapes, Rect canvas) {
    Vec2 min = canvas.Min(), max = canvas.Max();
    // AddPoint moves points to this frame, so it must be known before the first ring is added. The
    // frame is shape 0 and the given shapes count from 1, which is why 1 is taken off again for a
    // Tangle.
    cellsFrom = ToGrid(min);
    cellsTo = ToGrid(max);
    AddRing(0, {min, {min.x, max.y}, max, {max.x, min.y}});
    for (std::size_t i = 0; i < shapes.size(); ++i)
      for (auto& ring : shapes[i].Rings) AddRing(static_cast<int>(i) + 1, ring);
    // Makes `lines`, which the splitting below works on. Crossings are looked for when no point is
    // too close to a line, and the loop ends when neither is found.
    MergeWalls();
    // New points bend lines a little, which may then meet others.
    for (int round = 0; SplitAtPoints() || SplitAtCrossings(); ++round)
      if (round > 100) throw Mosaic::Tangle{std::max(walls.back().shape - 1, 0)};
    // The order matters: faces are found by following `next`, and the cover by stepping between
    // finished faces.
    LinkSides();
    FindFaces();
    FindCover(shapes);
  }

  // ---- what follows is about faces, the pieces between lines; face 0 is all around ----

  struct Side {  // of a line: it runs there with its face on the right
    // `next` is the side that follows around the same face. A `cycle` of -1 also marks a side that
    // FindCycles hasn't visited.
    int from, to, next = -1, cycle = -1, face = 0;
  };
  // Side 2i runs along line i as stored and side 2i + 1 back again. So side ^ 1 is the opposite
  // one, with the face across the line, and side / 2 is the line.
  std::vector<Side> sides;  // two of each line, one after the other
  struct Face {
    std::vector<int> sides;
    std::vector<int> cover;  // the shapes that lie there
    bool onCanvas = false;
    double area = 0, outline = 0;
    // Close to the real width for long strips: 40 by 1000 gives 80000 / 2080 = 38.5. Borders of
    // holes count in the outline.
    double Width() const { return outline ? 2 * area / outline : 0; }
  };
  std::vector<Face> faces;

  double SideLength(int side) const { return Length(points[sides[side].from], points[sides[side].to]); }
  // The outlines of joined faces. `group` gives each face its number.
  Polygon Outline(std::span<const int> members, std::span<const int> group) const {
    std::vector<Contour> contours;
    // Sides already in a ring, so that a ring isn't started again from another of its sides.
    std::vector<char> seen(sides.size());
    for (int face : members)
      for (int start : faces[face].sides) {
        // A line with the same group on both sides vanishes in the joined outline.
        auto isInner = [&](int side) { return group[sides[side ^ 1].face] == group[face]; };
        if (seen[start] || isInner(start)) continue;
        std::vector<Vec2> ring;
        auto add = [&](Point p) {
          ring.push_back({static_cast<float>(p.x) * Mosaic::Step, static_cast<float>(p.y) * Mosaic::Step});
        };
        for (int at = start; !seen[at];) {
          seen[at] = true;
          add(points[sides[at].from]);
          // Needs RoundLines to have run, which gives `middles` its size. Both neighbours read the
          // same point of the line, so their borders still fit together.
          if (auto& middle = middles[at / 2]) add(*middle);
          // Where the next side is an inner one, crossing to its opposite and taking that one's
          // `next` turns around the same point until a border is reached.
          for (at = sides[at].next; isInner(at);) at = sides[at ^ 1].next;
        }
        contours.emplace_back(std::move(ring));
      }
    std::ranges::sort(contours, {}, &Contour::Area);  // the one that runs clockwise encloses the others
    return Polygon(std::move(contours));
  }

  // Many drawings have short lines in place of curves, which show when the player zooms in. Where lines between two
  // groups meet at small angles, the curve through their ends is followed in two steps.
  void RoundLines(std::span<const int> group) {
    middles.resize(lines.size());
    // For each point, the sides that leave it and divide two groups.
    std::vector<std::vector<int>> leaving(points.size());
    for (int i = 0; i < static_cast<int>(sides.size()); ++i)
      if (group[sides[i].face] != group[sides[i ^ 1].face]) leaving[sides[i].from].push_back(i);
    auto direction = [&](int side) {
      Point a = points[sides[side].from], b = points[sides[side].to];
      return std::atan2(b.y - a.y, b.x - a.x);
    };
    // Brings an angle into the range from -pi to pi, so that directions on both sides of the jump
    // at pi compare rightly.
    auto turned = [](double angle) { return std::remainder(angle, 2 * std::acos(-1)); };
    for (int i = 0; i < static_cast<int>(lines.size()); ++i) {
      if (group[sides[2 * i].face] == group[sides[2 * i + 1].face]) continue;
      // How the line before it would turn into it, and it into the next: both to the left are positive.
      double turns[2];
      bool isSmooth[2], isFree = true;  // to bend
      for (int end : {0, 1}) {
        int side = 2 * i + end;
        auto& others = leaving[sides[side].from];
        double own = direction(side);
        // Another border that leaves within about 20 degrees leaves no room to bend.
        for (int other : others)
          if (other != side && std::abs(turned(direction(other) - own)) < .35) isFree = false;
        int next = others[0] == side ? others.back() : others[0];
        // `next` leads away from the point, so half a turn is taken off to get the direction of
        // arriving. The second end is seen against the line's direction, hence the changed sign.
        turns[end] = turned(own - direction(next) - std::acos(-1)) * (end ? -1 : 1);
        if (SideLength(side) > 2.5 * SideLength(next)) isFree = false;  // it is straight, and its neighbour is not
        // Where three or more borders meet there is no single curve to follow. Turns of .45, about
        // 26 degrees, or more are corners.
        isSmooth[end] = others.size() == 2 && std::abs(turns[end]) < .45;
      }
      if (!isFree || !(isSmooth[0] || isSmooth[1])) continue;
      // The mean of both turns, or the turn of the smooth end alone when the other is a corner.
      double turn = ((isSmooth[0] ? turns[0] : turns[1]) + (isSmooth[1] ? turns[1] : turns[0])) / 2;
      Point a = points[lines[i].from], b = points[lines[i].to];
      // An arc that turns by t from chord to chord rises about t / 8 of its chord above it: a turn
      // of .2 over 200 steps gives a bend of 5.
      double bend = turn * Length(a, b) / 8, part = bend / Length(a, b);
      if (std::abs(bend) < 1.2 || std::abs(bend) > 2 * MostBend) continue;  // smooth already, or meant
      // A bend of 7.5 is cut to 5.5. No point in use lies closer than Reach to the line after the
      // splitting, so the bent line doesn't pass over one.
      part *= std::min(1., MostBend / std::abs(bend));
      // Moves the middle to the right of the way from a to b for a left turn, as a curve to the
      // left bulges to the right.
      middles[i] = {static_cast<int>(std::lround((a.x + b.x) / 2. + part * (b.y - a.y))),
                    static_cast<int>(std::lround((a.y + b.y) / 2. - part * (b.x - a.x)))};
    }
  }

private:
  struct Wall {  // how often the outline of a shape runs from one point to the other, less the times that it returns
    int from, to, shape, turns;
  };
  // The walls on this line are those from `firstWall` up to but not including `lastWall`.
  // MergeWalls rebuilds both lists, so indices of lines don't outlive it.
  struct Line {
    int from, to, firstWall, lastWall;
  };
  // `along` is a length in SplitAtPoints and a share from 0 to 1 in SplitAtCrossings. It just
  // orders the splits of one line, and one call of Apply gets one kind.
  struct Split {
    int line, point;
    double along;
  };

  std::vector<Point> points;
  std::unordered_map<Wide, std::vector<int>> nearby;  // points by square of the size `Apart`
  std::vector<Wall> walls;
  std::vector<Line> lines;
  std::vector<std::optional<Point>> middles;  // of lines that are part of a curve
  Point cellsFrom, cellsTo;
  // The sum over all rounds, not of one round, is held against MostTests.
  Wide tests = 0;

  static Point ToGrid(Vec2 p) {
    return {static_cast<int>(std::lround(p.x / Mosaic::Step)), static_cast<int>(std::lround(p.y / Mosaic::Step))};
  }

  // The point there, or one so close that it is the same. What nearly touches the frame touches it.
  int AddPoint(Point p) {
    // Comes before the search, so that a point moved to the frame can still be joined with one
    // that is there.
    for (Point corner : {cellsFrom, cellsTo}) {
      if (std::abs(p.x - corner.x) < Apart) p.x = corner.x;
      if (std::abs(p.y - corner.y) < Apart) p.y = corner.y;
    }
    // x in the upper half and y added below give each square its own key, negative ones too.
    // Squares are as wide as Apart, so a closer point must be in this square or one of the eight
    // around it.
    auto square = [](int x, int y) { return (Wide(x) << 32) + y; };
    // Rounding down keeps squares equally wide around zero: -5 belongs to square -1, where integer
    // division would give 0.
    int x = static_cast<int>(std::floor(double(p.x) / Apart)), y = static_cast<int>(std::floor(double(p.y) / Apart));
    int nearest = -1;
    // Starts at the limit, so points 13 or more away are never taken. Different points therefore
    // are at least that far apart, and no line has length 0.
    double distance = Apart;
    for (int dx = -1; dx <= 1; ++dx)
      for (int dy = -1; dy <= 1; ++dy)
        if (auto found = nearby.find(square(x + dx, y + dy)); found != nearby.end())
          for (int other : found->second)
            if (double far = Length(points[other], p); far < distance) {
              nearest = other;
              distance = far;
            }
    if (nearest >= 0) return nearest;
    nearby[square(x, y)].push_back(static_cast<int>(points.size()));
    points.push_back(p);
    return static_cast<int>(points.size()) - 1;
  }

  // Stored from the lower to the higher point with a sign for the direction, so that both ways
  // along a line can be summed: from 5 to 3 once becomes 3 to 5 with -1. A wall whose ends became
  // one point is dropped.
  void AddWall(int from, int to, int shape, int turns) {
    if (from < to) walls.push_back({from, to, shape, turns});
    else if (from > to) walls.push_back({to, from, shape, -turns});
  }
  // Closes the ring itself by a wall from the last point to the first; an empty ring adds nothing.
  void AddRing(int shape, const std::vector<Vec2>& ring) {
    int first = -1, last = -1;
    for (Vec2 at : ring) {
      int point = AddPoint(ToGrid(at));
      if (last >= 0) AddWall(last, point, shape, 1);
      else first = point;
      last = point;
    }
    if (last >= 0) AddWall(last, first, shape, 1);
  }

  // One for each shape and line; ways there and back cancel out.
  void MergeWalls() {
    // Sorting brings equal walls together and also puts the walls of one line side by side, which
    // makes the ranges of `lines` possible.
    std::ranges::sort(walls, {}, [](auto& wall) { return std::tie(wall.from, wall.to, wall.shape); });
    std::size_t kept = 0;
    for (std::size_t i = 0; i < walls.size();) {
      Wall sum = walls[i];
      for (++i; i < walls.size() &&
                std::tie(walls[i].from, walls[i].to, walls[i].shape) == std::tie(sum.from, sum.to, sum.shape);
           ++i)
        sum.turns += walls[i].turns;
      // Kept walls move to the front of the same list; `kept` never passes `i`, so nothing unread
      // is overwritten.
      if (sum.turns) walls[kept++] = sum;
    }
    walls.resize(kept);
    lines.clear();
    for (int i = 0; i < static_cast<int>(walls.size()); ++i) {
      if (lines.empty() || lines.back().from != walls[i].from || lines.back().to != walls[i].to)
        lines.push_back({walls[i].from, walls[i].to, i, i});
      lines.back().lastWall = i + 1;
    }
  }

  // Replaces split lines by their pieces: one from 2 to 9 with the points 5 and 7 becomes 2-5, 5-7
  // and 7-9, and each piece gets all the walls of the line.
  void Apply(std::vector<Split>& splits) {
    std::ranges::sort(splits, {}, [](auto& split) { return std::tie(split.line, split.along); });
    // AddWall appends to `walls` and may move it in memory, so the pieces are read from a copy.
    std::vector<Wall> old = walls;
    for (std::size_t i = 0; i < splits.size();) {
      auto& line = lines[splits[i].line];
      int last = line.from;
      auto step = [&](int point) {
        for (int wall = line.firstWall; wall < line.lastWall; ++wall)
          AddWall(last, point, old[wall].shape, old[wall].turns);
        last = point;
      };
      // The same crossing can be found in several cells, so a point that repeats the last one is
      // passed over.
      for (int number = splits[i].line; i < splits.size() && splits[i].line == number; ++i)
        if (splits[i].point != last) step(splits[i].point);
      step(line.to);
      // Walls with 0 turns are dropped by the merge that follows.
      for (int wall = line.firstWall; wall < line.lastWall; ++wall) walls[wall].turns = 0;
    }
    MergeWalls();
  }

  // ---- cells, to find neighbours; the outermost go on for ever ----

  int Columns() const { return (cellsTo.x - cellsFrom.x) / CellSize + 3; }
  int Rows() const { return (cellsTo.y - cellsFrom.y) / CellSize + 3; }
  int Column(double x) const { return Cell(x - cellsFrom.x, Columns()); }
  int Row(double y) const { return Cell(y - cellsFrom.y, Rows()); }
  // Cell 1 begins at the frame: 0 to 511 give 1, and -1 gives 0. All that lies beyond falls into
  // the first or last cell, so no index leaves the table.
  static int Cell(double at, int count) {
    return static_cast<int>(std::clamp(std::floor(at / CellSize) + 1, 0., count - 1.));
  }

  // Calls `call` once for each cell that the line passes, with a margin of Reach. It goes row by
  // row, cuts the line to the row and takes the columns between the two ends of that part, which
  // skips most of the box around a slanting line.
  template <class Call>
  void EachCell(const Line& line, const Call& call) const {
    Point a = points[line.from], b = points[line.to];
    if (a.y > b.y) std::swap(a, b);
    for (int row = Row(a.y - Reach), last = Row(b.y + Reach); row <= last; ++row) {
      double low = a.y, high = b.y;  // of its part in this row
      if (row > 0) low = std::max(low, double(cellsFrom.y) + (row - 1) * CellSize - Reach);
      if (row < Rows() - 1) high = std::min(high, double(cellsFrom.y) + row * CellSize + Reach);
      // A level line has no slope to divide by; its whole width is used.
      double slope = a.y == b.y ? 0 : double(b.x - a.x) / (b.y - a.y);
      double one = a.y == b.y ? a.x : a.x + slope * (low - a.y), other = a.y == b.y ? b.x : a.x + slope * (high - a.y);
      for (int column = Column(std::min(one, other) - Reach), end = Column(std::max(one, other) + Reach); column <= end;
           ++column)
        call(row * Columns() + column);
    }
  }
  // Adds to the work done and gives up beyond the limit, so the time stays bounded whatever the
  // drawing. The blame goes to the first shape on the line, or to the first of all for the frame.
  void Count(std::size_t more, int line) {
    if ((tests += static_cast<Wide>(more)) > MostTests)
      throw Mosaic::Tangle{std::max(walls[lines[line].firstWall].shape - 1, 0)};
  }

  bool SplitAtPoints() {
    std::vector<std::vector<int>> cells(Columns() * Rows());
    // Points that no line ends in any more, as after cancelled walls, must not split others.
    std::vector<char> used(points.size());
    for (auto& line : lines) used[line.from] = used[line.to] = true;
    for (int i = 0; i < static_cast<int>(points.size()); ++i)
      if (used[i]) cells[Row(points[i].y) * Columns() + Column(points[i].x)].push_back(i);
    std::vector<Split> splits;
    for (int number = 0; number < static_cast<int>(lines.size()); ++number) {
      auto& line = lines[number];
      Point a = points[line.from], b = points[line.to];
      double length = Length(a, b);
      EachCell(line, [&](int cell) {
        Count(cells[cell].size(), number);
        for (int point : cells[cell]) {
          if (point == line.from || point == line.to) continue;
          Point p = points[point];
          // Compares the distance without dividing. On a line of length 100, a point 5 beside it
          // gives 500 < 600 and splits it; one 6 beside it doesn't.
          if (std::abs(double(Bend(a, b, p))) >= Reach * length) continue;
          double along = (double(p.x - a.x) * (b.x - a.x) + double(p.y - a.y) * (b.y - a.y)) / length;
          // Points beside the extension of the line, beyond its ends, don't count.
          if (along > 0 && along < length) splits.push_back({number, point, along});
        }
      });
    }
    if (!splits.empty()) Apply(splits);
    return !splits.empty();
  }

  bool SplitAtCrossings() {
    std::vector<std::vector<int>> cells(Columns() * Rows());
    for (int i = 0; i < static_cast<int>(lines.size()); ++i)
      EachCell(lines[i], [&](int cell) { cells[cell].push_back(i); });
    std::vector<Split> splits;
    for (auto& cell : cells) {
      // Claims the whole allowance at once, which throws, as finding the crossings has used some
      // of it already. This bounds the memory for splits.
      if (splits.size() > MostCrossings) Count(MostTests, splits.back().line);
      if (!cell.empty()) Count(cell.size() * cell.size() / 2, cell.back());
      for (std::size_t i = 0; i < cell.size(); ++i)
        for (std::size_t j = 0; j < i; ++j) {
          auto &one = lines[cell[i]], &other = lines[cell[j]];
          // Copies, because AddPoint may move `points` in memory.
          Point a = points[one.from], b = points[one.to], c = points[other.from], d = points[other.to];
          if (std::max(a.x, b.x) < std::min(c.x, d.x) || std::max(c.x, d.x) < std::min(a.x, b.x) ||
              std::max(a.y, b.y) < std::min(c.y, d.y) || std::max(c.y, d.y) < std::min(a.y, b.y))
            continue;
          Wide fromC = Bend(a, b, c), fromD = Bend(a, b, d), fromA = Bend(c, d, a), fromB = Bend(c, d, b);
          if (fromC == 0 || fromD == 0 || fromA == 0 || fromB == 0) continue;  // they meet in a point that both have
          // Lines cross when each has its ends on different sides of the other.
          if (fromC > 0 == fromD > 0 || fromA > 0 == fromB > 0) continue;
          // With A at 30 on one side and B at -10 on the other, the crossing is at 30 / 40 = .75
          // of the way from a to b.
          double part = double(fromA) / (double(fromA) - double(fromB));
          int point = AddPoint({static_cast<int>(std::lround(a.x + part * (b.x - a.x))),
                                static_cast<int>(std::lround(a.y + part * (b.y - a.y)))});
          double otherPart = double(fromC) / (double(fromC) - double(fromD));
          // AddPoint may return an existing point nearby. If that ends one of the lines, just the
          // other is split there.
          if (point != one.from && point != one.to) splits.push_back({cell[i], point, part});
          if (point != other.from && point != other.to) splits.push_back({cell[j], point, otherPart});
        }
    }
    if (!splits.empty()) Apply(splits);
    return !splits.empty();
  }

  // ---- from lines to faces ----

  void LinkSides() {
    std::vector<std::vector<int>> leaving(points.size());
    for (auto& line : lines) {
      leaving[line.from].push_back(static_cast<int>(sides.size()));
      sides.push_back({line.from, line.to});
      leaving[line.to].push_back(static_cast<int>(sides.size()));
      sides.push_back({line.to, line.from});
    }
    for (auto& around : leaving) {
      // Bend orders directions rightly within half a turn, so the sides are first divided into an
      // upper and a lower half.
      auto isUpper = [&](int side) {
        Point a = points[sides[side].from], b = points[sides[side].to];
        return b.y != a.y ? b.y > a.y : b.x > a.x;
      };
      std::ranges::sort(around, [&](int a, int b) {  // counter-clockwise
        if (isUpper(a) != isUpper(b)) return isUpper(a);
        return Bend(points[sides[a].from], points[sides[a].to], points[sides[b].to]) > 0;
      });
      // Whoever arrives against side i leaves by the next one counter-clockwise, the sharpest turn
      // to the right, and so keeps the face on the right. At a loose end that is the way back.
      for (std::size_t i = 0; i < around.size(); ++i) sides[around[i] ^ 1].next = around[(i + 1) % around.size()];
    }
  }

  struct Cycle {
    int start, leftmost, face = -1;
    Wide area = 0;  // twice; negative when it runs clockwise, around a face
  };

  void FindFaces() {
    auto cycles = FindCycles();
    // Face 0, all around, exists before any cycle gets a number.
    faces.resize(1);
    for (auto& cycle : cycles)
      if (cycle.area < 0) {
        cycle.face = static_cast<int>(faces.size());
        faces.emplace_back();
      }
    // Must come before the loop, which copies the face of each cycle to its sides.
    PlaceIslands(cycles);
    for (int i = 0; i < static_cast<int>(sides.size()); ++i) {
      auto& side = sides[i];
      side.face = cycles[side.cycle].face;
      Point a = points[side.from], b = points[side.to];
      auto& face = faces[side.face];
      face.sides.push_back(i);
      face.outline += Length(a, b);
      // Clockwise cycles add and those around islands subtract: a square of 100 with a hole of 20
      // has 10000 - 400 = 9600.
      face.area -= double(Wide(a.x) * b.y - Wide(a.y) * b.x) / 2;
    }
  }

  std::vector<Cycle> FindCycles() {
    std::vector<Cycle> cycles;
    for (int start = 0; start < static_cast<int>(sides.size()); ++start) {
      if (sides[start].cycle >= 0) continue;
      Cycle cycle{start, sides[start].from};
      // Each side has one `next` and is the `next` of one side, so the walk comes back to its
      // start.
      for (int at = start; sides[at].cycle < 0; at = sides[at].next) {
        sides[at].cycle = static_cast<int>(cycles.size());
        Point a = points[sides[at].from], b = points[sides[at].to];
        cycle.area += Wide(a.x) * b.y - Wide(a.y) * b.x;
        if (a.x < points[cycle.leftmost].x) cycle.leftmost = sides[at].from;
      }
      cycles.push_back(cycle);
    }
    return cycles;
  }

  // Cycles without a face run around islands, which lie in the face that is found to the left of them.
  void PlaceIslands(std::vector<Cycle>& cycles) {
    std::vector<std::vector<int>> rows(Rows());
    for (int i = 0; i < static_cast<int>(lines.size()); ++i) {
      auto [low, high] = std::minmax(points[lines[i].from].y, points[lines[i].to].y);
      for (int row = Row(low); row <= Row(high); ++row) rows[row].push_back(i);
    }
    std::vector<int> islands;
    for (int i = 0; i < static_cast<int>(cycles.size()); ++i)
      if (cycles[i].face < 0) islands.push_back(i);
    // The line found to the left belongs to a cycle that reaches further left, so its face is
    // known by the time it is needed.
    std::ranges::sort(islands, {}, [&](int i) { return points[cycles[i].leftmost].x; });
    for (int island : islands) {
      Point shore = points[cycles[island].leftmost];
      // Points have whole coordinates, so half a step higher the search meets no point and no
      // level line.
      double y = shore.y + .5, nearest = -1e9;  // passes between all points
      int side = -1;
      // Any line across that height starts at or below shore.y and ends above it, so this one row
      // holds them all.
      if (auto& row = rows[Row(shore.y)]; !row.empty()) Count(row.size(), row.back());
      for (int line : rows[Row(shore.y)]) {
        Point a = points[lines[line].from], b = points[lines[line].to];
        if (a.y > y == b.y > y) continue;
        double x = a.x + (y - a.y) * (b.x - a.x) / (b.y - a.y);
        if (x < shore.x && x > nearest) {
          nearest = x;
          // Its face lies on the right, towards the island. If no line is found, the island lies
          // in face 0.
          side = line * 2 + (a.y > b.y);  // the one that leads upwards
        }
      }
      cycles[island].face = side < 0 ? 0 : cycles[sides[side].cycle].face;
    }
  }

  // Goes from face to face: whoever steps over an outline enters or leaves its shape.
  void FindCover(std::span<const Silhouette> shapes) {
    // How often each shape's outline runs around a face; shapes with 0 are left out. Outlines are
    // closed, so the way by which a face is reached makes no difference.
    std::vector<std::map<int, int>> turns(faces.size());
    std::vector<char> known(faces.size());
    std::vector<int> waiting{0};
    known[0] = true;
    while (!waiting.empty()) {
      int face = waiting.back();
      waiting.pop_back();
      for (auto [shape, count] : turns[face])
        if (shape == 0) faces[face].onCanvas = true;
        else if (shapes[shape - 1].EvenOdd ? count % 2 : count) faces[face].cover.push_back(shape - 1);
      for (int side : faces[face].sides) {
        int other = sides[side ^ 1].face;
        if (std::exchange(known[other], true)) continue;
        turns[other] = turns[face];
        auto& line = lines[side / 2];
        for (int wall = line.firstWall; wall < line.lastWall; ++wall) {
          int& count = turns[other][walls[wall].shape];
          // The walk goes from the right of the side to its left. Into a shape drawn
          // counter-clockwise that adds 1, and out of it takes it off again.
          count += side % 2 ? -walls[wall].turns : walls[wall].turns;
          if (count == 0) turns[other].erase(walls[wall].shape);
        }
        waiting.push_back(other);
      }
    }
  }
};

// Outside is off the canvas; Nobody is on it, but without a single owner, at least so far.
constexpr int Outside = -2, Nobody = -1;

// Who gets which face. Slivers go to the neighbour with the longest border.
std::vector<int> FindOwners(const Map& map, std::size_t shapes) {
  auto& faces = map.faces;
  std::vector<int> owners(faces.size(), Outside), slivers;
  // The largest piece that each shape has to itself, so that a thin or tiny shape keeps one even
  // if it is narrower than a sliver.
  std::vector<double> largest(shapes);
  for (auto& face : faces)
    if (face.onCanvas && face.cover.size() == 1) largest[face.cover[0]] = std::max(largest[face.cover[0]], face.area);
  for (int i = 0; i < static_cast<int>(faces.size()); ++i) {
    auto& face = faces[i];
    if (!face.onCanvas) continue;
    bool isClear = face.cover.size() == 1;
    owners[i] = isClear ? face.cover[0] : Nobody;
    if (face.Width() < Sliver && !(isClear && face.area == largest[face.cover[0]])) {
      owners[i] = Nobody;
      slivers.push_back(i);
    }
  }
  while (!slivers.empty()) {
    // Choices are gathered before they are applied, so a round doesn't depend on the order of
    // slivers. One that touches just other slivers waits for a later round.
    std::vector<std::pair<int, int>> given;
    for (int sliver : slivers) {
      std::map<int, double> borders;
      for (int side : faces[sliver].sides)
        if (int owner = owners[map.sides[side ^ 1].face]; owner >= 0) borders[owner] += map.SideLength(side);
      if (!borders.empty())
        given.emplace_back(sliver,
                           std::ranges::max_element(borders, {}, [](auto& border) { return border.second; })->first);
    }
    // Slivers without any owned neighbour stay with Nobody.
    if (given.empty()) break;
    for (auto [sliver, owner] : given) owners[sliver] = owner;
    std::erase_if(slivers, [&](int sliver) { return owners[sliver] >= 0; });
  }
  return owners;
}

}  // namespace

Mosaic::Mosaic(std::span<const Silhouette> shapes, Rect canvas) {
  Map map(shapes, canvas);
  auto& faces = map.faces;
  auto owners = FindOwners(map, shapes.size());

  // Neighbouring faces of one owner are one region.
  std::vector<int> group(faces.size(), -1);
  std::vector<std::vector<int>> members;
  for (int start = 0; start < static_cast<int>(faces.size()); ++start) {
    // Faces off the canvas keep the group -1, which differs from all others, so the frame stays a
    // border.
    if (group[start] >= 0 || owners[start] == Outside) continue;
    int number = static_cast<int>(members.size());
    auto& joined = members.emplace_back(std::vector<int>{start});
    group[start] = number;
    auto isSame = [&](int a, int b) {
      // Faces without an owner join when the same shapes lie there, so that an overlap cut into
      // pieces is told once.
      return owners[a] == owners[b] && (owners[a] >= 0 || faces[a].cover == faces[b].cover);
    };
    // Counts by index, since `joined` grows while it is read.
    for (std::size_t i = 0; i < joined.size(); ++i)
      for (int side : faces[joined[i]].sides)
        if (int other = map.sides[side ^ 1].face; group[other] < 0 && isSame(start, other)) {
          group[other] = number;
          joined.push_back(other);
        }
  }
  // Comes when all groups are known and before the first outline is taken.
  map.RoundLines(group);
  std::map<std::pair<int, int>, std::pair<double, int>> overlaps;
  for (int i = 0; i < static_cast<int>(members.size()); ++i) {
    int face = members[i][0];
    auto& cover = faces[face].cover;
    if (owners[face] >= 0) Regions.push_back({owners[face], map.Outline(members[i], group)});
    else if (cover.empty()) Uncovered.push_back(map.Outline(members[i], group));
    for (std::size_t a = 0; owners[face] < 0 && a < cover.size(); ++a)
      for (std::size_t b = 0; b < a; ++b) {
        // One place for each pair, the lower index first. Of several, the one whose first face is
        // larger wins; three shapes in one place make three pairs.
        auto& known = overlaps[{cover[b], cover[a]}];
        known = std::max(known, {faces[face].area, i});
      }
  }
  for (auto& [pair, place] : overlaps)
    Overlaps.push_back({pair.first, pair.second, map.Outline(members[place.second], group)});
  // Sorted by shape, so that the importer numbers segments and palettes in the order of the
  // drawing.
  std::ranges::sort(Regions, {}, [](auto& region) { return std::pair(region.Shape, region.Place.Area()); });
}

}  // namespace painting
