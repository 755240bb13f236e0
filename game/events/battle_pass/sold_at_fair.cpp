/*
 * Collects the free and premium rewards of the pass, level by level, as prizes for the fair; empty
 * places are skipped, and without a season the list is empty.
 */
#include "game/events/sold_at_fair.h"

#include "game/events/battle_pass/battle_pass.h"

namespace events {

struct FairBattlePassRewardedLevelVisibilityPolicyDef : SoldAtFairPolicyDef {
  model::Rewards GetPrizes() const override {
    model::Rewards prizes;
    if (auto pass = Get<BattlePassController>().GetEvent())
      for (auto& level : pass->Rewards())
        for (auto& reward : {level.FreeReward, level.PremiumReward})
          if (reward) prizes.push_back(reward);
    return prizes;
  }
};
REFLECT(FairBattlePassRewardedLevelVisibilityPolicyDef, library::RewardedLevelVisibilityPolicyDef)

}  // namespace events
