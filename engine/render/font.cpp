/*
 * Turns the outlines of glyphs, read with HarfBuzz, into distance fields on one page that the
 * fonts share. Font::Place takes an outline, reserves room for it and leaves an Order;
 * GlyphPage::Texture draws the waiting orders and copies them to the page, so it has to be asked
 * after the glyphs have been placed. When the page is full, Place answers an empty place, and
 * GlyphPage::Version starts a new page in a later frame; each Font then forgets its places. Rare
 * signs come by download, and Font::Version tells when it is worth asking for them again.
 */
#include "engine/render/font.h"

#include <fmt/format.h>
#include <hb-ot.h>

#include <atomic>
#include <thread>

#include "engine/assets/content_server.h"
#include "engine/async/waits.h"
#include "engine/async/worker.h"
#include "engine/core/time.h"
#include "engine/render/player.h"

namespace engine {
namespace {

struct Segment {
  Vec2 from, to;
};

// Collects an outline as straight pieces, in texels.
struct Pen {
  float scale;
  std::vector<Segment> outline;
  Vec2 at, start;

  void Line(Vec2 to) {
    // Points that coincide add nothing, for Measure and WithoutInner divide by the length of a
    // piece.
    if (to.x != at.x || to.y != at.y) outline.push_back({at, to});
    at = to;
  }
  void Curve(Vec2 b, Vec2 c, Vec2 d) {  // less than 0.05 texels off
    Vec2 a = at;
    // The gap between curve and chords shrinks with the square of their number, so that is
    // sqrt(bend / .05). From 0,0 over 0,10 and 10,10 to 10,0, bend is about 10.6, which takes 15
    // pieces; a straight one with even steps takes 1.
    float bend = std::max(Length(a - b * 2 + c), Length(b - c * 2 + d)) * .75f;
    int pieces = std::max(1, static_cast<int>(std::ceil(std::sqrt(bend / .05f))));
    for (int i = 1; i <= pieces; ++i) {
      float t = static_cast<float>(i) / static_cast<float>(pieces), u = 1 - t;
      Line(a * (u * u * u) + b * (3 * u * u * t) + c * (3 * u * t * t) + d * (t * t * t));
    }
  }
};

hb_draw_funcs_t* PenFunctions() {
  auto* all = hb_draw_funcs_create();
  using Functions = hb_draw_funcs_t;
  using State = hb_draw_state_t;
  static constexpr auto pen = [](void* data) -> Pen& { return *static_cast<Pen*>(data); };
  auto move = [](Functions*, void* data, State*, float x, float y, void*) {
    pen(data).at = pen(data).start = Vec2{x, y} * pen(data).scale;
  };
  auto line = [](Functions*, void* data, State*, float x, float y, void*) {
    pen(data).Line(Vec2{x, y} * pen(data).scale);
  };
  auto curve = [](Functions*, void* data, State*, float bx, float by, float cx, float cy, float x, float y, void*) {
    float scale = pen(data).scale;
    pen(data).Curve(Vec2{bx, by} * scale, Vec2{cx, cy} * scale, Vec2{x, y} * scale);
  };
  auto close = [](Functions*, void* data, State*, void*) { pen(data).Line(pen(data).start); };
  hb_draw_funcs_set_move_to_func(all, move, nullptr, nullptr);
  hb_draw_funcs_set_line_to_func(all, line, nullptr, nullptr);
  hb_draw_funcs_set_cubic_to_func(all, curve, nullptr, nullptr);
  hb_draw_funcs_set_close_path_func(all, close, nullptr, nullptr);
  return all;
}

// A glyph that has its place on the page, but no picture yet.
struct Order {
  std::vector<Segment> outline;  // in texels of its field
  Int2 size, at;
  float scale;
  std::vector<std::uint16_t> field;
};

// How often the outline runs around a point.
int Winding(const std::vector<Segment>& outline, Vec2 p) {
  // Counts the pieces crossed to the left of the point, upward ones as 1 and downward ones as -1.
  // The one-sided comparison of heights keeps a corner at the height of the point from counting
  // twice.
  int winding = 0;
  for (auto& [a, b] : outline)
    if ((a.y <= p.y) != (b.y <= p.y) && a.x + (p.y - a.y) * (b.x - a.x) / (b.y - a.y) < p.x)
      winding += a.y < b.y ? 1 : -1;
  return winding;
}

// Some glyphs are made of overlapping shapes. Leaves only what divides inside from outside.
std::vector<Segment> WithoutInner(const std::vector<Segment>& outline) {
  std::vector<Segment> outer;
  for (auto& [a, b] : outline) {
    // Cut to one texel at most, 2.5 becoming three pieces, as an edge may enter another shape
    // midway. A piece stays if one of the two points .01 texels beside its middle lies outside.
    int pieces = static_cast<int>(std::ceil(Length(b - a)));
    Vec2 step = (b - a) / static_cast<float>(pieces), beside = Vec2{-step.y, step.x} * (.01f / Length(step));
    for (int i = 0; i < pieces; ++i) {
      Vec2 from = a + step * static_cast<float>(i), middle = from + step * .5f;
      if (!Winding(outline, middle + beside) || !Winding(outline, middle - beside))
        outer.push_back({from, from + step});
    }
  }
  return outer;
}

// The squared distance of each texel to the nearest piece of an outline.
void Measure(const std::vector<Segment>& outline, Int2 size, float reach, std::vector<float>& nearest) {
  for (auto& [a, b] : outline) {
    float length = Length(b - a);
    Vec2 along = (b - a) / length;
    auto [low, high] = std::minmax(a.y, b.y);
    auto [left, right] = std::minmax(a.x, b.x);
    int top = std::min(size.y - 1, static_cast<int>(high + reach));
    for (int y = std::max(0, static_cast<int>(low - reach)); y <= top; ++y) {
      float py = static_cast<float>(y) + .5f, beyond = std::max({0.f, low - py, py - high});
      // Half the width that the reach still has in this row: with a reach of 5, a row 3 above the
      // piece gets 4 to each side.
      float half = std::sqrt(std::max(0.f, reach * reach - beyond * beyond));
      int from = std::max(0, static_cast<int>(left - half)), to = std::min(size.x - 1, static_cast<int>(right + half));
      float* __restrict row = &nearest[static_cast<std::size_t>(y * size.x)];
      Vec2 first = Vec2{.5f, py} - a;
      for (int x = from; x <= to; ++x) {
        float dx = first.x + static_cast<float>(x);
        float forward = dx * along.x + first.y * along.y, aside = dx * along.y - first.y * along.x;
        // How far the texel lies beyond the nearer end, 0 between the two: for a length of 5,
        // forward 7 gives 2 and forward -1 gives -1.
        float past = forward - std::min(std::max(forward, 0.f), length);
        row[x] = std::min(row[x], past * past + aside * aside);
      }
    }
  }
}

std::uint16_t ToHalf(float value) {
  // Adding half of the last bit kept rounds to the nearest; what is below the smallest normal half
  // becomes 0. The exponent goes down by 112: 1 is 0x3F800000 and becomes 0x3C00.
  auto bits = std::bit_cast<std::uint32_t>(value), size = (bits & 0x7FFFFFFF) + 0x1000;
  return static_cast<std::uint16_t>((bits >> 16 & 0x8000) | (size < 0x38800000 ? 0 : (size - 0x38000000) >> 13));
}

void Draw(Order& order) {
  const auto [width, height] = order.size;
  std::vector<int> windings(static_cast<std::size_t>((width + 1) * height));  // how they change along each row
  for (auto& [a, b] : order.outline) {
    auto [low, high] = std::minmax(a.y, b.y);
    for (int y = static_cast<int>(std::ceil(low - .5f)); static_cast<float>(y) + .5f < high; ++y) {
      float x = a.x + (static_cast<float>(y) + .5f - a.y) * (b.x - a.x) / (b.y - a.y);
      // Noted at the first texel whose centre isn't left of the crossing: 2.7 goes to column 3. A
      // crossing beyond the last centre needs the extra column.
      windings[static_cast<std::size_t>(y * (width + 1) + static_cast<int>(std::ceil(x - .5f)))] += a.y < b.y ? 1 : -1;
    }
  }
  bool overlaps = false;
  // The sum may run on from row to row, for a closed outline brings it back to 0 at the end of
  // each. More than one turn means that shapes overlap, and just then the slow WithoutInner is
  // needed.
  for (std::size_t i = 1; i < windings.size(); ++i) overlaps |= std::abs(windings[i] += windings[i - 1]) > 1;

  const float reach = GlyphPage::Reach * order.scale;
  std::vector<float> nearest(static_cast<std::size_t>(width * height), reach * reach);
  Measure(overlaps ? WithoutInner(order.outline) : order.outline, order.size, reach, nearest);
  order.field.resize(nearest.size());
  for (int y = 0, i = 0; y < height; ++y)
    for (int x = 0; x < width; ++x, ++i) {
      float distance = std::sqrt(nearest[i]) / order.scale;
      // `windings` has one column more, so y more entries lie before this texel. Inside counts as
      // positive.
      order.field[i] = ToHalf(windings[static_cast<std::size_t>(i + y)] ? distance : -distance);
    }
}

// Shared out among the threads: a page full of Chinese has hundreds.
void DrawAll(std::vector<Order>& orders) {
  struct Batch {
    std::span<Order> orders;
    std::atomic<std::size_t> next = 0, done = 0;
    void Work() {
      // `next` gives each order to one thread; `done` goes up after it is drawn. A late worker
      // gets a number past the end and leaves the orders alone, which may be gone by then.
      for (std::size_t i; (i = next++) < orders.size(); ++done) Draw(orders[i]);
    }
  };
  auto batch = std::make_shared<Batch>();  // a worker may come when all is done
  batch->orders = orders;
  // One helper for each eight begun beyond the first 8, four at most: 20 orders get two. This
  // thread works too, so the orders get drawn even if no helper comes in time.
  for (std::size_t i = 8; i < orders.size() && i <= 32; i += 8) RunOnWorker([batch] { batch->Work(); });
  batch->Work();
  while (batch->done < orders.size()) std::this_thread::yield();
}

// A new glyph stands where there was none: what shows others isn't drawn anew for it.
struct PageTexture : Texture {
  using Texture::Texture;
  void Add(const Order& order) {
    Change before = changed;
    SetPixels(order.at, order.size,
              {reinterpret_cast<const std::uint8_t*>(order.field.data()), order.field.size() * 2});
    changed = before;
  }
};

// Glyphs stand on shelves of fitting heights.
struct Page {
  struct Shelf {
    int bottom, height, used;
  };
  std::shared_ptr<Texture> texture;
  std::vector<Shelf> shelves;
  std::vector<Order> orders;
  std::uint32_t version = 1;
  std::int64_t fullSince = -1;  // the frame

  Page() {
    std::vector<std::uint8_t> pixels(GlyphPage::Size * GlyphPage::Size * 2);
    std::fill_n(reinterpret_cast<std::uint16_t*>(pixels.data()), pixels.size() / 2, ToHalf(-GlyphPage::Reach));
    texture =
        std::make_shared<PageTexture>(Int2{GlyphPage::Size, GlyphPage::Size}, Texture::Distance, std::move(pixels));
  }
  bool Reserve(Order& order) {
    int gap = static_cast<int>(std::ceil(GlyphPage::Gap * order.scale));
    int width = order.size.x + gap, height = (order.size.y + gap + 7) / 8 * 8;
    Shelf* best = nullptr;
    for (auto& shelf : shelves)
      if (shelf.height >= height && shelf.used + width <= GlyphPage::Size && (!best || shelf.height < best->height))
        best = &shelf;
    int top = shelves.empty() ? 0 : shelves.back().bottom + shelves.back().height;
    // A shelf more than 8 too high is left for bigger glyphs while there is room for a new one:
    // for a height of 40, one of 48 will do and one of 56 won't. Without that room it is taken all
    // the same.
    if ((!best || best->height > height + 8) && top + height <= GlyphPage::Size)
      best = &shelves.emplace_back(top, height, 0);
    if (!best) return false;
    order.at = {best->used, best->bottom};
    best->used += width;
    return true;
  }
};
void Renew(Page& page) {
  std::uint32_t next = page.version + 1;
  page = {};
  page.version = next;
}
Page& ThePage() {
  static Page page;
  if (Player::IsLost(*page.texture)) Renew(page);
  return page;
}

}  // namespace

const std::shared_ptr<Texture>& GlyphPage::Texture() {
  Page& page = ThePage();
  DrawAll(page.orders);
  for (auto& order : page.orders) static_cast<PageTexture&>(*page.texture).Add(order);
  page.orders.clear();
  return page.texture;
}

std::uint32_t GlyphPage::Version() {
  Page& page = ThePage();
  // Not in the frame in which the page filled up: places already given out in it still point to
  // the old page.
  if (page.fullSince >= 0 && page.fullSince != Time::Frame()) Renew(page);
  return page.version;
}

const Font& Font::Named(std::string_view name) {
  static auto& fonts = *new std::map<std::string, std::unique_ptr<Font>, std::less<>>;  // for ever
  auto found = fonts.find(name);
  if (found == fonts.end()) found = fonts.emplace(name, std::unique_ptr<Font>(new Font(name))).first;
  return *found->second;
}

static std::uint32_t fontVersion = 1;
std::uint32_t Font::Version() { return fontVersion; }

// A part of the rare signs.
struct RareSigns {
  std::string key;
  const Font* font = nullptr;  // null until it is there
  Task<> coming;

  Task<> Bring() {
    auto download = ContentServer::Download(key);
    // If it is there at once, Eastern returns it in the same call; otherwise texts may have been
    // made with the common font and must learn of it.
    bool isHere = download.IsOver();
    co_await download;
    if (download.Status() == AssetStatus::Done) {
      font = &Font::Named(key);
      if (!isHere) ++fontVersion;
      co_return;
    }
    Console::Important("Names lack signs, for the font " + key + " can't come: " + Console::Describe(download.Error()));
    // Until this is over, Eastern starts no other download of the part.
    co_await DelayReal(60);
    ++fontVersion;  // whoever still needs it asks again
  }
};

const Font& Font::Eastern(char32_t sign) {
  static const Font& common = Named("Signs");
  if (common.Has(sign)) return common;
  static auto& rare = *new std::map<char32_t, RareSigns>;  // for ever
  // 256 neighbouring signs share a font: U+4E2D asks for Signs/4E. An entry stays where it is in
  // the map, so Bring can go on using it after a wait.
  auto& part = rare[sign >> 8];
  part.key = fmt::format("Signs/{:X}", sign >> 8);
  if (!part.font && part.coming.IsOver() && Catalogue::Find(std::array{std::string_view("font")}, part.key))
    part.coming = part.Bring();
  return part.font ? *part.font : common;
}

const Font& Font::For(std::u32string_view text) const {
  static const Font& upright = Named("Manrope-ExtraBold");
  auto isCyrillic = [](char32_t c) { return c >= 0x400 && c < 0x530; };
  return cursive && std::ranges::any_of(text, isCyrillic) ? upright : *this;
}

Font::Font(std::string_view name) : eastern(name.starts_with("Signs")), cursive(name.starts_with("Comfortaa")) {
  auto found = Catalogue::Find(std::array{std::string_view("font")}, name);
  hb_blob_t* file = hb_blob_create_from_file(found ? found->path.c_str() : "");
  if (!hb_blob_get_length(file)) Console::Error("The font " + std::string(name) + " is missing");
  hb_face_t* face = hb_face_create(file, 0);
  shaper = hb_font_create(face);
  // The face holds on to the blob and the font to the face, so these two references can go.
  hb_face_destroy(face);
  hb_blob_destroy(file);
  hb_font_set_scale(shaper, Em, Em);
  for (char32_t i = 0; i < 10; ++i) hb_font_get_nominal_glyph(shaper, '0' + i, &digits[i]);
  hb_font_extents_t extents{};
  hb_font_get_h_extents(shaper, &extents);
  middle = eastern ? .38f : static_cast<float>(extents.ascender + extents.descender) / 2 / Em;
}

// Numbers in pictures are shown as high as the screen. Chinese has many glyphs.
float Font::Scale(std::uint32_t glyph) const {
  if (eastern) return 56;
  return std::ranges::find(digits, glyph) == digits.end() ? 64 : 128;
}

bool Font::Has(char32_t character) const {
  hb_codepoint_t glyph;
  return hb_font_get_nominal_glyph(shaper, character, &glyph);
}

GlyphPlace Font::Place(std::uint32_t glyph) const {
  Page& page = ThePage();
  if (std::exchange(version, page.version) != page.version) places.clear();
  auto [found, isNew] = places.try_emplace(glyph);
  GlyphPlace& place = found->second;
  if (!isNew) return place;

  static hb_draw_funcs_t* functions = PenFunctions();
  place.scale = Scale(glyph);
  Pen pen{place.scale / Em};
  hb_font_get_glyph_shape(shaper, glyph, functions, &pen);
  // A blank stays in `places` as an empty entry, so its outline isn't asked for again on this
  // page.
  if (pen.outline.empty()) return place = {};
  Vec2 min = pen.outline.front().from, max = min;
  for (auto& piece : pen.outline) {
    min = {std::min(min.x, piece.to.x), std::min(min.y, piece.to.y)};
    max = {std::max(max.x, piece.to.x), std::max(max.y, piece.to.y)};
  }
  place.min = min / place.scale;
  place.max = max / place.scale;
  float reach = GlyphPage::Reach * place.scale;
  Vec2 corner{std::floor(min.x - reach), std::floor(min.y - reach)};
  for (auto& piece : pen.outline) {
    piece.from -= corner;
    piece.to -= corner;
  }
  Order order{std::move(pen.outline),
              {ToInt(std::ceil(max.x + reach - corner.x)), ToInt(std::ceil(max.y + reach - corner.y))}};
  order.scale = place.scale;
  if (!page.Reserve(order)) {
    page.fullSince = Time::Frame();
    // Without an entry the glyph is tried again at the next call, which succeeds once there is a
    // new page. `place` is gone with it, hence the fresh return.
    places.erase(found);
    return {};
  }
  // Adding this to a point of the glyph in texels gives its point on the page: with the corner at
  // -9, -9 and the field at 100, 64 it is 109, 73.
  place.origin = Vec2{static_cast<float>(order.at.x), static_cast<float>(order.at.y)} - corner;
  page.orders.push_back(std::move(order));
  return place;
}

}  // namespace engine
