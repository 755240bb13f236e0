/*
 * Opens the wardrobe in a room of its own and brings the house back afterwards. ShowWardrobe
 * changes rooms twice, each time behind a curtain, and waits for the window to close in between.
 * The button on the main screen starts it and keeps the task, so that one wardrobe is open at a
 * time.
 */
#include "engine/async/waits.h"
#include "game/meta/main_screen/main_screen.h"
#include "game/story/scenes/scenarios.h"
#include "game/ui/elements/tutorial_state.h"
#include "game/world/rooms/location_manager.h"
#include "game/world/wardrobe/dressing_room.h"
#include "game/world/wardrobe/wardrobe_window.h"

namespace world {

Task<> ShowWardrobe(WardrobeParams params) {
  // Outlives the block below, so what the window asks for runs when the room and the curtain are
  // gone.
  WardrobeWindow::Acquire then;
  {
    // Optional, so the curtain can open halfway and close again. If something throws, its
    // destructor opens it.
    std::optional<RoomCurtain> curtain(std::in_place);
    co_await curtain->Closed();
    co_await Guard(Get<LocationManager>().ShowViewingLocation());  // later it would take camera and light
    auto view = co_await Load<Template>("Rooms/Wardrobe");
    if (!view) throw std::runtime_error("there is no dressing room");
    std::optional<DressingRoom> room(std::in_place, *view);
    auto window = ui::Make<WardrobeWindow>(*room->Room->Get<WardrobeRoomBehaviour>(), std::move(params));
    window->SetActive(true);
    co_await window->WhenReady();
    // Leaving here takes down the room and opens the curtain through their destructors.
    if (window->IsDestroyed()) co_return;
    co_await RoomDrawn();
    curtain.reset();
    co_await Completion(window->Closing);

    curtain.emplace();
    co_await curtain->Closed();
    then = window->WindowClosed;
    if (auto* view = window->SceneObject()) view->DestroyNow();  // at once: nobody sees it go
    window = nullptr;
    // Goes after the window, which was given a reference to a part of this room.
    room.reset();
    co_await RoomDrawn();
    if (!then)
      Get<story::ScenariosController>().PlayScheduledScenarios(
          [](const story::ScenarioDef& scenario) { return scenario.Id == "SkinsWardrobeSkinChanged"; });
  }
  if (then) co_await then->Acquire();
}

struct WardrobeScreenComponent : meta::MainScreenComponent {
  Property<bool> IsVisible, HasNewItems;

  WardrobeScreenComponent() : MainScreenComponent("UI/MainScreen/WardrobeScreenComponent") {}
  void Update() override {
    auto& wardrobes = Get<WardrobeController>();
    IsVisible = wardrobes.IsFeatureUnlocked();
    HasNewItems = wardrobes.HasAnyNewItems() && !ui::IsNewcomer();
  }
  void OnWardrobeButtonClick() {
    if (opened.IsOver() && Get<WardrobeController>().IsFeatureUnlocked()) opened = ShowWardrobe();
  }

private:
  Task<> opened;
};
REFLECT(WardrobeScreenComponent, Context, IsVisible, HasNewItems, OnWardrobeButtonClick)
MAIN_SCREEN(WardrobeScreenComponent, BottomLeft, After("GlobalStoreItem"))

}  // namespace world
