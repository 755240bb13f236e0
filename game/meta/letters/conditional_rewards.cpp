/*
 * Selects the gifts whose restrictions pass and which are repeatable or unclaimed, adds up their
 * contents and pays them out. The action fetches the list once and uses it both for the window and
 * for the claim, so the player gets what was shown even if conditions change while the window is
 * open. GetRewards does the adding up for both, which keeps the amounts equal.
 */
#include "game/meta/letters/conditional_rewards.h"

#include "engine/async/waits.h"
#include "game/analytics/resources.h"
#include "game/foundation/service.h"
#include "game/model/actions.h"
#include "game/model/section_files.h"
#include "game/model/sections.h"
#include "game/platform/localization.h"
#include "game/rewards/reward_windows.h"

namespace meta {

SERVICE(ConditionalRewardsController)
REFLECT(ConditionalRewardDef, void, Id, IsRepeatable, Title, Reward, Restriction)
REFLECT(ConditionalRewardsDef, void, Rewards)
SECTION(ConditionalRewardsDef, "ConditionalRewards")
SECTION_FILES(.Section = "ConditionalRewards", .Folder = "conditionalrewarddefs", .Keys = {{"Rewards", "Id"}})
REFLECT(ConditionalRewardsData, void, ClaimedRewards)
SAVED_SECTION(ConditionalRewardsData, "ConditionalRewards")

ConditionalRewardsController::Available ConditionalRewardsController::GetConditionalRewards() const {
  Available all;
  std::ranges::copy_if(def.Rewards, std::back_inserter(all), [this](auto& reward) {
    return (reward.IsRepeatable || !std::ranges::count(data.ClaimedRewards, reward.Id)) && IsPasses(reward.Restriction);
  });
  return all;
}

model::Rewards ConditionalRewardsController::GetRewards(const Available& conditionalRewards) {
  model::Rewards parts;
  for (auto& reward : conditionalRewards)
    std::ranges::copy(rewards::SingleRewards(reward.Reward), std::back_inserter(parts));
  // Like rewards are merged: gifts of 3 and 4 gold come out as one reward of 7.
  return Group(parts);
}

void ConditionalRewardsController::ClaimRewards(const Available& conditionalRewards) {
  auto parts = GetRewards(conditionalRewards);
  // Repeatable gifts are recorded too, but once, so the list does not grow with every claim.
  for (auto& reward : conditionalRewards)
    if (!std::ranges::count(data.ClaimedRewards, reward.Id)) data.ClaimedRewards.push_back(reward.Id);
  rewards.ApplyAll(parts, model::ResourceChangedReason::ConditionalRewards);
  state.Save("ConditionalRewardsClaimed", true);
}

struct ShowConditionalRewardsActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показать и забрать незабранные условные награды"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto available = Get<ConditionalRewardsController>().GetConditionalRewards();
    auto rewards = ConditionalRewardsController::GetRewards(available);
    if (rewards.empty()) co_return model::ActionResult::Skipped;
    // A single gift shows its own title; several share the default one, taken from a fresh
    // definition.
    auto title = available.size() == 1 ? available[0].Title : ConditionalRewardDef().Title;
    // The list is captured by value, so the claim leaves out gifts that became available since.
    auto window = ui::Make<rewards::RewardWindow>(platform::Localize(title), rewards, [available] {
      Get<ConditionalRewardsController>().ClaimRewards(available);
    });
    window->NeedToPlayEffect = true;
    window->SetActive(true);
    co_await window->WhenDestroyed();
    co_await Delay(2);  // until all has landed
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowConditionalRewardsActionDef, model::ActionDef)

}  // namespace meta
