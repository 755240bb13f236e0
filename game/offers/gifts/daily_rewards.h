#pragma once
#include "game/ads/ads_controller.h"

// The calendar: each day something, and something more for those who come often. Days are those of the player's wall
// clock. Whoever stays away misses nothing: it goes on where it was.
namespace offers {

struct DailyRewardsSetDef {
  std::string Id;
  model::Rewards Rewards;  // by day; full weeks
};
struct DailyRewardsProgressBarRewardDef {
  int RequiredCharge = 0;  // the claim that brings it, counted from the start of the bar
  model::Reward Reward;
};
struct DailyRewardsProgressBarDef {
  std::string Id;
  std::vector<DailyRewardsProgressBarRewardDef> Rewards;
  int Length() const;
};
struct DailyRewardsDef {
  bool IsFeatureAvailable = false;  // switched off, a set that was begun can still be finished
  model::Restrictions Restriction;
  int ThresholdHour = 0;  // when a day begins
  std::string AdPlacementId, TextPoolId;
  float AdIncreaseFactor = 1;
  // First what comes once, then the others in turn.
  std::vector<DailyRewardsSetDef> OneTimeSets, RepeatableSets;
  std::vector<DailyRewardsProgressBarDef> OneTimeProgressBars, RepeatableProgressBars;
};

struct DailyRewardsData {
  std::int64_t LastRewardTime = 0;  // by the wall clock, not UTC
  int CurrentSetDay = 0;            // the next one to claim
  int ProgressBarCharge = 0;
  std::string CurrentSet, CurrentProgressBar;
  std::vector<std::string> StartedSets, StartedProgressBars;  // ever
  bool IsAdWatched = false;                                   // for the next claim; not saved
};

class DailyRewardsController {
public:
  static constexpr auto SpecialReward = "SpecialReward";  // the tag of what no ad multiplies

  DailyRewardsController(DailyRewardsData& data, DailyRewardsDef& def, TimeProvider& time,
                         model::RewardsController& rewards, ads::AdsController& ads)
      : data(data), def(def), time(time), rewards(rewards), ads(ads) {}

  bool IsFeatureAvailable() const { return def.IsFeatureAvailable || HasActiveCurrentSet(); }
  bool IsFeatureUnlocked() const { return IsFeatureAvailable() && IsPasses(def.Restriction); }
  bool HasActiveCurrentSet() const;
  bool CanClaimDailyRewards() const { return IsFeatureUnlocked() && IsNewDay(data.LastRewardTime); }
  bool IsNewDay(std::int64_t lastDayTime) const;
  int GetTimeToNextReward() const;  // in seconds; 0 when it is there, or never comes

  const std::string& TextPoolId() const { return def.TextPoolId; }
  const std::string& GetAdPlacement() const { return def.AdPlacementId; }
  bool HasWatchedAd() const { return data.IsAdWatched; }
  int GetCurrentSetDay() const { return data.CurrentSetDay; }
  int GetBonusCharge() const { return data.ProgressBarCharge; }

  // These begin the next set or bar if it is time for it, and throw while the calendar is closed.
  model::Rewards GetDisplayableRewards(int itemsCount);  // the page of the set on which today is
  model::Rewards GetDailyRewards();                      // copies of today's, one by one
  model::Rewards GetBonusRewards();                      // what the bar adds today, if anything
  const DailyRewardsProgressBarDef& GetProgressBar();

  void ClaimDailyRewards();   // throws when it isn't time; whoever claims saves
  Completion<bool> ShowAd();  // for more of all that; true: it was watched. Throws when it was already

private:
  const DailyRewardsSetDef& GetCurrentSet();
  void MustBeUnlocked() const;
  void Add(model::Rewards& all, const model::RewardDef& reward) const;
  Task<> Watch(Completion<bool> answer);

  DailyRewardsData& data;
  DailyRewardsDef& def;
  TimeProvider& time;
  model::RewardsController& rewards;
  ads::AdsController& ads;

public:
  Scope scope;
};

}  // namespace offers
