/*
 * Gives out one set reward per local day, plus extras from a bar that counts claims. GetCurrentSet
 * and GetProgressBar keep the running set or bar until it is used up and then move on through
 * StartNext, so merely asking for rewards can change DailyRewardsData. ClaimDailyRewards collects
 * what the same getters show, advances the counters and only then hands the rewards over. ShowAd
 * raises a flag that Add reads to enlarge amounts until the next claim clears it.
 */
#include "game/offers/gifts/daily_rewards.h"

#include "engine/core/time.h"
#include "game/analytics/resources.h"
#include "game/foundation/service.h"
#include "game/model/sections.h"

namespace offers {

SERVICE(DailyRewardsController)
REFLECT(DailyRewardsSetDef, void, Id, Rewards)
REFLECT(DailyRewardsProgressBarRewardDef, void, RequiredCharge, Reward)
REFLECT(DailyRewardsProgressBarDef, void, Id, Rewards)
REFLECT(DailyRewardsDef, void, IsFeatureAvailable, Restriction, ThresholdHour, AdPlacementId, TextPoolId,
        AdIncreaseFactor, OneTimeSets, RepeatableSets, OneTimeProgressBars, RepeatableProgressBars)
SECTION(DailyRewardsDef, "DailyRewards")
REFLECT(DailyRewardsData, void, LastRewardTime, CurrentSetDay, ProgressBarCharge, CurrentSet, CurrentProgressBar,
        StartedSets, StartedProgressBars)
SAVED_SECTION(DailyRewardsData, "DailyRewards")

namespace {

// Points into the vector itself: StartNext gets an index from that address by subtraction, so the
// search must not run over a copy.
template <class T>
const T* FindById(const std::vector<T>& all, const std::string& id) {
  auto found = std::ranges::find(all, id, &T::Id);
  return found == all.end() ? nullptr : &*found;
}
template <class T>
const T* FindById(const std::vector<T>& repeatable, const std::vector<T>& oneTime, const std::string& id) {
  auto* found = FindById(repeatable, id);
  return found ? found : FindById(oneTime, id);
}

// One that is no longer in the game has ended.
template <class T>
const T& StartNext(const std::vector<T>& oneTime, const std::vector<T>& repeatable, std::string& current, int& progress,
                   std::vector<std::string>& started) {
  auto isNew = [&](const T& one) { return std::ranges::count(started, one.Id) == 0; };
  // One-time entries go first, in the order of the list, so one added later still comes before the
  // next repeatable.
  auto next = std::ranges::find_if(oneTime, isNew);
  if (next == oneTime.end()) {
    if (repeatable.empty()) throw std::logic_error("The calendar has nothing more to give");
    auto* last = FindById(repeatable, current);
    // With A and B, B is followed by (1 + 1) % 2 = 0, which is A. A current Id that is not among
    // the repeatable ones, such as a finished one-time set, leads to the first.
    next = repeatable.begin() + (last ? (last - repeatable.data() + 1) % std::ssize(repeatable) : 0);
  }
  current = next->Id;
  progress = 0;
  // Repeatable ones come round again, so the check keeps each Id in the list once.
  if (isNew(*next)) started.push_back(next->Id);
  return *next;
}

constexpr std::int64_t Day = 86400;

// The next threshold strictly after `local`. With hour 4, 02:00 gives 04:00 of the same date and
// 04:00 gives that of the next, so a claim at 02:00 can be followed by another two hours later.
std::int64_t NextDay(std::int64_t local, int hour) {
  auto begins = local - local % Day + hour * std::int64_t{3600};
  return local < begins ? begins : begins + Day;
}

}  // namespace

int DailyRewardsProgressBarDef::Length() const {
  int length = 0;
  for (auto& reward : Rewards) length = std::max(length, reward.RequiredCharge);
  return length;
}

bool DailyRewardsController::HasActiveCurrentSet() const {
  auto* set = FindById(def.RepeatableSets, def.OneTimeSets, data.CurrentSet);
  return set && data.CurrentSetDay < std::ssize(set->Rewards);
}

bool DailyRewardsController::IsNewDay(std::int64_t lastDayTime) const {
  return Time::ToLocal(time.GetUtcTime()) >= NextDay(lastDayTime, def.ThresholdHour);
}

// In seconds that pass: a day in which the clocks change is longer or shorter.
int DailyRewardsController::GetTimeToNextReward() const {
  if (!IsFeatureUnlocked() || IsNewDay(data.LastRewardTime)) return 0;
  auto now = time.GetUtcTime();
  // The threshold is turned back into UTC before subtracting. After a claim at 04:00 on the eve of
  // clocks going forward an hour this gives 82800, where a difference of local times would give
  // 86400.
  return static_cast<int>(Time::FromLocal(NextDay(Time::ToLocal(now), def.ThresholdHour)) - now);
}

void DailyRewardsController::MustBeUnlocked() const {
  if (!IsFeatureUnlocked()) throw std::logic_error("Ежедневные награды закрыты");
}

const DailyRewardsSetDef& DailyRewardsController::GetCurrentSet() {
  if (HasActiveCurrentSet()) return *FindById(def.RepeatableSets, def.OneTimeSets, data.CurrentSet);
  return StartNext(def.OneTimeSets, def.RepeatableSets, data.CurrentSet, data.CurrentSetDay, data.StartedSets);
}

const DailyRewardsProgressBarDef& DailyRewardsController::GetProgressBar() {
  auto* bar = FindById(def.RepeatableProgressBars, def.OneTimeProgressBars, data.CurrentProgressBar);
  // The bar is over once the charge equals its largest RequiredCharge, whatever order the rewards
  // are listed in.
  if (bar && data.ProgressBarCharge < bar->Length()) return *bar;
  return StartNext(def.OneTimeProgressBars, def.RepeatableProgressBars, data.CurrentProgressBar, data.ProgressBarCharge,
                   data.StartedProgressBars);
}

model::Rewards DailyRewardsController::GetDisplayableRewards(int itemsCount) {
  MustBeUnlocked();
  auto& all = GetCurrentSet().Rewards;
  // Read after GetCurrentSet, which may have put the day back to 0. Day 9 with pages of 7 gives
  // first = 7, so the set needs at least 14 rewards.
  int first = data.CurrentSetDay / itemsCount * itemsCount;
  if (std::ssize(all) < first + itemsCount) throw std::logic_error("Недостаточно наград для показа");
  return {all.begin() + first, all.begin() + first + itemsCount};
}

void DailyRewardsController::Add(model::Rewards& all, const model::RewardDef& reward) const {
  reward.Unpack([&](const model::RewardDef& part) {
    // Cloned because the amount may change below, and the definition has to stay as it is. The tag
    // is checked part by part: at a factor of 1.5, 7 gold becomes 10 while a tagged star beside it
    // stays 1.
    auto& copy = all.emplace_back(Clone(part));
    if (data.IsAdWatched && !HasTag(*copy, SpecialReward))
      copy->Amount = ToInt(std::floor(def.AdIncreaseFactor * static_cast<float>(copy->Amount)));
  });
}

model::Rewards DailyRewardsController::GetDailyRewards() {
  MustBeUnlocked();
  auto& set = GetCurrentSet();
  model::Rewards all;
  Add(all, *set.Rewards.at(data.CurrentSetDay));
  return all;
}

model::Rewards DailyRewardsController::GetBonusRewards() {
  MustBeUnlocked();
  auto& bar = GetProgressBar();
  // The charge counts claims already made, so today's is one more: a charge of 1 finds the reward
  // that requires 2.
  auto bonus =
      std::ranges::find(bar.Rewards, data.ProgressBarCharge + 1, &DailyRewardsProgressBarRewardDef::RequiredCharge);
  model::Rewards all;
  if (bonus != bar.Rewards.end()) Add(all, *bonus->Reward);
  return all;
}

void DailyRewardsController::ClaimDailyRewards() {
  if (!CanClaimDailyRewards()) throw std::logic_error("Ежедневные награды недоступны");
  // Both are gathered before anything moves, since they depend on the day, the charge and the ad
  // flag that change next.
  auto today = GetDailyRewards(), bonus = GetBonusRewards();
  ++data.CurrentSetDay;
  ++data.ProgressBarCharge;
  data.LastRewardTime = Time::ToLocal(time.GetUtcTime());
  data.IsAdWatched = false;
  rewards.ApplyAll(today, model::ResourceChangedReason::DailyRewards);
  rewards.ApplyAll(bonus, model::ResourceChangedReason::DailyBonusRewards);
}

Completion<bool> DailyRewardsController::ShowAd() {
  MustBeUnlocked();
  if (data.IsAdWatched) throw std::logic_error("Реклама уже просмотрена");
  Completion<bool> answer;
  Detach(Watch(answer));
  return answer;
}

Task<> DailyRewardsController::Watch(Completion<bool> answer) {
  auto view = co_await ads.UsePlacement(def.AdPlacementId, model::ResourceChangedReason::DoubleDailyRewardByAdTicket);
  bool isWatched = view.Status == ads::AdStatus::Viewed;
  // Set before the answer completes, so whoever waits for it already gets the larger amounts from
  // the getters. With another status the flag stays down and ShowAd can be called again.
  if (isWatched) data.IsAdWatched = true;
  answer.Complete(isWatched);
}

// ---- for content ----

struct IsDailyRewardsFeatureAvailableRestrictionDef : model::RestrictionDef {
  // Leaves def.Restriction out, unlike IsFeatureUnlocked.
  bool IsPasses() const override { return Get<DailyRewardsController>().IsFeatureAvailable(); }
};
REFLECT(IsDailyRewardsFeatureAvailableRestrictionDef, model::RestrictionDef)

struct CanClaimDailyRewardsRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override { return Get<DailyRewardsController>().CanClaimDailyRewards(); }
};
REFLECT(CanClaimDailyRewardsRestrictionDef, model::RestrictionDef)

struct NextDailyRewardTimeDef : model::IntDef {
  // Qualified because this method's own name hides the free Get here.
  int Get() const override { return Container::Get<DailyRewardsController>().GetTimeToNextReward(); }
};
REFLECT(NextDailyRewardTimeDef, model::IntDef)

}  // namespace offers
