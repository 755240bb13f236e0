#pragma once
#include "engine/scene/component.h"
#include "game/world/slots/slots.h"

namespace world {

// Shows what stands in a slot. All its items are in the room, as objects of their names; one of them is active.
struct SlotView : engine::Component {
  engine::Event<std::string> ItemChanged;

  void Initialize(SlotData& slot);  // and follows what is installed from then on
  SlotData& Slot() const { return *slot; }
  engine::Node* ItemView() const { return item.Get(); }
  engine::Bounds WorldBounds() const;  // of what is shown

  void Set(const std::string& itemId);  // also one that the player doesn't have; none is the default one
  void SetInstalled() { Set(slot->ItemId); }
  void PlayUserInteraction();
  void PlayBuildingEffect();
  void ApplyPreviewEffects();
  void AbortPreviewEffects();

  std::optional<engine::Vec3> Touched;  // where the last finger was: paint comes from there

private:
  engine::Ref<SlotData> slot;
  engine::Ref<engine::Node> item;
  Subscription installed;
};

}  // namespace world
