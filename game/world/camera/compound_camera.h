#pragma once
#include "engine/core/time.h"
#include "engine/render/camera.h"

// A camera whose ways are components beside it: movers, zoomers, bounds, inertia. Each input goes to all of them, in
// the order in which they stand there.
namespace world {

// A real camera, or a virtual one that the rig may show.
struct ICamera {
  virtual ~ICamera() = default;
  virtual float OrthographicSize() const = 0;
  virtual void SetOrthographicSize(float size) = 0;
  virtual float FieldOfView() const = 0;
  virtual void SetFieldOfView(float degrees) = 0;
  virtual bool IsLive() const = 0;
  virtual Camera& RealCamera() const = 0;  // the one that draws

  float Aspect() const;
  Vec3 ScreenToWorldPoint(Vec3 screen) const { return RealCamera().ScreenToWorld(screen); }
  Vec3 WorldToScreenPoint(Vec3 world) const { return RealCamera().WorldToScreen(world); }
  Ray ScreenPointToRay(Vec2 screen) const { return RealCamera().RayThrough(screen); }
};

struct CameraMoveArgs {
  Vec2 ScreenPos, ScreenDelta;  // in pixels
  Vec3 WorldDelta;              // written by movers, read by what comes after them
};

struct CameraBehaviour : Component {
  ICamera* Camera = nullptr;

  virtual void OnTick() {}
  virtual void OnMove(CameraMoveArgs& args) {}
  virtual void OnRotate(Vec3 delta) {}
  virtual void OnZoom(float delta, Vec2 screen) {}
  virtual void ApplyIntertion() {}  // the last finger has gone
  virtual void CancelInertion() {}

protected:
  void MoveBy(Vec3 delta) { Object().SetPosition(Object().Position() + delta); }
};

struct CompoundCamera : Component {
  ICamera* Camera = nullptr;

  void OnWake() override;
  void OnUpdate() override { Tick(); }
  void Tick();  // also right after an input
  void Move(Vec2 screen, Vec2 delta);
  void Rotate(Vec2 delta);
  void Zoom(float delta, Vec2 screen);
  void ApplyIntertion();
  void CancelInertion();

private:
  template <class Call>
  void Each(const Call& call);
};

// Nearer by a share of the way, which depends on the time that has passed.
template <class T>
T Approach(T now, T target, float rate) {
  return Lerp(now, target, rate * Time::Delta());
}

}  // namespace world
