/*
 * Makes the triangles of images and their effects, and works out how groups fade them and whether
 * they can be touched. Refresh compares what a graphic shows with what it was last filled with,
 * and has it rebuilt only when that differs; Build then fills it and lets the effects rewrite the
 * result. Fading goes through the tint and needs no new triangles. Groups and effects are looked
 * up again when the scene's version changes, so whatever moves or switches them has to change that
 * version.
 */
#include "engine/ui/graphic.h"

#include "engine/scene/guarded.h"
#include "engine/scene/scene.h"

namespace engine {

REFLECT_ENUM(Image::FillKind, None, FromLeft, FromRight, FromBottom, FromTop, Circle)
REFLECT(CanvasGroup, Component, Alpha, TakesTouches, IsBehind)
REFLECT(Mask, ClipArea)
REFLECT(Graphic, Renderer, Color, TakesTouches)
REFLECT(Image, Graphic, Sprite, Sliced, BorderScale, Tiled, KeepAspect, Additive, FillBy, Amount, SetNativeSize)
REFLECT(RawImage, Graphic, Part)
REFLECT(HitArea, Graphic, Outset)
REFLECT(MeshEffect, Component)
REFLECT(Shadow, MeshEffect, Color, Offset, Softness)
REFLECT(Outline, MeshEffect, Color, Width)

// ---- groups ----

CanvasGroup* CanvasGroup::Above(const Node& node) {
  // Begins at the node itself and passes over groups that are switched off.
  for (auto* at = &node; at; at = at->Parent())
    if (auto* group = at->Get<CanvasGroup>(); group && group->IsEnabled()) return group;
  return nullptr;
}

// The search begins at the parent: Above would otherwise find this group itself, and ShownAlpha
// would never end.
CanvasGroup* CanvasGroup::Next() const {
  // Changes around what is inactive don't count as such of the scene.
  if (!IsActive() || std::exchange(version, Scene::Version()) != Scene::Version())
    next = Object().Parent() ? Above(*Object().Parent()) : nullptr;
  return next;
}

float CanvasGroup::ShownAlpha() const {
  constexpr float Opaque = .8f;  // enough to hide what lies behind
  auto* above = Next();
  float group = above ? above->ShownAlpha() : 1;
  // What is behind appears only in the last fifth of the fade: with the group at .8 it is still at
  // 0, at .9 it is at half, at 1 it is whole.
  return Alpha * (IsBehind ? std::max(0.f, (group - Opaque) / (1 - Opaque)) : group);
}

bool CanvasGroup::ShownTakesTouches() const {
  auto* above = Next();
  return TakesTouches && (!above || above->ShownTakesTouches());
}

void CanvasGroup::OnLateUpdate() {
  // The values are compared once a frame, so several changes within one frame are told once, and a
  // change that was taken back not at all.
  if (std::exchange(seen, {Alpha, TakesTouches}) == std::pair(Alpha, TakesTouches)) return;
  for (auto* component : Object().AllBelow<Component>())
    if (component->hooks & hook::OnGroupChanged && component->IsActive())
      Guarded(*component, "OnGroupChanged", [&] { component->OnGroupChanged(); });
}

// ---- graphics ----

void Graphic::Refresh() {
  // HasChanged comes first because it also notes the present look; behind a comparison that is
  // already true it would be skipped, and the same change would be found again in the next frame.
  bool stale = HasChanged() || Object().Size() != filledSize, mixes = HasOwnColors();
  if (std::exchange(version, Scene::Version()) != Scene::Version()) {
    group = CanvasGroup::Above(Object());
    std::vector<MeshEffect*> now;
    for (auto& component : Object().Components())
      if (auto* effect = dynamic_cast<MeshEffect*>(component.get()); effect && effect->IsActive())
        now.push_back(effect);
    // The order counts too, since each effect works on what the one before it has left.
    stale |= now != effects;
    effects = std::move(now);
  }
  for (auto* effect : effects) {
    // Each effect is asked, even when the triangles are stale already, so that all of them note
    // their present values.
    stale |= effect->HasChanged();
    mixes |= effect->MixesColors();
  }
  float alpha = group ? group->ShownAlpha() : 1;
  // Mixed colours are in the triangles, so a new one needs new triangles. Otherwise the tint is
  // enough.
  stale |= mixes != ownColors || (mixes && !(shown == Color));
  ownColors = mixes;
  shown = Color;
  if (stale) Rebuild();
  // With mixed colours the tint carries only the fading, else the graphic's own colour would count
  // twice.
  Tint(mixes ? engine::Color{1, 1, 1, alpha} : Color.WithAlpha(Color.a * alpha));
}

void Graphic::Build(Geometry& geometry) {
  filledSize = Object().Size();
  Fill(geometry);
  // Before the effects run, so that their copies can take another colour while the original keeps
  // this one.
  if (ownColors && !HasOwnColors()) {
    auto color = PackColor(Color);
    for (auto& vertex : geometry.vertices) vertex.color = color;
  }
  // Effects build on each other in the order of the components: an outline makes 54 vertices of
  // the 6 of a plain image, and a hard shadow after it makes 108, as it also falls from the
  // outline.
  for (auto& component : Object().Components())
    if (auto* effect = dynamic_cast<MeshEffect*>(component.get()); effect && effect->IsActive())
      effect->Change(geometry);
}

// The point must lie in the touch rectangle and within every active clip area above, each tested
// in its own space so that turned and scaled nodes work. The groups have the last word.
bool Graphic::Contains(Vec3 world) const {
  if (!TakesTouches || !TouchRect().Contains(Object().ToLocal(world))) return false;
  for (auto* node = Object().Parent(); node; node = node->Parent())
    if (auto* mask = node->Get<ClipArea>();
        mask && mask->IsActive() && !node->LocalRect().Contains(node->ToLocal(world)))
      return false;
  auto* group = CanvasGroup::Above(Object());
  return !group || group->ShownTakesTouches();
}

Rect HitArea::TouchRect() const {
  Rect rect = Object().LocalRect();
  // The rectangle grows on both sides, hence twice in size: 40 wide with an outset of 10 becomes
  // 60.
  return {rect.x - Outset, rect.y - Outset, rect.width + 2 * Outset, rect.height + 2 * Outset};
}

// ---- images ----

void Image::SetNativeSize() {
  if (!Sprite) return;
  Object().SetSize(0, Sprite->Size().x);
  Object().SetSize(1, Sprite->Size().y);
}

static int IdOf(const std::shared_ptr<Texture>& texture) { return texture ? texture->Id() : 0; }

bool Image::HasChanged() {
  Look now{.sliced = Sliced,
           .tiled = Tiled,
           .keepAspect = KeepAspect,
           .additive = Additive,
           .by = FillBy,
           .amount = Amount,
           .borderScale = BorderScale};
  if (Sprite) {
    now.sprite = &*Sprite;
    now.texture = IdOf(Sprite->Texture);
    now.place = Sprite->Place;
  }
  // The new look is stored even as it is compared, so each change is reported once.
  if (std::exchange(filled, now) == now) return false;
  Set("_Additive", Additive ? 1.f : 0.f);
  return true;
}

namespace {

// The two triangles have corners of their own: effects move them apart.
void AddLoose(Geometry& geometry, Vec2 from, Vec2 to, Vec2 uvFrom, Vec2 uvTo) {
  auto corner = [&](bool right, bool top) {
    // The index is the number of vertices before the new one is added, which is the place that it
    // gets.
    geometry.triangles.push_back(static_cast<std::uint16_t>(geometry.vertices.size()));
    geometry.vertices.push_back(
        {{right ? to.x : from.x, top ? to.y : from.y}, {right ? uvTo.x : uvFrom.x, top ? uvTo.y : uvFrom.y}});
  };
  corner(false, false);
  corner(false, true);
  corner(true, true);
  corner(true, true);
  corner(true, false);
  corner(false, false);
}

// A pie from the top, clockwise, cut out of the rectangle.
void AddPie(Geometry& geometry, Vec2 from, Vec2 to, Vec2 uvFrom, Vec2 uvTo, float amount) {
  // Takes places in the unit square and puts them into the rectangle and the texture alike, so the
  // picture is cut and not distorted.
  auto add = [&](Vec2 at) {
    auto& vertex = geometry.vertices.emplace_back();
    vertex.position = {Lerp(from.x, to.x, at.x), Lerp(from.y, to.y, at.y), 0};
    vertex.uv = {Lerp(uvFrom.x, uvTo.x, at.x), Lerp(uvFrom.y, uvTo.y, at.y)};
  };
  auto edge = [](float turn) {  // where a ray from the middle leaves the unit square
    Vec2 ray{std::sin(turn * 2 * Pi), std::cos(turn * 2 * Pi)};
    // Stretches the ray until its longer side is .5: at a turn of .125 it is (.71, .71) and ends
    // in the corner (1, 1).
    return Vec2{.5f, .5f} + ray * (.5f / std::max(std::abs(ray.x), std::abs(ray.y)));
  };
  add({.5f, .5f});
  add({.5f, 1});
  // The corners of the square lie at odd eighths of a turn. Those already passed need a vertex, or
  // the pie would be cut straight across them. An amount of .5 passes two and gives three
  // triangles.
  for (float corner : {.125f, .375f, .625f, .875f})
    if (corner < amount) add(edge(corner));
  add(edge(amount));
  // A fan around vertex 0, the middle, so the geometry has to be empty when the pie is begun.
  for (std::uint16_t i = 2; i < geometry.vertices.size(); ++i)
    geometry.triangles.insert(geometry.triangles.end(), {0, static_cast<std::uint16_t>(i - 1), i});
}

void AddTiles(Geometry& geometry, Vec2 from, Vec2 to, const Sprite& sprite) {
  // The size must be above 0 on both axes, or the loops would not get on; Fill sees to that.
  Vec2 size = sprite.Size(), uvFrom = sprite.UvFrom(), uvTo = sprite.UvTo();
  // Indices have 16 bits. The limit is tested before each tile of 6 vertices, so there are at most
  // 65004.
  for (float top = to.y; top > from.y; top -= size.y)
    for (float left = from.x; left < to.x && geometry.vertices.size() < 65'000; left += size.x) {
      // The last tile of a row or column is cut, with its texture: 250 units with tiles of 100
      // take 1, 1 and .5.
      Vec2 part{std::min(1.f, (to.x - left) / size.x), std::min(1.f, (top - from.y) / size.y)};
      AddLoose(geometry, {left, top - size.y * part.y}, {left + size.x * part.x, top},
               {uvFrom.x, Lerp(uvTo.y, uvFrom.y, part.y)}, {Lerp(uvFrom.x, uvTo.x, part.x), uvTo.y});
    }
}

// Nine quads, column by column from the lower left. Borders shrink together when there is too little room.
void AddSliced(Geometry& geometry, Vec2 from, Vec2 to, const Sprite& sprite, float scale) {
  auto borders = sprite.Borders;
  for (float& border : borders) border *= scale;
  auto [left, top, right, bottom] = borders;
  Vec2 size = to - from, whole = sprite.Size() * scale, uvFrom = sprite.UvFrom(), uvTo = sprite.UvTo();
  // Borders of 30 and 30 in a width of 40 shrink by 2/3 to 20 each. The 1 keeps a sprite without
  // borders on an axis from dividing by zero.
  float fit = std::min({1.f, size.x / std::max(1.f, left + right), size.y / std::max(1.f, top + bottom)});
  float x[4] = {from.x, from.x + left * fit, to.x - right * fit, to.x};
  float y[4] = {from.y, from.y + bottom * fit, to.y - top * fit, to.y};
  // Parts of the whole sprite, in which the scale cancels out. Shrunken borders still show their
  // whole texture: a border of 20 in 100 ends at .2, however narrow it is drawn.
  float u[4] = {0, left / whole.x, 1 - right / whole.x, 1}, v[4] = {0, bottom / whole.y, 1 - top / whole.y, 1};
  for (int column = 0; column < 3; ++column)
    for (int row = 0; row < 3; ++row)
      AddLoose(geometry, {x[column], y[row]}, {x[column + 1], y[row + 1]},
               {Lerp(uvFrom.x, uvTo.x, u[column]), Lerp(uvFrom.y, uvTo.y, v[row])},
               {Lerp(uvFrom.x, uvTo.x, u[column + 1]), Lerp(uvFrom.y, uvTo.y, v[row + 1])});
}

}  // namespace

void Image::Fill(Geometry& geometry) {
  Rect rect = Object().LocalRect();
  Vec2 from = rect.Min(), to = rect.Max(), uvFrom{}, uvTo{1, 1};
  if (Sprite) {
    geometry.texture = Sprite->Texture;
    uvFrom = Sprite->UvFrom();
    uvTo = Sprite->UvTo();
    Vec2 size = Sprite->Size();
    bool hasSize = size.x > 0 && size.y > 0;
    // Tiles always fill the whole rectangle: aspect, borders and amount are not looked at.
    if (Tiled && hasSize) return AddTiles(geometry, from, to, *Sprite);
    if (KeepAspect && hasSize) {
      // The tighter side decides: a sprite of 200 by 100 in a square of 100 is drawn 100 by 50, in
      // the middle.
      float scale = std::min(rect.width / size.x, rect.height / size.y);
      Vec2 half = size * scale * .5f, middle = rect.Center();
      from = middle - half;
      to = middle + half;
    }
  }
  float amount = Clamp01(Amount);
  // Must come before the sliced bar, which would keep its ends even at 0.
  if (FillBy != None && amount <= 0) return;
  if (Sprite && Sliced && BorderScale != 0 && Sprite->Borders != std::array<float, 4>{}) {
    // A bar keeps its ends: it gets shorter, until it is as long as it is high.
    float whole = to.x - from.x, length = std::max(amount * whole, std::min(whole, to.y - from.y));
    // A bar 300 long and 20 high is 20 long at an amount of .05, not 15, so that its round ends
    // stay whole.
    if (FillBy == FromLeft) to.x = from.x + length;
    if (FillBy == FromRight) from.x = to.x - length;
    return AddSliced(geometry, from, to, *Sprite, BorderScale);
  }
  // A full circle is the plain rectangle below.
  if (FillBy == Circle && amount < 1) return AddPie(geometry, from, to, uvFrom, uvTo, amount);
  int axis = FillBy == FromBottom || FillBy == FromTop ? 1 : 0;
  if (FillBy == FromLeft || FillBy == FromBottom) {
    // Place and texture are cut by the same part, so that the picture is uncovered and not
    // squeezed.
    to[axis] = Lerp(from[axis], to[axis], amount);
    uvTo[axis] = Lerp(uvFrom[axis], uvTo[axis], amount);
  } else if (FillBy == FromRight || FillBy == FromTop) {
    // From the far end: between 0 and 100 an amount of .25 leaves 75 to 100.
    from[axis] = Lerp(to[axis], from[axis], amount);
    uvFrom[axis] = Lerp(uvTo[axis], uvFrom[axis], amount);
  }
  AddLoose(geometry, from, to, uvFrom, uvTo);
}

bool RawImage::HasChanged() {
  // New pixels in the same texture need no new triangles; only another texture or part does.
  std::pair now(IdOf(Texture), Part);
  return std::exchange(filled, now) != now;
}

void RawImage::Fill(Geometry& geometry) {
  // Unlike an image without a sprite, which is a plain rectangle, this draws nothing.
  if (!Texture) return;
  geometry.texture = Texture;
  Rect rect = Object().LocalRect();
  AddLoose(geometry, rect.Min(), rect.Max(), Part.Min(), Part.Max());
}

// ---- effects ----

namespace {
// Copies of what is there, below it.
void AddBelow(Geometry& geometry, std::span<const Vec2> offsets, std::uint32_t color) {
  // The original is taken out and added again as the last, because later triangles are drawn over
  // earlier ones.
  auto vertices = std::exchange(geometry.vertices, {});
  auto triangles = std::exchange(geometry.triangles, {});
  auto add = [&](Vec2 offset, bool own) {
    auto first = geometry.vertices.size();
    // What would go beyond 16-bit indices is left out whole, so no index wraps around.
    if (first + vertices.size() > 65'535) return;
    for (auto vertex : vertices) {
      vertex.position += Vec3(offset);
      if (!own) vertex.color = color;
      geometry.vertices.push_back(vertex);
    }
    for (auto index : triangles) geometry.triangles.push_back(static_cast<std::uint16_t>(first + index));
  };
  for (Vec2 offset : offsets) add(offset, false);
  add({}, true);
}
}  // namespace

void Shadow::Change(Geometry& geometry) {
  if (Color.a <= 0) return;
  if (Softness <= 0) return AddBelow(geometry, {{Offset}}, PackColor(Color));
  std::array<Vec2, 9> offsets;  // many faint ones
  // Eight copies in a ring, by turns at the whole and at half the softness, and the ninth in the
  // middle.
  for (int i = 0; i < 9; ++i)
    offsets[i] =
        Offset + Vec2{std::cos(i * Pi / 4), std::sin(i * Pi / 4)} * (i == 8 ? 0 : Softness * (i % 2 ? .5f : 1));
  // Where all nine lie over each other they give the wanted alpha: for .5 each has about .074, as
  // 1 - .926^9 is .5. At an alpha of 1 each copy would be opaque and the edge hard, hence the .99.
  AddBelow(geometry, offsets, PackColor(Color.WithAlpha(1 - std::pow(1 - std::min(Color.a, .99f), 1 / 9.f))));
}

void Outline::Change(Geometry& geometry) {
  std::array<Vec2, 8> offsets;
  // Eight directions at the same distance: with a width of 4 the copies lie at (4, 0), (2.83,
  // 2.83) and so on.
  for (int i = 0; i < 8; ++i) offsets[i] = Vec2{std::cos(i * Pi / 4), std::sin(i * Pi / 4)} * Width;
  AddBelow(geometry, offsets, PackColor(Color));
}

}  // namespace engine
