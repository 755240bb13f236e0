#include "engine/async/waits.h"
#include "engine/space/camera_rig.h"
#include "engine/space/room_light.h"
#include "engine/space/world_picture.h"
#include "game/binding/input_lock.h"
#include "game/meta/launch/loading_screen.h"
#include "game/meta/main_screen/main_screen.h"
#include "game/story/scenes/scenarios.h"
#include "game/world/camera/world_camera.h"
#include "game/world/rooms/location_manager.h"
#include "game/world/wardrobe/wardrobe_window.h"

namespace world {
namespace {

// Behind it rooms change. It opens again whatever happens.
struct Curtain {
  binding::InputLock lock;

  Curtain() { Get<meta::LoadingScreen>().SetState(meta::LoadingScreenState::Visible); }
  Curtain(const Curtain&) = delete;
  ~Curtain() {
    if (auto* screen = Find<meta::LoadingScreen>()) screen->SetState(meta::LoadingScreenState::Hidden);
  }
  Task<> Closed() { return Get<meta::LoadingScreen>().WhenSettled(); }
};

// The way from one room to the other isn't shown.
Task<> CutCamera() {
  co_await NextFrame();
  if (auto* rig = WorldPicture::Find().Get<CameraRig>()) rig->Cut();
}

// The dressing room in place of the house, where nobody is meanwhile. Its light goes with it.
struct DressingRoom {
  WorldLock lock;
  Ref<Node> room;

  explicit DressingRoom(const Template& view) : room(&Instantiate(*view.Root, nullptr, {.Position = SecondPlace})) {
    Get<HeroesController>().SetEnabled(false);
  }
  DressingRoom(const DressingRoom&) = delete;
  ~DressingRoom() {
    if (room) room->DestroyNow();
    auto* manager = Find<LocationManager>();
    auto* light = manager && manager->Location() ? manager->Location()->Get<RoomLight>() : nullptr;
    if (light) light->Refresh();
    if (auto* heroes = Find<HeroesController>()) heroes->SetEnabled(true);
  }
};

}  // namespace

Task<> ShowWardrobe(WardrobeParams params) {
  WardrobeWindow::Acquire then;
  {
    std::optional<Curtain> curtain(std::in_place);
    co_await curtain->Closed();
    auto view = co_await Load<Template>("Rooms/Wardrobe");
    if (!view) throw std::runtime_error("there is no dressing room");
    std::optional<DressingRoom> room(std::in_place, *view);
    auto window = ui::Make<WardrobeWindow>(*room->room->Get<WardrobeRoomBehaviour>(), std::move(params));
    window->SetActive(true);
    co_await window->WhenReady();
    if (window->IsDestroyed()) co_return;
    co_await CutCamera();
    curtain.reset();
    co_await Completion(window->Closing);

    curtain.emplace();
    co_await curtain->Closed();
    then = window->WindowClosed;
    window->Destroy();
    co_await std::exchange(window, nullptr)->WhenDestroyed();
    room.reset();
    co_await CutCamera();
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
    HasNewItems = wardrobes.HasAnyNewItems();
  }
  void OnWardrobeButtonClick() {
    if (opened.IsOver() && Get<WardrobeController>().IsFeatureUnlocked()) opened = ShowWardrobe();
  }

private:
  Task<> opened;
};
REFLECT(WardrobeScreenComponent, Context, IsVisible, HasNewItems, OnWardrobeButtonClick)
MAIN_SCREEN(WardrobeScreenComponent, BottomLeft, 10)

}  // namespace world
