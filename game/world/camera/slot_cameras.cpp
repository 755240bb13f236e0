#include "game/world/camera/slot_cameras.h"

#include "engine/render/mesh_renderer.h"
#include "engine/scene/scene.h"
#include "game/foundation/container.h"
#include "game/world/rooms/scene_objects.h"

namespace world {
namespace {

// Has a camera of its own among what is below it.
struct VirtualSlotCameraBehaviour : Component, ISlotCameraBehaviour {
  void OnFocused(bool focused) override {
    if (auto* camera = Object().GetBelow<VirtualCamera>(true)) camera->Object().SetActive(focused);
  }
};
REFLECT(VirtualSlotCameraBehaviour, Component)

// Sends the camera of the place to the middle of all that stands there. What there is to choose covers the lowest part
// of the screen, so meanwhile it may go lower than its bounds: small things on the floor are seen, too.
struct TweenSlotCameraBehaviour : Component, ISlotCameraBehaviour {
  void OnFocused(bool focused) override {
    constexpr float Lower = .35f;
    if (lowered) lowered->VerticalRange.Min += Lower;
    lowered = nullptr;
    auto* camera = Scene::First<LocationCamera>();
    if (!focused || !camera) return;
    lowered = camera->Get<CameraRectBounds>();
    if (lowered) lowered->VerticalRange.Min -= Lower;
    Vec3 sum;
    float count = 0;
    for (auto* renderer : Object().AllBelow<MeshRenderer>(true))
      if (auto box = renderer->WorldBounds(); !box.IsEmpty()) {
        sum += box.Center();
        ++count;
      }
    constexpr Vec3 Below{0, -.5f, 0};
    camera->MoveTo((count > 0 ? sum / count : Object().Position()) + Below, 1, 5);
  }

private:
  Ref<CameraRectBounds> lowered;
};
REFLECT(TweenSlotCameraBehaviour, Component)

}  // namespace

void TakeCameraCommand::Execute() {
  auto stop = [&](CameraBehaviour* behaviour) {
    if (!behaviour) return;
    stopped.push_back({behaviour, behaviour->IsEnabled()});
    behaviour->SetEnabled(false);
  };
  if (camera) {
    stop(camera->Get<CameraAutoUnzoom>());
    stop(camera->Get<CameraRaycastMover>());
  }
  filter = world->Filter();
  world->SetFilter(WorldRaycasterFilter::None);
}

void TakeCameraCommand::Abort() {
  for (auto& [behaviour, wasEnabled] : std::exchange(stopped, {}))
    if (behaviour) behaviour->SetEnabled(wasEnabled);
  if (world) world->SetFilter(filter);
}

void FocusCameraCommand::Execute() {
  TakeCameraCommand::Execute();
  SetFocused(true);
}

void FocusCameraCommand::Abort() {
  SetFocused(false);
  TakeCameraCommand::Abort();
}

void FocusCameraCommand::SetFocused(bool focused) {
  auto* behaviour = slot ? slot->Get<ISlotCameraBehaviour>() : nullptr;
  if (behaviour) behaviour->SetFocused(focused);
}

FocusSceneCameraCommand::FocusSceneCameraCommand(std::string id)
    : TakeCameraCommand(Scene::First<LocationCamera>(), Get<WorldCamera>()), id(std::move(id)) {}

void FocusSceneCameraCommand::Execute() {
  auto* object = Get<SceneObjectsManager>().Get(id);
  shown = object ? object->Get<VirtualCamera>() : nullptr;
  if (!shown) throw std::out_of_range("Не могу найти камеру " + id);
  shown->SetEnabled(true);
  TakeCameraCommand::Execute();
}

void FocusSceneCameraCommand::Abort() {
  if (shown) shown->SetEnabled(false);
  TakeCameraCommand::Abort();
}

}  // namespace world
