/*
 * Gathers the rewards of the race's bonus tiers, both for the "CreativeRace" registration and for
 * the policy that hides those pictures at the market. Without a race event the list is empty, so
 * nothing is hidden.
 */
#include "game/events/sold_at_fair.h"

#include "game/events/race/race.h"
#include "game/library/choice/choice_offer.h"

namespace events {

static model::Rewards GetRacePrizes() {
  model::Rewards prizes;
  if (auto race = Get<CreativeRaceController>().GetEvent())
    for (auto& bonus : race->Def().BonusRewards) prizes.push_back(bonus.Reward);
  return prizes;
}
PRIZES_TO_WIN("CreativeRace", GetRacePrizes)

struct FairCreativeRaceRewardedLevelVisibilityPolicyDef : SoldAtFairPolicyDef {
  model::Rewards GetPrizes() const override { return GetRacePrizes(); }
};
REFLECT(FairCreativeRaceRewardedLevelVisibilityPolicyDef, library::RewardedLevelVisibilityPolicyDef)

}  // namespace events
