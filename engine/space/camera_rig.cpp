/*
 * Moves the real camera to the virtual one that was enabled last. Virtual cameras enter and leave
 * a shared list as they are switched on and off, and the rig looks at the end of that list in each
 * late update, lets that camera aim and blends from the view it had at the change. With an empty
 * list the real camera stays where it is.
 */
#include "engine/space/camera_rig.h"

#include "engine/core/time.h"
#include "engine/scene/node.h"

namespace engine {
namespace {
std::vector<VirtualCamera*> cameras;  // that are on, the latest at the end
}

REFLECT(VirtualCamera, Component, FieldOfView, Size, Follow, LookAt, Offset)
REFLECT(CameraRig, Component, Seconds)
REFLECT(CameraTargets::Target, void, Object, Weight)
REFLECT(CameraTargets, Component, Targets)

void VirtualCamera::OnEnable() { cameras.push_back(this); }
// The list holds bare pointers, so a camera has to leave it before it is destroyed.
void VirtualCamera::OnDisable() { std::erase(cameras, this); }

bool VirtualCamera::IsLive() const { return !cameras.empty() && cameras.back() == this; }

// 1 at 16:9 and wider; 3:2 gives 16/9 * 2/3 = 1.19, and 4:3 would give 1.33 but stops at 1.27.
float VirtualCamera::Widening() {
  Int2 size = Screen::Size();
  return std::clamp(16.f / 9 * static_cast<float>(size.y) / static_cast<float>(size.x), 1.f, 1.27f);
}

// The position comes first, because the direction to LookAt is measured from it.
void VirtualCamera::Aim() {
  if (Follow) Object().SetPosition(Follow->Position() + Offset);
  if (LookAt) Object().SetRotation(Quat::LookAt(LookAt->Position() - Object().Position()));
}

void CameraRig::OnLateUpdate() {
  if (cameras.empty()) return;
  auto* next = cameras.back();
  next->Aim();
  auto& output = Output();
  if (live != next) {
    // Taken from the real camera, so a change in the middle of a blend goes on from there without
    // a jump.
    start = {Object().Position(), Object().Rotation(), output.FieldOfView, output.Size};
    // When the last one is gone, so is its room; between two rooms there is only sky.
    bool isSameRoom = live && Distance(live->Object().Position(), next->Object().Position()) < output.Far;
    time = isSameRoom && Seconds > 0 ? 0 : 1;
    from = std::exchange(live, next);
  } else if (time < 1) {
    time = std::min(1.f, time + Time::Delta() / Seconds);
  }
  // Slow at both ends: a quarter of the time gives .0625 * 2.5 = .16 of the way.
  float t = time * time * (3 - 2 * time);
  Object().SetPosition(Lerp(start.position, next->Object().Position(), t));
  Object().SetRotation(t < 1 ? Slerp(start.rotation, next->Object().Rotation(), t) : next->Object().Rotation());
  output.FieldOfView = Lerp(start.angle, next->Angle(), t);
  output.Size = Lerp(start.size, next->Size, t);
}

void CameraTargets::OnLateUpdate() {
  Vec3 sum;
  float weight = 0;
  for (auto& target : Targets)
    if (target.Object) {
      sum += target.Object->Position() * target.Weight;
      weight += target.Weight;
    }
  // Without weight there is no middle to divide for, and the node stays where it was.
  if (weight > 0) Object().SetPosition(sum / weight);
}

}  // namespace engine
