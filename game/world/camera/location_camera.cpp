/*
 * Moves the camera of a place, by hand or along a tween, and keeps it to its bounds. Input that
 * reaches the controller goes through CompoundCamera to the behaviours, followed at once by a
 * Tick; after drags and pinches Resist then limits how far the camera has left the bounds. MoveTo
 * turns CompoundCamera off for as long as its tween runs.
 */
#include "game/world/camera/location_camera.h"

#include "engine/device/input.h"
#include "engine/device/settings.h"

namespace world {
namespace {

// Where the player has left the camera.
struct LocationCameraPositionAutoSaver : Component {
  std::string Key;

  void OnEnable() override {
    auto text = Settings::GetText(Key).value_or("");
    if (text.empty()) return;
    Vec3 at;
    Fill(at, ParseJson(text));
    // Zoom 0 replaces the saved depth, and the bounds of today apply to the rest.
    Get<LocationCamera>()->SetWorldPosition(at, 0);
  }
  void OnDisable() override { Settings::SetText(Key, Write(Get<LocationCamera>()->GetWorldPosition())); }
};
REFLECT(LocationCameraPositionAutoSaver, Component, Key)

// A finger brings the camera only a little beyond its bounds, ever harder: there the room ends.
void Resist(CompoundCamera& camera, Vec3 before) {
  constexpr float Most = .25f;
  auto* bounds = camera.Get<CameraRectBounds>();
  if (!bounds) return;
  Vec3 inside = bounds->ClampLocalPosition(camera.Object().LocalPosition());
  Vec3 over = camera.Object().LocalPosition() - inside, was = before - bounds->ClampLocalPosition(before);
  auto resist = [&](float from, float to) {
    // The way back inside is not slowed.
    if (std::abs(to) <= std::abs(from)) return to;
    // From .1 beyond to .3 beyond, 1 - .1 / .25 = .6 of the step is left, which ends at .22. At
    // .25 nothing is left.
    return std::clamp(from + (to - from) * std::max(0.f, 1 - std::abs(from) / Most), -Most, Most);
  };
  camera.Object().SetLocalPosition(inside + Vec3{resist(was.x, over.x), resist(was.y, over.y), resist(was.z, over.z)});
}

}  // namespace

REFLECT(LocationCamera, Component)
REFLECT(LocationCameraController, Component, MoveSentivity, ScrollSentivity, ZoomSentivity)

Vec3 LocationCamera::Clamp(Vec3 world, float zoom) const {
  auto* bounds = Get<CameraRectBounds>();
  auto* parent = Object().Parent();
  Vec3 local = parent ? parent->ToLocal(world) : world;
  // Set before clamping, because the depth decides how much is seen and so how far the camera may
  // go sideways. The depth of the given point doesn't count.
  local.z = bounds->DepthRange.Lerp(zoom);
  local = bounds->ClampLocalPosition(local);
  return parent ? parent->ToWorld(local) : local;
}

void LocationCamera::MoveTo(Vec3 world, float zoom, float speed, std::function<void()> done) {
  // Must come first: if the old tween reached its end, it would turn CompoundCamera on in the
  // middle of the new way.
  move.Kill();
  Get<CompoundCamera>()->SetEnabled(false);
  Vec3 target = Clamp(world, zoom);
  // Speed is distance per second and must be above 0: 12 at speed 5 take 2.4 seconds.
  move = Tween::MoveInWorld(Object(), target, Distance(Object().Position(), target) / speed);
  move.OnEnd([this, done = std::move(done)] {
    // Comes before the callback, which may start another way that turns it off again.
    Get<CompoundCamera>()->SetEnabled(true);
    if (done) done();
  });
}

bool LocationCameraController::IsLive() const {
  auto* camera = Get<CompoundCamera>()->Camera;
  return camera && camera->IsLive();
}

void LocationCameraController::OnEnable() { EventSystem::SetBackground(&Object()); }
void LocationCameraController::OnDisable() {
  // Another controller may have taken the place already, and its entry must stay.
  if (EventSystem::Background() == &Object()) EventSystem::SetBackground(nullptr);
}

void LocationCameraController::OnUpdate() {
  int now = static_cast<int>(Input::Touches().size());
  // A held mouse button counts as one finger, so that OnDrag accepts it.
  if (now == 0 && Input::HasMouse() && Input::MouseHeld(0)) now = 1;
  // Only the step down to none counts; going from two fingers to one starts no inertia.
  if (std::exchange(touchCount, now) > 0 && now == 0) Get<CompoundCamera>()->ApplyIntertion();
  if (auto* bounds = Get<CameraRectBounds>()) bounds->SetEnabled(now == 0);  // they don't pull against a finger
}

void LocationCameraController::OnDrag(PointerEvent& event) {
  if (!IsLive() || touchCount != 1) return;
  auto& camera = *Get<CompoundCamera>();
  Vec3 before = Object().LocalPosition();
  camera.Move(event.Position, event.Delta * MoveSentivity);
  camera.Tick();
  Resist(camera, before);
}

void LocationCameraController::OnScroll(PointerEvent& event) {
  if (!IsLive()) return;
  auto& camera = *Get<CompoundCamera>();
  camera.Zoom(-event.Scroll.y * ScrollSentivity, event.Position);
  camera.Tick();
}

void LocationCameraController::OnPinch(const ui::PinchEventData& event) {
  if (!IsLive() || touchCount < 2) return;
  auto& camera = *Get<CompoundCamera>();
  // Taken before both calls, so that Resist judges move and zoom as one step.
  Vec3 before = Object().LocalPosition();
  camera.Move(event.Position, -event.DeltaPosition);
  camera.Zoom(event.DeltaZoom * ZoomSentivity, event.Position);
  camera.Tick();
  Resist(camera, before);
}

}  // namespace world
