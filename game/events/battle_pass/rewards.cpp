/*
 * Turns the pass's rewards into changes of the season, and long reward lists into short ones. The
 * appliers pass score, activation and clues on to BattlePassController, which holds the season's
 * state; score and clues are also reported to analytics with the reason they came for. Summary
 * works apart from them and changes no state: it sorts unpacked rewards into groups by the key
 * from GroupOf and adds up their amounts.
 */
#include "game/analytics/resources.h"
#include "game/events/battle_pass/battle_pass.h"
#include "game/events/battle_pass/summary.h"
#include "game/live_events/token_reward.h"
#include "game/model/reward_kinds.h"
#include "game/model/reward_names.h"
#include "game/play/booster_model.h"

namespace events {

REFLECT(BattlePassScoreRewardDef, model::RewardDef, AddSilently)
REFLECT(BattlePassClueRewardDef, model::RewardDef, Id, Name, SecondReward)

namespace {

struct BattlePassScoreRewardApplier : model::RewardApplier<BattlePassScoreRewardDef> {
  void Apply(const BattlePassScoreRewardDef& reward, ResourceChangedReason reason) override {
    // A zero amount is not reported as received, though the controller still gets the call.
    if (reward.Amount) analytics::TrackReceive("BattlePassScore", reward.Amount, reason);
    Get<BattlePassController>().AddScore(reward.Amount, reward.AddSilently);
  }
  std::optional<bool> IsNeeded(const BattlePassScoreRewardDef&) override {
    return Get<BattlePassController>().IsActive();
  }
};
REWARD_APPLIER(BattlePassScoreRewardApplier)

// What the products of the golden pass bring. Offer: the event whose extras come with it.
struct ActivateBattlePassRewardDef : model::RewardDef {
  std::string OfferId;
  std::string GetRewardType() const override { return "BattlePass"; }
  std::string GetDefaultIconName() const override { return "pass"; }
};
REFLECT(ActivateBattlePassRewardDef, model::RewardDef, OfferId)
REWARD_NAME(ActivateBattlePassRewardDef, "ui.resource.pass")

struct ActivateBattlePassRewardApplier : model::RewardApplier<ActivateBattlePassRewardDef> {
  void Apply(const ActivateBattlePassRewardDef& reward, ResourceChangedReason) override {
    // When the controller turns the activation down, the reward goes to KeepToken instead.
    if (!Get<BattlePassController>().Activate(reward.OfferId)) live_events::detail::KeepToken(reward);
  }
  std::optional<bool> IsNeeded(const ActivateBattlePassRewardDef&) override {
    // Without a season the answer is false before IsActivated is read; with one, it is true until
    // the golden pass is active.
    auto season = Get<BattlePassController>().GetEvent();
    return season && !season->IsActivated;
  }
};
REWARD_APPLIER(ActivateBattlePassRewardApplier)

struct BattlePassClueRewardApplier : model::RewardApplier<BattlePassClueRewardDef> {
  void Apply(const BattlePassClueRewardDef& reward, ResourceChangedReason reason) override {
    Get<BattlePassController>().UnlockClue(reward.Id);
    analytics::TrackReceive(reward.Id, 1, reason);
    // The second present is optional. It goes through the general controller, so it may be of
    // another type than a clue, and it keeps the same reason.
    if (reward.SecondReward) Get<model::RewardsController>().Apply(*reward.SecondReward, reason);
  }
};
REWARD_APPLIER(BattlePassClueRewardApplier)

// What stands for several rewards in a window that sells them.
struct WindowRewardDef : model::RewardDef {
  std::string Name;  // of the icon
  std::string GetDefaultIconName() const override { return Name; }
};
REFLECT(WindowRewardDef, void, Name)

std::string GroupOf(const model::RewardDef& reward, bool areBoostersOne) {
  if (TypeName(reward) == "OverEnergyRewardDef") return "energy";
  if (TypeName(reward) == "RewardedLevelRewardDef") return "level";
  if (dynamic_cast<const model::ResourceRewardDef*>(&reward)) return reward.GetDefaultIconName();
  if (dynamic_cast<const play::BoosterRewardDef*>(&reward))
    return areBoostersOne ? "chest" : reward.GetDefaultIconName();
  return "";
}

}  // namespace

model::Rewards Summary(const model::Rewards& rewards, bool areBoostersOne) {
  OrderedMap<std::string, model::Reward> sums;
  for (auto* name : {"gold", "energy", "level", "search", "bucket", "brush", "bomb", "glitter", "chest"}) {
    auto sum = std::make_shared<WindowRewardDef>();
    sum->Name = name;
    sums[name] = std::move(sum);
  }
  model::Rewards things;  // shown as they are
  for (auto* part : model::Unpack(rewards)) {
    // Find gives null for a key that is not in the map. Gold 100 and gold 50 add 150 to one cell,
    // while two chairs stay two cells.
    if (auto* sum = sums.Find(GroupOf(*part, areBoostersOne))) (*sum)->Amount += part->GetAmount();
    else things.emplace_back(Clone(*part));
  }
  model::Rewards summary;
  for (auto& [name, sum] : sums)
    if (sum->Amount > 0) summary.push_back(sum);
  std::ranges::copy(things, std::back_inserter(summary));
  return summary;
}

}  // namespace events
