/*
 * Registers the balance, reward and event records of the battle pass for reflection and saving,
 * and puts together the reward list that a player of the pass sees. A reward track may inherit
 * from a parent, so GetRewards walks up to the root and then lays the changes of the descendants
 * over it. The small helpers below it classify or unwrap a single reward.
 */
#include "game/state/definitions/definitions.h"
#include "game/events/battle_pass/battle_pass.h"
#include "game/live_events/editions.h"
#include "game/model/section_files.h"
#include "game/model/sections.h"

namespace events {

REFLECT(BattlePassBalanceDef, void, ScorePerPicture, LevelScore, LevelPrice, MinScorePerSegment, MaxScorePerSegment,
        PercentOfScoreSegments, OfferScoreMultiplier, BoosterScoreMultiplier, ShowBoosterImprovements,
        ShowLevelsSelling, LevelsSellingLevelIdx)
REFLECT(BattlePassRewardDef, void, Level, FreeReward, PremiumReward)
REFLECT(BattlePassRewardsDef, void, ParentRewardsId, Rewards)
REFLECT(LevelsSellingDef, void, LevelsAmount, Duration, Cooldown)
REFLECT(BattlePassDef, void, BoosterReminderFrequency, IsShowScenarioOnTakeReward, ShowPictureImprovements,
        BoosterHintRestriction, LevelsSelling, RewardsPurchaseWindowRestriction, BalanceConfigs, RewardConfigs)
SECTION(BattlePassDef, "BattlePass")
SECTION_FILES(.Section = "BattlePass", .Whole = "RewardConfigs.")
EVENT_EDITIONS(.Key = "battlepass", .Tag = "BattlePass{0}Event", .Shipped = 90)
CHECK_IDS("BalanceId", "BattlePass", "BalanceConfigs")
CHECK_IDS("RewardsId", "BattlePass", "RewardConfigs")

REFLECT(BattlePassEventData, live_events::IEventData, IsStarted, LevelIdx, Score, UnappliedScore, LastEarnedScore,
        IsActivated, IsActivatedChanged, HasOfferScoreMultiplier, NumCompletedLevels, TakenFreeRewards,
        TakenPremiumRewards, NumIntentsToPurchase, ShowBoosterHint, LevelsSellingStartTime, LevelsPurchased,
        UnlockedClues)
REFLECT(PreviewSceneDef, void, SlotId, Prefab)
REFLECT(BattlePassEventDef, live_events::EventDef, Name, Description, BalanceId, RewardsId, ProductId, PromoProductId,
        PromoProductRestriction, UiPath, Background, SkinPreviewSlotId, PreviewScene)
SAVED_EVENTS(BattlePassEventData, "BattlePassEvents")
REFLECT(BattlePassOfferData, live_events::SalesData, IsStarted)
REFLECT(BattlePassOfferDef, live_events::EventDef, ProductId, ScoreAmount, HasScoreMultiplier, NeedToStart)
SAVED_EVENTS(BattlePassOfferData, "BattlePassOffers")

std::vector<BattlePassRewardDef> BattlePassDef::GetRewards(const std::string& rewardsId) const {
  // An empty rewardsId leaves this empty, and the result is then an empty list.
  std::vector<const BattlePassRewardsDef*> line;  // from the track itself to its first ancestor
  for (auto* id = &rewardsId; !id->empty(); id = &line.back()->ParentRewardsId) {
    auto* track = RewardConfigs.Find(*id);
    if (!track) throw std::out_of_range("The pass has no rewards " + *id);
    // Without this check a ring of parents would keep the walk going forever.
    if (Contains(line, track)) throw std::logic_error("The rewards " + *id + " inherit themselves");
    line.push_back(track);
  }
  std::vector<BattlePassRewardDef> levels;
  // Runs from the root down, so the nearest track has the last word. If B inherits from A, line is
  // {B, A}: A is copied at i = 1 and B changes it at i = 0.
  for (std::size_t i = line.size(); i-- > 0;)
    for (auto& own : line[i]->Rewards) {
      if (i == line.size() - 1) {
        levels.push_back(own);
        continue;
      }
      // Level serves as an index here, so the root must list its levels in order from 0. A
      // descendant can change levels but not add them: at() throws beyond the root's last one.
      auto& level = levels.at(own.Level);
      // A side left empty keeps what was inherited, so a descendant can replace a reward but not
      // remove it.
      if (own.FreeReward) level.FreeReward = own.FreeReward;
      if (own.PremiumReward) level.PremiumReward = own.PremiumReward;
    }
  return levels;
}

// Hands back a reference into the given reward or its clue, so it must not outlive them. Null
// comes back as null.
const model::Reward& WithoutClue(const model::Reward& reward) {
  auto* clue = dynamic_cast<BattlePassClueRewardDef*>(reward.get());
  return clue ? clue->SecondReward : reward;
}
bool Is(const model::Reward& reward, std::string_view kind) { return reward && TypeName(*reward) == kind; }
bool IsSpecial(const model::Reward& reward) { return reward && HasTag(*reward, "SpecialReward"); }

}  // namespace events
