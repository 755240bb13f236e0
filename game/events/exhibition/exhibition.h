#pragma once
#include "game/foundation/came_since.h"
#include "game/live_events/token_reward.h"
#include "game/meta/events/chests.h"

// Mira's unfinished pictures hang in the parlour. People come and leave looks behind, so many an hour, and more for
// each picture that hangs; looks buy what an exhibition needs. When it ends the market begins, and what looks are left
// become likes there.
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
  int MaxNumAttemptsToViewAd = 0;        // that found none; then it costs gold
  std::string AdPlacementId;
  std::vector<std::string> PreviewLevelIds;
};

struct ExhibitionRewardDef {
  std::string Scenario;  // what is said of it
  model::Reward Reward;  // furniture
  std::string Camera;    // that looks at its place; none: the place's own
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

// A run. What has come goes to the purse in two steps, so that the player sees it come: it flies to the button at home,
// and from there to the page.
struct ExhibitionEventData : live_events::IEventData {
  Property<bool> IsStarted;
  Property<int> Score;      // looks that can be spent; after the end those that become likes
  Property<int> Unapplied;  // … that wait at the button
  Property<int> Generated;  // … that nobody has seen yet
  int NumApplies = 0;
  foundation::CameSince Visitors;
  Property<std::int64_t> AccelerationBoosterEndTime{-1};  // -1: none

  Property<int> NumFreeChests;
  int NumBoughtChests = 0;  // of them, for money
  int NumOpeningsForGold = 0, NumFailedAttemptsToViewAd = 0, NumOpenings = 0, PityTimer = 0;

  std::vector<int> TakenRewards, RecentlyTakenRewards;  // in the order of purchase; those that the page hasn't shown
  int NumAdBonusViews = 0;                              // since the last time
  bool IsUserNotified = false;                          // that it has ended

  using IEventData::IEventData;
  const struct ExhibitionEventDef& Def() const;
  int TotalScore() const { return Score + Unapplied + Generated; }
};

// The one that is on; one that has ended, until its looks have become likes; or null. While there is one the market's
// button stays away from home.
std::shared_ptr<ExhibitionEventData> FindExhibition();

}  // namespace events
