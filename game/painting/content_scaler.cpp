#include "game/painting/content_scaler.h"

#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/device/input.h"
#include "engine/render/camera.h"
#include "engine/scene/scene.h"

namespace painting {
namespace {

constexpr float WheelSpeed = 18, SpringSpeed = 12;  // a second, towards the goal
constexpr float Friction = 4.5f;                    // of a picture that was thrown
constexpr float Margin = .3f;                       // of the view that may stay empty beside a zoomed picture
constexpr float Wall = 64;                          // … when the game itself moves it
constexpr Vec2 Below{265, 250}, Above{265, 190};    // what panels take of the view: left and below, right and above

float Share(float speed) { return 1 - std::exp(-speed * Time::RealDelta()); }

}  // namespace

REFLECT(ContentScaler, Component)

void ContentScaler::OnWake() { home = Object().LocalPosition(); }

Vec2 ContentScaler::ToParent(Vec2 screen) const {
  auto* camera = Camera::Main();
  Vec3 world;
  if (!camera || !camera->PointOn(*Object().Parent(), screen, world)) return {};
  return Vec2(Object().Parent()->ToLocal(world)) - home;
}

void ContentScaler::Place(Vec2 position, float scale) {
  Object().SetLocalPosition({position + home, 0});
  Object().SetLocalScale({scale, scale, 1});
}

void ContentScaler::Zoom(Vec2 at, float scale) {
  scale = HardRange.Clamp(scale);
  pivot = at;
  Place(at + (Position() - at) * (scale / CurrentScale()), scale);
}

// How far it has left its bounds. The whole picture rests in the middle; a zoomed one may be pulled past the edge of
// the view, so that nothing has to stay below a panel.
Vec2 ContentScaler::Excess(Vec2 position, float scale) const {
  Vec2 size = Object().Size() * scale, view = Object().Parent()->Size(), excess;
  float zoomed = Clamp01((scale - SoftRange.Min) / .3f);
  for (int axis : {0, 1}) {
    float room = std::max(0.f, size[axis] - view[axis]) / 2 + view[axis] * Margin * zoomed;
    excess[axis] = position[axis] - std::clamp(position[axis], -room, room);
  }
  return excess;
}

void ContentScaler::Halt() {
  focus.Kill();
  wheelTo = 0;
  velocity = {};
}

void ContentScaler::Hold() {
  if (!locked) Halt();
}

void ContentScaler::SetLocked(bool lock) {
  locked = lock;
  if (lock) {
    held = false;
    velocity = {};
    wheelTo = 0;
  }
}

void ContentScaler::Pinch(Vec2 middle, Vec2 moved, float scale) {
  if (locked) return;
  Halt();
  pinched = true;
  Vec2 now = ToParent(middle), before = ToParent(middle - moved);
  Zoom(before, CurrentScale() * scale);
  Place(Position() + now - before, CurrentScale());
  pivot = now;
}

void ContentScaler::Wheel(Vec2 at, float times) {
  if (locked) return;
  focus.Kill();
  velocity = {};
  pivot = ToParent(at);
  float from = wheelTo > 0 ? wheelTo : CurrentScale();
  wheelTo = SoftRange.Clamp(from * times);
}

void ContentScaler::Drag(Vec2 from, Vec2 to) {
  if (locked) return;
  held = true;  // also when another finger has just let go
  Vec2 by = ToParent(to) - ToParent(from), excess = Excess(Position() + by, CurrentScale()),
       view = Object().Parent()->Size();
  // Beyond its bounds it follows ever more slowly.
  for (int axis : {0, 1})
    if (excess[axis] * by[axis] > 0) by[axis] *= std::max(.1f, .6f - 3 * std::abs(excess[axis]) / view[axis]);
  Place(Position() + by, CurrentScale());
  float delta = std::max(Time::RealDelta(), 1e-3f);
  velocity = Lerp(velocity, by / delta, std::min(1.f, delta * 25));
  sinceMove = 0;
}

Tween ContentScaler::FocusOut(Vec2 position, float scale, float seconds) {
  Halt();
  Vec2 start = Position();
  float startScale = CurrentScale();
  // The scale grows evenly to the eye, and the picture moves along with it.
  focus = Tween::Value(*this, 0.f, 1.f, seconds, [=, this](float t) {
    float now = startScale * std::pow(scale / startScale, t);
    float way = std::abs(scale - startScale) > .01f ? (now - startScale) / (scale - startScale) : t;
    Place(LerpUnclamped(start, position, way), now);
  });
  return focus.With(Ease::InOutCubic);
}

// As little of the wall is seen as can be, but the place itself lies below no panel.
Tween ContentScaler::FocusOn(Vec3 world, std::optional<float> to, float seconds) {
  float scale = SoftRange.Clamp(to.value_or(CurrentScale()));
  Vec2 place = Vec2(Object().ToLocal(world)) * scale, size = Object().Size() * scale, view = Object().Parent()->Size();
  Vec2 position;
  for (int axis : {0, 1}) {
    float room = std::max(0.f, size[axis] - view[axis]) / 2 + Wall;
    position[axis] = std::clamp(-place[axis], -room, room);
    float at = home[axis] + position[axis] + place[axis];
    position[axis] += std::clamp(at, Below[axis] - view[axis] / 2, view[axis] / 2 - Above[axis]) - at;
  }
  return FocusOut(position - Excess(position, scale), scale, seconds);
}

void ContentScaler::OnUpdate() {
  float scale = CurrentScale();
  if (Input::Touches().size() < 2 && std::exchange(pinched, false) && SoftRange.Clamp(scale) != scale)
    Device::Haptic(HapticStrength::Light);  // it springs back
  if (wheelTo > 0) {
    float next = LerpUnclamped(scale, wheelTo, Share(WheelSpeed));
    bool there = std::abs(next / wheelTo - 1) < .001f;
    Vec2 at = pivot;
    Zoom(at, there ? wheelTo : next);
    if (there) wheelTo = 0;
  }
  if (held) {
    if ((sinceMove += Time::RealDelta()) > .06f) velocity = {};  // it rested before it was let go
    return;
  }
  if (pinched || locked || focus.IsRunning()) return;
  scale = CurrentScale();
  if (float rest = SoftRange.Clamp(scale); rest != scale && wheelTo == 0) {
    float next = LerpUnclamped(scale, rest, Share(SpringSpeed));
    Zoom(Vec2(pivot), std::abs(next / rest - 1) < .001f ? rest : next);
  }
  if (velocity != Vec2()) {
    Place(Position() + velocity * Time::RealDelta(), CurrentScale());
    velocity *= std::exp(-Friction * Time::RealDelta());
    if (Length(velocity) < 5) velocity = {};
  }
  if (Vec2 excess = Excess(Position(), CurrentScale()); excess != Vec2()) {
    for (int axis : {0, 1})
      if (excess[axis] * velocity[axis] > 0) velocity[axis] *= std::exp(-20 * Time::RealDelta());
    Place(Position() - (Length(excess) < .3f ? excess : excess * Share(SpringSpeed)), CurrentScale());
  }
}

}  // namespace painting
