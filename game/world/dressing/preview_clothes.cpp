/*
 * Runs a fitting from closing the curtain to handing back the answer, with the window's Answer
 * deciding whether the look is kept. The dressing room lives only inside the inner block, and the
 * curtain is closed whenever that room appears or goes.
 */
#include "game/world/dressing/preview_clothes.h"

#include "engine/async/waits.h"
#include "game/foundation/container.h"
#include "game/state/game_state_controller.h"
#include "game/world/heroes/hero_skins.h"
#include "game/world/heroes/heroes_controller.h"
#include "game/world/rooms/location_manager.h"
#include "game/world/wardrobe/dressing_room.h"
#include "game/world/wardrobe/wardrobe_room.h"

namespace world {

// An answer of yes isn't enough: without a hero and a skin, or with a skin not acquired by now,
// nothing is equipped or saved.
static void KeepOn(const WardrobeLook& look) {
  auto& skins = Get<HeroSkinsController>();
  if (!look.Hero || !look.Skin || !skins.IsSkinAcquired(*look.Hero, *look.Skin)) return;
  skins.SetEquippedSkin(*look.Hero, *look.Skin);
  Get<HeroesController>().RestoreSkin(*look.Hero);
  Get<state::GameStateController>().Save("PreviewSkinEquipped");
}

Task<bool> PreviewClothes(WardrobeLook look, Price price) {
  return PreviewClothes(std::move(look), ui::Make<PreviewItemsWindow>(std::move(price)));
}
Task<bool> PreviewClothes(WardrobeLook look, std::shared_ptr<PreviewItemsWindow> wanted) {
  struct Closed {
    std::shared_ptr<PreviewItemsWindow> window;
    // Also reached when a step below throws, for instance when the room can't be loaded.
    ~Closed() { window->Destroy(); }
  } closed{std::move(wanted)};
  auto& window = *closed.window;
  std::optional<RoomCurtain> curtain(std::in_place);
  co_await curtain->Closed();
  co_await Guard(Get<LocationManager>().ShowViewingLocation());  // later it would take camera and light
  auto view = co_await Load<Template>("Rooms/Wardrobe");
  if (!view) throw std::runtime_error("there is no dressing room");
  bool isTaken = false;
  {
    DressingRoom room(*view);
    room.Room->Get<WardrobeRoomBehaviour>()->ShowItemPreview(look, {}, true);
    window.SetActive(true);
    co_await window.WhenReady();
    co_await RoomDrawn();
    curtain.reset();
    isTaken = co_await Completion(window.Answer);
    if (isTaken) {
      KeepOn(look);
      // The room may have gone while the answer was awaited.
      if (room.Room) room.Room->Get<WardrobeRoomBehaviour>()->ItemPurchase();
      InputLock lock;
      co_await Delay(1);
    }
    curtain.emplace();
    co_await curtain->Closed();
    window.Destroy();
  }
  // The room ended with the block above; the curtain opens only when this function returns.
  co_await RoomDrawn();
  co_return isTaken;
}

}  // namespace world
