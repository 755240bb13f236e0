#include "game/foundation/container.h"
#include "game/meta/main_screen/main_screen.h"
#include "game/meta/rewards/reward_windows.h"
#include "game/platform/localization.h"
#include "game/world/rooms/location_manager.h"
#include "game/world/rooms/locations.h"

// The ways from one place to another.
namespace meta {

struct LocationItem : Context {
  std::string Id, Name, Icon;
  bool IsNew = false, IsCurrent = false;
  Property<bool> IsLocked;
  VariableContext<ui::HintData> LockHint;
  Event<> Clicked;

  LocationItem() = default;
  LocationItem(const world::LocationDef& def, bool isNew)
      : Id(def.Id),
        Name(def.Name),
        Icon(def.Icon),
        IsNew(isNew),
        IsCurrent(def.Id == Get<world::LocationsController>().GetCurrentLocation()),
        IsLocked(!IsPasses(def.Restriction)),
        LockHint(std::make_shared<HelpHint>(platform::Localize("ui.ChangeLocationWindow.LockHint"))) {}
  void OnClick() { Clicked(); }
};
REFLECT(LocationItem, Context, Id, Name, Icon, IsNew, IsCurrent, IsLocked, LockHint, OnClick)

struct ChangeLocationWindow : ui::Window {
  Collection<LocationItem> Items;
  ChangeLocationWindow() : Window("UI/ChangeLocationWindow/ChangeLocationWindow") {}

protected:
  void OnActivated() override {
    auto& locations = Get<world::LocationsController>();
    auto opened = locations.GetNewUnexploredLocations();
    Items.Clear();
    for (auto& def : locations.GetLocations()) {
      auto item = std::make_shared<LocationItem>(def, std::ranges::count(opened, &def) > 0);
      item->Clicked.Always([this, item = item.get()] { Go(*item); });
      Items.Add(item);
    }
  }
  void OnDeactivated() override { Get<world::LocationsController>().MarkLocationsAsExplored(); }

private:
  void Go(const LocationItem& item) {
    if (item.IsLocked) return;
    Detach(world::GoTo(item.Id));
    Destroy();
  }
};
REFLECT(ChangeLocationWindow, ui::Window, Items)

// There as soon as there is a second place.
struct LocationScreenComponent : MainScreenComponent {
  Property<bool> IsVisible, IsNew;
  Property<std::string> LocationName;  // where the player is
  Subscription loaded;

  explicit LocationScreenComponent(world::LocationManager& rooms)
      : MainScreenComponent("UI/LocationScreenComponent/LocationScreenComponent"),
        loaded(rooms.LocationLoaded.Subscribe([this] { Update(); })) {}
  void Update() override {
    auto& locations = Get<world::LocationsController>();
    auto isOpen = [](auto& def) { return !def.Restriction.empty() && IsPasses(def.Restriction); };
    IsVisible = locations.GetCurrentLocation() != "Home" || std::ranges::any_of(locations.GetLocations(), isOpen);
    IsNew = !locations.GetNewUnexploredLocations().empty();
    if (auto* def = locations.GetCurrentLocationDef()) LocationName = def->Name;
  }
  void OnDetailsButtonClick() { ui::Make<ChangeLocationWindow>()->SetActive(true); }
};
REFLECT(LocationScreenComponent, Context, IsVisible, IsNew, LocationName, OnDetailsButtonClick)
MAIN_SCREEN(LocationScreenComponent, Overlay, 60)

}  // namespace meta
