#pragma once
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

// Points the camera of a place at a slot and takes it away from the player until then.
class FocusCameraCommand : public IAbortableCommand {
public:
  FocusCameraCommand(LocationCamera& camera, Node& slot, WorldCamera& world);
  void Execute() override;
  void Abort() override;

private:
  struct Stopped {  // a way of the camera, and whether it was on
    Ref<CameraBehaviour> behaviour;
    bool wasEnabled;
  };
  Ref<LocationCamera> camera;
  Ref<Node> slot;
  Ref<WorldCamera> world;
  std::vector<Stopped> stopped;
  WorldRaycasterFilter filter = WorldRaycasterFilter::None;
  void SetFocused(bool focused);
};

}  // namespace world
