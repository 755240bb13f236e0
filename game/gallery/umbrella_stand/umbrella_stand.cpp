#include "game/binding/context.h"
#include "game/model/restrictions.h"
#include "game/model/sections.h"
#include "game/state/game_state_controller.h"
#include "game/ui/windows/window.h"

// A whole feature, small enough to copy: guests leave umbrellas by the door. Nobody else knows of this folder; without
// it, its views and its words the game is the same.
namespace gallery {
namespace {

// What the player has. It is saved because it is listed.
struct UmbrellaStandData : Context {
  Property<int> Umbrellas;
};
REFLECT(UmbrellaStandData, Context, Umbrellas)
SAVED_SECTION(UmbrellaStandData, "UmbrellaStand", 990)

// What content may ask: {"$Type": "HasUmbrellasRestrictionDef", "Least": 3}
struct HasUmbrellasRestrictionDef : model::RestrictionDef {
  int Least = 1;
  bool IsPasses() const override { return Get<UmbrellaStandData>().Umbrellas >= Least; }
};
REFLECT(HasUmbrellasRestrictionDef, model::RestrictionDef, Least)

struct Umbrella : Context {
  Color Cloth;
  explicit Umbrella(int number = 0) {
    constexpr Color Cloths[] = {{.95f, .39f, .24f, 1}, {.07f, .6f, .6f, 1}, {.48f, .3f, .8f, 1}, {1, .72f, .1f, 1}};
    Cloth = Cloths[number % std::size(Cloths)];
  }
};
REFLECT(Umbrella, Context, Cloth)

// What is seen: UI/UmbrellaStand/UmbrellaStand.xml. A road opens it by `window UmbrellaStandWindow`.
struct UmbrellaStandWindow : ui::Window {
  static constexpr int Room = 8;
  Collection<Umbrella> Stand;
  Property<bool> HasRoom;

  explicit UmbrellaStandWindow(UmbrellaStandData& data) : Window("UI/UmbrellaStand/UmbrellaStand"), data(data) {
    while (Stand.Count() < data.Umbrellas) Put();
    HasRoom = Stand.Count() < Room;
  }
  void Leave() {
    if (!HasRoom) return;
    data.Umbrellas += 1;
    Put();
    HasRoom = Stand.Count() < Room;
    Get<state::GameStateController>().Save("UmbrellaLeft");
  }

private:
  void Put() { Stand.Add(std::make_shared<Umbrella>(Stand.Count())); }
  UmbrellaStandData& data;
};
REFLECT(UmbrellaStandWindow, ui::Window, Stand, HasRoom, Leave)

}  // namespace
}  // namespace gallery
