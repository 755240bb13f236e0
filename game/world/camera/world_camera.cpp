/*
 * Turns the filter of touchable things into the layer mask of the Picker beside it, and switches
 * that Picker off while the count of locks is above 0.
 */
#include "game/world/camera/world_camera.h"

#include "engine/space/world_picture.h"
#include "game/foundation/service.h"

namespace world {

REFLECT(WorldCamera, Component)
SERVICE(WorldCamera, [] { return WorldPicture::Find().Get<WorldCamera>(); })

void WorldCamera::OnWake() { SetFilter(WorldRaycasterFilter::Objects | WorldRaycasterFilter::Floor); }

void WorldCamera::SetFilter(WorldRaycasterFilter next) {
  filter = next;
  auto has = [&](WorldRaycasterFilter flag) { return (static_cast<int>(filter) & static_cast<int>(flag)) != 0; };
  int layers = 0;
  // The bare 1 is the bit of layer 0, so Objects covers that layer and PeopleLayer together.
  if (has(WorldRaycasterFilter::Objects)) layers |= 1 | 1 << PeopleLayer;
  if (has(WorldRaycasterFilter::Floor)) layers |= 1 << FloorLayer;
  if (has(WorldRaycasterFilter::SlotBubbles)) layers |= 1 << SlotBubbleLayer;
  Get<Picker>()->Layers = layers;
}

void WorldCamera::SetLocked(bool locked) {
  // Thrown before the count changes, so it stays at 0 and can't go negative.
  if (!locked && numLocks == 0) throw std::logic_error("Количество анлоков превышает количество локов");
  numLocks += locked ? 1 : -1;
  Get<Picker>()->SetEnabled(numLocks == 0);
}

WorldLock::WorldLock() : camera(&Get<WorldCamera>()) { camera->SetLocked(true); }
WorldLock::~WorldLock() {
  if (camera) camera->SetLocked(false);
}

}  // namespace world
