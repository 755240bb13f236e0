/*
 * Spreads camera input over the behaviours of one node and hides from them whether a real or a
 * virtual camera stands there. On waking, CompoundCamera finds the adapter beside it and gives it
 * to each behaviour. Later calls go through Each, which leaves out those that are switched off.
 */
#include "game/world/camera/compound_camera.h"

#include "engine/space/camera_rig.h"
#include "engine/space/world_picture.h"

namespace world {
namespace {

struct EngineCameraAdapter : Component, ICamera {
  float OrthographicSize() const override { return RealCamera().Size; }
  void SetOrthographicSize(float size) override { RealCamera().Size = size; }
  float FieldOfView() const override { return RealCamera().FieldOfView; }
  void SetFieldOfView(float degrees) override { RealCamera().FieldOfView = degrees; }
  bool IsLive() const override { return RealCamera().IsActive(); }
  Camera& RealCamera() const override { return *Get<Camera>(); }
};
REFLECT(EngineCameraAdapter, Component)

struct VirtualCameraAdapter : Component, ICamera {
  float OrthographicSize() const override { return Own().Size; }
  void SetOrthographicSize(float size) override { Own().Size = size; }
  float FieldOfView() const override { return Own().Angle(); }
  // The degrees asked for already include the widening, so it is taken out before they are stored:
  // at a widening of 1.25, 50 become 40.
  void SetFieldOfView(float degrees) override { Own().FieldOfView = degrees / VirtualCamera::Widening(); }
  bool IsLive() const override { return Own().IsLive(); }
  // Shared by all virtual cameras, so pixel sizes and rays come from the picture as drawn, even
  // while this camera isn't live.
  Camera& RealCamera() const override { return *WorldPicture::Find().Get<Camera>(); }

private:
  VirtualCamera& Own() const { return *Get<VirtualCamera>(); }
};
REFLECT(VirtualCameraAdapter, Component)

}  // namespace

REFLECT(CameraBehaviour, Component)
REFLECT(CompoundCamera, Component)

float ICamera::Aspect() const {
  // Converted before dividing, as whole numbers would make 1 of 1920 / 1080.
  Int2 size = RealCamera().PixelSize();
  return static_cast<float>(size.x) / static_cast<float>(size.y);
}

void CompoundCamera::OnWake() {
  Camera = Get<ICamera>();
  // A behaviour added after this keeps a null Camera.
  for (auto* behaviour : Object().GetAll<CameraBehaviour>()) behaviour->Camera = Camera;
}

template <class Call>
void CompoundCamera::Each(const Call& call) {
  // Holds for calls from outside, too, not just for the update of this component.
  if (!IsActive()) return;
  for (auto* behaviour : Object().GetAll<CameraBehaviour>())
    if (behaviour->IsEnabled()) call(*behaviour);
}

void CompoundCamera::Tick() {
  Each([](auto& behaviour) { behaviour.OnTick(); });
}

void CompoundCamera::Move(Vec2 screen, Vec2 delta) {
  CameraMoveArgs args{screen, delta, {}};
  Each([&](auto& behaviour) { behaviour.OnMove(args); });
}

void CompoundCamera::Rotate(Vec2 screen) {
  // Each would check this as well, but the object itself is turned before that.
  if (!IsActive()) return;
  // Movement across turns about the y axis, movement up about the x axis: (10, 4) becomes (-4, 10,
  // 0).
  Vec3 delta{-screen.y, screen.x, 0};
  Object().SetRotation(Quat::Euler(Object().Rotation().ToEuler() + delta));
  Each([&](auto& behaviour) { behaviour.OnRotate(delta); });
}

void CompoundCamera::Zoom(float delta, Vec2 screen) {
  Each([&](auto& behaviour) { behaviour.OnZoom(delta, screen); });
}

void CompoundCamera::ApplyIntertion() {
  Each([](auto& behaviour) { behaviour.ApplyIntertion(); });
}

void CompoundCamera::CancelInertion() {
  Each([](auto& behaviour) { behaviour.CancelInertion(); });
}

}  // namespace world
