#include "game/world/camera/slot_cameras.h"

#include "engine/scene/scene.h"
#include "engine/space/camera_rig.h"
#include "engine/space/body.h"

namespace world {
namespace {

// Has a camera of its own among what is below it.
struct VirtualSlotCameraBehaviour : Component, ISlotCameraBehaviour {
  void OnFocused(bool focused) override {
    if (auto* camera = Object().GetBelow<VirtualCamera>(true)) camera->Object().SetActive(focused);
  }
};
REFLECT(VirtualSlotCameraBehaviour, Component)

// Sends the camera of the place to the middle of all that stands there.
struct TweenSlotCameraBehaviour : Component, ISlotCameraBehaviour {
  void OnFocused(bool focused) override {
    auto* camera = Scene::First<LocationCamera>();
    if (!focused || !camera) return;
    Vec3 sum;
    float count = 0;
    for (auto* renderer : Object().AllBelow<MeshRenderer>(true))
      if (auto box = renderer->WorldBounds(); !box.IsEmpty()) sum += box.Center(), ++count;
    constexpr Vec3 Below{0, -.5f, 0};  // what there is to choose covers the lowest part of the screen
    camera->MoveTo((count > 0 ? sum / count : Object().Position()) + Below, .8f, 5);
  }
};
REFLECT(TweenSlotCameraBehaviour, Component)

}  // namespace

FocusCameraCommand::FocusCameraCommand(LocationCamera& camera, Node& slot, WorldCamera& world)
    : camera(&camera), slot(&slot), world(&world) {}

void FocusCameraCommand::Execute() {
  auto stop = [&](CameraBehaviour* behaviour) {
    if (!behaviour) return;
    stopped.push_back({behaviour, behaviour->IsEnabled()});
    behaviour->SetEnabled(false);
  };
  stop(camera->Get<CameraAutoUnzoom>());
  stop(camera->Get<CameraRaycastMover>());
  filter = world->Filter();
  world->SetFilter(WorldRaycasterFilter::None);
  SetFocused(true);
}

void FocusCameraCommand::Abort() {
  for (auto& [behaviour, wasEnabled] : std::exchange(stopped, {}))
    if (behaviour) behaviour->SetEnabled(wasEnabled);
  SetFocused(false);
  if (world) world->SetFilter(filter);
}

void FocusCameraCommand::SetFocused(bool focused) {
  auto* behaviour = slot ? slot->Get<ISlotCameraBehaviour>() : nullptr;
  if (behaviour) behaviour->SetFocused(focused);
}

}  // namespace world
