#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/actions.h"
#include "game/model/economy/purchases.h"
#include "game/model/sections.h"
#include "game/rewards/confirmations.h"
#include "game/state/game_state_controller.h"

namespace rewards {
namespace {

// The game was cut off while the player paid, and the store tells of it only at the next start. It is his by then; home
// thanks him and shows what has come, or it would look as if the payment had failed.
struct PaidLate {
  std::vector<std::string> ProductIds;
};
REFLECT(PaidLate, void, ProductIds)
SAVED_SECTION(PaidLate, "PaidLate")

struct PaidLateWatcher {
  Subscription applied;
  PaidLateWatcher(model::GameRewardApplier& applier, model::InAppsController& inApps, PaidLate& late,
                  state::GameStateController& state)
      : applied(applier.InAppProductApplied.Subscribe([&](bool isByUser) {
          if (isByUser || inApps.IsProcessing) return;  // whoever asks the store says thanks, too
          if (auto* product = inApps.FindLastPurchased()) late.ProductIds.push_back(product->Id);
          state.Save("PaidLate");
        })) {}
};
SERVICE(PaidLateWatcher)
AT(Init, Before("Model"), "PaidLateThanks", [] { Get<PaidLateWatcher>(); })

std::shared_ptr<ui::Window> MakeThanks(const std::vector<std::string>& productIds) {
  model::Rewards all;
  for (auto& id : productIds)
    if (auto* product = Get<model::InAppsController>().FindProductById(id))
      std::ranges::copy(product->Rewards, std::back_inserter(all));
  std::erase_if(all, [](auto& reward) {  // the golden pass has no card of its own
    return !reward || (reward->Icon.empty() && reward->GetDefaultIconName().empty());
  });
  using enum PurchaseWindowType;
  return CreatePurchaseSucceedWindow(all.empty() ? Default : Resource, Group(all), {});
}

struct ThankForPaidLateActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Thanks for what was paid while the game was cut off"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto late = Get<PaidLate>().ProductIds;
    if (late.empty()) co_return model::ActionResult::Skipped;
    auto window = MakeThanks(late);
    window->SetActive(true);
    co_await window->WhenDestroyed();
    std::erase_if(Get<PaidLate>().ProductIds, [&](auto& id) { return std::ranges::count(late, id) > 0; });
    Get<state::GameStateController>().Save("ThankedForPaidLate");
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ThankForPaidLateActionDef, model::ActionDef)

}  // namespace
}  // namespace rewards
