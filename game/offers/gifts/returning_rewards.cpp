/*
 * Measures how long the player was away and gives the reward with the longest AbsenceTime that was
 * reached. InitializeReturningRewards takes the absence from the saved timestamps, renews them,
 * applies a reward and saves; the action then shows what was given. UpdateTimestamp also runs on
 * QuitCore, but does nothing before that first call, so that quitting early doesn't wipe out an
 * absence not yet counted.
 */
#include "game/offers/gifts/returning_rewards.h"

#include "game/analytics/resources.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/actions.h"
#include "game/model/sections.h"
#include "game/model/values.h"
#include "game/platform/localization.h"
#include "game/rewards/reward_windows.h"

namespace offers {

SERVICE(ReturningRewardsController)
REFLECT(ReturningRewardDef, void, Id, IsOneTime, AbsenceTime, Reward)
REFLECT(ReturningRewardsDef, void, IsFeatureEnabled, Rewards)
SECTION(ReturningRewardsDef, "ReturningRewards")
REFLECT(ReturningRewardsData, void, LastTimestamp, LatestTimestamp, ReceivedRewards)
SAVED_SECTION(ReturningRewardsData, "ReturningRewards")
AT(QuitCore, "ReturningRewards", [] { Get<ReturningRewardsController>().UpdateTimestamp(); })

bool ReturningRewardsController::IsReceived(const ReturningRewardDef& reward) const {
  // Rewards that can be had again never count as received, though their ids are listed too.
  return reward.IsOneTime && std::ranges::count(data.ReceivedRewards, reward.Id) > 0;
}

// A clock that was put back and is right again hasn't kept the player away; nor does one that ran ahead for ever.
std::int64_t ReturningRewardsController::LastSeen() const {
  // With LastTimestamp 100 and LatestTimestamp 500, a clock at 600 gives 500, an absence of 100
  // seconds. At 300 the latest lies ahead, so 100 is taken.
  bool isAhead = data.LatestTimestamp > time.GetUtcTime();
  return isAhead ? data.LastTimestamp : std::max(data.LastTimestamp, data.LatestTimestamp);
}

std::int64_t ReturningRewardsController::GetTimeToReward(const std::string& id) const {
  auto found = std::ranges::find(def.Rewards, id, &ReturningRewardDef::Id);
  if (!CanReceiveRewards() || found == def.Rewards.end() || IsReceived(*found)) return 0;
  // Last seen at 1000 with an AbsenceTime of 600, this gives 400 at 1200 and -100 at 1700.
  return LastSeen() + found->AbsenceTime - time.GetUtcTime();
}

void ReturningRewardsController::UpdateTimestamp() {
  if (!isInitialized) return;
  // The zero makes CanReceiveRewards fail, so the time with the feature off doesn't count once it
  // is on again.
  data.LastTimestamp = def.IsFeatureEnabled ? time.GetUtcTime() : 0;
  data.LatestTimestamp = std::max(data.LatestTimestamp, data.LastTimestamp);
}

model::Rewards ReturningRewardsController::InitializeReturningRewards() {
  isInitialized = true;
  // This and the absence are taken before UpdateTimestamp, which would let a first visit pass for
  // a return and bring the absence down to zero.
  bool canReceive = CanReceiveRewards();
  auto absence = time.GetUtcTime() - LastSeen();
  UpdateTimestamp();
  const ReturningRewardDef* due = nullptr;
  // Of 100, 300 and 900, an absence of 500 gets 300. A one-time reward that was received makes way
  // for a shorter one, and the first of equals wins.
  for (auto& reward : def.Rewards)
    if (canReceive && reward.AbsenceTime <= absence && !IsReceived(reward) &&
        (!due || reward.AbsenceTime > due->AbsenceTime))
      due = &reward;
  if (!due) return {};

  model::Rewards given;
  due->Reward->Unpack([&](const model::RewardDef& part) {
    if (rewards.CanBeApplied(part)) given.push_back(Clone(part));
  });
  rewards.ApplyAll(given, model::ResourceChangedReason::ReturningRewards);
  if (std::ranges::count(data.ReceivedRewards, due->Id) == 0) data.ReceivedRewards.push_back(due->Id);
  state.Save("ReturningRewardsApplied");
  return given;
}

struct ReturningRewardTimeDef : model::IntDef {
  std::string Id;
  int Get() const override {
    return static_cast<int>(Container::Get<ReturningRewardsController>().GetTimeToReward(Id));
  }
};
REFLECT(ReturningRewardTimeDef, model::IntDef, Id)

struct InitializeReturningRewardsActionDef : model::ActionDef {
  std::string GetDescription() const override {
    return "Инициализировать награды за возврат, и выдать награды, если надо";
  }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto given = Get<ReturningRewardsController>().InitializeReturningRewards();
    if (given.empty()) co_return model::ActionResult::Skipped;
    auto window = ui::Make<rewards::RewardWindow>(platform::Localize("ui.ReturningRewardsWindow.Title"), given);
    window->Message = platform::Localize("ui.ReturningRewardsWindow.Message");
    window->NeedToPlayEffect = true;
    window->SetActive(true);
    co_await window->WhenDestroyed();
    co_return model::ActionResult::Completed;
  }
};
REFLECT(InitializeReturningRewardsActionDef, model::ActionDef)

}  // namespace offers
