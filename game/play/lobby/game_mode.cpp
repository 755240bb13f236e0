/*
 * Works out what a finished picture brings and gives it. Promise and gift both come from
 * GetExpectedRewards, so a mode that overrides it changes the two together.
 */
#include "game/play/lobby/game_mode.h"

#include "game/analytics/resources.h"
#include "game/model/reward_kinds.h"

namespace play {

REFLECT_ENUM(LevelResult, Aborted, Completed, Failed)
REFLECT_ENUM(GameCheckResult, Success, NotEnoughEnergy, NoSubscription)

model::Rewards IGameMode::GetExpectedRewards() const {
  auto& def = GetDef();
  auto stars = std::make_shared<model::StarRewardDef>();
  stars->Amount = def.GetStarsByRarity();
  model::Rewards rewards{stars};
  if (def.Reward) rewards.push_back(def.Reward);
  return rewards;
}

std::shared_ptr<EndGameResult> IGameMode::GiveWhatWasPromised(bool isCompleted) const {
  auto result = std::make_shared<EndGameResult>();
  result->IsCompleted = isCompleted;
  // An aborted or failed picture still gets a result, with no rewards in it and nothing applied.
  if (!isCompleted) return result;
  result->Rewards = GetExpectedRewards();
  Get<model::RewardsController>().ApplyAll(result->Rewards, model::ResourceChangedReason::LevelCompleted);
  return result;
}

}  // namespace play
