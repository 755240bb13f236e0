#include "game/events/sold_at_fair.h"

#include "game/events/race/race.h"

namespace events {

struct FairCreativeRaceRewardedLevelVisibilityPolicyDef : SoldAtFairPolicyDef {
  model::Rewards GetPrizes() const override {
    model::Rewards prizes;
    if (auto race = Get<CreativeRaceController>().GetEvent())
      for (auto& bonus : race->Def().BonusRewards) prizes.push_back(bonus.Reward);
    return prizes;
  }
};
REFLECT(FairCreativeRaceRewardedLevelVisibilityPolicyDef, library::RewardedLevelVisibilityPolicyDef)

}  // namespace events
