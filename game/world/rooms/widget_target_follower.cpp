/*
 * Keeps a widget on the screen at the place of a target in the world. Late in each frame the point
 * is projected into the parent's space, lifted above faces, held within the free area and given to
 * the widget; a tail then points back to where it wished to be.
 */
#include "game/world/rooms/widget_target_follower.h"

#include "engine/figures/figure.h"
#include "engine/scene/scene.h"
#include "game/ui/elements/hud.h"
#include "game/world/rooms/location_manager.h"

namespace world {

REFLECT(WidgetTargetFollower, Component, target, RestrictByScreen, AvoidsFaces, tail)

// How much higher it has to lie so that nobody's face is behind it.
float WidgetTargetFollower::Above(Vec2 at, const Rect& own, const Node& parent) const {
  constexpr float Near = 8, Head = .28f;
  std::vector<Rect> faces;
  for (auto* face : Scene::All<Face>()) {
    Vec3 place = face->Object().Position();
    // The face on the target's own parent doesn't count, nor does one further than Near from the
    // point.
    if ((target && &face->Object() == target->Parent()) || Distance(place, *point) > Near) continue;
    Vec2 low = parent.ToLocal(OnScreen(place - Vec3{0, Head, 0})),
         high = parent.ToLocal(OnScreen(place + Vec3{0, Head, 0}));
    // The head's projected height also serves as its width, which makes a square around it.
    float size = high.y - low.y;
    faces.push_back({low.x - size / 2, low.y, size, size});
  }
  // From the lowest up, so that a lift past one face is tested against those above it.
  std::ranges::sort(faces, {}, &Rect::y);
  float more = 0;
  for (auto& face : faces) {
    Vec2 from = at + own.Min() + Vec2{0, more}, to = at + own.Max() + Vec2{0, more};
    bool covers = from.x < face.x + face.width && to.x > face.x && from.y < face.y + face.height && to.y > face.y;
    // With the lower edge at 100 and a face from 90 to 150, it rises by 50.
    if (covers) more += face.y + face.height - from.y;
  }
  return more;
}

void WidgetTargetFollower::OnLateUpdate() {
  Node* parent = Object().Parent();
  // The point outlasts the target: without one the widget stays at the last place known.
  if (target) point = target->Position();
  if (!point || !parent) return;
  auto corners = (ui::FreeArea::Now() ? ui::FreeArea::Now() : parent)->WorldCorners();
  Vec2 least = parent->ToLocal(corners[0]), most = parent->ToLocal(corners[2]);
  Rect own = Object().LocalRect();
  Vec2 at = parent->ToLocal(OnScreen(*point));
  if (AvoidsFaces) at.y += Above(at, own, *parent);
  float wish = at.x;
  // The lower bound is applied last, so a widget too large for the area keeps to its left and
  // lower edges.
  if (RestrictByScreen)
    for (int axis : {0, 1})
      at[axis] = std::max(least[axis] - own.Min()[axis], std::min(at[axis], most[axis] - own.Max()[axis]));
  Object().SetLocalPosition(at);
  if (!tail) return;
  constexpr float Corner = 60;
  // A width of 300 lets the tail go 90 to either side; at 120 or less it stays at 0.
  float reach = std::max(0.f, own.width / 2 - Corner);
  tail->SetLocalPosition({std::clamp(wish - at.x, -reach, reach), tail->LocalPosition().y, 0});
}

}  // namespace world
