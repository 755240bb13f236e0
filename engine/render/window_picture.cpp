/*
 * Decides for a frame whether the window needs nothing, a repaint of some rectangles, or a full
 * draw. Show compares the draw lists with those of the last frame, gathers the changed rectangles
 * of the cameras and passes them to Shown::Draw, which paints into `kept` and copies that to the
 * window. While much goes on moving, Layers supplies finished pictures of what lies below and
 * above the moving items. All state lives in the one static `shown`, so a frame builds on what
 * earlier ones left there.
 */
#include "engine/render/window_picture.h"

#include "engine/render/drawing.h"
#include "engine/render/pass.h"
#include "engine/render/player.h"

namespace engine {
namespace {

// Parts that overlap are counted in full, so the sum can exceed the area that they really cover.
int Area(const std::vector<PixelRect>& parts) {
  int all = 0;
  for (auto& part : parts) all += part.width * part.height;
  return all;
}

PixelRect Common(PixelRect a, PixelRect b) {
  int left = std::max(a.x, b.x), low = std::max(a.y, b.y);
  int right = std::min(a.x + a.width, b.x + b.width), top = std::min(a.y + a.height, b.y + b.height);
  // Without overlap a difference is negative and becomes 0: for x from 0 to 10 and from 20 to 30
  // it is 10 - 20.
  return {left, low, std::max(0, right - left), std::max(0, top - low)};
}

// Each part costs a pass over all that is to be drawn.
void Merge(std::vector<PixelRect>& parts) {
  constexpr std::size_t Most = 8;
  while (parts.size() > Most) {
    auto around = [](PixelRect a, PixelRect b) {
      int left = std::min(a.x, b.x), low = std::min(a.y, b.y);
      return PixelRect{left, low, std::max(a.x + a.width, b.x + b.width) - left,
                       std::max(a.y + a.height, b.y + b.height) - low};
    };
    std::size_t first = 0, second = 1;
    int least = std::numeric_limits<int>::max();
    // Looks for the pair whose common frame adds the least area. Two 10 by 10 squares side by side
    // add 200 - 200 = 0; overlapping ones can give less than 0.
    for (std::size_t i = 0; i < parts.size(); ++i)
      for (std::size_t j = i + 1; j < parts.size(); ++j)
        if (int more = Area({around(parts[i], parts[j])}) - Area({parts[i], parts[j]}); more < least) {
          least = more;
          first = i;
          second = j;
        }
    auto both = around(parts[first], parts[second]);
    // The later one goes first, else `second` would be off by one.
    parts.erase(parts.begin() + static_cast<std::ptrdiff_t>(second));
    parts.erase(parts.begin() + static_cast<std::ptrdiff_t>(first));
    Drawing::Add(parts, both);
  }
}

// Pictures of all that rests while some of a camera's items move.
struct Layers {
  std::size_t countBelow = 0, countAbove = 0;  // of those that rest
  int frames = 0;                              // since the others began to move
  std::unique_ptr<RenderTexture> below;
  std::shared_ptr<RenderTexture> above;
  std::vector<PixelRect> covered;  // by what lies above

  void Drop() { *this = {}; }
  // True when they can be used for what has changed.
  bool Fit(Camera& camera, const Unshown& changed, bool isMuch) {
    constexpr int Patience = 2;
    constexpr float Worth = .5f;  // screens that needn't be drawn
    if (changed.parts.empty()) return above != nullptr;
    // The pictures hold while what changed lies between them. A change beyond either count would
    // leave old pixels in one of them.
    if (above && changed.below >= countBelow && changed.above >= countAbove) return true;
    above = nullptr;
    if (!isMuch) return false;
    // The first call notes how much rests; the second narrows it to what rested in both and then
    // makes the pictures.
    if (frames++ == 0) {
      countBelow = changed.below;
      countAbove = changed.above;
    }
    countBelow = std::min(countBelow, changed.below);
    countAbove = std::min(countAbove, changed.above);
    if (frames < Patience) return false;
    frames = 0;
    auto [from, to] = Drawing::Between(camera, countBelow, countAbove);
    if (Drawing::Around(camera, from, to) < Worth) return false;
    Int2 size = Screen::Size();
    if (!below || below->Size() != size) below = std::make_unique<RenderTexture>(size, 0);
    above = std::make_shared<RenderTexture>(size, 0);
    Drawing::Play(camera, 0, from, *below, false);
    Drawing::Play(camera, to, std::numeric_limits<std::size_t>::max(), *above, true);
    covered = Drawing::Covered(camera, to, std::numeric_limits<std::size_t>::max());
    return true;
  }
  void Draw(Camera& camera, RenderTexture& image, PixelRect part) {
    static const auto layer = std::make_shared<Material>("Layer");
    // Back to front: the picture below, the moving items, then the picture above where it covers
    // something. `clearColor` is off because it would wipe the copied picture.
    Player::Copy(*below, image, part);
    auto [from, to] = Drawing::Between(camera, countBelow, countAbove);
    auto& list = Drawing::ListOf(camera, from, to);
    list.target = &image;
    list.part = part;
    list.clearColor = false;
    Player::Play(list);
    for (auto& place : covered)
      if (auto common = Common(place, part); common.width > 0 && common.height > 0)
        DrawOver(image, *layer, above, common);
  }
};

struct Shown {
  std::vector<DrawList*> lists;  // what it was made of
  std::unique_ptr<RenderTexture> kept;
  bool isCurrent = false, hasDepth = false;
  Layers layers;
  int still = 0;  // frames in which nothing has changed

  void Draw(const std::vector<Camera*>& cameras, Unshown changed) {
    Int2 size = Screen::Size();
    Merge(changed.parts);
    constexpr float Little = .75f;  // of all: from there on it is quicker to draw the window at once
    constexpr int VeryLittle = 20;  // times less than all of it
    // In a window of 1000 by 800, changes below 600000 pixels are painted into `kept`, and those
    // above 40000 count as much for the layers.
    int area = Area(changed.parts), all = size.x * size.y;
    bool isLittle = changed.isKnown && static_cast<float>(area) < Little * static_cast<float>(all);
    bool inLayers = changed.isKnown && cameras.size() == 1 && layers.Fit(*cameras[0], changed, area * VeryLittle > all);
    if (!changed.isKnown) layers.Drop();
    if (!isLittle && !inLayers) {
      // The window is drawn past `kept`, which is now out of date; the next draw into it repaints
      // all of it.
      isCurrent = false;
      for (auto* list : lists) Player::Play(*list);
      return;
    }
    bool needsDepth = std::ranges::any_of(lists, [](auto* list) {
      return std::ranges::any_of(list->calls,
                                 [](auto& call) { return call.state.mark || call.state.outside || call.state.depth; });
    });
    if (!kept || kept->Size() != size || needsDepth != hasDepth) {
      kept = std::make_unique<RenderTexture>(size, needsDepth ? 24 : 0);
      hasDepth = needsDepth;
      isCurrent = false;
    }
    if (!isCurrent) changed.parts = {{0, 0, size.x, size.y}};
    isCurrent = true;
    for (auto& part : changed.parts) {
      if (inLayers) {
        layers.Draw(*cameras[0], *kept, part);
        continue;
      }
      for (auto* camera : cameras) Drawing::PlayWithin(*camera, part, *kept);  // all: each draws over those before
    }
    // The window's own lists weren't played on this path, so they are stamped by hand.
    for (auto* list : lists) list->played = NewChange();
    Player::CopyToWindow(*kept);
  }
} shown;

}  // namespace

bool WindowPicture::Show(const std::vector<Camera*>& cameras, const std::vector<DrawList*>& lists) {
  bool same = lists == shown.lists;
  if (same && std::ranges::none_of(lists, [](auto* list) { return Player::IsStale(*list); })) {
    constexpr int Patience = 60;
    // Equality makes this happen once, in the 60th unchanged frame in a row; the layer pictures
    // are then given up.
    if (++shown.still == Patience) shown.layers.Drop();
    Player::Tidy();
    return false;
  }
  shown.lists = lists;
  shown.still = 0;
  constexpr auto All = std::numeric_limits<std::size_t>::max();
  Unshown changed{.isKnown = same, .below = All, .above = All};
  for (auto* camera : cameras) {
    auto more = same ? Drawing::Changed(*camera) : Unshown{};
    changed.isKnown = changed.isKnown && more.isKnown;
    for (auto& part : more.parts) Drawing::Add(changed.parts, part, Drawing::Loose);
    changed.below = std::min(changed.below, more.below);
    changed.above = std::min(changed.above, more.above);
  }
  shown.Draw(cameras, std::move(changed));
  for (auto* camera : cameras) Drawing::SetShown(*camera);
  return true;
}

// `shown` stays the owner, and a later Show may replace the picture when the window size or the
// need for depth changes.
RenderTexture* WindowPicture::Kept() { return shown.isCurrent ? shown.kept.get() : nullptr; }

}  // namespace engine
