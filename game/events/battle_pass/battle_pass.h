#pragma once
#include "engine/core/ordered_map.h"
#include "game/live_events/sales.h"
#include "game/model/economy/resources.h"

// The season pass: a way of levels, each with a present for everybody and one for who has the golden pass. Pictures
// bring the score (game_feature.cpp), the page turns it into levels. A season is a folder of definitions, such as
// content/definitions/BattlePass90Event/, with its pictures and things; the rest is here.
namespace live_events {
class EventsController;
}

namespace events {

using model::ResourceChangedReason;

struct BattlePassBalanceDef {
  std::vector<int> ScorePerPicture;         // all that a picture holds; the next entry for the next picture
  std::vector<int> LevelScore, LevelPrice;  // from the level before to this one
  int MinScorePerSegment = 0, MaxScorePerSegment = 0;
  float PercentOfScoreSegments = 0;                          // 0 to 1
  int OfferScoreMultiplier = 1, BoosterScoreMultiplier = 1;  // for who has bought the offer; for what helpers paint
  bool ShowBoosterImprovements = false;                      // helpers are pointed at
  bool ShowLevelsSelling = false;
  int LevelsSellingLevelIdx = 0;  // levels are sold from this one on
};

struct BattlePassRewardDef {
  int Level = 0;
  model::Reward FreeReward, PremiumReward;
};
struct BattlePassRewardsDef {
  std::string ParentRewardsId;  // the levels of that track, but for those that stand here
  std::vector<BattlePassRewardDef> Rewards;
};

struct LevelsSellingDef {
  int LevelsAmount = 0;
  int Duration = 0, Cooldown = 0;  // in seconds, both from the start of a sale
};

struct BattlePassDef {
  float BoosterReminderFrequency = 0;  // seconds
  bool IsShowScenarioOnTakeReward = false;
  bool ShowPictureImprovements = false;  // pictures are taken by themselves, in a window of their own
  model::Restrictions BoosterHintRestriction;
  LevelsSellingDef LevelsSelling;
  model::Restrictions RewardsPurchaseWindowRestriction;  // the shop window shows what one gets at once
  OrderedMap<std::string, BattlePassBalanceDef> BalanceConfigs;
  OrderedMap<std::string, BattlePassRewardsDef> RewardConfigs;

  std::vector<BattlePassRewardDef> GetRewards(const std::string& rewardsId) const;  // with all that it inherits
};

struct BattlePassEventData : live_events::IEventData {
  Property<bool> IsStarted;  // the player knows of it
  Property<int> LevelIdx, Score;
  Property<int> UnappliedScore;                    // earned; the page turns it into levels
  Property<int> LastEarnedScore;                   // not shown at home yet
  Property<bool> IsActivated, IsActivatedChanged;  // golden; the page hasn't shown it yet
  Property<bool> HasOfferScoreMultiplier;
  Property<int> NumCompletedLevels;                                  // pictures
  Property<std::vector<int>> TakenFreeRewards, TakenPremiumRewards;  // by level
  int NumIntentsToPurchase = 0;
  bool ShowBoosterHint = true;  // in the next picture
  std::int64_t LevelsSellingStartTime = 0;
  bool LevelsPurchased = false;
  std::vector<std::string> UnlockedClues;

  struct State {
    int LevelIdx = 0, Score = 0;
    bool IsNew = false;  // some score went into it
  };

  using IEventData::IEventData;
  const struct BattlePassEventDef& Def() const;
  const BattlePassBalanceDef& Balance() const;
  std::vector<BattlePassRewardDef> Rewards() const;
  bool IsTaken(int levelIdx, bool isPremium) const;
  void MarkTaken(int levelIdx, bool isPremium);
  bool HasUnclaimedRewards() const;

  State CalculateNextState(int unappliedScore) const;
  bool ApplyScore();
  model::Rewards TakeAllRewards();  // marks what is due as taken, and answers it
};

// Its things and people, in the room where they will be.
struct PreviewSceneDef {
  std::string SlotId, Prefab;
};

struct BattlePassEventDef : live_events::EventKind<BattlePassEventData> {
  std::string Name, Description, BalanceId, RewardsId;
  std::string ProductId, PromoProductId;  // the golden pass; the other one while its conditions hold
  model::Restrictions PromoProductRestriction;
  std::string UiPath;
  std::string Background;                       // the picture that the launch screen paints
  std::string SkinPreviewSlotId;                // older definitions have it; it says nothing
  std::optional<PreviewSceneDef> PreviewScene;  // none: only its first piece of furniture can be looked at

  std::string GetGoldenTicketProductId() const;
  std::string CurrencyPath() const { return UiPath + "/Icons/Currency"; }
  Task<bool> TryCompleteEvent(std::shared_ptr<live_events::IEventData>) const override { co_return false; }
  bool IsAtHome(const live_events::IEventData& eventData) const override {
    return static_cast<const BattlePassEventData&>(eventData).IsStarted;
  }
  void Open(const std::shared_ptr<live_events::IEventData>&) const override;
  model::Rewards Settle(live_events::IEventData& eventData) const override;
  void OnEventStarted(live_events::IEventData& eventData) const override;
  std::vector<std::string> GetRequiredResources(const live_events::EventRecordDef& record) const override;
};

// Sells the golden pass with something on top, for a few days.
struct BattlePassOfferData : live_events::SalesData, live_events::StoresNumOpenings {
  Property<bool> IsStarted;  // the player knows of it
  using SalesData::SalesData;
  const struct BattlePassOfferDef& Def() const;
};
struct BattlePassOfferDef : live_events::EventKind<BattlePassOfferData> {
  std::string ProductId;
  int ScoreAmount = 0;
  bool HasScoreMultiplier = false;  // all that is found from then on counts more
  bool NeedToStart = false;         // by StartBattlePassOfferActionDef

  std::shared_ptr<live_events::IEventData> CreateEvent(
      std::int64_t currentTime, const live_events::EventRecord& record,
      const std::optional<live_events::ScheduleResult>& schedule) const override;
  Task<bool> TryCompleteEvent(std::shared_ptr<live_events::IEventData>) const override;
  bool IsAtHome(const live_events::IEventData& eventData) const override {
    return static_cast<const BattlePassOfferData&>(eventData).IsStarted;
  }
  bool IsWorthwhile(const live_events::IEventData* run) const override;
  std::shared_ptr<Context> CreateEventItem(const std::shared_ptr<live_events::IEventData>& data) const override;
  void Open(const std::shared_ptr<live_events::IEventData>&) const override;
};

int TakeFromBegunPictures(const BattlePassEventData& pass);  // the score that was found in them

// For the next launch screens, which are there before any season is known.
void SaveBackgrounds();

enum class BattlePassActionType { LevelOpened, RewardTaken, BattlePassStarted, BattlePassFinished, TicketPurchased };
void TellBattlePassAction(int levelIdx, BattlePassActionType action);

// All that changes the running pass. Whoever gives something by it saves.
class BattlePassController {
public:
  BattlePassController(BattlePassDef& def, live_events::EventsController& events, model::RewardsController& rewards,
                       TimeProvider& time, model::ResourcesController& resources)
      : def(def), events(events), rewards(rewards), time(time), resources(resources) {}

  std::shared_ptr<BattlePassEventData> GetEvent() const;  // null when none runs
  const BattlePassDef& GetDef() const { return def; }
  const BattlePassBalanceDef* GetBalance() const;       // null without a pass
  std::vector<BattlePassRewardDef> GetRewards() const;  // none without a pass
  std::shared_ptr<BattlePassOfferData> GetOffer(bool getNonStarted = false) const;

  bool IsStarted() const;
  bool IsActive() const;  // there are levels to come
  void Start();
  void MoveNextLevel();  // a picture is finished

  void AddScore(int value, bool addSilently);
  // The level at which the player stands once all that was earned has been shown. Conditions ask for this one.
  int ReachableLevel() const;  // -1 without a pass

  void TakeReward(int levelIdx, bool isPremium);  // throws when it isn't due
  model::Rewards GetUnlockedPremiumRewards(int extraScore) const;
  void UnlockClue(const std::string& id);

  // The golden pass, which was paid for; `offerId` names the offer whose extras come with it. When the season has ended
  // meanwhile, its presents are given now. False: there is none for which it could count.
  bool Activate(const std::string& offerId);

  bool ShouldShowBoosterHint() const;
  bool ShouldShowRewardsPurchaseWindow() const;

  void ActivateLevelsSelling();
  bool IsLevelsSellingAvailable() const;
  std::int64_t LevelsSellingEndTime() const;
  int LevelsForSale() const;  // 0 once they were bought
  int PriceOfLevels() const;
  int PurchaseLevels();  // answers how many; throws when that isn't possible

private:
  BattlePassEventData& Require() const;
  bool GiveLate();
  BattlePassDef& def;
  live_events::EventsController& events;
  model::RewardsController& rewards;
  TimeProvider& time;
  model::ResourcesController& resources;
};

struct BattlePassScoreRewardDef : model::RewardDef {
  bool AddSilently = false;  // home doesn't show it
  std::string GetRewardType() const override { return "BattlePassScore"; }
  std::string GetDefaultIconName() const override { return "lantern"; }
  std::string GetGroupId() const override { return "BattlePassScore"; }
};

// Another reward, and something of which the season's scenes know.
struct BattlePassClueRewardDef : model::RewardDef {
  std::string Id, Name;
  model::Reward SecondReward;
  int GetAmount() const override { return SecondReward ? SecondReward->GetAmount() : 0; }
  std::string GetDefaultIconName() const override { return SecondReward ? SecondReward->GetDefaultIconName() : ""; }
  bool IsTimeReward() const override { return SecondReward && SecondReward->IsTimeReward(); }
};

template <class List, class T>
bool Contains(const List& list, const T& item) {
  return std::ranges::find(list, item) != std::ranges::end(list);
}
// What it is worth without the season: of a clue only the present that comes with it.
const model::Reward& WithoutClue(const model::Reward& reward);
// By the name of its kind, for what lies in other folders.
bool Is(const model::Reward& reward, std::string_view kind);
// Shown apart, in a window of its own.
bool IsSpecial(const model::Reward& reward);

}  // namespace events
