/*
 * Picks the rewards tagged Meta from the result of a game and shows them in a window. The action
 * lasts as long as that window does.
 */
#include "game/model/actions.h"
#include "game/platform/localization.h"
#include "game/play/lobby/game_mode.h"
#include "game/rewards/reward_windows.h"

namespace paint_screen {

// What a picture has brought for the time after it, in a window of its own.
struct ShowGameRewardsActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показать награды заработанный в коре и помеченные тэгом Meta"; }
  Task<model::ActionResult> Execute(model::ActionContext* context) override {
    // The pointer form of any_cast gives null for arguments of another type instead of throwing,
    // so such a call ends as Skipped.
    auto* result = context ? std::any_cast<std::shared_ptr<play::EndGameResult>>(&context->Args) : nullptr;
    model::Rewards rewards;
    if (result && *result)
      for (auto& reward : (*result)->Rewards)
        if (HasTag(*reward, "Meta")) rewards.push_back(reward);
    if (rewards.empty()) co_return model::ActionResult::Skipped;
    auto window = ui::Make<rewards::RewardWindow>(platform::Localize("ui.common.reward"), rewards);
    window->SetActive(true);
    // Whatever awaits this action goes on only after the window is gone.
    co_await window->WhenDestroyed();
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowGameRewardsActionDef, model::ActionDef)

}  // namespace paint_screen
