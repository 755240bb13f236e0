/*
 * Turns a tree of solids into one mesh of coloured triangles. BuildSolids hands the list to a
 * SolidBuilder, which works out place and colour for each solid and each of its repeats, then
 * calls the solid's own Build. There a Group sends its members back into the builder one level
 * deeper, while the other kinds make a Shape in their own space and pass it to Add, which moves it
 * into the mesh. The builder's matrix and look are shared by all levels, so they are put back
 * before the next solid has its turn.
 */
#include "engine/space/solids.h"

namespace engine {
namespace {

constexpr float Cell = .3f;    // light is reckoned at corners: long sides have some on the way
constexpr float Detail = .6f;  // of what is round

// Triangles of one solid, in its own space, whichever way they run.
struct Shape {
  std::vector<Vertex> corners;
  std::vector<std::uint32_t> triangles;

  // The colour stays 0 here, as SolidBuilder::Add fills in its own.
  void Add(Vec3 position, Vec3 normal, Vec2 uv = {}) { corners.push_back({position, uv, 0, normal}); }
  std::uint32_t Count() const { return static_cast<std::uint32_t>(corners.size()); }
  // Joins the corners from `first` on, which lie in rows.
  void Join(std::uint32_t first, std::uint32_t columns) {
    // Two triangles join each corner to the next row. The last of a row starts none, or it would
    // be tied to the far end: with first 0, 3 columns and 6 corners, `at` runs from 0 to 2 and 2
    // is left out.
    for (std::uint32_t at = first; at + columns < Count(); ++at)
      if ((at - first) % columns + 1 < columns)
        for (auto corner : {at, at + 1, at + columns + 1, at, at + columns + 1, at + columns})
          triangles.push_back(corner);
  }
  // A fan from the first point, so the points must go around a flat, convex face. Each face has
  // corners of its own, which keeps the edges between faces sharp.
  void AddFace(std::initializer_list<Vec3> points, Vec3 normal) {
    auto first = Count();
    for (Vec3 point : points) Add(point, normal);
    for (std::uint32_t i = 2; i < points.size(); ++i)
      for (auto corner : {first, first + i - 1, first + i}) triangles.push_back(corner);
  }
};

// A profile of radius and height, from below, on a lathe. Bends of more than 40 degrees stay sharp.
Shape Lathe(const std::vector<Vec2>& profile, int segments = 44, float uvScale = .5f, int least = 12) {
  bool isThin = std::ranges::all_of(profile, [](Vec2 p) { return p.x < .12f; });
  // 44 segments become 26, or 13 if the whole profile is thin.
  segments = std::max(least, static_cast<int>(static_cast<float>(segments) * Detail * (isThin ? .5f : 1) + .5f));
  std::vector<Vec2> slopes;
  for (std::size_t i = 0; i + 1 < profile.size(); ++i) {
    Vec2 way = Normalized(profile[i + 1] - profile[i]);
    // The way along the profile, turned by a quarter: going up gives a normal that looks outwards,
    // going outwards one that looks down. A profile from above would turn them all inwards, and
    // SolidBuilder::Add turns the triangles to match.
    slopes.push_back({way.y, -way.x});
  }
  Shape shape;
  for (std::size_t i = 0; i < slopes.size(); ++i) {
    auto first = shape.Count();
    // Each stretch of the profile gets two rings of its own, so that a sharp bend can have two
    // normals in one place.
    for (std::size_t end : {0, 1}) {
      Vec2 p = profile[i + end], n = slopes[i];
      std::size_t next = end ? i + 1 : i - 1;  // beyond the last one below the first
      // .72 is the cosine of about 44 degrees. The rounded edge of a Rod bends by up to .724 in
      // the middle, so a slightly higher limit would give it a crease.
      if (next < slopes.size() && Dot(slopes[next], n) > .72f) n += slopes[next];
      for (int s = 0; s <= segments; ++s) {
        // The last corner takes the angle of the first, so that the ring closes without a gap from
        // rounding.
        float angle = static_cast<float>(s % segments) / static_cast<float>(segments) * 2 * Pi;
        Vec2 way{std::cos(angle), std::sin(angle)};
        shape.Add({p.x * way.x, p.y, p.x * way.y}, Normalized(Vec3{n.x * way.x, n.y, n.x * way.y}),
                  {.5f + p.x * way.x * uvScale, .5f + p.x * way.y * uvScale});
      }
    }
    shape.Join(first, segments + 1);
  }
  return shape;
}

// From pole to pole, or a part of the way.
Shape Egg(Vec3 center, Vec3 radii, Vec2 cut = {0, 1}, bool isCoarse = false) {
  float size = std::max({radii.x, radii.y, radii.z}), fine = size < .03f ? .4f : size < .08f ? .6f : 1;
  // At least 5 steps make bends of 36 degrees from pole to pole, which Lathe smooths. The 4 of a
  // coarse one make 45, which it leaves sharp.
  int steps = isCoarse ? 4 : std::max(5, static_cast<int>(18 * Detail * fine + .5f));
  std::vector<Vec2> profile;
  for (int i = 0; i <= steps; ++i) {
    float angle = Pi * (cut.x + (cut.y - cut.x) * static_cast<float>(i) / static_cast<float>(steps));
    // Rounding can put the sine at the upper pole just below 0, which would be a negative radius.
    profile.push_back({std::max(0.f, std::sin(angle)), -std::cos(angle)});
  }
  Shape shape = isCoarse ? Lathe(profile, 0, .5f, 8) : Lathe(profile, static_cast<int>(32 * fine));
  for (auto& corner : shape.corners) {
    corner.position = center + corner.position * radii;
    // Normals are divided by the radii where positions are multiplied, or they would lean wrongly
    // on a flattened egg. No radius may be 0.
    corner.normal = Normalized({corner.normal.x / radii.x, corner.normal.y / radii.y, corner.normal.z / radii.z});
  }
  return shape;
}

// A curve through all points.
std::vector<Vec3> Curve(const std::vector<Vec3>& line) {
  std::vector<Vec3> all;
  for (std::size_t i = 0; i + 1 < line.size(); ++i) {
    // The curve needs a neighbour on either side of each stretch. At the ends it is made up by
    // going straight on: after b and c comes c * 2 - b.
    Vec3 b = line[i], c = line[i + 1], d = i + 2 < line.size() ? line[i + 2] : c * 2 - b;
    Vec3 a = i ? line[i - 1] : b * 2 - c;
    for (int k = 0; k < 6; ++k) {
      float t = static_cast<float>(k) / 6;
      all.push_back(
          (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) * .5f);
    }
  }
  // Each stretch leaves out its own end, where the next begins, so the very last point is still
  // missing. Three points give 13. The line must not be empty.
  all.push_back(line.back());
  return all;
}

}  // namespace

// Places shapes in a mesh, and knows what the groups around them say.
class SolidBuilder {
public:
  explicit SolidBuilder(Geometry& geometry) : geometry(geometry) {}

  void Build(const SolidList& solids, const Matrix& within = {}) {
    // Group comes back in here while its own Build is still running, so the matrix of the level
    // above is kept and restored.
    auto outer = std::exchange(at, at * within);
    for (auto& solid : solids)
      for (int i = 0; solid && i < solid->Repeat; ++i) Build(*solid, i);
    at = outer;
  }

  void Add(const Shape& shape) {
    auto first = static_cast<std::uint32_t>(geometry.vertices.size());
    // Triangles hold 16-bit indices, so a corner beyond that would wrap around to another one.
    if (first + shape.corners.size() > 65'535) throw std::length_error("a body has room for 65,535 corners");
    auto& m = at.m;
    auto square = [&](int i) { return m[i] * m[i] + m[i + 1] * m[i + 1] + m[i + 2] * m[i + 2]; };
    // One over the squared length of each axis of the matrix. The matrix then multiplies by the
    // length once more, which leaves the division that normals need: stretched to 2 along x, a
    // normal's x becomes 1/4 * 2 = 1/2.
    Vec3 scale{1 / square(0), 1 / square(4), 1 / square(8)};
    for (auto& corner : shape.corners)
      geometry.vertices.push_back(
          {at.Point(corner.position), corner.uv, look, Normalized(at.Direction(corner.normal * scale))});
    for (std::size_t i = 0; i + 2 < shape.triangles.size(); i += 3) {
      std::uint32_t t[] = {first + shape.triangles[i], first + shape.triangles[i + 1], first + shape.triangles[i + 2]};
      auto &a = geometry.vertices[t[0]], &b = geometry.vertices[t[1]], &c = geometry.vertices[t[2]];
      Vec3 face = Cross(b.position - a.position, c.position - a.position);
      // Triangles without area, as at the poles of a lathe where a whole ring is one point, have
      // no front to tell.
      if (Dot(face, face) < 1e-16f) continue;
      // Fronts run clockwise, whatever made or mirrored them.
      if (Dot(face, a.normal + b.normal + c.normal) < 0) std::swap(t[1], t[2]);
      for (auto corner : t) geometry.triangles.push_back(static_cast<std::uint16_t>(corner));
    }
  }

private:
  Geometry& geometry;
  Matrix at;
  std::uint32_t look = 0xFFFFFF;

  void Build(const Solid& solid, int turn) {
    auto outer = std::pair(at, look);
    auto count = static_cast<float>(turn);
    // Heights differ by a fixed pattern that comes again after five turns: .25, -.5, 0, .5 and
    // -.25 times Vary. A solid that stands alone is turn 0, so Vary .4 makes it 1.1 times as high.
    Vec3 size{1, 1 + solid.Vary * (static_cast<float>((turn * 7 + 3) % 5) / 4 - .5f), 1};
    // Read from the right: Rotation tilts the shape first, then it is stretched upright, turned by
    // its turn and moved. Step is therefore not bent by Turn.
    Matrix place = Matrix::Place(solid.At + solid.Step * count, Quat::Euler(solid.Turn * count), size) *
                   Matrix::Place({}, Quat::Euler(solid.Rotation), {1, 1, 1});
    if (!solid.Color.empty())
      look = (look & 0xFF000000) | (PackColor(solid.Color[turn % solid.Color.size()]) & 0xFFFFFF);
    // Gloss .5 gives 63 and Glow .5 gives 191 in the top byte. Glow comes second and replaces
    // Gloss if both are set. Above 1, Gloss would run into the range of Glow.
    if (solid.Gloss) look = (look & 0xFFFFFF) | static_cast<std::uint32_t>(*solid.Gloss * 127) << 24;
    if (solid.Glow) look = (look & 0xFFFFFF) | static_cast<std::uint32_t>(128 + *solid.Glow * 127) << 24;
    at = outer.first * place;
    solid.Build(*this);
    if (solid.Mirror) {
      // The mirror stands left of the place, so it flips at x 0 of the group and not at the
      // solid's own middle. Add puts the flipped triangles right again.
      at = outer.first * Matrix::Place({}, {}, {-1, 1, 1}) * place;
      solid.Build(*this);
    }
    std::tie(at, look) = outer;
  }
};

std::shared_ptr<Mesh> BuildSolids(const SolidList& solids) {
  auto mesh = std::make_shared<Mesh>();
  SolidBuilder(*mesh).Build(solids);
  // Bodies stay for the whole visit.
  mesh->vertices.shrink_to_fit();
  mesh->triangles.shrink_to_fit();
  return mesh;
}

namespace {

// Scale stretches the places of its members as well as their shapes. Its colour, gloss and glow
// hold for members that set none.
struct Group : Solid {
  Vec3 Scale{1, 1, 1};
  SolidList Solids;
  void Build(SolidBuilder& builder) const override { builder.Build(Solids, Matrix::Place({}, {}, Scale)); }
};

struct Box : Solid {
  Vec3 Size{1, 1, 1};
  float Round = .05f;  // radius of its edges

  void Build(SolidBuilder& builder) const override {
    std::array<float, 3> half{Size.x / 2, Size.y / 2, Size.z / 2};
    // Just under half the shortest side, so that the core below keeps some size: std::clamp needs
    // its lower bound not to be above the upper one.
    float r = std::min({Round, half[0] * .999f, half[1] * .999f, half[2] * .999f});
    int steps = r < .026f ? 1 : 2;
    // Where the corners lie along one side. The tangent spaces those of the rounded edge so that
    // their normals turn by equal angles. A side of 2 with Round .05 has 3 corners for each edge
    // and 5 between its 6 cells, 11 in all.
    auto line = [&](float h) {
      std::vector<float> all;
      for (int i = 0; i <= steps; ++i)
        all.push_back(-h + r - r * std::tan(Pi / 4 * (1 - static_cast<float>(i) / static_cast<float>(steps))));
      int cells = static_cast<int>((h - r) * 2 / Cell);
      for (int i = 1; i < cells; ++i)
        all.push_back((h - r) * (2 * static_cast<float>(i) / static_cast<float>(cells) - 1));
      for (int i = steps; i >= 0; --i) all.push_back(-all[i]);
      return all;
    };
    Shape shape;
    for (int across = 0; across < 3; ++across)
      for (float side : {1.f, -1.f}) {
        int up = (across + 1) % 3, out = (across + 2) % 3;
        auto first = shape.Count();
        auto columns = line(half[across]), rows = line(half[up]);
        for (float v : rows)
          for (float u : columns) {
            std::array<float, 3> p{}, core{};
            p[across] = u;
            p[up] = v;
            p[out] = side * half[out];
            // The nearest point of the box without its rounding. The normal leads from there to
            // the flat face, and going only r along it rounds the edges. Neighbouring faces meet
            // there at 45 degrees with equal normals.
            for (int i = 0; i < 3; ++i) core[i] = std::clamp(p[i], r - half[i], half[i] - r);
            Vec3 inside{core[0], core[1], core[2]}, normal = Normalized(Vec3{p[0], p[1], p[2]} - inside);
            shape.Add(inside + normal * r + Vec3{0, half[1], 0}, normal);
          }
        shape.Join(first, static_cast<std::uint32_t>(columns.size()));
      }
    builder.Add(shape);
  }
};

struct Ball : Solid {
  Vec3 Radius{.1f, .1f, .1f};
  Vec2 Cut{0, 1};       // from pole to pole
  bool Coarse = false;  // tiny and many, such as petals: a third of the triangles
  void Build(SolidBuilder& builder) const override { builder.Add(Egg({}, Radius, Cut, Coarse)); }
};

struct Rod : Solid {
  float Radius = .05f, Height = 1, Round = .03f;
  void Build(SolidBuilder& builder) const override {
    // The limits leave some flat end and some straight side on small rods. k is where a quarter
    // circle of radius b is at 45 degrees, about .29 of b from both sides.
    float r = Radius, h = Height, b = std::min({Round, r * .9f, h * .49f}), k = b * .3f;
    builder.Add(Lathe({{0, 0}, {r - b, 0}, {r - k, k}, {r, b}, {r, h - b}, {r - k, h - k}, {r - b, h}, {0, h}}));
  }
};

struct Turned : Solid {
  std::vector<Vec2> Profile;  // radius and height, from below
  int Segments = 44;
  float UvScale = .5f;  // a texture lies on it from above
  void Build(SolidBuilder& builder) const override { builder.Add(Lathe(Profile, Segments, UvScale)); }
};

struct Tube : Solid {
  std::vector<Vec3> Line;
  bool Smooth = false;
  Vec2 Radius{.03f, .03f};  // at both ends
  Vec3 On;                  // lies on an egg of these radii; its own z is how far above

  void Build(SolidBuilder& builder) const override {
    if (Line.size() < 2) return;
    auto line = Smooth ? Curve(Line) : Line;
    // After the curve is made, so that the points in between lie on the egg too. Beyond its
    // outline the root is held at 0 and z stays as it was.
    for (auto& p : line)
      if (On.x > 0) p.z += On.z * std::sqrt(std::max(0.f, 1 - p.x * p.x / On.x / On.x - p.y * p.y / On.y / On.y));
    constexpr int sides = 8;
    Shape shape;
    for (std::size_t i = 0; i < line.size(); ++i) {
      Vec3 ahead = Normalized(line[std::min(i + 1, line.size() - 1)] - line[i ? i - 1 : 0]);
      Vec3 a = Cross(ahead, {0, 0, 1});
      // A line that runs almost along z has no usable cross product with it, so x takes its place.
      if (Length(a) < .05f) a = Cross(ahead, {1, 0, 0});
      a = Normalized(a);
      Vec3 b = Cross(ahead, a);
      float r = Radius.x + (Radius.y - Radius.x) * static_cast<float>(i) / static_cast<float>(line.size() - 1);
      for (int s = 0; s <= sides; ++s) {
        float angle = static_cast<float>(s) / sides * 2 * Pi;
        Vec3 normal = a * std::cos(angle) + b * std::sin(angle);
        shape.Add(line[i] + normal * r, normal);
      }
    }
    shape.Join(0, sides + 1);
    builder.Add(shape);
    // The tube itself is open, and a ball at each end closes it.
    builder.Add(Egg(line.front(), Vec3{1, 1, 1} * Radius.x));
    builder.Add(Egg(line.back(), Vec3{1, 1, 1} * Radius.y));
  }
};

// An outline cut out of a board: star-shaped as seen from its middle.
struct Slab : Solid {
  std::vector<Vec2> Outline;
  float Thick = .06f, Round = .012f;

  void Build(SolidBuilder& builder) const override {
    if (Outline.size() < 3) return;
    Vec2 middle;
    for (Vec2 p : Outline) middle += p / static_cast<float>(Outline.size());
    auto inner = [&](Vec2 p) {
      // Towards the middle by Round, but at most half the way, so that small outlines don't turn
      // inside out. The small number avoids dividing by 0 for a point in the middle.
      Vec2 way = middle - p;
      return p + way * std::min(.5f, Round / std::max(Length(way), 1e-4f));
    };
    Shape shape;
    float h = Thick / 2, s = h - Round;
    for (std::size_t i = 0; i < Outline.size(); ++i) {
      Vec2 a = Outline[i], b = Outline[(i + 1) % Outline.size()], c = inner(a), d = inner(b);
      Vec3 out = Normalized(Vec3{b.y - a.y, a.x - b.x, 0});
      // The outline may run either way around, so the normal is turned away from the middle.
      if (Dot(Vec2(out), a - middle) < 0) out = -out;
      shape.AddFace({{a, -s}, {b, -s}, {b, s}, {a, s}}, out);
      for (float side : {-1.f, 1.f}) {
        shape.AddFace({{a, side * s}, {b, side * s}, {d, side * h}, {c, side * h}}, Normalized(out + Vec3{0, 0, side}));
        shape.AddFace({{c, side * h}, {d, side * h}, {middle, side * h}}, {0, 0, side});
      }
    }
    builder.Add(shape);
  }
};

// Flat, from a corner; seen from one side.
struct Sheet : Solid {
  Vec3 Right{1, 0, 0}, Up{0, 1, 0}, Faces{0, 0, -1};
  Vec2 Tiles{1, 1}, Start;  // how often its texture lies on it, and where that begins
  float Cell = 10;          // of these, each with its own light

  void Build(SolidBuilder& builder) const override {
    // Whole cells only, and at least one: a length of 25 with Cell 10 gives 2 columns of 12.5.
    int columns = std::max(1, static_cast<int>(Length(Right) / Cell));
    int rows = std::max(1, static_cast<int>(Length(Up) / Cell));
    Vec3 normal = Normalized(Cross(Right, Up));
    // Faces only chooses between the two sides and need not be exactly at right angles to the
    // sheet.
    if (Dot(normal, Faces) < 0) normal = -normal;
    Shape shape;
    for (int j = 0; j <= rows; ++j)
      for (int i = 0; i <= columns; ++i) {
        Vec2 part{static_cast<float>(i) / static_cast<float>(columns),
                  static_cast<float>(j) / static_cast<float>(rows)};
        // The top row gets 1 - Start.y, however many tiles there are: with Tiles.y 2 and no Start
        // it runs from -1 to 1.
        Vec2 from{Start.x, 1 - Start.y - Tiles.y};  // a whole picture fits exactly: its texture may end there
        shape.Add(Right * part.x + Up * part.y, normal, from + part * Tiles);
      }
    shape.Join(0, columns + 1);
    builder.Add(shape);
  }
};

REFLECT(Solid, void, At, Rotation, Color, Gloss, Glow, Mirror, Repeat, Step, Turn, Vary)
REFLECT(Group, Solid, Scale, Solids)
REFLECT(Box, Solid, Size, Round)
REFLECT(Ball, Solid, Radius, Cut, Coarse)
REFLECT(Rod, Solid, Radius, Height, Round)
REFLECT(Turned, Solid, Profile, Segments, UvScale)
REFLECT(Tube, Solid, Line, Smooth, Radius, On)
REFLECT(Slab, Solid, Outline, Thick, Round)
REFLECT(Sheet, Solid, Right, Up, Faces, Tiles, Start, Cell)

}  // namespace
}  // namespace engine
