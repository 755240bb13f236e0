/*
 * The command "apart" fails when a text touches the edge of the screen, something drawn over it,
 * or a button behind it that it does not stand in. It gathers the visible graphics from front to
 * back as Shown, so that an index in the list is also a depth, which Touches relies on. IsMeant
 * first excuses overlaps that are intended, then Touches compares letters with real paint. Faults
 * are collected over the whole screen before it throws, so one run names them together.
 */
#include "engine/render/camera.h"
#include "engine/scene/scene.h"
#include "engine/ui/controls.h"
#include "engine/ui/text.h"
#include "game/ui/windows/window.h"
#include "tools/player/command.h"

namespace ui {
namespace {

constexpr float Pixel = 1 / 108.f;  // of a screen that is 1080 high, in the world
constexpr float Apart = 3 * Pixel;  // what is closer touches
constexpr float Solid = .6f;        // what hides less is a shadow, a glow or a veil

// Areas that do not meet give a negative size, so a result counts only while width and height are
// above zero. Spans from 0 to 2 and from 5 to 6 give a width of 2 - 5 = -3.
Rect Common(const Rect& a, const Rect& b) {
  Vec2 from{std::max(a.x, b.x), std::max(a.y, b.y)};
  return {from.x, from.y, std::min(a.x + a.width, b.x + b.width) - from.x,
          std::min(a.y + a.height, b.y + b.height) - from.y};
}

// One of the graphics on the screen, and where it is in the world.
struct Shown {
  Graphic* graphic;
  Text* text;
  Rect clip, box;
  Node *window = nullptr, *button = nullptr, *list = nullptr;
  std::vector<Rect> letters;  // of a text
  std::optional<Geometry> triangles;

  explicit Shown(Graphic& graphic)
      : graphic(&graphic), text(dynamic_cast<Text*>(&graphic)), clip{-1e5f, -1e5f, 2e5f, 2e5f} {
    Node* canvas = nullptr;
    // On the way from the graphic up to the root, the nearest window, button and list are kept,
    // while canvas is overwritten and ends as the outermost one. Each active ClipArea narrows clip
    // further.
    for (auto* above = &graphic.Object(); above; above = above->Parent()) {
      if (auto* mask = above->Get<ClipArea>(); mask && mask->IsActive()) clip = Common(clip, AreaOf(*above));
      if (!window && above->Get<WindowView>()) window = above;
      if (!button && above->Get<Button>()) button = above;
      if (!list && above->Get<ScrollView>()) list = above;
      if (above->Get<CanvasOrder>()) canvas = above;
    }
    // IsMeant reads window without a check, so the canvas stands in where there is no window. The
    // command takes only graphics with a CanvasOrder above them.
    if (!window) window = canvas;
    auto bounds = graphic.WorldBounds();
    box = Common({bounds.min.x, bounds.min.y, bounds.Size().x, bounds.Size().y}, clip);
    if (text) FindLetters();
  }
  static Rect AreaOf(const Node& node) {
    auto corners = node.WorldCorners();
    return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
  }
  void FindLetters() {
    auto& all = Triangles().vertices;
    // Four vertices make one letter. Each goes into the world by itself, so that a scaled or
    // turned text still gets an upright box around every letter. Letters that are clipped away
    // drop out.
    for (std::size_t i = 0; i + 3 < all.size(); i += 4) {
      if (all[i].normal.z > 0) continue;  // its outline
      Vec2 from{1e9f, 1e9f}, to{-1e9f, -1e9f};
      for (auto& vertex : std::span(all).subspan(i, 4)) {
        Vec3 at = graphic->Object().ToWorld(vertex.position);
        from = {std::min(from.x, at.x), std::min(from.y, at.y)};
        to = {std::max(to.x, at.x), std::max(to.y, at.y)};
      }
      Rect letter = Common({from.x, from.y, to.x - from.x, to.y - from.y}, clip);
      if (letter.width > 0 && letter.height > 0) letters.push_back(letter);
    }
  }
  const Geometry& Triangles() {
    // Built when first needed and then kept, as the same graphic is asked about many points.
    if (!triangles) graphic->Build(triangles.emplace());
    return *triangles;
  }
  float Alpha() const {
    auto* group = CanvasGroup::Above(graphic->Object());
    return graphic->Color.a * (group ? group->ShownAlpha() : 1);
  }
  // Whether its paint lies there, and not only its rectangle.
  bool IsSolidAt(Vec2 world) {
    if (!clip.Contains(world)) return false;
    Vec2 at = graphic->Object().ToLocal(world);
    auto& [vertices, indices, parts, texture] = Triangles();
    for (std::size_t i = 0; i + 2 < indices.size(); i += 3) {
      auto &a = vertices[indices[i]], &b = vertices[indices[i + 1]], &c = vertices[indices[i + 2]];
      Vec2 ab = b.position - a.position, ac = c.position - a.position, ap = Vec3(at) - a.position;
      // Twice the signed area, so that the weights v and w come out right whichever way the
      // triangle winds. With a (0, 0), b (2, 0), c (0, 2) and the point (.5, .5), area is 4 and
      // both weights are .25: inside.
      float area = ab.x * ac.y - ab.y * ac.x;
      if (area == 0) continue;
      float v = (ap.x * ac.y - ap.y * ac.x) / area, w = (ab.x * ap.y - ab.y * ap.x) / area;
      if (v < 0 || w < 0 || v + w > 1) continue;
      float alpha = static_cast<float>(a.color >> 24) / 255;
      if (texture) {
        Vec2 uv = a.uv + (b.uv - a.uv) * v + (c.uv - a.uv) * w;
        Int2 size = texture->Size();
        alpha *= texture->Pixel(static_cast<int>(uv.x * size.x), static_cast<int>(uv.y * size.y)).a;
      }
      // A pixel of .8 under a group shown at .7 comes to .56 and is not solid. The loop goes on,
      // as another triangle may cover the same point.
      if (alpha * Alpha() >= Solid) return true;
    }
    return false;
  }
};

// Old prices are struck out.
bool IsStroke(const Graphic& graphic) {
  auto* image = dynamic_cast<const Image*>(&graphic);
  return image && image->Sprite.Key() == "Parts/struck";
}

// What has opened later may cover what lies below, as may what flies, is said or announced; lists run on below their
// frame.
bool IsMeant(const Shown& front, const Shown& back) {
  if (back.list && !front.graphic->Object().IsBelow(*back.list)) return true;
  if (front.window == back.window) return false;
  auto* view = front.window->Get<WindowView>();
  // What remains is a window in front that shares its parent with the one behind but stands before
  // it among the siblings: 5 over 2 is meant, 2 over 5 is not.
  return !view || view->Behaviour == WindowBehaviour::None || front.window->Parent() != back.window->Parent() ||
         front.window->SiblingIndex() > back.window->SiblingIndex();
}

// All are the topmost first.
bool Touches(std::vector<Shown>& all, std::size_t text, std::size_t other) {
  // Asks the graphics from index from up to, but not including, to; an empty range hides nothing.
  auto isHidden = [&](Vec2 point, std::size_t from, std::size_t to) {
    for (; from < to; ++from)
      if (all[from].box.Contains(point) && all[from].IsSolidAt(point)) return true;
    return false;
  };
  for (auto& letter : all[text].letters) {
    Rect around{letter.x - Apart, letter.y - Apart, letter.width + 2 * Apart, letter.height + 2 * Apart};
    if (!around.Overlaps(all[other].box)) continue;
    bool touches = false;
    // Two texts must overlap letter on letter. The margin of Apart counts only against other
    // graphics, which are probed at nine points: the corners, the middles of the sides and the
    // centre.
    if (all[other].text)
      touches = std::ranges::any_of(all[other].letters, [&](auto& its) { return letter.Overlaps(its); });
    else
      for (float x : {0.f, .5f, 1.f})
        for (float y : {0.f, .5f, 1.f}) {
          Vec2 point = around.Min() + around.Size() * Vec2{x, y};
          // Only what lies between the two in depth can hide the other from the text: for text 2
          // and other 6 these are 3 to 5. With the other in front, the range is empty.
          touches |= all[other].IsSolidAt(point) && !isHidden(point, text + 1, other);  // by the text's own paper
        }
    // What is in front of both and covers the middle of the letter makes the contact invisible, so
    // it does not count.
    if (touches && !isHidden(letter.Center(), 0, std::min(text, other))) return true;  // by another window
  }
  return false;
}

const ::Command apart("apart", [](TestGame&, ::Words&) {
  auto& camera = *Camera::Main();
  Vec3 from = camera.ViewportToWorld({0, 0, 1}), to = camera.ViewportToWorld({1, 1, 1});
  Rect screen{from.x, from.y, to.x - from.x, to.y - from.y};
  std::vector<Shown> all;  // the topmost first
  for (auto* renderer : camera.FrontToBack())
    if (auto* graphic = dynamic_cast<Graphic*>(renderer);
        graphic && graphic->IsVisible() && graphic->Object().HasRect() && graphic->Object().GetAbove<CanvasOrder>() &&
        !dynamic_cast<HitArea*>(graphic) && !dynamic_cast<RawImage*>(graphic) && !IsStroke(*graphic))
      if (Shown shown(*graphic); shown.box.width > 0 && shown.box.height > 0 && shown.Alpha() >= Solid)
        all.push_back(std::move(shown));

  std::string faults;
  for (std::size_t i = 0; i < all.size(); ++i) {
    auto& text = all[i];
    if (text.letters.empty()) continue;
    auto fault = [&](const std::string& why) {
      faults += "\n" + text.graphic->Object().Path() + " \"" + text.text->Value + "\" " + why;
    };
    // Texts in a list may run over the edge, since they can be scrolled.
    if (!text.list && std::ranges::any_of(text.letters, [&](auto& letter) {
          return letter.x < screen.x + Apart || letter.y < screen.y + Apart ||
                 letter.x + letter.width > screen.x + screen.width - Apart ||
                 letter.y + letter.height > screen.y + screen.height - Apart;
        }))
      fault("touches the edge of the screen");
    for (std::size_t k = 0; k < all.size(); ++k) {
      auto& other = all[k];
      bool isAbove = k < i;
      // Behind a text, only the parts of buttons count that are not texts themselves and whose
      // button the text does not stand in. So two texts are judged once, from the one behind.
      if (k == i || (!isAbove && (other.text || !other.button || text.graphic->Object().IsBelow(*other.button))))
        continue;
      if (isAbove ? IsMeant(other, text) : IsMeant(text, other)) continue;
      if (Touches(all, i, k)) fault((isAbove ? "lies under " : "touches ") + other.graphic->Object().Path());
    }
  }
  if (!faults.empty()) throw std::runtime_error("texts that touch something:" + faults);
});

}  // namespace
}  // namespace ui
