/*
 * Fills groups of cheats that change slots, decors, heroes, skins, minions and locations through
 * their controllers and definitions, and two that toggle drawings of floors and edges. The slot
 * cheats share Open and Put: a slot is unlocked before its data is touched, and an item is marked
 * as acquired before it is installed.
 */
#include "game/foundation/cheats.h"

#include "engine/render/mesh_renderer.h"
#include "engine/scene/scene.h"
#include "engine/space/world_picture.h"
#include "engine/walking/walk_mesh.h"
#include "game/world/heroes/hero_skins.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/heroes/heroes_controller.h"
#include "game/world/minions/minions.h"
#include "game/world/rooms/decors.h"
#include "game/world/rooms/locations.h"
#include "game/world/slots/slots_controller.h"
#include "game/world/wardrobe/wardrobe_defs.h"

// Rooms, people, clothes and pets.
namespace world {
namespace {

// The result of GetSlot is dereferenced unchecked, so after the unlocking there has to be data for
// this id.
SlotData& Open(const SlotDef& slot) {
  Get<SlotsController>().UnlockSlot(slot.Id);
  return *Get<SlotsData>().GetSlot(slot.Id);
}
void Put(const SlotDef& slot, const SlotItemDef& item) {
  Open(slot).AcquiredItems.insert(item.Id);  // so that it costs nothing
  Get<SlotsController>().IntallSlotItem(item.Id);
}
// The first, second … thing that can stand there, wherever there are so many.
Cheat Furnish(const char* name, std::size_t choice) {
  // choice counts from 0 and is captured by value, since the cheat runs after Furnish has
  // returned. With choice 2, a slot of two items is passed over and keeps what it has.
  return {name, [choice] {
            for (auto& slot : Get<SlotsDef>().Slots)
              if (choice < slot.Items.size()) Put(slot, slot.Items[choice]);
          }};
}
Cheat ShowDecors(const char* name, bool isVisible) {
  return {name, [isVisible] {
            auto& decors = Get<DecorsController>();
            for (auto& decor : decors.GetDecors()) decors.SetDecorVisible(decor.Id, isVisible);
          }};
}

CHEATS("META",
       {"UnlockItems",
        [] {
          for (auto& slot : Get<SlotsDef>().Slots) Open(slot);
        }},
       {"SetDestroyed",
        [] {  // white, as the house was
          // Written straight into the data and not through the controller, hence the explicit Save
          // after the loop.
          for (auto& slot : Get<SlotsDef>().Slots) Open(slot).ItemId = "";
          Get<state::GameStateController>().Save("SlotInstalled");
        },
        true},
       ShowDecors("SetDecorVisibility:True", true), ShowDecors("SetDecorVisibility:False", false),
       Furnish("Set Normal1", 0), Furnish("Set Normal2", 1), Furnish("Set Premium", 2),
       {"Set All", [] {
          // All items end up acquired, and the last one of a slot is the one installed last.
          for (auto& slot : Get<SlotsDef>().Slots)
            for (auto& item : slot.Items) Put(slot, item);
        }})
CHEATS("META",
       {"Acquire All Heroes",
        [] {
          auto& heroes = Get<HeroesController>();
          for (auto& hero : heroes.GetHeroesDef()) heroes.AcquireHero(hero.Id);
          heroes.UpdateVisibility(true);
        },
        true},
       {"Reset All Heroes Position",
        [] {
          auto& heroes = Get<HeroesController>();
          for (auto& hero : heroes.GetHeroesDef())
            if (auto* view = heroes.GetHeroView(hero.Id)) view->SetOrientation({}, {0, 0, 1});
        },
        true},
       {"Acquire All Hero Skins",
        [] {
          // An item counts if its look names both a hero and a skin; the others are left alone.
          for (auto& wardrobe : Get<WardrobesDef>().Wardrobes)
            for (auto& item : wardrobe.Items)
              if (auto look = item.Content->Look(); look.Hero && look.Skin)
                Get<HeroSkinsController>().AcquireSkin(*look.Hero, *look.Skin);
        }},
       {"Acquire All Minions", [] {
          auto& minions = Get<MinionsController>();
          for (auto& minion : minions.GetDefs()) minions.AcquireMinion(minion.Id);
        }})
// Beside the floor, so that it goes with the place.
void ShowFloors() {
  // The child named Mesh is itself the switch: where it is found it is destroyed, elsewhere it is
  // built. Each place is judged alone, so one that came later gets its floor shown while the
  // others lose theirs.
  for (auto* place : Scene::All<WalkMesh>()) {
    if (auto* shown = place->Object().Find("Mesh")) {
      shown->Destroy();
      continue;
    }
    auto& node = place->Object().AddChild("Mesh");
    node.SetLayer(place->Object().Layer());
    // Raised by .02 so that it doesn't flicker against a floor in the same plane.
    node.SetLocalPosition({0, .02f, 0});
    auto& floor = *node.Add<MeshRenderer>();
    floor.Mesh = place->Floor();
    for (auto& vertex : floor.Mesh->vertices) vertex.color = PackColor({.11f, .7f, .67f, .6f});
  }
}
void ShowEdges() {
  auto& eye = WorldPicture::Find().Object();
  if (auto* shown = eye.Get<CameraWireframe>()) shown->DestroyNow();
  else eye.Add<CameraWireframe>();
}
CHEATS_AT(After("BOOSTERS"), "LOCATIONS", {"Show where people walk", ShowFloors},
          {"Show the edges of bodies", ShowEdges})
CHEATS("LOCATIONS", CheatsFor(Get<LocationsDef>().Locations, [](auto& place) {
         return Cheat{"Change location to " + place.Id, [id = place.Id] {
                        // Clears the restrictions of all locations in the loaded definitions, not
                        // just of the one gone to.
                        for (auto& location : Get<LocationsDef>().Locations) location.Restriction.clear();
                        Detach(GoTo(id));
                      }};
       }))

}  // namespace
}  // namespace world
