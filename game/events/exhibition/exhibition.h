#pragma once
#include "game/foundation/came_since.h"
#include "game/live_events/token_reward.h"
#include "game/meta/events/chests.h"

// Mira's unfinished pictures hang in the parlour. People come and leave looks behind, so many an hour, and more for
// each picture that hangs; looks buy what an exhibition needs. When it ends the market begins, and what looks are left
// become likes there.
namespace library {
struct RewardedLevelCategoryDef;
}

namespace events {

struct ExhibitionGeneratorDef {
  int StartAmount = 0;         // looks that it begins with
  int Base = 0, PerLevel = 0;  // looks an hour: in all, and for each picture that hangs
};

enum class ExhibitionLevelGeneratorAlgorithm { Deterministic, Random };

struct ExhibitionChestDef {
  ExhibitionLevelGeneratorAlgorithm Algorithm{};
  int Drop = 0;                          // pictures in one
  std::vector<int> UniqueLevelsPerDrop;  // how many of them are missing ones: in the first crate, the second …
  int MaxPityTimer = 0;                  // or by chance, and after so many without a missing one there is one for sure
  std::vector<int> Cost;                 // in gold, one after the other. The last one stays
  std::string AdPlacementId;
  int MaxNumAttemptsToViewAd = 0;  // so often the player comes for an ad in vain, before the prices start over
  std::vector<std::string> PreviewLevelIds;  // that look out of it, as long as the player lacks them
};

struct ExhibitionRewardDef {
  std::string Scenario;  // what is said of it
  model::Reward Reward;  // furniture
  std::string Camera;    // in its room, from which it is shown; none: from near
};
struct ExhibitionPaidRewardDef : ExhibitionRewardDef {
  int Cost = 0, Discount = 0;  // in looks; what its plate says
};
struct ExhibitionRewardsDef {
  std::vector<ExhibitionPaidRewardDef> Regular;
  ExhibitionRewardDef Final;  // a present for who has all others
};

struct ExhibitionAccelerationBoosterDef {
  int Multiplier = 1, Duration = 0;  // in seconds
};
struct ExhibitionAdBonusDef {
  std::string AdPlacementId;
  int Score = 0;
};

// As it is stored.
struct ExhibitionScoreSave {
  int Value = 0, Unapplied = 0, Generated = 0;
  std::int64_t LastGenTime = 0;
  int NumApplies = 0;
  std::int64_t Rest = 0;
};
struct ExhibitionChestSave {
  int Amount = 0, InAppAmount = 0, NumOpeningsForGold = 0, NumFailedAttemptsToViewAd = 0, NumOpenings = 0,
      PityTimer = 0;
};
struct ExhibitionEventSave : live_events::EventSave {
  using Data = struct ExhibitionEventData;
  bool IsStarted = false;
  ExhibitionScoreSave Score;
  ExhibitionChestSave Chest;
  std::vector<int> TakenRewards, RecentlyTakenRewards;
  std::int64_t AccelerationBoosterEndTime = -1;
  int NumAdBonusViews = 0;
  bool IsFinalRewardNews = false, IsUserNotified = false;
};

// A run. What has come goes to the purse in two steps, so that the player sees it come: it flies to the button at home,
// and from there to the page.
struct ExhibitionEventData : live_events::IEventData {
  Property<bool> IsStarted;
  Property<int> Score;      // looks that can be spent; after the end those that become likes
  Property<int> Unapplied;  // … that wait at the button
  Property<int> Generated;  // … that nobody has seen yet
  int NumApplies = 0;
  foundation::CameSince Visitors;
  Property<std::int64_t> AccelerationBoosterEndTime{-1};  // of the cake; -1: there is none
  int NumAdBonusViews = 0;                                // how often the tram could have been asked in, and wasn't

  Property<int> NumFreeChests;
  int NumBoughtChests = 0;  // of them, for money
  int NumOpeningsForGold = 0, NumOpenings = 0, PityTimer = 0;
  int NumFailedAttemptsToViewAd = 0;

  std::vector<int> TakenRewards;          // in the order of purchase; the present is FinalReward
  std::vector<int> RecentlyTakenRewards;  // of them: still to move to the front of their row
  bool IsFinalRewardNews = false;         // the player has it, and hasn't seen it yet
  bool IsUserNotified = false;            // … and left its page on the last evening

  static constexpr int FinalReward = -1;

  using IEventData::IEventData;
  const struct ExhibitionEventDef& Def() const;
  ExhibitionEventSave Save() const;
  void Restore(const ExhibitionEventSave& save);

  void Start();
  void CountVisitors();  // up to now, or to the end
  void ServeCake();      // after that which is there
  int ScorePerHour() const;
  int UnseenScore() const { return Generated + Unapplied; }
  void ApplyScore();  // all of it can be spent

  bool IsTaken(int reward) const { return std::ranges::count(TakenRewards, reward) > 0; }
  bool CanBuy(int reward) const;
  void Buy(int reward);  // throws when he can't. Who has the last one has the present, too
  bool IsFinalRewardDue() const;
  bool SellsCrates() const;                // it runs, and some pictures are still missing
  int CountNewPictures(int crates) const;  // in the next ones, beside those that he has. At least: chance brings more
  void TakeFinalReward();                  // if it is
};

struct ExhibitionEventDef : live_events::EventKind<ExhibitionEventData> {
  std::string Window, FairEventId, Name, LevelCategoryId;  // its page, the market, the key of a text, a set of pictures
  ExhibitionGeneratorDef Generator;
  ExhibitionChestDef Chest;
  int ScoreForRepeat = 0, ScoreForLevel = 0;  // looks for a picture that hangs already, and for one that was painted
  ExhibitionRewardsDef Rewards;
  ExhibitionAccelerationBoosterDef AccelerationBooster;
  ExhibitionAdBonusDef AdBonus;

  const library::RewardedLevelCategoryDef& Category() const;
  std::vector<std::string> MissingLevels() const;

  std::shared_ptr<live_events::IEventData> CreateEvent(
      std::int64_t currentTime, const live_events::EventRecord& record,
      const std::optional<live_events::ScheduleResult>& schedule) const override;
  Task<bool> TryCompleteEvent(std::shared_ptr<live_events::IEventData>) const override { co_return false; }
  void Open(const std::shared_ptr<live_events::IEventData>& run) const override;
  bool IsAtHome(const live_events::IEventData& run) const override { return IsStarted(run); }
  bool WaitsForPlayer(const live_events::IEventData& run) const override { return IsStarted(run); }
  model::Rewards GetPictureRewards(const live_events::IEventData& run, const model::LevelDef& picture,
                                   bool isNew) const override;
  model::Rewards Settle(live_events::IEventData& run) const override;
  void OnEventRemoved(live_events::IEventData& run) const override;

private:
  static bool IsStarted(const live_events::IEventData& run) {
    return static_cast<const ExhibitionEventData&>(run).IsStarted;
  }
};

// The one that is on; one that has ended, until its looks have become likes; or null. While there is one the market's
// button stays away from home.
std::shared_ptr<ExhibitionEventData> FindExhibition();
// … which the player knows of.
std::shared_ptr<ExhibitionEventData> FindStartedExhibition();
// What content says of it, also when none is on; null when there is nothing.
const ExhibitionEventDef* FindExhibitionDef();
// Its page, until the player has left it; on the last evening also what comes after it.
Task<> ShowExhibition(std::shared_ptr<ExhibitionEventData> run);
// After its end: looks become likes, the player sees it, and the market opens.
Task<> CloseExhibition(std::shared_ptr<ExhibitionEventData> run);

struct ExhibitionScoreRewardDef : live_events::TokenRewardDef<&ExhibitionEventData::Score> {
  std::string GetRewardType() const override { return "ExhibitionScore"; }
  std::string GetDefaultIconName() const override { return "look"; }
  std::string GetRewardEffectTarget() const override { return "ExhibitionEventWindow/Score"; }
};
struct ExhibitionChestRewardDef : model::RewardDef {
  std::string GetRewardType() const override { return "ExhibitionChest"; }
  std::string GetDefaultIconName() const override { return "crate"; }
  std::string GetPicture() const override { return "Items/CrateShut"; }
  std::string GetGroupId() const override { return GetRewardType(); }
};

// ---- crates ----

struct ExhibitionChestResult {
  std::vector<std::string> NewLevels, RefundedLevels;
  int TotalRefund = 0;
  std::optional<meta::ChestError> Error;
};

// What the next one costs.
meta::ChestCost GetCrateCost(const ExhibitionEventData& run);
void NoteMissingAd(ExhibitionEventData& run);  // the player is here, it is time for one, and nobody has any
// Pays and opens it; all that was in it is saved then.
Task<ExhibitionChestResult> OpenCrate(std::shared_ptr<ExhibitionEventData> run, meta::ChestConditions way);
// … and lets the player take out what is in it. Over when he has gone, or when nothing was paid.
Task<> ShowCrate(meta::ChestConditions way);
Task<> ShowFreeCrates();  // all of them, one after the other

}  // namespace events
