#include "game/live_events/events_controller.h"
#include "game/meta/events/packs.h"
#include "game/ui/windows/window_examples.h"

namespace meta {
namespace {

// Each event has its own view of these, and sells for money. Here it does for gold.
const ui::WindowExample packs("PacksWindow", [] {
  auto& events = Get<live_events::EventsController>();
  auto rewards = [](auto product) { return Get<model::InAppsController>().FindProductById(product)->Rewards; };
  events.RunAnyway("MoreLabels");
  ui::Make<PacksWindow>(
      "UI/LeftLuggage/MoreLabels", std::dynamic_pointer_cast<live_events::SalesData>(events.GetEvent("MoreLabels")),
      std::vector<PackDef>{
          {.Gold = 40, .Rewards = rewards("labels_1"), .Banner = "Icons/label", .Name = "event.MoreLabels.some"},
          {.Gold = 9000, .Rewards = rewards("labels_2"), .Banner = "Icons/label", .Name = "event.MoreLabels.many"}})
      ->SetActive(true);
});
const ui::WindowExample chest("ChestWindow", nullptr);

}  // namespace
}  // namespace meta
