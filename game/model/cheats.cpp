/*
 * Registers cheats that change the player's resources, show or override what the purchases
 * controller calculates, and move the weather hour. The controllers are looked up when a cheat
 * runs, not while it is registered. Cheats that add, empty or spend a single resource save the
 * game state afterwards.
 */
#include "game/foundation/cheats.h"

#include "game/analytics/resources.h"
#include "game/model/economy/purchases.h"
#include "game/model/variables.h"
#include "game/ui/windows/custom_window.h"

// What the player owns and has paid.
namespace model {
namespace {

ResourcesController& Resources() { return Get<ResourcesController>(); }
void Save(const char* reason) { Get<state::GameStateController>().Save(reason); }
// Add(10, "Stars", …) gives a cheat labelled "+10 Stars". Only energy passes true as the last
// argument of Resources().Add. The lambda copies the pointer reason, not its text, so pass a
// literal.
Cheat Add(int amount, const char* name, ResourceType type, const char* reason) {
  return {Format("+{0} {1}", amount, name), [=] {
            Resources().Add(type, amount, ResourceChangedReason::None, type == ResourceType::Energy);
            Save(reason);
          }};
}
void Say(const std::string& text) { ui::Make<ui::MessageWindow>("InAppsController", text)->SetActive(true); }

CHEATS_AT(After("Finish Image"), "FAVORITES", Add(10, "Stars", ResourceType::Star, "StarAdded"),
          Add(500, "Coins", ResourceType::Gold, "GoldAdded"), Add(100, "Energy", ResourceType::Energy, "EnergyAdded"),
          Add(100, "Paint", ResourceType::Paint, "PaintAdded"),
          {"Empty Coins", [] {
             Resources().ResetResource(ResourceType::Gold, ResourceChangedReason::None);
             Save("EmptyGold");
           }})
CHEATS_AT(After("SOFT UPDATE"), "META",
          {"Show Month Check",
           [] { Say(Format("Month check: {0}", Get<InAppsController>().CalculateCheck(InAppsController::Month))); },
           true},
          {"Show Median Check",
           [] {
             int median = Get<InAppsController>().CalculateMedian(InAppsController::Month);
             Say(Format("Median check (last 30 days): {0}", median));
           },
           true})
CHEATS("META", CheatsFor(std::vector<std::optional<int>>{200, 500, 1500, std::nullopt}, [](auto check) {
         // Makes one cheat for each value in the list; std::nullopt gives a label that ends after
         // "to " and passes on an empty optional.
         return Cheat{"Override Check to " + (check ? std::to_string(*check) : ""),
                      [check] { Get<InAppsController>().OverrideCheck(check); }, true};
       }))
CHEATS("META", {"Spend 1 Energy", [] {
                  Resources().Spend(ResourceType::Energy, 1, ResourceChangedReason::None);
                  Save("EnergyAdded");
                }})
CHEATS("META", {"+1 Weather Hour", [] {
                  auto& variables = Get<VariablesController>();
                  // An hour that was never set counts as 0, and 23 goes on to (23 + 1) % 24 = 0.
                  // std::stoi throws if the variable holds no number.
                  int hour = std::stoi(variables.GetVariable("Hour").value_or("0"));
                  variables.SetVariable("Hour", std::to_string((hour + 1) % 24));
                }})
CHEATS("DEV", {"ResetResources", [] { Resources().ResetResources(ResourceChangedReason::None); }})

}  // namespace
}  // namespace model
