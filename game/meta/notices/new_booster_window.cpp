/*
 * Tells the player about a booster and hands over the first ones. The story action adds them to
 * the player's boosters, waits a moment, opens the window with texts localized from the booster's
 * definition, and ends when the window is gone.
 */
#include "game/meta/notices/new_booster_window.h"

#include "engine/async/waits.h"
#include "engine/core/text.h"
#include "game/foundation/container.h"
#include "game/model/actions.h"
#include "game/platform/localization.h"

namespace meta {

REFLECT(NewBoosterWindow, ui::GiveWindow, Name, Description, Icon, Amount)

NewBoosterWindow::NewBoosterWindow(const play::BoosterDef& booster,
                                   const std::shared_ptr<play::BoosterRewardDef>& given)
    : GiveWindow(model::Rewards{given}),
      Name(ToUpper(platform::Localize(booster.Name))),
      Description(platform::Localize(booster.Description)),
      Icon(booster.Icon),
      Amount(given->Amount) {}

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
    // Added before the wait and before the definition is looked up, so the player has them even if
    // no window can be shown.
    Get<play::BoostersData>().GetBooster(BoosterType).Add(Amount);
    co_await DelayReal(DelayBeforeShowing);
    auto def = Get<play::BoostersDef>().Find(BoosterType);
    if (!def) co_return model::ActionResult::Completed;  // nothing can be said about it
    auto window = ui::Make<NewBoosterWindow>(*def, reward);
    window->SetActive(true);
    // The action lasts as long as the window, so whoever awaits it goes on only after the player
    // has closed it.
    co_await window->WhenDestroyed();
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowNewBoosterActionDef, model::ActionDef, BoosterType, Amount)

}  // namespace
}  // namespace meta
