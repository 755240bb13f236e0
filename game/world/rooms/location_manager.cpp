/*
 * Exchanges the room in the world for the one the player is viewing. ShowViewingLocation waits for
 * a running load, compares template paths, and then unloads the old room and loads the new one.
 * Load brings in the template and the slots' textures before it instantiates the room, then
 * activates slots and decorations, and at last tells its listeners.
 */
#include "game/world/rooms/location_manager.h"

#include "engine/render/camera.h"
#include "engine/scene/scene.h"
#include "engine/space/world_picture.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/platform/asset_service.h"
#include "game/world/heroes/heroes_controller.h"
#include "game/world/rooms/decor_views.h"
#include "game/world/rooms/locations.h"
#include "game/world/slots/slots_view_controller.h"

namespace world {

SERVICE(LocationManager)

static Ref<Node> wall;  // stands behind the interface while a room can't be loaded

static void ShowWall(bool isNeeded) {
  auto* view = Scene::First<WorldView>();
  if (isNeeded && !wall && view)
    wall = &platform::AssetService::GetAssetInstanceSync("UI/Common/Wall", &view->Object());
  if (!isNeeded && wall) wall->Destroy();
}

Task<> LocationManager::Load(std::string wanted) {
  if (location || isLoading) throw std::logic_error("Локация уже загружена");
  // Read before the first wait, so slots and decorations fit the template asked for even if the
  // player moves on meanwhile.
  auto viewed = Get<LocationsController>().GetViewingLocation();
  // Declared outside the block, so the operations live on while the slots are activated.
  std::vector<AssetOperation> textures;
  {
    // Held until the room stands; leaving the block, by an exception too, lets waiting callers go
    // on.
    auto loading = isLoading.Hold();
    auto view = co_await engine::Load<Template>(wanted);
    ShowWall(!view);
    if (!view) throw std::runtime_error("[LocationManager] we cant get " + wanted);
    textures = Get<SlotsViewController>().LoadTextures(*view->Root, viewed);
    // Waiting here means the room isn't instantiated before its textures have come.
    for (auto& texture : textures) co_await texture;
    location = &Instantiate(*view->Root, nullptr, {.Position = WorldPlace});
  }
  path = std::move(wanted);
  Get<SlotsViewController>().Activate(*location, viewed);
  co_await Get<DecorViewController>().Activate(*location, viewed);
  // The room may have been unloaded while its decorations were coming; LocationLoaded must not be
  // raised then.
  if (!location) co_return;
  Get<HeroesController>().Root().SetPosition(WorldPlace);
  LocationLoaded();
}

void LocationManager::Unload() {
  if (!location) return;
  // Slots and decorations let go of the room while its nodes still exist.
  Get<SlotsViewController>().Deactivate();
  Get<DecorViewController>().Deactivate();
  Get<HeroesController>().SetEnabled(false);
  location->DestroyNow();
  location = nullptr;
  // Cleared before the event, so listeners find no path. It also makes a later ShowViewingLocation
  // load again, even if the load in between failed.
  path.clear();
  LocationUnloaded();
}

Task<> LocationManager::ShowViewingLocation() {
  if (!Scene::First<WorldView>()) co_return;
  while (isLoading) co_await NextFrame();
  // Asked only after the wait, so of several changes during a load the newest counts.
  auto* wanted = Get<LocationsController>().GetViewingLocationDef();
  if (!wanted || wanted->Template == path) co_return;
  Unload();
  co_await Load(wanted->Template);
}

AT(Init, After("Minions"), "Location", [] { Detach(Get<LocationManager>().ShowViewingLocation()); })
AT(QuitCore, BeforeAll, "Location", [] { return Get<LocationManager>().ShowViewingLocation(); })
AT(LocationChanged, "Location", [] { return Get<LocationManager>().ShowViewingLocation(); })

REFLECT(WorldView, Component)

void WorldView::OnStart() {
  if (auto* manager = Container::Find<LocationManager>()) Detach(manager->ShowViewingLocation());  // else at its time
}

Vec3 OnScreen(Vec3 world) {
  auto* interface = Camera::Main();
  if (!interface) return {};
  Vec3 seen = WorldPicture::Find().Get<Camera>()->WorldToViewport(world);
  // The depth puts the point on the plane z = 0: an interface camera at z = -10 gives 10.
  return interface->ViewportToWorld({seen.x, seen.y, -interface->Object().Position().z});
}

}  // namespace world
