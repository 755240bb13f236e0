#include "game/binding/context.h"
#include "game/live_events/event_def.h"
#include "game/model/restrictions.h"
#include "game/model/sections.h"
#include "game/paint_screen/level.h"
#include "game/play/tool.h"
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
SAVED_SECTION(UmbrellaStandData, "UmbrellaStand")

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

// A booster, once Boosters.json lists it: a drop of rain paints the region that it falls on, whatever its colour.
struct RaindropTool : play::BaseTool {
  using BaseTool::BaseTool;
  void OnEnabled() override { WaitForTouch(); }
  play::PaintEventResult OnPaint(const play::PaintTouch& touch) override {
    if (touch.Segments.empty() || touch.Segments[0]->IsPainted) return play::PaintEventResult::Continue;
    if (!TryUse()) return play::PaintEventResult::Break;
    Image().Paint(*touch.Segments[0], touch.Point);
    Tell(touch.Point, {touch.Segments[0]});
    SetEnabled(false);
    return play::PaintEventResult::Break;
  }
};
struct RaindropBoosterDef : play::BoosterDef {
  std::unique_ptr<play::BaseTool> MakeTool(paint_screen::Level& level) const override {
    return std::make_unique<RaindropTool>(level.Controller, &Owned());
  }
};
REFLECT(RaindropBoosterDef, play::BoosterDef)

// A kind of event, once Events.json lists one: {"$Type": "RainEventDef", "Umbrellas": 5}. It is over early when as many
// guests have come. What is saved of a run is listed, as above.
struct RainEventSave : live_events::EventSave {
  int Before = 0;
};
struct RainEventData : live_events::IEventData {
  int Before = Get<UmbrellaStandData>().Umbrellas;
  using IEventData::IEventData;
  RainEventSave Save() const { return {{}, Before}; }
  void Restore(const RainEventSave& save) { Before = save.Before; }
};
struct RainEventDef : live_events::EventKind<RainEventData> {
  int Umbrellas = 1;
  Task<bool> TryCompleteEvent(std::shared_ptr<live_events::IEventData> data) const override {
    co_return Get<UmbrellaStandData>().Umbrellas >= static_cast<RainEventData&>(*data).Before + Umbrellas;
  }
  std::shared_ptr<Context> CreateEventItem(const std::shared_ptr<live_events::IEventData>&) const override {
    return nullptr;  // nothing on the main screen
  }
};
REFLECT(RainEventSave, live_events::EventSave, Before)
REFLECT(RainEventDef, live_events::EventDef, Umbrellas)
SAVED_EVENTS(RainEventData, "Rain")

}  // namespace
}  // namespace gallery
