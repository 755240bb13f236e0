/*
 * Takes all Bucks from the player at once, pays a fixed set of rewards for them and shows how many
 * there were. One action does it all: it checks the balance, the rewards and the restriction, then
 * spends, pays and saves, and only then opens the window. Run again right afterwards, it finds no
 * Bucks and is skipped.
 */
#include "game/analytics/resources.h"
#include "game/foundation/cheats.h"
#include "game/foundation/service.h"
#include "game/model/actions.h"
#include "game/model/economy/resources.h"
#include "game/model/reward_kinds.h"
#include "game/model/sections.h"
#include "game/state/game_state_controller.h"
#include "game/ui/windows/give_window.h"

// Notes, of which older versions had many, are no longer money here. The house takes them all back, for a present.
namespace offers {
namespace {

using analytics::ResourceChangedReason;

struct BucksConversionDef {
  model::Restrictions Restriction;
  model::Rewards Rewards;  // however many notes there are
};
REFLECT(BucksConversionDef, void, Restriction, Rewards)
SECTION(BucksConversionDef, "BucksConversion")

struct BucksConversionWindow : ui::GiveWindow {
  // Handed over as a number, because the balance is already spent when the window is made.
  const int Bucks;
  BucksConversionWindow(int bucks, const model::Rewards& rewards) : GiveWindow(rewards), Bucks(bucks) {}
};
REFLECT(BucksConversionWindow, ui::GiveWindow, Bucks)

struct ShowBucksConversionWindowTaskDef : model::ActionDef {
  std::string GetDescription() const override { return "Обменять старые купюры"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto& resources = Get<model::ResourcesController>();
    auto& def = Get<BucksConversionDef>();
    int bucks = resources.Get(model::ResourceType::Bucks);
    // An empty list of rewards skips as well, so that Bucks aren't taken for nothing.
    if (bucks < 1 || def.Rewards.empty() || !IsPasses(def.Restriction)) co_return model::ActionResult::Skipped;
    // Spending and paying both come before the one save, with no wait between them. If the game is
    // killed while the window is open, the exchange is complete and isn't repeated.
    resources.Spend(model::ResourceType::Bucks, bucks, ResourceChangedReason::BucksConversion);
    Get<model::RewardsController>().ApplyAll(def.Rewards, ResourceChangedReason::BucksConversion);
    Get<state::GameStateController>().Save("BucksConverted", true);
    auto window = ui::Make<BucksConversionWindow>(bucks, def.Rewards);
    window->SetActive(true);
    co_await window->WhenDestroyed();
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowBucksConversionWindowTaskDef, model::ActionDef)

model::Reward Sample(model::ResourceType type, int amount) {
  auto reward = std::make_shared<model::ResourceRewardDef>();
  reward->ResourceType = type;
  reward->Amount = amount;
  return reward;
}
// Shows the window with sample figures. This function spends, pays and saves nothing, so it works
// without any Bucks.
CHEATS("UI", {"Show BucksConversionWindow",
              [] {
                model::Rewards samples{Sample(model::ResourceType::Gold, 3500),
                                       Sample(model::ResourceType::Energy, 100)};
                ui::Make<BucksConversionWindow>(15040, samples)->SetActive(true);
              },
              true})

}  // namespace
}  // namespace offers
