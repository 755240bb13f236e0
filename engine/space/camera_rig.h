#pragma once
#include "engine/render/camera.h"

namespace engine {

// How a room may be seen. Of those that are on, the latest one is live.
struct VirtualCamera : Component {
  float FieldOfView = 25.6f;  // of wide screens; narrow ones see more above and below, so that nothing beside is lost
  float Size = 5;             // half the height, when the real camera is a parallel one
  Ref<Node> Follow, LookAt;   // none: it stays as it stands
  Vec3 Offset;                // from whom it follows

  float Angle() const { return FieldOfView * Widening(); }
  static float Widening();
  bool IsLive() const;
  void Aim();  // at what it follows and looks at

  void OnEnable() override;
  void OnDisable() override;
};

// Takes the real camera beside it to the virtual one that is live: at once when that is in another room.
struct CameraRig : Component {
  float Seconds = 1;  // from one to the next

  VirtualCamera* Live() const { return live.Get(); }
  VirtualCamera* From() const { return IsBlending() ? from.Get() : nullptr; }
  bool IsBlending() const { return time < 1; }
  Camera& Output() const { return *Get<Camera>(); }

  void OnLateUpdate() override;

private:
  struct View {
    Vec3 position;
    Quat rotation;
    float angle, size;
  };
  Ref<VirtualCamera> live, from;
  View start;
  float time = 1;
};

// Stands in the middle of several things, as near to each as it weighs.
struct CameraTargets : Component {
  struct Target {
    Ref<Node> Object;
    float Weight = 1;
  };
  std::vector<Target> Targets;
  void OnLateUpdate() override;
};

}  // namespace engine
