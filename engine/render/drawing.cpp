/*
 * Turns the renderers of the scene into draw calls for a camera and finds out which parts of its
 * last picture are out of date. Prepare has to come first: it gathers the items in the order of
 * the tree, refreshes and sorts them, marks those that show and writes the calls. What plays the
 * list or asks for changes relies on these marks. After drawing, SetShown stores box and rank of
 * what was visible, and the next Changed compares with that. Cameras share one walk of the tree,
 * repeated only once the scene's version has moved on.
 */
#include "engine/render/drawing.h"

#include <unordered_map>

#include "engine/core/time.h"
#include "engine/render/canvas.h"
#include "engine/render/player.h"
#include "engine/scene/guarded.h"
#include "engine/scene/scene.h"

namespace engine {
namespace {

constexpr ClipEdges Everywhere{{-1e9f, -1e9f, 1e9f, 1e9f}, {1, 1, 1, 1}};

// What an area leaves of what is cut to `edges` already.
ClipEdges Within(ClipEdges edges, const ClipArea& area) {
  auto& [at, soft] = edges;
  Bounds own = Bounds::Nothing();
  for (Vec3 corner : area.Object().WorldCorners()) own.Add(corner);
  float scale = area.Object().WorldScale().x;
  auto cut = [scale](float& edge, float& width, float by, float fade) {
    edge = by;
    width = std::max(fade * scale, 1e-5f);  // a hard edge is a very narrow one
  };
  // An edge only moves inwards and brings its own fade along. On a tie the inner area wins: with
  // the outer left edge at 0 fading over 10 and an inner one at 0 without fade, the cut becomes
  // hard; an inner one at -5 changes nothing.
  if (own.min.x >= at.x) cut(at.x, soft.x, own.min.x, area.Soft.x);
  if (own.min.y >= at.y) cut(at.y, soft.y, own.min.y, area.Soft.y);
  if (own.max.x <= at.z) cut(at.z, soft.z, own.max.x, area.Soft.z);
  if (own.max.y <= at.w) cut(at.w, soft.w, own.max.y, area.Soft.w);
  return edges;
}

bool Meets(const ClipEdges& clip, const Bounds& box) {
  auto& [left, bottom, right, top] = clip.at;
  return box.max.x >= left && box.max.y >= bottom && box.min.x <= right && box.min.y <= top;
}

// The renderers of the scene, in the order of the tree.
struct Gathered {
  struct Area {
    ClipArea* clip;
    // An index into `areas`, or -1. An outer area is pushed before those below it, so Update finds
    // its edges done when it comes to the inner ones.
    int above;
    ClipEdges edges;  // in the world
  };
  std::vector<Camera::View::Item> items;
  std::vector<std::pair<CanvasOrder*, int>> canvases;  // and the next one above
  std::vector<Area> areas;
  std::vector<Ref<Renderer>> listened;  // whose object wants to know when it comes into view
  std::uint32_t version = 0;
  // Counts the walks. A view that has noted the same number, for the same layers, keeps its items.
  int number = 0;

  void Update() {
    if (version != Scene::Version()) {
      version = Scene::Version();
      ++number;
      items.clear();
      canvases.clear();
      areas.clear();
      listened.clear();
      Add(Scene::Root(), -1, -1);
    }
    for (auto& area : areas) {
      area.edges = Within(area.above < 0 ? Everywhere : areas[area.above].edges, *area.clip);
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
      } else if (auto* clip = dynamic_cast<ClipArea*>(component.get())) {
        areas.push_back({clip, area, {}});
        area = static_cast<int>(areas.size()) - 1;
      }
    }
    // A canvas may stand behind a renderer among the components of one object, so the items of
    // this node get theirs only after the loop. An area acts on what follows it.
    for (std::size_t i = first; i < items.size(); ++i) {
      items[i].canvas = canvas;
      if (listens) listened.emplace_back(items[i].renderer);
    }
    for (auto& child : node.Children())
      if (child->IsActive()) Add(*child, canvas, area);
  }
  // Climbs from the nearest canvas outwards. With an outermost order of 5, a canvas below it with
  // Order 9 yields 9 if it has OwnOrder and 5 if not; without a canvas it is 0.
  int OrderOf(int canvas) const {
    for (; canvas >= 0; canvas = canvases[canvas].second)
      if (auto* order = canvases[canvas].first; order->OwnOrder || canvases[canvas].second < 0) return order->Order;
    return 0;
  }
} gathered;

bool ComesBefore(const Camera::View::Item& a, const Camera::View::Item& b) {
  if (a.canvasOrder != b.canvasOrder) return a.canvasOrder < b.canvasOrder;
  if (a.order != b.order) return a.order < b.order;
  // Renderers in the order of the tree go below those sorted by depth; among the latter the
  // farthest comes first. The place breaks ties, so that no two items are equal.
  if (a.above != b.above) return b.above;
  if (a.depth != b.depth) return a.depth > b.depth;
  return a.place < b.place;
}

// Images and texts without any colour.
bool IsClear(const Renderer::Drawn& drawn) {
  return drawn.tint.a <= 0 && std::ranges::all_of(drawn.pieces, [](auto& piece) {
           return !piece.shader || piece.shader == Material::Plain()->Shader;
         });
}

// Only the picture of a room is opaque by its shader and has no depth.
bool ShowsAsItIs(const Piece& piece) {
  return piece.shader && piece.shader->state.opaque && !piece.shader->state.depth && piece.texture;
}

// What lies below a picture that fills the screen is never seen.
bool HidesAll(const Renderer::Drawn& drawn, const DrawView& view) {
  if (drawn.pieces.size() != 1) return false;
  if (!ShowsAsItIs(drawn.pieces[0])) return false;
  Vec3 from = view.camera.Project(drawn.world.min), to = view.camera.Project(drawn.world.max);
  constexpr float Edge = .9999f;
  return from.x <= -Edge && from.y <= -Edge && to.x >= Edge && to.y >= Edge;
}

// Roughly which part of the screen a box covers, 1 being all of it.
float Covers(const Bounds& box, const Matrix& camera) {
  Vec3 size = box.Size();
  // m[0] and m[5] scale width and height to a screen that is 2 by 2, hence the 4. A box 2 wide and
  // 1 high with scales .5 and 1 covers 1 * 1 / 4, a quarter. Turns and perspective are left out,
  // and the result may exceed 1.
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
        // A point is in view where x, y and z lie between -w and w. So each plane is the row of w
        // plus or minus another row, and gives 0 or more inside. The matrix lies by columns, which
        // puts the row of w at 3, 7, 11 and 15.
        planes[i * 2 + side] = {m[3] + sign * m[i], m[7] + sign * m[4 + i], m[11] + sign * m[8 + i],
                                m[15] + sign * m[12 + i]};
      }
  }
  bool Meet(const Bounds& box) const {
    Vec3 center = box.Center(), half = box.Size() * .5f;
    return std::ranges::all_of(planes, [&](const Vec4& p) {
      // This is the value at the corner farthest inside; only if even that is negative is the box
      // wholly behind the plane. Some boxes near a corner of the view pass without being seen, but
      // none in view is lost.
      return p.x * center.x + p.y * center.y + p.z * center.z + p.w + std::abs(p.x) * half.x + std::abs(p.y) * half.y +
                 std::abs(p.z) * half.z >=
             0;
    });
  }
};

// What is in some layers, in the order of the tree. False when the view has it already.
bool Gather(Camera::View& view, int layers) {
  gathered.Update();
  if (view.gathered == gathered.number && view.layers == layers) return false;
  view.gathered = gathered.number;
  view.layers = layers;
  // What the last picture showed of a renderer moves over to its new item. The pointers serve as
  // keys alone, since the renderer of an old item may be gone by now.
  std::unordered_map<const Renderer*, std::pair<Bounds, int>> shown;
  for (auto& item : view.items)
    if (item.rank >= 0) shown.try_emplace(item.renderer, item.shown, item.rank);
  view.items.clear();
  for (auto& item : gathered.items) {
    if (!(layers >> item.renderer->Object().Layer() & 1)) continue;
    view.items.push_back(item);
    if (auto before = shown.extract(item.renderer))
      std::tie(view.items.back().shown, view.items.back().rank) = before.mapped();
  }
  // Whatever found no new item has left the view; Changed needs its box to draw what lies below.
  for (auto& [renderer, before] : shown) view.gone.push_back(before.first);
  return true;
}

bool IsDrawn(const Piece& piece) { return piece.shader && !piece.triangles.empty(); }

// Writes the calls that draw some pieces, one after the other. A piece shares the call of those before it where both
// can be drawn together, and where that doesn't cost their pixels more than a call of its own.
class CallWriter {
public:
  explicit CallWriter(DrawList& list) : list(list) {}

  void Add(const Piece& piece, const Bounds& box, bool isClipped) {
    float covers = piece.texture ? Covers(box, list.camera) : 0;
    if (!FitsLast(piece, covers)) Begin(piece);
    auto& call = list.calls.back();
    // Shaders look for glyphs in the first one.
    if (Lacks(call, piece))
      call.textures.insert(HasGlyphs(*piece.texture) ? call.textures.begin() : call.textures.end(), piece.texture);
    covered += covers;
    around.Add(box);
    call.clipped |= isClipped;
    std::size_t at = list.indices.size(), count = piece.triangles.size();
    list.indices.resize(at + count);
    for (std::size_t i = 0; i < count; ++i) list.indices[at + i] = piece.place.first + piece.triangles[i];
    call.count = static_cast<std::uint32_t>(list.indices.size()) - call.first;
  }

private:
  DrawList& list;
  float covered = 0;  // by the pieces of the last call, 1 being all of the screen
  Bounds around = Bounds::Nothing();

  static bool HasGlyphs(const Texture& texture) { return texture.PixelFormat() == Texture::Distance; }
  static bool Lacks(const DrawCall& call, const Piece& piece) {
    return piece.texture && !std::ranges::count(call.textures, piece.texture);
  }
  // What each pixel of a call pays: it looks into all textures, whichever it needs, and five times more for glyphs.
  static float Lookups(std::size_t textures, bool glyphs) {
    return static_cast<float>(textures) + (glyphs ? 5.f : 0.f);
  }

  bool FitsLast(const Piece& piece, float covers) const {
    if (list.calls.empty()) return false;
    auto& call = list.calls.back();
    if (call.shader != piece.shader || call.state != piece.state || call.named != piece.named) return false;
    if (!piece.texture || call.textures.empty()) return true;
    std::size_t count = call.textures.size();
    bool isNew = Lacks(call, piece), glyphs = HasGlyphs(*piece.texture), had = HasGlyphs(*call.textures.front());
    if (isNew && (count == DrawList::MostTextures || (had && glyphs))) return false;
    constexpr float PriceOfCall = .1f;  // in lookups all over the screen; less only for who has no graphics card
    // What the pixels of both would pay beyond what they pay apart.
    float each = Lookups(count + isNew, had || glyphs);
    // Take a call with one plain texture over .3 of the screen and a piece with another over .04:
    // two lookups instead of one cost .3 + .04 = .34 more, so the piece gets a call of its own.
    // Over .05 and .04 it would be .09, and they share.
    float more = std::min(covered, Covers(around, list.camera)) * (each - Lookups(count, had)) +
                 covers * (each - Lookups(1, glyphs));
    return more <= PriceOfCall;
  }

  void Begin(const Piece& piece) {
    auto first = static_cast<std::uint32_t>(list.indices.size());
    list.calls.push_back({piece.shader, piece.state, {}, piece.named, first, 0});
    covered = 0;
    around = Bounds::Nothing();
  }
};

}  // namespace

DrawList& Drawing::Prepare(Camera& camera) {
  auto& view = *camera.view;
  bool isMixed = Update(camera);
  // Sorting has to come before FindVisible, which takes an earlier place for lying below and keeps
  // a pointer into the items.
  if (isMixed && !std::ranges::is_sorted(view.items, ComesBefore)) std::ranges::sort(view.items, ComesBefore);
  // FindVisible is asked first because it has to run in any case: it sets the marks that WriteList
  // goes by.
  if (FindVisible(view) || isMixed || view.changes != Renderer::Drawn::changes) {
    view.changes = Renderer::Drawn::changes;
    WriteList(view, view.list, 0, view.items.size());
    if (view.movingTo > view.movingFrom) WriteList(view, view.moving, view.movingFrom, view.movingTo);
  }
  return view.list;
}

bool Drawing::Update(Camera& camera) {
  auto& view = *camera.view;
  Planes planes(view.list.camera);
  Vec3 eye = camera.Object().Position(), ahead = camera.Object().DirectionToWorld({0, 0, 1});
  bool isMixed = false;
  for (int tries = 0; tries < 4; ++tries) {  // a renderer that refreshes may bring others
    isMixed |= Gather(view, camera.Layers);
    for (auto& item : view.items) {
      auto& renderer = *item.renderer;
      const ClipEdges& clip = item.clip < 0 ? Everywhere : gathered.areas[item.clip].edges;
      Renderer::Drawn::Update(renderer, clip);
      bool above = !renderer.InTreeOrder();
      float depth = above ? Dot(renderer.Object().Position() - eye, ahead) : 0;
      // Sorting puts the greater depth first, so this turns the order round: far ends at 10 and 50
      // become 99990 and 99950, and the nearer is drawn first, so that it can hide the other. Both
      // come before something without HidesByDepth at 30.
      if (above && renderer.drawn->HidesByDepth()) depth = 1e5f - FarEnd(renderer.drawn->world, eye, ahead);
      // A depth that isn't a number would break the strict order that std::sort relies on.
      if (!std::isfinite(depth)) depth = 0;
      int canvasOrder = gathered.OrderOf(item.canvas);
      if (canvasOrder != item.canvasOrder || renderer.Order != item.order || above != item.above) isMixed = true;
      item.canvasOrder = canvasOrder;
      item.order = renderer.Order;
      item.above = above;
      const Bounds& box = renderer.drawn->world;
      bool visible = canvasOrder >= camera.FromOrder && canvasOrder < camera.BelowOrder && !box.IsEmpty() &&
                     Meets(clip, box) && planes.Meet(box);
      // TellVisible compares this with the current frame. It is set by sight alone, so what the
      // ground hides counts as seen, too.
      if (visible) renderer.drawn->seen = Time::Frame();
      // How far away something is matters once it is seen: all people at home are out of the interface's sight.
      bool came = !std::exchange(item.inSight, visible) && visible && above;
      if (came || (visible && depth != item.depth)) isMixed = true;
      item.depth = depth;
    }
    if (gathered.version == Scene::Version()) break;
  }
  return isMixed;
}

bool Drawing::FindVisible(Camera::View& view) {
  // Searched from the top, as the uppermost picture that fills the screen hides the most. One in a
  // clip area doesn't count, since the area may leave parts of the screen open.
  auto first = std::find_if(view.items.rbegin(), view.items.rend(), [&](auto& item) {
    return item.inSight && item.clip < 0 && HidesAll(*item.renderer->drawn, view.list);
  });
  view.ground = first != view.items.rend() ? &*first : nullptr;
  bool changed = false;
  for (auto& item : view.items) {
    bool isHidden = &item < view.ground;
    bool visible = item.inSight && !isHidden && !IsClear(*item.renderer->drawn);
    if (visible) view.list.change = std::max(view.list.change, item.renderer->drawn->changed);
    if (std::exchange(item.visible, visible) != visible) changed = true;
  }
  return changed;
}

void Drawing::WriteList(Camera::View& view, DrawList& list, std::size_t from, std::size_t to) {
  auto& [calls, indices] = view.before;
  calls.swap(list.calls);
  indices.swap(list.indices);
  list.calls.clear();
  list.indices.clear();
  CallWriter writer(list);
  for (std::size_t i = from; i < std::min(to, view.items.size()); ++i) {
    auto& item = view.items[i];
    if (!item.visible) continue;
    auto& drawn = *item.renderer->drawn;
    for (auto& piece : drawn.pieces)
      if (IsDrawn(piece)) writer.Add(piece, drawn.world, item.clip >= 0);
  }
  bool same = list.indices == indices;
  // `changed` speaks of the indices alone, `change` of the calls as well: another texture in a
  // call makes the picture stale, though the indices are the same.
  if (!same) list.changed = true;
  if (!same || list.calls != calls) list.change = NewChange();
  calls.clear();  // and with them their textures
  if (indices.capacity() > 10'000 + 4 * list.indices.size()) std::vector<std::uint32_t>().swap(indices);
}

namespace {

// Where a box is on what a camera draws into, with a margin for soft edges.
PixelRect PixelsOf(const Bounds& box, const DrawView& view) {
  constexpr int Margin = 2;
  Vec2 from{1, 1}, to{-1, -1};
  for (int corner = 0; corner < 8; ++corner) {
    Vec3 at = view.camera.Project(
        {corner & 1 ? box.min.x : box.max.x, corner & 2 ? box.min.y : box.max.y, corner & 4 ? box.min.z : box.max.z});
    from = {std::min(from.x, at.x), std::min(from.y, at.y)};
    to = {std::max(to.x, at.x), std::max(to.y, at.y)};
  }
  auto pixel = [](float at, int size) {
    return static_cast<int>((std::clamp(at, -1.f, 1.f) * .5f + .5f) * static_cast<float>(size));
  };
  int left = std::max(0, pixel(from.x, view.size.x) - Margin), low = std::max(0, pixel(from.y, view.size.y) - Margin);
  int right = std::min(view.size.x, pixel(to.x, view.size.x) + Margin);
  int top = std::min(view.size.y, pixel(to.y, view.size.y) + Margin);
  return {left, low, std::max(0, right - left), std::max(0, top - low)};
}

// Where a part of the picture is that a piece shows.
PixelRect PixelsOf(const PixelRect& part, const Renderer::Drawn& drawn, const DrawView& view) {
  Vec3 corner = drawn.world.min, size = drawn.world.Size();
  Int2 all = drawn.pieces[0].texture->Size();
  Vec2 pixel{size.x / static_cast<float>(all.x), size.y / static_cast<float>(all.y)};
  Vec2 from = Vec2(static_cast<float>(part.x), static_cast<float>(part.y)) * pixel;
  Vec2 to = from + Vec2(static_cast<float>(part.width), static_cast<float>(part.height)) * pixel;
  Bounds box = Bounds::Nothing();
  box.Add(corner + Vec3(from));
  box.Add(corner + Vec3(to));
  return PixelsOf(box, view);
}

bool Overlap(PixelRect a, PixelRect b) {
  return a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
}

}  // namespace

// Those that overlap are one: `most` says how many times as large as both it may be.
void Drawing::Add(std::vector<PixelRect>& all, PixelRect part, float most) {
  for (std::size_t i = 0; i < all.size();) {
    auto [x, y, width, height] = all[i];
    int right = part.x + part.width, top = part.y + part.height;
    if (x > right || y > top || x + width < part.x || y + height < part.y) {
      ++i;
      continue;
    }
    right = std::max(right, x + width);
    top = std::max(top, y + height);
    int left = std::min(part.x, x), low = std::min(part.y, y);
    auto both = static_cast<float>(width * height + part.width * part.height);
    // Two squares of 10 side by side make 200 out of 200, once as large. At (0, 0) and (9, 9) they
    // would make 19 * 19 = 361, about 1.8 times, and with `most` at 1.5 they stay apart.
    if (static_cast<float>((right - left) * (top - low)) > most * both) {
      ++i;
      continue;
    }
    part.x = left;
    part.y = low;
    part.width = right - part.x;
    part.height = top - part.y;
    all.erase(all.begin() + static_cast<std::ptrdiff_t>(i));
    // The grown part may now reach some that were passed over, so the search begins again.
    i = 0;
  }
  all.push_back(part);
}

std::vector<PixelRect> Drawing::Covered(const Camera& camera) { return Covered(camera, 0, camera.view->items.size()); }

std::vector<PixelRect> Drawing::Covered(const Camera& camera, std::size_t from, std::size_t to) {
  std::vector<PixelRect> all;
  for (to = std::min(to, camera.view->items.size()); from < to; ++from)
    if (auto& item = camera.view->items[from]; item.visible)
      Add(all, PixelsOf(item.renderer->drawn->world, camera.view->list));
  return all;
}

std::size_t Drawing::StateOf(const Camera& camera, PixelRect part) {
  std::size_t state = 0;
  // The factor makes the order count: changes 3 and 5 give 3'000'014, while 5 and 3 give
  // 5'000'018. Overflow merely wraps.
  auto add = [&](Change change) { state = state * 1'000'003 + change; };  // each change has a number of its own
  for (auto& item : camera.view->items) {
    auto& drawn = *item.renderer->drawn;
    if (!item.visible || !Overlap(PixelsOf(drawn.world, camera.view->list), part)) continue;
    add(drawn.changed);
    for (auto& piece : drawn.pieces) {
      if (piece.texture) add(Player::LastChange(*piece.texture));
      for (auto& texture : piece.named)
        if (texture) add(Player::LastChange(*texture));
    }
  }
  return state;
}

Unshown Drawing::Changed(const Camera& camera) {
  auto& view = *camera.view;
  Unshown changed;
  auto since = view.list.played;
  // For a new view, a perspective or after a loss on the card nothing is compared, and the result
  // goes back without isKnown being set here.
  if (view.isNew || !camera.Orthographic || Player::LastLoss() > since) return changed;
  auto isNew = [&](const std::shared_ptr<Texture>& texture) { return texture && Player::LastChange(*texture) > since; };
  const Shader* shader = nullptr;  // of the last piece: most have the same
  bool isShaderNew = false;
  changed.isKnown = true;
  for (auto& box : view.gone) Add(changed.parts, PixelsOf(box, view.list), Loose);
  std::size_t visible = 0, last = 0;  // items so far, and up to the last change
  changed.below = view.items.size();
  // Say that of five visible items only the third has changed: `below` becomes 2 there, `last`
  // ends at 3, and `above` is 5 - 3 = 2. So two below and two above have stayed the same.
  auto note = [&] {
    changed.below = std::min(changed.below, visible);
    last = visible;
  };
  int rank = -1;  // the highest so far
  for (auto& item : view.items) {
    auto& drawn = *item.renderer->drawn;
    bool wasVisible = item.rank >= 0;
    if (!item.visible && !wasVisible) continue;
    if (wasVisible && item.rank != rank + 1) note();  // something that lay in between has gone, or lies elsewhere now
    bool same = item.visible == wasVisible && item.rank > rank && drawn.changed <= since;
    rank = std::max(rank, item.rank);
    std::vector<PixelRect> parts;  // all that has changed, if there are any
    for (auto& piece : drawn.pieces) {
      if (piece.shader && std::exchange(shader, piece.shader.get()) != piece.shader.get())
        isShaderNew = Player::HasChanged(*shader, since);
      // A picture shown as it is needs drawing only where its texture changed. If the texture is
      // new but no parts are named, the next statement takes the whole item as changed.
      if (same && ShowsAsItIs(piece) && isNew(piece.texture)) parts = Player::ChangedSince(*piece.texture, since);
      same = same && !(piece.shader && isShaderNew) && (!isNew(piece.texture) || !parts.empty()) &&
             std::ranges::none_of(piece.named, isNew);
    }
    bool rests = same && parts.empty();
    if (!rests) note();
    visible += item.visible;
    if (rests) continue;
    last = visible;
    if (same) {
      for (auto& part : parts) Add(changed.parts, PixelsOf(part, drawn, view.list), Loose);
      continue;
    }
    if (wasVisible) Add(changed.parts, PixelsOf(item.shown, view.list), Loose);
    if (item.visible) Add(changed.parts, PixelsOf(drawn.world, view.list), Loose);
  }
  // The last picture had more visible items above the highest one met here, and they have gone.
  if (rank + 1 != view.shown) note();
  changed.above = visible - last;
  return changed;
}

std::pair<std::size_t, std::size_t> Drawing::Between(const Camera& camera, std::size_t below, std::size_t above) {
  auto& items = camera.view->items;
  std::size_t from = 0, to = items.size();
  // Hidden items use up nothing: with visible, hidden, visible, visible and 1 for both counts, the
  // result is 1 to 3. Neither count may exceed the number of visible items, as nothing else ends
  // the loops.
  for (; below > 0; ++from) below -= items[from].visible;
  for (; above > 0; --to) above -= items[to - 1].visible;
  return {from, to};
}

float Drawing::Around(const Camera& camera, std::size_t from, std::size_t to) {
  float covered = 0;
  auto& items = camera.view->items;
  for (std::size_t i = 0; i < items.size(); ++i) {
    if (!items[i].visible || (i >= from && i < to)) continue;
    // A mark, outside or depth in a piece beyond the range makes the whole answer 0, so 0 doesn't
    // mean that nothing lies there.
    auto& drawn = *items[i].renderer->drawn;
    for (auto& piece : drawn.pieces)
      if (piece.state.mark || piece.state.outside || piece.state.depth) return 0;
    covered += std::min(1.f, Covers(drawn.world, camera.view->list.camera));
  }
  return covered;
}

DrawList& Drawing::ListOf(Camera& camera, std::size_t from, std::size_t to) {
  auto& view = *camera.view;
  if (view.movingFrom != from || view.movingTo != to) {
    view.movingFrom = from;
    view.movingTo = to;
    WriteList(view, view.moving, from, to);
  }
  // Copied on each call, even if the range is the same: the camera's view may have changed without
  // the calls being written again.
  static_cast<DrawView&>(view.moving) = view.list;
  return view.moving;
}

void Drawing::Play(Camera& camera, std::size_t from, std::size_t to, RenderTexture& image, bool clear) {
  DrawList list;
  static_cast<DrawView&>(list) = camera.view->list;
  WriteList(*camera.view, list, from, to);
  list.target = &image;
  if (clear) {
    list.clearColor = true;
    list.background = {0, 0, 0, 0};
  }
  Player::Play(list);
}

std::vector<DrawCall> Drawing::CallsIn(const Camera::View& view, PixelRect part) {
  constexpr std::uint32_t Few = 3'000;  // corners of others in between are drawn, too, rather than one more call
  std::vector<DrawCall> calls;
  const DrawCall *call = view.list.calls.data(), *last = nullptr;
  std::uint32_t at = 0;
  // The walk has to skip just what WriteList skips, since `at` counts along with the indices it
  // wrote. `call` moves on once its last index is passed.
  for (auto& item : view.items) {
    if (!item.visible) continue;
    auto& drawn = *item.renderer->drawn;
    bool isThere = Overlap(PixelsOf(drawn.world, view.list), part);
    for (auto& piece : drawn.pieces) {
      if (!IsDrawn(piece)) continue;
      std::uint32_t from = at;
      at += static_cast<std::uint32_t>(piece.triangles.size());
      if (from == call->first + call->count) ++call;
      if (!isThere) continue;
      // Two pieces of 6 indices at 0 and 600 leave a gap of 594 and become one call of 606; beyond
      // a gap of 3'000 a new one begins. Pieces from different calls are kept apart.
      if (call != last || from - calls.back().first - calls.back().count > Few) {
        calls.push_back(*call);
        calls.back().first = from;
        last = call;
      }
      calls.back().count = at - calls.back().first;
    }
  }
  return calls;
}

void Drawing::PlayPart(Camera& camera, PixelRect part) {
  auto& list = camera.view->list;
  // CallsIn reads the full calls before the exchange replaces them. The indices stay as they are,
  // so the calls must come back afterwards.
  auto all = std::exchange(list.calls, CallsIn(*camera.view, part));
  Player::Play(list);
  list.calls = std::move(all);
}

void Drawing::PlayWithin(Camera& camera, PixelRect part, RenderTexture& image) {
  auto& list = camera.view->list;
  DrawView usual = list;
  list.target = &image;
  list.part = part;
  auto* ground = camera.view->ground;
  auto* piece = ground ? &ground->renderer->drawn->pieces[0] : nullptr;
  if (piece && piece->texture->Size() == image.Size()) {  // a copy takes no time, and drawing it does
    Player::Copy(*piece->texture, image, part);
    auto count = static_cast<std::uint32_t>(piece->triangles.size());
    // Whatever lies below the ground is hidden, so its indices open the first call: with 6 of them
    // in a call of 606 from 0, 600 from 6 are left to draw.
    auto& first = list.calls.front();
    first.first += count;
    first.count -= count;
    // Clearing now would wipe out the copy.
    list.clearColor = false;
    Player::Play(list);
    first.first -= count;
    first.count += count;
  } else {
    Player::Play(list);
  }
  static_cast<DrawView&>(list) = usual;
}

void Drawing::SetShown(Camera& camera) {
  auto& view = *camera.view;
  view.isNew = false;
  view.gone.clear();
  view.shown = 0;
  // Ranks count visible items only: visible, hidden, visible gives 0, -1, 1 and a `shown` of 2. By
  // gaps in them Changed finds what has gone or moved.
  for (auto& item : view.items) {
    item.shown = item.visible ? item.renderer->drawn->world : Bounds::Nothing();
    item.rank = item.visible ? view.shown++ : -1;
  }
}

int Drawing::Gathering() { return gathered.version == Scene::Version() ? gathered.number : -1; }

void Drawing::TellVisible() {
  static std::vector<Ref<Renderer>> shown;
  // The hooks are called only after both loops, since they may run code that removes renderers;
  // hence the second test of each Ref.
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
    if (visible) CallHooks(renderer->Object(), hook::OnVisible, [](Component& one) { one.OnVisible(); });
    else CallHooks(renderer->Object(), hook::OnInvisible, [](Component& one) { one.OnInvisible(); });
  }
}

}  // namespace engine
