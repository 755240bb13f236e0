/*
 * Token rewards that found no run are copied into a saved section and applied again by
 * GiveKeptTokens; those that were received are reported to analytics.
 */
#include "game/live_events/token_reward.h"

#include "game/analytics/resources.h"

namespace live_events {

struct KeptTokens {
  model::Rewards Rewards;
};
REFLECT(KeptTokens, void, Rewards)
SAVED_SECTION(KeptTokens, "KeptEventTokens")

void detail::KeepToken(const model::RewardDef& reward) { Get<KeptTokens>().Rewards.push_back(Clone(reward)); }
void detail::TellToken(const model::RewardDef& reward, model::ResourceChangedReason reason) {
  analytics::TrackReceive(reward.GetRewardType(), reward.Amount, reason);
}

void GiveKeptTokens() {
  // The list is emptied before it is applied: a reward that still finds no run comes back through
  // KeepToken and lands in the new list, not in the one being walked.
  auto kept = std::exchange(Get<KeptTokens>().Rewards, {});
  Get<model::RewardsController>().ApplyAll(kept, model::ResourceChangedReason::None);
}

}  // namespace live_events
