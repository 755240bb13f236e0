/*
 * Runs the owner's callback when the window of thanks is disposed of, and hands out boosters as an
 * action. That action credits the boosters, waits, shows them in a window and completes when the
 * window is gone.
 */
#include "game/shop/windows/purchase_windows.h"

#include "engine/async/waits.h"
#include "game/foundation/container.h"
#include "game/meta/notices/new_booster_window.h"
#include "game/model/actions.h"
#include "game/play/booster_model.h"

namespace shop {

REFLECT(PurchaseSucceedWindow, ui::Window)
REFLECT(PurchaseFailedWindow, ui::Window)
REFLECT(SimpleBonusItem, Context, Icon, Value)
REFLECT(PackItem, Context, Name, Banner, Description, Cost, Amount, Bonuses, IsMostPopular, HasBestPrice, IsAvailable,
        OnClick)

PurchaseSucceedWindow::PurchaseSucceedWindow(std::function<void()> onClose, std::string view)
    : Window(std::move(view)), onClose(std::move(onClose)) {}

void PurchaseSucceedWindow::Dispose() {
  // The callback is taken out of the member before it runs, so another Dispose, even one set off
  // by the callback itself, finds null and does nothing.
  if (auto call = std::exchange(onClose, nullptr)) call();
}

namespace {

// Gives boosters that the player may use from now on, and shows them.
struct ShowNewBoosterActionDef : model::ActionDef {
  static constexpr float DelayBeforeShowing = 1;
  play::BoosterType BoosterType{};
  int Amount = 0;

  std::string GetDescription() const override { return "Показать новый доступный бустер"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto reward = std::make_shared<play::BoosterRewardDef>();
    reward->BoosterType = BoosterType;
    reward->Amount = Amount;
    // Credited before the first wait: the early return for a type without a definition still
    // leaves the player with the boosters.
    Get<play::BoostersData>().GetBooster(BoosterType).Add(Amount);
    co_await DelayReal(DelayBeforeShowing);
    auto def = Get<play::BoostersDef>().Find(BoosterType);
    if (!def) co_return model::ActionResult::Completed;  // nothing can be said about it
    auto window = ui::Make<meta::NewBoosterWindow>(*def, reward);
    window->SetActive(true);
    co_await window->WhenDestroyed();
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowNewBoosterActionDef, model::ActionDef, BoosterType, Amount)

}  // namespace
}  // namespace shop
