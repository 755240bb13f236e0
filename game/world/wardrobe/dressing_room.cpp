/*
 * Swaps the house for a dressing room and back by the lifetime of two objects. RoomCurtain holds
 * the loading screen up while it exists, and DressingRoom puts up its room and hides the people
 * until it is destroyed. RoomDrawn is awaited after a change, before the curtain opens.
 */
#include "game/world/wardrobe/dressing_room.h"

#include "engine/async/waits.h"
#include "engine/space/room_light.h"
#include "engine/space/world_picture.h"
#include "game/foundation/container.h"
#include "game/play/loading_screen.h"
#include "game/world/heroes/heroes_controller.h"
#include "game/world/rooms/location_manager.h"

namespace world {

using play::LoadingScreen;
using play::LoadingScreenState;

RoomCurtain::RoomCurtain() { Get<LoadingScreen>().SetState(LoadingScreenState::Visible); }
RoomCurtain::~RoomCurtain() {
  // Find is used here because the screen may already be gone when the game shuts down.
  if (auto* screen = Find<LoadingScreen>()) screen->SetState(LoadingScreenState::Hidden);
}
Task<> RoomCurtain::Closed() { return Get<LoadingScreen>().WhenSettled(); }

DressingRoom::DressingRoom(const Template& view) : Room(&Instantiate(*view.Root, nullptr, {.Position = SecondPlace})) {
  Get<HeroesController>().Root().SetActive(false);  // also whoever is still to come
}
DressingRoom::~DressingRoom() {
  // Destroyed at once, so the room is gone before the light of the house is refreshed.
  if (Room) Room->DestroyNow();
  auto* manager = Find<LocationManager>();
  auto* light = manager && manager->Location() ? manager->Location()->Get<RoomLight>() : nullptr;
  if (light) light->Refresh();
  auto* heroes = Find<HeroesController>();
  if (!heroes) return;
  heroes->Root().SetActive(true);
  heroes->RestorePositions();  // who came meanwhile has none yet
}

Task<> RoomDrawn() {
  co_await NextFrame();  // the camera is there
  WorldPicture::Find().Want();
  co_await NextFrame();
}

}  // namespace world
