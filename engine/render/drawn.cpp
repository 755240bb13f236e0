/*
 * Keeps what a renderer has on the graphics card in step with the scene and writes anew what
 * differs. Update lets the renderer refresh, has Build make the triangles again if needed, and
 * then writes world, clip edges, tint and material values into the row of each piece. Build must
 * come before the rows, for it decides how many pieces there are. Two marks tell others of it:
 * `changed` when the picture of one renderer may differ, and the shared `changes` when draw calls
 * may have to be put together anew.
 */
#include "engine/render/drawn.h"

#include "engine/scene/guarded.h"

namespace engine {

std::uint32_t Renderer::Drawn::changes = 1;

// A Piece doesn't free its place and row itself, so whoever drops one must do it, as here and in
// SetCount.
Renderer::Drawn::~Drawn() {
  for (auto& piece : pieces) {
    Stores().vertices.Free(piece.place);
    if (piece.row >= 0) Stores().rows.Free(piece.row);
  }
}

namespace {

// Throws before Part and AddRim use the numbers, for they look up corners unchecked. The parts are
// ends among the triangle corners, not counts: with 12 corners, {6, 9} gives 0 to 6, 6 to 9 and 9
// to 12. {9, 6} throws; two equal ends make a part that draws nothing.
void Check(const Geometry& geometry) {
  auto outside = [&](auto corner) { return corner >= geometry.vertices.size(); };
  if (std::ranges::any_of(geometry.triangles, outside)) throw std::out_of_range("a triangle without corners");
  int last = 0;
  for (int part : geometry.parts) {
    if (part < last || part > static_cast<int>(geometry.triangles.size()))
      throw std::out_of_range("a part without triangles");
    last = part;
  }
}

// A strip along all edges that belong to one triangle only; see Shader.
void AddRim(Geometry& geometry) {
  auto count = geometry.vertices.size();
  // Corners are numbered in 16 bits, and the rim doubles them; a shape too big for that goes
  // without one.
  if (count * 2 > 65'535) return;
  std::vector<std::uint32_t> edges;
  auto edge = [](std::uint32_t from, std::uint32_t to) { return from << 16 | to; };
  auto& triangles = geometry.triangles;
  for (std::size_t i = 0; i + 2 < triangles.size(); i += 3)
    for (int side = 0; side < 3; ++side) edges.push_back(edge(triangles[i + side], triangles[i + (side + 1) % 3]));
  std::ranges::sort(edges);
  for (std::size_t i = 0; i < count; ++i) {
    geometry.vertices.push_back(geometry.vertices[i]);
    geometry.vertices.back().normal.z = 1;
  }
  for (auto side : edges) {
    std::uint32_t from = side >> 16, to = side & 0xFFFF;
    // Neighbours that turn the same way run along their common edge in opposite directions. Of 0 1
    // 2 and 2 1 3, the edges 1-2 and 2-1 cancel out, and 0-1, 2-0, 1-3 and 3-2 get a strip.
    if (std::ranges::binary_search(edges, edge(to, from))) continue;
    for (std::size_t corner : {from + 0ul, count + from, count + to, count + to, to + 0ul, from + 0ul})
      triangles.push_back(static_cast<std::uint16_t>(corner));
  }
}

// What one material draws. If there are others, it has corners of its own, no more than it uses.
struct Part {
  std::span<const Vertex> vertices;
  std::span<const std::uint16_t> triangles;

  Part(const Geometry& geometry, std::size_t number) : vertices(geometry.vertices), triangles(geometry.triangles) {
    auto& parts = geometry.parts;
    if (parts.empty()) return;
    // The end is cut off first, as both ends count from the first corner of the geometry. The last
    // part has no end of its own and takes the rest.
    if (number < parts.size()) triangles = triangles.first(parts[number]);
    if (number > 0) triangles = triangles.subspan(parts[number - 1]);
    std::vector<int> places(vertices.size(), -1);
    for (auto corner : triangles) {
      // Numbers corners in the order in which they first appear: 7 8 9 8 9 10 becomes 0 1 2 1 2 3,
      // with four vertices in `used`.
      int& at = places[corner];
      if (at < 0) {
        at = static_cast<int>(used.size());
        used.push_back(vertices[corner]);
      }
      corners.push_back(static_cast<std::uint16_t>(at));
    }
    vertices = used;
    triangles = corners;
  }

private:
  std::vector<Vertex> used;
  std::vector<std::uint16_t> corners;
};

// Takes what a renderer draws; nothing when that fails.
void Fill(Geometry& geometry, Renderer& renderer) {
  geometry.Clear();
  try {
    renderer.Build(geometry);
    Check(geometry);
  } catch (...) {
    // A failing renderer may leave half of its geometry behind, so that is dropped too, and the
    // renderer gets one piece without triangles.
    LogCurrentException(renderer.Object().Path() + ": " + TypeName(renderer) + ".Build");
    geometry.Clear();
  }
}

}  // namespace

void Renderer::Drawn::Build(Renderer& renderer) {
  static Geometry spare;  // keeps its memory; a renderer may ask for the bounds of another while it builds
  Geometry geometry = std::exchange(spare, {});
  renderer.rebuild = false;
  Fill(geometry, renderer);
  auto& drawn = *renderer.drawn;
  drawn.local = Bounds::Nothing();
  for (auto& vertex : geometry.vertices) drawn.local.Add(vertex.position);
  drawn.texture = std::move(geometry.texture);
  // Makes Update write the world and the values again: the row of a new piece holds neither yet.
  drawn.nodeVersion = drawn.valuesVersion = 0;
  drawn.losses = Stores().vertices.losses;

  drawn.SetCount(geometry.parts.size() + 1);
  for (std::size_t i = 0; i < drawn.pieces.size(); ++i) {
    Piece& piece = drawn.pieces[i];
    auto* material = renderer.MaterialOf(static_cast<int>(i));
    if (auto shader = material ? material->Shader : nullptr; piece.shader != shader) {
      piece.shader = std::move(shader);
      drawn.changed = NewChange();
      ++changes;
    }
    // Has to happen before Part, whose spans would point to freed memory once the vectors grow.
    if (piece.shader && piece.shader->rim && geometry.parts.empty()) AddRim(geometry);
    Part part(geometry, i);
    drawn.Write(piece, part.vertices, part.triangles);
  }
  spare = std::move(geometry);
}

void Renderer::Drawn::SetCount(std::size_t count) {
  auto& [vertices, rows] = Stores();
  if (count != pieces.size()) {
    changed = NewChange();
    ++changes;
  }
  while (pieces.size() > count) {
    vertices.Free(pieces.back().place);
    rows.Free(pieces.back().row);
    pieces.pop_back();
  }
  while (pieces.size() < count) pieces.emplace_back().row = rows.Take();
}

void Renderer::Drawn::Write(Piece& piece, std::span<const Vertex> vertices, std::span<const std::uint16_t> triangles) {
  auto first = piece.place.first;
  CardVertex* to = Stores().vertices.Write(piece.place, static_cast<std::uint32_t>(vertices.size()));
  std::string_view written(reinterpret_cast<const char*>(to), vertices.size() * sizeof(CardVertex));
  for (auto& vertex : vertices) *to++ = {vertex, static_cast<std::uint32_t>(piece.row)};
  std::size_t content = std::hash<std::string_view>()(written);
  // Other corners in the same place change the picture but not the draw calls; those depend on the
  // place and the triangles, compared next.
  if (std::exchange(piece.content, content) != content) changed = NewChange();
  if (piece.place.first == first && std::ranges::equal(piece.triangles, triangles)) return;
  piece.triangles.assign(triangles.begin(), triangles.end());
  changed = NewChange();
  ++changes;
}

bool Renderer::Drawn::WriteValues(Renderer& renderer) {
  static const int MainTexture = NameId("_MainTex"), Mark = NameId("_StencilPass");
  auto& drawn = *renderer.drawn;
  bool changed = false;
  for (std::size_t i = 0; i < drawn.pieces.size(); ++i) {
    Piece& piece = drawn.pieces[i];
    auto* material = renderer.MaterialOf(static_cast<int>(i));
    if (!material) continue;
    piece.materialVersion = material->values.Version();
    // The first that is set wins: the renderer's own value, for the main texture the one that came
    // with the geometry, then the material's and last the global one.
    auto textureOf = [&](int name) -> const std::shared_ptr<Texture>& {
      static const std::shared_ptr<Texture> none;
      if (auto* own = drawn.values.FindTexture(name)) return *own;
      if (name == MainTexture && drawn.texture) return drawn.texture;
      auto* shared = material->values.FindTexture(name);
      if (!shared) shared = Globals::FindTexture(name);
      return shared ? *shared : none;
    };
    auto assign = [&](auto& to, const auto& value) {
      if (to == value) return;
      to = value;
      changed = true;
      ++changes;
    };
    assign(piece.texture, textureOf(MainTexture));
    piece.named.resize(piece.shader->textures.size());
    for (std::size_t t = 0; t < piece.named.size(); ++t) assign(piece.named[t], textureOf(piece.shader->textures[t]));

    auto find = [&](int name) {
      auto* value = drawn.values.Find(name);
      return value ? value : material->values.Find(name);
    };
    changed |= WriteRow(piece.row, *piece.shader, piece.texture.get(), find);
    DrawState state = piece.shader->state;
    if (auto* mark = find(Mark)) state.mark = static_cast<std::uint8_t>(mark->x);
    assign(piece.state, state);
  }
  return changed;
}

void Renderer::Drawn::Update(Renderer& renderer, const ClipEdges& clip) {
  Guarded(renderer, "Refresh", [&] { renderer.Refresh(); });
  auto& drawn = *renderer.drawn;
  auto& [vertices, rows] = Stores();
  if (drawn.losses != vertices.losses) renderer.Rebuild();
  for (std::size_t i = 0; i < drawn.pieces.size(); ++i) {
    auto* material = renderer.MaterialOf(static_cast<int>(i));
    auto& piece = drawn.pieces[i];
    // Another shader may keep its values elsewhere in the row or want a rim, so writing the values
    // again wouldn't do.
    if ((material ? material->Shader.get() : nullptr) != piece.shader.get()) renderer.Rebuild();
    else if (material && material->values.Version() != piece.materialVersion) drawn.valuesVersion = 0;
  }
  bool built = renderer.rebuild, changed = false;
  if (built) Build(renderer);

  const Matrix& world = renderer.Object().World();
  if (drawn.nodeVersion != renderer.Object().Version()) {
    drawn.nodeVersion = renderer.Object().Version();
    static const Matrix none;
    auto& m = (renderer.inWorld ? none : world).m;
    // The matrix lies column by column; these are its first three rows, each with the shift last,
    // as m[12] for x.
    Vec4 lines[3] = {{m[0], m[4], m[8], m[12]}, {m[1], m[5], m[9], m[13]}, {m[2], m[6], m[10], m[14]}};
    for (auto& piece : drawn.pieces) changed |= rows.Write(piece.row, RowStore::World, lines, 3);
    drawn.world = drawn.local.IsEmpty() || renderer.inWorld ? drawn.local : drawn.local.Moved(world);
  }
  if (built || clip != drawn.clip) {
    drawn.clip = clip;
    // Takes `at` and `soft` as two values in a row, so they must stay next to each other in
    // ClipEdges.
    for (auto& piece : drawn.pieces) changed |= rows.Write(piece.row, RowStore::Clip, &clip.at, 2);
  }
  if (built || drawn.tint != drawn.writtenTint) {
    drawn.writtenTint = drawn.tint;
    Vec4 tint{drawn.tint.r, drawn.tint.g, drawn.tint.b, drawn.tint.a};
    for (auto& piece : drawn.pieces) changed |= rows.Write(piece.row, RowStore::Tint, &tint, 1);
  }
  if (drawn.valuesVersion != drawn.values.Version() || drawn.texturesVersion != Globals::TexturesVersion()) {
    drawn.valuesVersion = drawn.values.Version();
    drawn.texturesVersion = Globals::TexturesVersion();
    changed |= WriteValues(renderer);
  }
  if (changed) drawn.changed = NewChange();
}

bool Renderer::Drawn::HidesByDepth() const {
  return !pieces.empty() && pieces[0].state.opaque && pieces[0].state.depth;
}

}  // namespace engine
