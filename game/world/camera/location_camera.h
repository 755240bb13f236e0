#pragma once
#include "engine/motion/tween.h"
#include "game/foundation/ranges.h"
#include "game/ui/touch/input_module.h"
#include "game/world/camera/compound_camera.h"

namespace world {

// A finger draws the room along: what lies under it on the colliders of some layers stays there.
struct CameraRaycastMover : CameraBehaviour {
  float RaycastDistance = 99999;
  int LayerMask = -1;
  bool ProjectOnCameraPlane = true;
  void OnMove(CameraMoveArgs& args) override;
};

// Keeps what is seen of a plane within two ranges, and the camera within a third. All lie in the space of its parent.
struct CameraRectBounds : CameraBehaviour {
  FloatRange HorizontalRange, VerticalRange, DepthRange;
  float PlaneDistance = 0, Speed = 10;
  bool CancelsInertion = false;
  Vec3 ClampLocalPosition(Vec3 local) const;
  void OnTick() override;
};

// Returns to the whole room some time after the last input.
struct CameraAutoUnzoom : CameraBehaviour {
  float Delay = 3, Speed = 1;
  engine::Ease Ease = engine::Ease::InOutCubic;
  void OnTick() override;
  void OnMove(CameraMoveArgs&) override { Reset(); }
  void OnZoom(float, Vec2) override { Reset(); }
  void OnRotate(Vec3) override { Reset(); }
  void OnDisable() override { Reset(); }

private:
  Tween tween;
  float calm = 0;
  bool unzooms = false;
  void Reset();
};

// The camera of a place.
struct LocationCamera : Component {
  Vec3 GetWorldPosition() const { return Object().Position(); }
  Vec3 Clamp(Vec3 world, float zoom) const;  // the depth is that of the zoom, from 0 to 1
  void SetWorldPosition(Vec3 world, float zoom) { Object().SetPosition(Clamp(world, zoom)); }
  // Nothing else moves it meanwhile. A newer way ends this one, whose callback isn't called then.
  void MoveTo(Vec3 world, float zoom, float speed, std::function<void()> done = {});

private:
  Tween move;
};

// Turns drags, the wheel and pinches that nobody else takes into ways of the camera beside it.
struct LocationCameraController : Component, ui::IPinchEventHandler {
  float MoveSentivity = 1, ScrollSentivity = 1, ZoomSentivity = .01f;

  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;
  void OnDrag(PointerEvent& event) override;
  void OnScroll(PointerEvent& event) override;
  void OnPinch(const ui::PinchEventData& event) override;

private:
  int touchCount = 0;
  bool IsLive() const;
};

}  // namespace world
