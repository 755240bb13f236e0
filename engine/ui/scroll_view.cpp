/*
 * Moves a content node behind a viewport by drag, wheel, throw or scrollbar. Dragging moves it at
 * once, while the wheel only adds to a way that OnLateUpdate covers bit by bit. Without either,
 * OnLateUpdate lets the content glide on with the speed measured during the drag, or pulls it back
 * by what Excess reports. Changes of position pass through MoveTo, which calls Scrolled. The
 * scrollbar talks to the view in positions from 0 to 1.
 */
#include "engine/core/time.h"
#include "engine/render/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"

namespace engine {

REFLECT(ScrollView, Component, Content, Viewport, Horizontal, Vertical, Inertia, WheelStep, Fade, Stop)
REFLECT(Scrollbar, Component, View, Handle, Vertical)

static constexpr float WheelSpeed = 18;  // a second, towards where the wheel wants to go

// Takes two opposite corners through world space, so the result fits only nodes that aren't
// rotated against the viewport.
Rect ScrollView::InView(const Node& node) const {
  Rect own = node.LocalRect();
  Vec3 from = View().ToLocal(node.ToWorld(own.Min())), to = View().ToLocal(node.ToWorld(own.Max()));
  return {from.x, from.y, to.x - from.x, to.y - from.y};
}

Vec2 ScrollView::Position() const {
  if (!Content) return {};
  Rect view = View().LocalRect(), content = ContentRect();
  auto part = [&](int axis) {
    float room = content.Size()[axis] - view.Size()[axis];
    // Content that fits rests at the left and at the top, which are 0 and 1; this also avoids
    // dividing by no room.
    if (room <= 0) return axis == 0 ? 0.f : 1.f;
    // With 200 of room and 50 hidden before the lower edge, this is .25.
    return (view.Min()[axis] - content.Min()[axis]) / room;
  };
  return {part(0), part(1)};
}

Vec2 ScrollView::PartInSight() const {
  if (!Content) return {1, 1};
  Vec2 view = View().LocalRect().Size(), content = ContentRect().Size();
  return {content.x > view.x ? view.x / content.x : 1, content.y > view.y ? view.y / content.y : 1};
}

void ScrollView::SetPosition(Vec2 position) {
  if (!Content) return;
  Rect view = View().LocalRect(), content = ContentRect();
  Vec2 to = Content->RectAnchors().Position;
  for (int axis : {0, 1}) {
    if (!(axis == 0 ? Horizontal : Vertical)) continue;
    float room = std::max(0.f, content.Size()[axis] - view.Size()[axis]);
    to[axis] += view.Min()[axis] - position[axis] * room - content.Min()[axis];
  }
  MoveTo(to);
}

Vec2 ScrollView::Excess(Vec2 moved) const {
  Rect view = View().LocalRect(), content = ContentRect();
  content.x += moved.x;
  content.y += moved.y;
  Vec2 excess;
  for (int axis : {0, 1}) {
    // A gap at the lower edge is positive, one at the upper edge negative, and subtracting it
    // closes the gap. For a view from 0 to 100 and content from -190 to 80 it is -20.
    float below = content.Min()[axis] - view.Min()[axis], above = content.Max()[axis] - view.Max()[axis];
    bool fits = content.Size()[axis] <= view.Size()[axis];
    if (fits) excess[axis] = axis == 0 ? below : above;  // rests at the left and at the top
    else excess[axis] = below > 0 ? below : above < 0 ? above : 0;
  }
  return {Horizontal ? excess.x : 0, Vertical ? excess.y : 0};
}

void ScrollView::MoveTo(Vec2 position) {
  Anchors anchors = Content->RectAnchors();
  // Scrolled is called only for a real change.
  if (anchors.Position == position) return;
  anchors.Position = position;
  Content->SetRectAnchors(anchors);
  Scrolled();
}

void ScrollView::Stop() {
  Velocity = wheeled = {};
  glides = false;
}

bool ScrollView::IsGliding() const {
  constexpr float Least = 150;  // units a second
  return glides && Length(Velocity) > Least;
}

void ScrollView::OnStart() {
  if (Content) before = Content->RectAnchors().Position;
}

void ScrollView::OnBeginDrag(PointerEvent& event) {
  if (!Content) return;
  from = before = Content->RectAnchors().Position;
  dragging = true;
  // The way counts from the press on: while frames are slow, a quick flick is over in the one in which it begins.
  Vec3 at;
  if (event.PressCamera && event.PressCamera->PointOn(View(), event.PressPosition, at)) pressed = View().ToLocal(at);
}

void ScrollView::OnDrag(PointerEvent& event) {
  Vec3 at;
  if (!dragging || !Content || !event.PressCamera || !event.PressCamera->PointOn(View(), event.Position, at)) return;
  Vec2 moved = Vec2(View().ToLocal(at)) - pressed, now = Content->RectAnchors().Position;
  // Counted from where the drag began, not from the last event, so the slowing below doesn't pile
  // up.
  Vec2 to{Horizontal ? from.x + moved.x : now.x, Vertical ? from.y + moved.y : now.y};
  // Beyond its bounds it follows ever more slowly.
  Vec2 excess = Excess(to - now), size = View().Size();
  for (int axis : {0, 1})
    if (excess[axis] != 0 && size[axis] > 0) {
      // Of 100 units beyond the bounds in a view of 400, about 48 are shown; give stays below the
      // view's size.
      float give = (1 - 1 / (std::abs(excess[axis]) * .55f / size[axis] + 1)) * size[axis];
      to[axis] -= excess[axis] - std::copysign(give, excess[axis]);
    }
  MoveTo(to);
}

void ScrollView::OnScroll(PointerEvent& event) {
  Vec2 by = event.Scroll * WheelStep;
  // A view that only goes sideways answers an upright wheel, too.
  if (!Vertical) by = {by.x == 0 ? by.y : by.x, 0};
  Velocity = {};
  wheeled += {Horizontal ? by.x : 0, Vertical ? -by.y : 0};
}

void ScrollView::GlideByWheel(float delta) {
  // The exponential makes the pace independent of the frame rate: in 1/60 s about 26 % of what is
  // left.
  Vec2 step = wheeled * (1 - std::exp(-WheelSpeed * delta));
  // The last bit is taken whole, as wheeled has to become exactly zero before OnLateUpdate leaves
  // the wheel's branch.
  if (Length(wheeled - step) < .5f) step = wheeled;
  wheeled = wheeled - step;
  MoveTo(Content->RectAnchors().Position + step);
  Vec2 excess = Excess();
  // At an edge the rest of the way is dropped, or the wheel would go on pushing against it.
  for (int axis : {0, 1})
    if (excess[axis] != 0) wheeled[axis] = 0;
  MoveTo(Content->RectAnchors().Position - excess);
}

void ScrollView::OnLateUpdate() {
  if (!Content) return;
  float delta = Time::RealDelta();
  Vec2 now = Content->RectAnchors().Position;
  if (delta <= 0) return;
  if (wheeled != Vec2()) {
    GlideByWheel(delta);
  } else if (dragging || (thrown && now != before)) {
    // Blended over several frames, so that a single uneven one doesn't decide how far a throw
    // goes.
    if (Inertia) Velocity = Lerp(Velocity, (now - before) / delta, delta * 10);
  } else {
    Vec2 excess = Excess(), to = now;
    for (int axis : {0, 1}) {
      if (excess[axis] != 0) {
        float speed = Velocity[axis];
        // The speed of a glide is carried into the spring, so a throw can run past the edge before
        // it is pulled back.
        to[axis] = SmoothDamp(now[axis], now[axis] - excess[axis], speed, .1f, delta);
        Velocity[axis] = std::abs(speed) < 1 ? 0 : speed;
        if (std::abs(to[axis] - now[axis] + excess[axis]) < .05f) {
          to[axis] = now[axis] - excess[axis];
          Velocity[axis] = 0;
        }
      } else if (Inertia && Velocity[axis] != 0) {
        // After one second 13.5 % of the speed is left, at any frame rate.
        Velocity[axis] *= std::pow(.135f, delta);
        if (std::abs(Velocity[axis]) < 1) Velocity[axis] = 0;
        to[axis] += Velocity[axis] * delta;
      } else {
        Velocity[axis] = 0;
      }
    }
    MoveTo(to);
  }
  // Taken after the move above, so that the next difference holds only what happens from here on,
  // such as a drag.
  before = Content->RectAnchors().Position;
  thrown = false;
  SoftenEdges();
}

void ScrollView::SoftenEdges() {
  auto* mask = View().Get<ClipArea>();
  if (!mask) return;
  const Node* screen = &View();
  while (screen->Parent() && !screen->Get<Canvas>()) screen = screen->Parent();
  Rect view = View().LocalRect(), content = ContentRect(), whole = InView(*screen);
  auto soft = [this](bool moves, float hidden, float further) {
    // 15 hidden units soften 15 units, up to Fade; with nothing hidden the edge stays sharp.
    return moves && further > 1 ? std::clamp(hidden, 0.f, Fade) : 0;  // the edge of the screen needs nothing
  };
  Vec2 hiddenBefore = view.Min() - content.Min(), hiddenAfter = content.Max() - view.Max();
  Vec2 roomBefore = view.Min() - whole.Min(), roomAfter = whole.Max() - view.Max();
  mask->Soft = {soft(Horizontal, hiddenBefore.x, roomBefore.x), soft(Vertical, hiddenBefore.y, roomBefore.y),
                soft(Horizontal, hiddenAfter.x, roomAfter.x), soft(Vertical, hiddenAfter.y, roomAfter.y)};
}

void Scrollbar::OnLateUpdate() {
  if (!View || !Handle) return;
  int axis = Vertical;
  // Beyond the bounds the position leaves 0 to 1, hence the clamp. A part of .25 at position 1
  // spans .75 to 1.
  float part = View->PartInSight()[axis], from = (1 - part) * Clamp01(View->Position()[axis]);
  Anchors anchors = Handle->RectAnchors();
  anchors.Min[axis] = from;
  anchors.Max[axis] = from + part;
  Handle->SetRectAnchors(anchors);
}

void Scrollbar::Follow(PointerEvent& event) {
  Vec3 at;
  if (!View || !event.PressCamera || !event.PressCamera->PointOn(Object(), event.Position, at)) return;
  int axis = Vertical;
  Rect rect = Object().LocalRect();
  float half = View->PartInSight()[axis] * rect.Size()[axis] / 2;
  Vec2 position = View->Position();
  // The handle's middle follows the pointer: on a bar from 0 to 400 with a part of .25, a pointer
  // at 50 gives 0 and one at 200 gives .5.
  position[axis] = InverseLerp(rect.Min()[axis] + half, rect.Max()[axis] - half, Vec2(Object().ToLocal(at))[axis]);
  // Otherwise a glide or the rest of the wheel's way would carry the content on from its new
  // place.
  View->Stop();
  View->SetPosition(position);
}

}  // namespace engine
