/*
 * Moves, zooms, turns and confines a camera in small pieces that can be combined on one object.
 * Input hooks apply a step or remember it, ApplyIntertion lets the remembered step run on, and
 * OnTick shrinks it tick by tick or pulls the camera back into its bounds. A mover writes its step
 * in the world to args.WorldDelta, which CameraMoveInertion reads, so the mover has to get the
 * same args first. Some bounds cancel the inertion through CompoundCamera, since it would
 * otherwise push against them.
 */
#include "engine/space/collider.h"
#include "game/foundation/cheats.h"
#include "game/foundation/ranges.h"
#include "game/world/camera/location_camera.h"

// What a camera can do. Templates put these beside a CompoundCamera.
namespace world {
namespace {

// ---- moving ----

struct CameraOrthoMover : CameraBehaviour {
  void OnMove(CameraMoveArgs& args) override {
    // Subtracting the point of the screen's origin removes the camera's own position and leaves
    // only the way.
    args.WorldDelta = Camera->ScreenToWorldPoint(args.ScreenDelta) - Camera->ScreenToWorldPoint({});
    MoveBy(args.WorldDelta);
  }
};
REFLECT(CameraOrthoMover, CameraBehaviour)

struct CameraMoveInertion : CameraBehaviour {
  // Threshold is compared with the squared length, so .01 stops a step shorter than .1. MaxSpeed
  // limits the length of one tick's step.
  float DecreaseSpeed = 10, Threshold = .01f, MaxSpeed = 1000;

  void OnMove(CameraMoveArgs& args) override {
    // Several moves in one frame add up, and the first of a new frame starts afresh: .2 and .3 in
    // the same frame leave .5 to run on.
    last = std::exchange(frame, Time::Frame()) == Time::Frame() ? last + args.WorldDelta : args.WorldDelta;
    runs = false;
  }
  void ApplyIntertion() override { runs = true; }
  void CancelInertion() override {
    runs = false;
    // Forgotten as well, so that a later ApplyIntertion has nothing to continue.
    last = {};
  }
  void OnTick() override {
    if (!runs) return;
    last = Approach(last, Vec3(), DecreaseSpeed);
    float length = Length(last);
    if (length * length < Threshold) {
      runs = false;
      return;
    }
    if (length > MaxSpeed) last = last * (MaxSpeed / length);
    MoveBy(last);
  }

private:
  std::int64_t frame = -1;
  Vec3 last;
  bool runs = false;
};
REFLECT(CameraMoveInertion, CameraBehaviour, DecreaseSpeed, Threshold, MaxSpeed)

// ---- zooming ----

struct CameraFovZoomer : CameraBehaviour {
  void OnZoom(float delta, Vec2) override { Camera->SetFieldOfView(Camera->FieldOfView() + delta); }
};
REFLECT(CameraFovZoomer, CameraBehaviour)

struct CameraOrthoZoomer : CameraBehaviour {
  void OnZoom(float delta, Vec2) override { Camera->SetOrthographicSize(Camera->OrthographicSize() + delta); }
};
REFLECT(CameraOrthoZoomer, CameraBehaviour)

struct CameraPositionZoomer : CameraBehaviour {
  // Moving along the ray through the touched point keeps that point in its place on the screen. A
  // positive delta moves backwards.
  void OnZoom(float delta, Vec2 screen) override { MoveBy(-Camera->ScreenPointToRay(screen).direction * delta); }
};
REFLECT(CameraPositionZoomer, CameraBehaviour)

struct CameraOrthoZoomInertion : CameraBehaviour {
  float DecreaseSpeed = 10;

  void OnZoom(float delta, Vec2) override {
    last = delta;
    runs = false;
  }
  void ApplyIntertion() override { runs = true; }
  void OnTick() override {
    if (!runs) return;
    last = Approach(last, 0.f, DecreaseSpeed);
    // Ends the run once the step is too small to see. Approach alone might go on with ever smaller
    // steps.
    runs = std::abs(last) >= .01f;
    if (runs) Camera->SetOrthographicSize(Camera->OrthographicSize() + last);
  }

private:
  float last = 0;
  bool runs = false;
};
REFLECT(CameraOrthoZoomInertion, CameraBehaviour, DecreaseSpeed)

// ---- turning ----

struct CameraRotateInertion : CameraBehaviour {
  float DecreaseSpeed = 10;

  void OnRotate(Vec3 delta) override {
    last = delta;
    runs = false;
  }
  void ApplyIntertion() override { runs = true; }
  void OnTick() override {
    if (!runs) return;
    last = Approach(last, Vec3(), DecreaseSpeed);
    // The squared length is compared, so turning stops below .1 degrees.
    runs = Dot(last, last) >= .01f;
    if (runs) Object().SetRotation(Quat::Euler(Object().Rotation().ToEuler() + last));
  }

private:
  Vec3 last;
  bool runs = false;
};
REFLECT(CameraRotateInertion, CameraBehaviour, DecreaseSpeed)

// Keeps the pitch in a range and the roll at 0.
struct CameraVerticalAngleConstraint : CameraBehaviour {
  FloatRange Range{-70, 70};

  void OnTick() override {
    Vec3 angles = Object().Rotation().ToEuler();
    // Angles may come as 0 to 360, so 350 is read as -10 before it is compared with the range.
    float pitch = angles.x > 180 ? angles.x - 360 : angles.x;
    // A roll just under 360 is as good as 0. Leaving early avoids rewriting a rotation that
    // already fits.
    if (Range.Contains(pitch) && (angles.z < .001f || angles.z > 359.999f)) return;
    Object().SetRotation(Quat::Euler({Range.Clamp(pitch), angles.y, 0}));
  }
};
REFLECT(CameraVerticalAngleConstraint, CameraBehaviour, Range)

// ---- bounds ----

// Who looks from far away is brought back to the middle, where its parent is.
struct CameraAligner : CameraBehaviour {
  float Threshold = 20, Speed = 1;
  void OnTick() override {
    if (Camera->OrthographicSize() > Threshold)
      Object().SetLocalPosition(Approach(Object().LocalPosition(), Vec3(), Speed));
  }
};
REFLECT(CameraAligner, CameraBehaviour, Threshold, Speed)

struct CameraBounds : CameraBehaviour {
  Ref<engine::Collider> Collider;
  float Speed = .1f;
  void OnTick() override {
    if (!Collider) return;
    Vec3 at = Object().Position(), target = Collider->Closest(at), way = target - at;
    // Squared again: a camera within .1 of the collider is left where it is.
    if (Dot(way, way) >= .01f) Object().SetPosition(Approach(at, target, Speed));
  }
};
REFLECT(CameraBounds, CameraBehaviour, Collider, Speed)

// What is seen beside the x axis of its parent stays within a range.
struct CameraLineBounds : CameraBehaviour {
  FloatRange Range;
  float Speed = 10;
  void OnTick() override {
    Vec3 at = Object().LocalPosition();
    // Half the width seen at the distance of the axis. At distance 10, a field of view of 60 and
    // an aspect of 2 it is about 11.5, so a range of -20 to 20 leaves the camera -8.5 to 8.5.
    float half = std::hypot(at.y, at.z) * std::tan(Camera->FieldOfView() / 2 * ToRadians) * Camera->Aspect();
    float x = Range.Expanded(-half).Clamp(at.x);
    if (x == at.x) return;
    Get<CompoundCamera>()->CancelInertion();
    float next = Approach(at.x, x, Speed);
    // Landing exactly on the bound makes the comparison above succeed in the next tick, which also
    // stops the cancelling of inertion.
    Object().SetLocalPosition(
        {std::abs(next - x) < .001f ? x : next, at.y, at.z});  // so that the picture comes to rest
  }
};
REFLECT(CameraLineBounds, CameraBehaviour, Range, Speed)

float Pulled(float now, FloatRange range, float speed) { return Approach(now, range.Clamp(now), speed); }

struct CameraFovBounds : CameraBehaviour {
  FloatRange Range{10, 20};
  float Speed = 10;
  // Pulled clamps first, so a value within the range is its own target and doesn't change.
  void OnTick() override { Camera->SetFieldOfView(Pulled(Camera->FieldOfView(), Range, Speed)); }
};
REFLECT(CameraFovBounds, CameraBehaviour, Range, Speed)

struct CameraOrthoZoomBounds : CameraBehaviour {
  FloatRange Range{10, 20};
  float Speed = 10;
  void OnTick() override { Camera->SetOrthographicSize(Pulled(Camera->OrthographicSize(), Range, Speed)); }
};
REFLECT(CameraOrthoZoomBounds, CameraBehaviour, Range, Speed)

}  // namespace

// ---- those that others know ----

REFLECT(CameraRaycastMover, CameraBehaviour, RaycastDistance, LayerMask, ProjectOnCameraPlane)
REFLECT(CameraRectBounds, CameraBehaviour, HorizontalRange, VerticalRange, DepthRange, PlaneDistance, Speed,
        CancelsInertion)
REFLECT(CameraAutoUnzoom, CameraBehaviour, Delay, Speed, Ease)

void CameraRaycastMover::OnMove(CameraMoveArgs& args) {
  auto cast = [&](Vec2 at) { return Space::Cast(Camera->ScreenPointToRay(at), LayerMask); };
  auto from = cast(args.ScreenPos), to = cast(args.ScreenPos + args.ScreenDelta);
  // Without a hit at both ends, or with one too far away, the drag moves nothing and WorldDelta
  // stays as it came.
  if (!from || !to || std::max(from->Distance, to->Distance) > RaycastDistance) return;
  Vec3 delta = to->Point - from->Point, ahead = Object().DirectionToWorld({0, 0, 1});
  // Takes out the part along the line of sight, so dragging doesn't change the depth: with ahead
  // (0, 0, 1), a delta of (1, 0, 2) becomes (1, 0, 0).
  if (ProjectOnCameraPlane) delta = delta - ahead * Dot(delta, ahead);
  MoveBy(delta);
  args.WorldDelta = delta;
}

Vec3 CameraRectBounds::ClampLocalPosition(Vec3 local) const {
  // Depth comes first, because the size of the picture on the plane depends on it.
  float z = DepthRange.Clamp(local.z);
  // Half the height seen on the plane. With PlaneDistance 10, z 0 and a field of view of 90 it is
  // 10, so a vertical range of -15 to 15 lets y go from -5 to 5.
  float half = (PlaneDistance - z) * std::tan(Camera->FieldOfView() / 2 * ToRadians);
  return {HorizontalRange.Expanded(-half * Camera->Aspect()).Clamp(local.x),
          VerticalRange.Expanded(-half).Clamp(local.y), z};
}

void CameraRectBounds::OnTick() {
  Vec3 at = Object().LocalPosition(), target = ClampLocalPosition(at);
  if (at == target) return;
  // Otherwise the inertion would go on pushing outwards while this pulls back.
  if (CancelsInertion) Get<CompoundCamera>()->CancelInertion();
  Vec3 next = Approach(at, target, Speed);
  Object().SetLocalPosition(Distance(next, target) < .001f ? target : next);  // so that the picture comes to rest
}

void CameraAutoUnzoom::OnTick() {
  if (Container::Get<CheatsData>().IsForMarketing) return;
  // The time since the last Reset. It has to reach Delay before the camera moves by itself.
  calm += Time::Delta();
  if (unzooms || calm < Delay) return;
  unzooms = true;
  // Keeps x and takes y and z back to 0, then fits the result into the bounds. This needs a
  // CameraRectBounds beside it.
  Vec3 at = Object().LocalPosition(), target = Get<CameraRectBounds>()->ClampLocalPosition({at.x, 0, 0});
  // Distance over speed gives the duration: 6 units at a speed of 2 take 3 seconds.
  tween = Tween::Move(Object(), target, Distance(at, target) / Speed).With(Ease);
}

void CameraAutoUnzoom::Reset() {
  tween.Kill();
  // Stays set after the tween has ended, so the camera unzooms once and then waits for the next
  // Reset.
  unzooms = false;
  calm = 0;
}

}  // namespace world
