#pragma once
#include "engine/space/camera_rig.h"
#include "game/world/camera/location_camera.h"
#include "game/world/camera/world_camera.h"

namespace world {

// Shows a slot from near while it is focused. Stands on the slot.
struct ISlotCameraBehaviour {
  virtual ~ISlotCameraBehaviour() = default;
  bool IsFocused() const { return isFocused; }
  void SetFocused(bool focused) {
    if (std::exchange(isFocused, focused) != focused) OnFocused(focused);
  }

protected:
  virtual void OnFocused(bool focused) = 0;

private:
  bool isFocused = false;
};

struct IAbortableCommand {
  virtual ~IAbortableCommand() = default;
  virtual void Execute() = 0;
  virtual void Abort() = 0;  // undoes what Execute has changed
};

// Takes the camera of a place from the player, who can't touch anything there either.
class TakeCameraCommand : public IAbortableCommand {
public:
  TakeCameraCommand(LocationCamera* camera, WorldCamera& world) : camera(camera), world(&world) {}
  void Execute() override;
  void Abort() override;

private:
  struct Stopped {  // a way of the camera, and whether it was on
    Ref<CameraBehaviour> behaviour;
    bool wasEnabled;
  };
  Ref<LocationCamera> camera;
  Ref<WorldCamera> world;
  std::vector<Stopped> stopped;
  WorldRaycasterFilter filter = WorldRaycasterFilter::None;
};

// Points it at a slot until then.
class FocusCameraCommand : public TakeCameraCommand {
public:
  FocusCameraCommand(LocationCamera& camera, Node& slot, WorldCamera& world)
      : TakeCameraCommand(&camera, world), slot(&slot) {}
  void Execute() override;
  void Abort() override;

private:
  Ref<Node> slot;
  void SetFocused(bool focused);
};

// Shows what a camera in the room sees, which is a SceneObject.
class FocusSceneCameraCommand : public TakeCameraCommand {
public:
  explicit FocusSceneCameraCommand(std::string sceneCameraId);
  void Execute() override;
  void Abort() override;

private:
  std::string id;
  Ref<VirtualCamera> shown;
};

}  // namespace world
