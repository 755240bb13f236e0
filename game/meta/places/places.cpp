/*
 * Lets the player travel between the places of the world. A component on the main screen offers a
 * short way to one target, chosen by where the player is and which places are open, and opens a
 * window that lists them all. Both ask the locations controller anew, the window whenever it is
 * activated and the component at each update, and both travel by the same call. The first place in
 * the list counts as home.
 */
#include "game/foundation/container.h"
#include "game/meta/main_screen/main_screen.h"
#include "game/platform/localization.h"
#include "game/rewards/reward_windows.h"
#include "game/world/rooms/location_manager.h"
#include "game/world/rooms/locations.h"

// The ways from one place to another.
namespace meta {

// One row of the list. Whether it is current or locked is found out once, when it is made, so the
// window makes new rows each time it is activated.
struct LocationItem : Context {
  std::string Id, Name, Icon;
  bool IsNew = false, IsCurrent = false;
  Property<bool> IsLocked, IsSelected;  // lit: the last one in the list that is open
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
        LockHint(std::make_shared<rewards::HelpHint>(
            platform::Localize(def.Hint.empty() ? "ui.ChangeLocationWindow.LockHint" : def.Hint))) {}
  void OnClick() { Clicked(); }
};
REFLECT(LocationItem, Context, Id, Name, Icon, IsNew, IsCurrent, IsLocked, IsSelected, LockHint, OnClick)

struct ChangeLocationWindow : ui::Window {
  Collection<LocationItem> Items;

protected:
  void OnActivated() override {
    auto& locations = Get<world::LocationsController>();
    auto opened = locations.GetNewUnexploredLocations();
    Items.Clear();
    std::shared_ptr<LocationItem> lastOpen;
    for (auto& def : locations.GetLocations()) {
      // The new places are compared by address, so def has to be a reference into the controller's
      // own list; a copy would never match.
      auto item = std::make_shared<LocationItem>(def, std::ranges::count(opened, &def) > 0);
      // The handler holds a plain pointer, as the item owns the event: a shared one would keep the
      // item alive through itself.
      item->Clicked.Always([this, item = item.get()] { Go(*item); });
      Items.Add(item);
      // Overwritten by each open place, so the last one in the order of the list remains, even if
      // locked ones lie between.
      if (!item->IsLocked) lastOpen = item;
    }
    if (lastOpen) lastOpen->IsSelected = true;
  }
  // Marked on leaving, not on opening, so the rows made from the new ones keep their mark while
  // the window is seen.
  void OnDeactivated() override { Get<world::LocationsController>().MarkLocationsAsExplored(); }

private:
  void Go(const LocationItem& item) {
    if (item.IsLocked) return;
    // Detached, because the window is destroyed right after and the journey has to go on without
    // it.
    Detach(world::GoTo(item.Id));
    Destroy();
  }
};
REFLECT(ChangeLocationWindow, ui::Window, Items)

// There as soon as there is a second place: where the player is, and a short way home or to where the story has come.
struct LocationScreenComponent : MainScreenComponent {
  Property<bool> IsVisible, IsNew, CanChange;
  Property<std::string> CurrentName, LocationName, LocationIcon;  // the last two are about where the short way leads
  Subscription loaded;

  // Arriving somewhere changes both the current place and the target, so each loaded location
  // brings an update.
  explicit LocationScreenComponent(world::LocationManager& rooms)
      : MainScreenComponent("UI/LocationScreenComponent/LocationScreenComponent"),
        loaded(rooms.LocationLoaded.Subscribe([this] { Update(); })) {}
  void Update() override {
    auto& locations = Get<world::LocationsController>();
    auto* current = locations.GetCurrentLocationDef();
    auto* target = GetTarget();
    CanChange = target != nullptr;
    // Also visible without a target when the player is away from home, so that the name of the
    // place and the list stay within reach. At home with nothing else open it is hidden.
    IsVisible = target || (current && current != &locations.GetLocations().front());
    IsNew = !locations.GetNewUnexploredLocations().empty();
    if (current) CurrentName = current->Name;
    // Without a target the name and icon of the last one stay as they are; CanChange tells that
    // they don't count.
    if (!target) return;
    LocationName = target->Name;
    LocationIcon = target->Icon;
  }
  void OnHotChangeButtonClick() {
    if (auto* target = GetTarget()) Detach(world::GoTo(target->Id));
  }
  void OnDetailsButtonClick() { ui::Make<ChangeLocationWindow>()->SetActive(true); }

private:
  // From home to the last place that is open, from any other one home.
  static const world::LocationDef* GetTarget() {
    auto& locations = Get<world::LocationsController>();
    auto& all = locations.GetLocations();
    // Searched from the end. With A, B and C, of which C is locked, B is found: from A the way
    // leads to B, from B back to A.
    auto furthest = std::ranges::find_if(all.rbegin(), all.rend(), [](auto& def) { return IsPasses(def.Restriction); });
    // If nothing beyond home is open, there is nowhere to go.
    if (furthest == all.rend() || &*furthest == &all.front()) return nullptr;
    return locations.GetCurrentLocation() == all.front().Id ? &*furthest : &all.front();
  }
};
REFLECT(LocationScreenComponent, Context, IsVisible, IsNew, CanChange, CurrentName, LocationName, LocationIcon,
        OnHotChangeButtonClick, OnDetailsButtonClick)
MAIN_SCREEN(LocationScreenComponent, Overlay)

}  // namespace meta
