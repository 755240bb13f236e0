#include "engine/render/drawing.h"

#include <cstring>

#include "engine/core/time.h"
#include "engine/render/canvas.h"
#include "engine/render/player.h"
#include "engine/scene/scene.h"

namespace engine {

DrawStores& Stores() {
  static auto* stores = new DrawStores;  // renderers may outlive whatever is static
  return *stores;
}

// ---- what lies on the card ----

CardVertex* VertexStore::Write(Place& place, std::uint32_t count) {
  if (count > place.room) {
    Free(place);
    place.room = std::bit_ceil(std::max(count, 4u));
    int size = std::countr_zero(place.room), from = size;
    while (free[from].empty())
      if (++from == std::size(free)) {
        Place more{static_cast<std::uint32_t>(all.size()), 1 << 14};
        all.reserve(all.size() + more.room);  // no more than that
        all.resize(all.size() + more.room);
        Free(more);
        from = size;
      }
    place.first = free[from].extract(free[from].begin()).value();
    while (from-- > size) free[from].insert(place.first + (1u << from));
  }
  if (count) {
    constexpr std::size_t Most = 1000;  // they gather while nothing is drawn
    if (changed.size() >= Most) changed.assign(1, {0, static_cast<std::uint32_t>(all.size())});
    if (!changed.empty() && changed.back().second == place.first) changed.back().second = place.first + count;
    else changed.emplace_back(place.first, place.first + count);
  }
  return all.data() + place.first;
}

void VertexStore::Free(Place& place) {
  if (!place.room) return;
  while (free[std::countr_zero(place.room)].erase(place.first ^ place.room)) {
    place.first &= ~place.room;
    place.room *= 2;
  }
  free[std::countr_zero(place.room)].insert(place.first);
  place = {};
}

int RowStore::Take() {
  if (free.empty()) {
    int first = static_cast<int>(texels.size()) / Texels;
    texels.resize(texels.size() + RowsPerLine * Texels);
    changedLines.push_back(true);
    for (int i = RowsPerLine; i-- > 0;) free.push_back(first + i);
  }
  int row = free.back();
  free.pop_back();
  return row;
}

Renderer::Drawn::~Drawn() {
  for (auto& piece : pieces) {
    Stores().vertices.Free(piece.place);
    if (piece.row >= 0) Stores().rows.Free(piece.row);
  }
}

// ---- one renderer ----

namespace {

std::uint32_t changes = 1;  // of what decides over draw calls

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
    if (std::ranges::binary_search(edges, edge(to, from))) continue;
    for (std::size_t corner : {from + 0ul, count + from, count + to, count + to, to + 0ul, from + 0ul})
      triangles.push_back(static_cast<std::uint16_t>(corner));
  }
}

}  // namespace

void Drawing::Build(Renderer& renderer) {
  static Geometry spare;  // keeps its memory; a renderer may ask for the bounds of another while it builds
  Geometry geometry = std::exchange(spare, {});
  geometry.Clear();
  renderer.rebuild = false;
  try {
    renderer.Build(geometry);
    Check(geometry);
  } catch (...) {
    LogCurrentException(renderer.Object().Path() + ": " + TypeName(renderer) + ".Build");
    geometry.Clear();
  }
  auto& drawn = *renderer.drawn;
  auto& stores = Stores();
  drawn.local = Bounds::Nothing();
  for (auto& vertex : geometry.vertices) drawn.local.Add(vertex.position);
  drawn.texture = std::move(geometry.texture);
  drawn.nodeVersion = drawn.valuesVersion = 0;

  std::size_t parts = geometry.parts.size() + 1;
  if (parts != drawn.pieces.size()) drawn.changed = NewChange(), ++changes;
  while (drawn.pieces.size() > parts) {
    stores.vertices.Free(drawn.pieces.back().place);
    stores.rows.Free(drawn.pieces.back().row);
    drawn.pieces.pop_back();
  }
  drawn.pieces.resize(parts);
  for (std::size_t i = 0; i < parts; ++i) {
    Piece& piece = drawn.pieces[i];
    if (piece.row < 0) piece.row = stores.rows.Take();
    auto* material = renderer.MaterialOf(static_cast<int>(i));
    if (auto shader = material ? material->Shader : nullptr; piece.shader != shader) {
      piece.shader = std::move(shader);
      drawn.changed = NewChange();
      ++changes;
    }
    std::span triangles = geometry.triangles;
    if (i + 1 < parts) triangles = triangles.first(geometry.parts[i]);
    if (i > 0) triangles = triangles.subspan(geometry.parts[i - 1]);

    // With several materials each keeps only the corners that it uses.
    std::vector<Vertex> own;
    std::vector<std::uint16_t> corners;
    std::span<const Vertex> vertices = geometry.vertices;
    if (piece.shader && piece.shader->rim && parts == 1) {
      AddRim(geometry);
      vertices = geometry.vertices;
      triangles = geometry.triangles;
    }
    if (parts > 1) {
      std::vector<int> places(vertices.size(), -1);
      for (auto corner : triangles) {
        int& at = places[corner];
        if (at < 0) at = static_cast<int>(own.size()), own.push_back(vertices[corner]);
        corners.push_back(static_cast<std::uint16_t>(at));
      }
      vertices = own;
      triangles = corners;
    }
    auto first = piece.place.first;
    CardVertex* to = stores.vertices.Write(piece.place, static_cast<std::uint32_t>(vertices.size()));
    bool same = true;
    for (auto& vertex : vertices) {
      CardVertex next{vertex, static_cast<std::uint32_t>(piece.row)};
      same = same && std::memcmp(to, &next, sizeof next) == 0;
      *to++ = next;
    }
    if (!same) drawn.changed = NewChange();
    if (piece.place.first == first && std::ranges::equal(piece.triangles, triangles)) continue;
    piece.triangles.assign(triangles.begin(), triangles.end());
    drawn.changed = NewChange();
    ++changes;
  }
  spare = std::move(geometry);
}

bool Drawing::WriteValues(Renderer& renderer) {
  static const int MainTexture = NameId("_MainTex"), Mark = NameId("_StencilPass");
  auto& drawn = *renderer.drawn;
  bool changed = false;
  for (std::size_t i = 0; i < drawn.pieces.size(); ++i) {
    Piece& piece = drawn.pieces[i];
    auto* material = renderer.MaterialOf(static_cast<int>(i));
    if (!material) continue;
    piece.materialVersion = material->values.Version();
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
    std::array<Vec4, RowStore::Texels - RowStore::Values> texels{};
    float* floats = &texels[0].x;
    floats[0] = piece.texture ? static_cast<float>(piece.texture->Id()) : 0;
    int used = 1;
    for (auto& value : piece.shader->values) {
      auto* set = find(value.name);
      std::copy_n(set ? &set->x : &value.initial.x, value.size, floats + value.place);
      used = std::max(used, value.place + value.size);
    }
    changed |= Stores().rows.Write(piece.row, RowStore::Values, texels.data(), (used + 3) / 4);
    DrawState state = piece.shader->state;
    if (auto* mark = find(Mark)) state.mark = static_cast<std::uint8_t>(mark->x);
    assign(piece.state, state);
  }
  return changed;
}

void Drawing::Update(Renderer& renderer, const Vec4& clip) {
  try {
    renderer.Refresh();
  } catch (...) {
    LogCurrentException(renderer.Object().Path() + ": " + TypeName(renderer) + ".Refresh");
  }
  auto& drawn = *renderer.drawn;
  auto& rows = Stores().rows;
  for (std::size_t i = 0; i < drawn.pieces.size(); ++i) {
    auto* material = renderer.MaterialOf(static_cast<int>(i));
    auto& piece = drawn.pieces[i];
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
    Vec4 lines[3] = {{m[0], m[4], m[8], m[12]}, {m[1], m[5], m[9], m[13]}, {m[2], m[6], m[10], m[14]}};
    for (auto& piece : drawn.pieces) changed |= rows.Write(piece.row, RowStore::World, lines, 3);
    drawn.world = drawn.local.IsEmpty() || renderer.inWorld ? drawn.local : drawn.local.Moved(world);
  }
  if (built || clip != drawn.clip) {
    drawn.clip = clip;
    for (auto& piece : drawn.pieces) changed |= rows.Write(piece.row, RowStore::Clip, &clip, 1);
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

// ---- all that a camera sees ----

namespace {

constexpr Vec4 Everywhere{-1e9f, -1e9f, 1e9f, 1e9f};

// The renderers of the scene, in the order of the tree.
struct Gathered {
  struct Area {
    Node* node;
    int above;
    Vec4 rect;  // in the world: left, bottom, right, top
  };
  std::vector<Camera::View::Item> items;
  std::vector<std::pair<CanvasOrder*, int>> canvases;  // and the next one above
  std::vector<Area> areas;
  std::vector<Ref<Renderer>> listened;  // whose object wants to know when it comes into view
  std::uint32_t version = 0;
  int number = 0;

  void Update() {
    if (version != Scene::Version()) {
      version = Scene::Version();
      ++number;
      items.clear(), canvases.clear(), areas.clear(), listened.clear();
      Add(Scene::Root(), -1, -1);
    }
    for (auto& area : areas) {
      auto corners = area.node->WorldCorners();
      Vec4 in = area.above < 0 ? Everywhere : areas[area.above].rect, own{1e9f, 1e9f, -1e9f, -1e9f};
      for (Vec3 corner : corners)
        own = {std::min(own.x, corner.x), std::min(own.y, corner.y), std::max(own.z, corner.x),
               std::max(own.w, corner.y)};
      area.rect = {std::max(own.x, in.x), std::max(own.y, in.y), std::min(own.z, in.z), std::min(own.w, in.w)};
    }
  }
  void Add(Node& node, int canvas, int area) {
    bool listens = false;
    std::size_t first = items.size();
    for (auto& component : node.Components()) {
      if (component->hooks & (hook::OnVisible | hook::OnInvisible)) listens = true;
      if (!component->IsActive()) continue;
      if (auto* renderer = dynamic_cast<Renderer*>(component.get())) {
        int place = static_cast<int>(items.size());
        items.push_back({.renderer = renderer, .clip = area, .canvas = canvas, .place = place});
      } else if (auto* order = dynamic_cast<CanvasOrder*>(component.get())) {
        canvases.emplace_back(order, canvas);
        canvas = static_cast<int>(canvases.size()) - 1;
      } else if (dynamic_cast<ClipArea*>(component.get())) {
        areas.push_back({&node, area, {}});
        area = static_cast<int>(areas.size()) - 1;
      }
    }
    for (std::size_t i = first; i < items.size(); ++i) {
      items[i].canvas = canvas;
      if (listens) listened.emplace_back(items[i].renderer);
    }
    for (auto& child : node.Children())
      if (child->IsActive()) Add(*child, canvas, area);
  }
  int OrderOf(int canvas) const {
    for (; canvas >= 0; canvas = canvases[canvas].second)
      if (auto* order = canvases[canvas].first; order->OwnOrder || canvases[canvas].second < 0) return order->Order;
    return 0;
  }
} gathered;

bool ComesBefore(const Camera::View::Item& a, const Camera::View::Item& b) {
  if (a.canvasOrder != b.canvasOrder) return a.canvasOrder < b.canvasOrder;
  if (a.order != b.order) return a.order < b.order;
  if (a.above != b.above) return b.above;
  if (a.depth != b.depth) return a.depth > b.depth;
  return a.place < b.place;
}

// Roughly which part of the screen a box covers, 1 being all of it.
float Covers(const Bounds& box, const Matrix& camera) {
  Vec3 size = box.Size();
  return std::abs(size.x * camera.m[0] * size.y * camera.m[5]) / 4;
}

float FarEnd(const Bounds& box, Vec3 eye, Vec3 ahead) {
  Vec3 half = box.Size() * .5f;
  return Dot(box.Center() - eye, ahead) + half.x * std::abs(ahead.x) + half.y * std::abs(ahead.y) +
         half.z * std::abs(ahead.z);
}

// The six planes of what a camera sees; a box behind one of them is out of view.
struct Planes {
  std::array<Vec4, 6> planes;
  explicit Planes(const Matrix& camera) {
    auto& m = camera.m;
    for (int i = 0; i < 3; ++i)
      for (int side : {0, 1}) {
        float sign = side ? -1.f : 1.f;
        planes[i * 2 + side] = {m[3] + sign * m[i], m[7] + sign * m[4 + i], m[11] + sign * m[8 + i],
                                m[15] + sign * m[12 + i]};
      }
  }
  bool Meet(const Bounds& box) const {
    Vec3 center = box.Center(), half = box.Size() * .5f;
    return std::ranges::all_of(planes, [&](const Vec4& p) {
      return p.x * center.x + p.y * center.y + p.z * center.z + p.w + std::abs(p.x) * half.x + std::abs(p.y) * half.y +
                 std::abs(p.z) * half.z >=
             0;
    });
  }
};

}  // namespace

// Solid things come before all others, the nearest first: what they hide costs nothing then.
bool Drawing::HidesByDepth(const Renderer& renderer) {
  auto& pieces = renderer.drawn->pieces;
  return !pieces.empty() && pieces[0].state.opaque && pieces[0].state.depth;
}

DrawList& Drawing::Prepare(Camera& camera) {
  auto& view = *camera.view;
  auto& list = view.list;
  Planes planes(list.camera);
  Vec3 eye = camera.Object().Position(), ahead = camera.Object().DirectionToWorld({0, 0, 1});
  bool sort = false, cut = false;
  for (int tries = 0; tries < 4; ++tries) {  // a renderer that refreshes may bring others
    gathered.Update();
    if (view.gathered != gathered.number || view.layers != camera.Layers) {
      view.gathered = gathered.number;
      view.layers = camera.Layers;
      view.isNew = true;
      view.items.clear();
      std::ranges::copy_if(gathered.items, std::back_inserter(view.items), [&](const Camera::View::Item& item) {
        return camera.Layers >> item.renderer->Object().Layer() & 1;
      });
      sort = true;
    }
    for (auto& item : view.items) {
      auto& renderer = *item.renderer;
      const Vec4& clip = item.clip < 0 ? Everywhere : gathered.areas[item.clip].rect;
      Update(renderer, clip);
      bool above = !renderer.InTreeOrder();
      float depth = above ? Dot(renderer.Object().Position() - eye, ahead) : 0;
      if (above && HidesByDepth(renderer)) depth = 1e5f - FarEnd(renderer.drawn->world, eye, ahead);
      if (!std::isfinite(depth)) depth = 0;
      int canvasOrder = gathered.OrderOf(item.canvas);
      if (canvasOrder != item.canvasOrder || renderer.Order != item.order || above != item.above ||
          depth != item.depth) {
        item.canvasOrder = canvasOrder, item.order = renderer.Order, item.above = above, item.depth = depth;
        sort = true;
      }
      const Bounds& box = renderer.drawn->world;
      bool visible = canvasOrder >= camera.FromOrder && canvasOrder < camera.BelowOrder && !box.IsEmpty() &&
                     box.max.x >= clip.x && box.max.y >= clip.y && box.min.x <= clip.z && box.min.y <= clip.w &&
                     planes.Meet(box);
      if (visible) {
        renderer.drawn->seen = Time::Frame();
        list.change = std::max(list.change, renderer.drawn->changed);
      }
      if (std::exchange(item.visible, visible) != visible) cut = true;
    }
    if (gathered.version == Scene::Version()) break;
  }
  if (sort && !std::ranges::is_sorted(view.items, ComesBefore)) {
    std::ranges::sort(view.items, ComesBefore);
    view.isNew = true;
  }
  if (sort || cut || view.changes != changes) {
    view.changes = changes;
    Cut(view);
  }
  return list;
}

void Drawing::Cut(Camera::View& view) {
  auto& [calls, indices] = view.before;
  auto& list = view.list;
  calls.swap(list.calls);
  indices.swap(list.indices);
  list.calls.clear();
  list.indices.clear();
  bool hasLarge = false;
  for (auto& item : view.items) {
    if (!item.visible) continue;
    for (auto& piece : item.renderer->drawn->pieces) {
      if (!piece.shader || piece.triangles.empty()) continue;
      DrawCall* call = list.calls.empty() ? nullptr : &list.calls.back();
      bool together = call && call->shader == piece.shader && call->state == piece.state && call->named == piece.named;
      bool isNew = piece.texture && !(together && std::ranges::count(call->textures, piece.texture));
      // Each texture of a call costs time in every pixel: what covers much stays alone with its own.
      bool isLarge = piece.texture && Covers(item.renderer->drawn->world, list.camera) > .1f;
      if (isNew && together && (isLarge || hasLarge) && !call->textures.empty()) together = false;
      if (!together || (isNew && call->textures.size() == DrawList::MostTextures)) {
        hasLarge = false;
        auto first = static_cast<std::uint32_t>(list.indices.size());
        call = &list.calls.emplace_back(DrawCall{piece.shader, piece.state, {}, piece.named, first, 0});
      }
      if (isNew) call->textures.push_back(piece.texture);
      call->clipped |= item.clip >= 0;
      hasLarge |= isLarge;
      std::size_t at = list.indices.size(), count = piece.triangles.size();
      list.indices.resize(at + count);
      for (std::size_t i = 0; i < count; ++i) list.indices[at + i] = piece.place.first + piece.triangles[i];
      call->count = static_cast<std::uint32_t>(list.indices.size()) - call->first;
    }
  }
  bool same = list.indices == indices;
  if (!same) list.changed = true;
  if (!same || list.calls != calls) list.change = NewChange();
  calls.clear();  // and with them their textures
  if (indices.capacity() > 10'000 + 4 * list.indices.size()) std::vector<std::uint32_t>().swap(indices);
}

namespace {

struct PixelBox {
  int left, low, right, top;
};
// Where a box is on what a camera draws into, with a margin for soft edges.
PixelBox PixelsOf(const Bounds& box, const DrawView& view) {
  constexpr int Margin = 2;
  Vec2 from{1, 1}, to{-1, -1};
  for (int corner = 0; corner < 8; ++corner) {
    Vec3 at = view.camera.Project(
        {corner & 1 ? box.min.x : box.max.x, corner & 2 ? box.min.y : box.max.y, corner & 4 ? box.min.z : box.max.z});
    from = {std::min(from.x, at.x), std::min(from.y, at.y)}, to = {std::max(to.x, at.x), std::max(to.y, at.y)};
  }
  auto pixel = [](float at, int size) {
    return static_cast<int>((std::clamp(at, -1.f, 1.f) * .5f + .5f) * static_cast<float>(size));
  };
  return {std::max(0, pixel(from.x, view.size.x) - Margin), std::max(0, pixel(from.y, view.size.y) - Margin),
          std::min(view.size.x, pixel(to.x, view.size.x) + Margin),
          std::min(view.size.y, pixel(to.y, view.size.y) + Margin)};
}

}  // namespace

std::vector<PixelRect> Drawing::Covered(const Camera& camera) {
  std::vector<PixelRect> all;
  for (auto& item : camera.view->items) {
    if (!item.visible) continue;
    auto [left, low, right, top] = PixelsOf(item.renderer->drawn->world, camera.view->list);
    for (std::size_t i = 0; i < all.size();) {
      auto [x, y, width, height] = all[i];
      if (x > right || y > top || x + width < left || y + height < low) {
        ++i;
        continue;
      }
      left = std::min(left, x), low = std::min(low, y), right = std::max(right, x + width);
      top = std::max(top, y + height);
      all.erase(all.begin() + static_cast<std::ptrdiff_t>(i));
      i = 0;
    }
    all.push_back({left, low, right - left, top - low});
  }
  return all;
}

PixelRect Drawing::Changed(const Camera& camera) {
  auto& view = *camera.view;
  if (view.isNew || !camera.Orthographic) return {};
  auto since = view.list.played;
  auto isNew = [&](const std::shared_ptr<Texture>& texture) { return texture && Player::LastChange(*texture) > since; };
  Bounds all = Bounds::Nothing();
  for (auto& item : view.items) {
    auto& drawn = *item.renderer->drawn;
    bool wasVisible = !item.shown.IsEmpty();
    if (!item.visible && !wasVisible) continue;
    bool same = item.visible == wasVisible && drawn.changed <= since;
    for (auto& piece : drawn.pieces) same = same && !isNew(piece.texture) && std::ranges::none_of(piece.named, isNew);
    if (same) continue;
    all.Add(item.shown);
    if (item.visible) all.Add(drawn.world);
  }
  if (all.IsEmpty()) return {0, 0, 1, 1};
  auto [left, low, right, top] = PixelsOf(all, view.list);
  return {left, low, std::max(1, right - left), std::max(1, top - low)};
}

void Drawing::SetShown(Camera& camera) {
  camera.view->isNew = false;
  for (auto& item : camera.view->items) item.shown = item.visible ? item.renderer->drawn->world : Bounds::Nothing();
}

int Drawing::Gathering() { return gathered.version == Scene::Version() ? gathered.number : -1; }

void Drawing::TellVisible() {
  static std::vector<Ref<Renderer>> shown;
  std::vector<std::pair<Ref<Renderer>, bool>> news;
  auto now = Time::Frame();
  std::erase_if(shown, [&](auto& renderer) {
    if (!renderer) return true;
    if (renderer->drawn->seen == now) return false;
    renderer->drawn->toldVisible = false;
    news.emplace_back(renderer, false);
    return true;
  });
  for (auto& renderer : gathered.listened) {
    if (!renderer || renderer->drawn->seen != now || std::exchange(renderer->drawn->toldVisible, true)) continue;
    shown.push_back(renderer);
    news.emplace_back(renderer, true);
  }
  for (auto& [renderer, visible] : news) {
    if (!renderer) continue;
    std::vector<Ref<Component>> listeners;
    for (auto& component : renderer->Object().Components())
      if (component->hooks & (visible ? hook::OnVisible : hook::OnInvisible)) listeners.emplace_back(component.get());
    for (auto& listener : listeners) {
      if (!listener) continue;
      try {
        if (visible) listener->OnVisible();
        else listener->OnInvisible();
      } catch (...) {
        LogCurrentException(listener->Object().Path() + ": " + TypeName(*listener) + ".OnVisible");
      }
    }
  }
}

}  // namespace engine
