#pragma once
#include "engine/assets/asset.h"
#include "game/world/camera/slot_cameras.h"
#include "game/world/rooms/scene_visibility.h"
#include "game/world/slots/slot_view.h"

namespace world {

// For as long as it lives nobody stands before what is shown at home.
class OpenView {
public:
  OpenView();
  OpenView(const OpenView&) = delete;
  ~OpenView();
};

// Things are tried in their slots for as long as this lives; then everything stands there that is installed.
class SlotTrial {
public:
  SlotTrial(const std::vector<std::string>& slotIds, bool autoFocus);
  ~SlotTrial();
  void Show(const std::vector<std::string>& itemIds);  // one for each slot
  void PlayBuildingEffects();
  void PlayBuildingEffect(std::size_t index);
  void Focus(std::size_t index);             // looks at this one from near
  void LookFrom(const std::string& camera);  // or at all of them, from a camera of the room
  bool IsFocused() const { return focus != nullptr; }
  SlotView* View(std::size_t index) const { return views[index].Get(); }

private:
  void Take(std::unique_ptr<TakeCameraCommand> camera);
  std::vector<Ref<SlotView>> views;
  std::vector<AssetOperation> textures;  // of all that can be tried
  Undisturbed undisturbed;
  std::unique_ptr<TakeCameraCommand> focus;
  bool isWet = false;
};

}  // namespace world
