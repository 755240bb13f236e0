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
  model::Rewards Brought;
};
REFLECT(PaidLate, void, Brought)
SAVED_SECTION(PaidLate, "PaidLate")

struct PaidLateWatcher {
  Subscription applied;
  PaidLateWatcher(model::GameRewardApplier& applier, model::InAppsController& inApps, PaidLate& late,
                  state::GameStateController& state)
      : applied(applier.InAppProductApplied.Subscribe([&](bool isByUser) {
          if (isByUser || inApps.IsProcessing) return;  // whoever asks the store says thanks, too
          std::ranges::copy(inApps.GetLastBrought(), std::back_inserter(late.Brought));
          state.Save("PaidLate");
        })) {}
};
SERVICE(PaidLateWatcher)
AT(Init, Before("Model"), "PaidLateThanks", [] { Get<PaidLateWatcher>(); })

struct ThankForPaidLateActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Thanks for what was paid while the game was cut off"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto brought = Get<PaidLate>().Brought;
    if (brought.empty()) co_return model::ActionResult::Skipped;
    auto window = CreatePurchaseSucceedWindow(PurchaseWindowType::Resource, Group(brought));
    window->SetActive(true);
    co_await window->WhenDestroyed();
    std::erase_if(Get<PaidLate>().Brought, [&](auto& reward) { return std::ranges::count(brought, reward) > 0; });
    Get<state::GameStateController>().Save("ThankedForPaidLate");
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ThankForPaidLateActionDef, model::ActionDef)

}  // namespace
}  // namespace rewards
