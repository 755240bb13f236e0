#pragma once
#include "engine/core/ordered_map.h"

#include "game/live_events/event_def.h"

// Mr. Ott's boxes: nobody ever fetched them, so each may hold anything. Their labels have flaps, and behind a flap is
// something for one of the rooms, or a thing for the player. A room opens a box whenever it has enough, and after all
// of them comes the last one.
namespace events {

struct CreamEventData;

enum class CreamRewardRarity { Regular, Rare, Legendary };

struct CreamTicketReward {  // behind a flap
  CreamRewardRarity Rarity{};
  model::Reward Reward;
};

// What may be behind a flap.
struct CreamTicketSlotRewardDef {
  virtual ~CreamTicketSlotRewardDef() = default;
  virtual CreamTicketReward GetReward(CreamEventData& run) const = 0;
  // `scored`: the rooms that flaps before this one have something for.
  virtual bool IsValid(CreamEventData& run, const std::vector<std::string>& scored, bool isFirst,
                       bool isLast) const = 0;
  virtual std::string GetRoom() const { return ""; }  // for which it is
};
struct CreamTicketSlotDef {
  std::vector<std::shared_ptr<CreamTicketSlotRewardDef>> Rewards;
  std::string GetRoom() const;  // if all of them are for the same one
};
struct CreamTicketDef {
  std::vector<CreamTicketSlotDef> Slots;
};

struct CreamScoreRarityDef {
  CreamRewardRarity Rarity{};
  int Weight = 0, Score = 0;
};

struct CreamBonusRewardDef {
  std::string Id;
  int Count = 0;  // so often, before all of them may come again
  model::Reward Reward;
};
struct CreamBonusPoolDef {
  CreamRewardRarity Rarity{};
  std::vector<CreamBonusRewardDef> Rewards;
};

struct CreamMilestoneDef {
  int Score = 0;  // beyond the one before
  model::Reward Reward;
};
struct CreamBarDef {
  std::string Id;
  std::vector<CreamMilestoneDef> Milestones;
  int GetMaxScore() const;
};
// What an edition is about. It also brings its words (TextOf), for each new room Icons/Rewards/ROOM and the paper
// LeftLuggage/flap-, mark- and rest-ROOM, and for furniture in the last box a view: UI/EVENT/ITEM.
struct CreamProgressDef {
  std::vector<CreamBarDef> Bars;
  model::Reward FinalReward;
};

struct CreamScoreAdDef {
  std::string PlacementId;
  int RewardAmount = 0;
  std::int64_t ResetTime = 0;  // so long it is for the same room
};

// What all runs share.
struct CreamDef {
  std::string AdPlacementId;
  CreamScoreAdDef ScoreAd;
  int TicketsForSkip = 0, OpenedTicketsForSkip = 0;  // so many are left, and so many torn: all others may go at once
  std::vector<float> TicketRewardsOpenProgress;      // how far each flap is up when one sees what is behind it; or 1
  std::int64_t TimeBetweenOfferShows = 0;
  // Lessons: Mr. Ott has gone, and boxes were left; the last one is open, and he stays; he has gone then.
  std::string EventEndFsm, FinalRewardFsm, FinalRewardEventEndFsm;
  std::vector<CreamScoreRarityDef> ScoreRarities;
  CreamTicketDef Ticket, CompletedTicket;    // the second once all rooms are full
  std::vector<CreamTicketDef> StartTickets;  // the first ones of a run
  OrderedMap<std::string, CreamBonusPoolDef> BonusRewards;
  OrderedMap<std::string, CreamProgressDef> ProgressConfigs;
};

struct CreamLevelTicketDef {
  int Amount = 0;
  int BaseChance = 0, ExtraChanceStart = 0, ExtraChanceStep = 0;  // in percent; the last after each picture without any
};

struct CreamProgressBarData {
  std::string Id;
  int Score = 0, ClaimedRewards = 0;
};
struct CreamBonusRewardData {
  std::string Id;
  int Count = 0;
};

struct CreamMilestoneReward {  // from a box
  std::string BarId;
  bool IsLast = false;
  model::Reward Reward;
};

struct CreamEventData : live_events::IEventData {
  Property<bool> IsStarted;  // the player has read what it is about
  Property<int> TicketsCount;
  int TicketsOpened = 0;
  bool HasReceivedFinalReward = false;
  std::vector<CreamProgressBarData> ProgressBars;
  std::vector<CreamBonusRewardData> BonusRewards;
  int BonusRewardsCount = 0;                  // in all
  Property<std::string> LastReceivedPicture;  // from a box; none yet: ""
  std::string LastScoreAdBarId;
  std::int64_t LastScoreAdResetTime = 0;
  int LevelTicketExtraChance = 0;
  bool HasWaved = false;  // Mr. Ott goes home, whatever is left

  using IEventData::IEventData;
  const struct CreamEventDef& Def() const;
  const CreamProgressDef& Progress() const;
  std::string TextOf(const std::string& what) const;  // "event.LeftLuggage.name", "start", "info", and of each room

  CreamProgressBarData& Bar(const std::string& id);
  void AddScore(const std::string& id, int amount);
  bool IsFull(const std::string& id);
  bool IsEveryBarFull();
  std::string OpenRoom(const std::string& id);  // or another one, if that is full

  const CreamTicketDef& GetTicket(int ahead = 0);  // the next one, or one of those behind it
  // Takes a label and draws what is behind its flaps. Whoever calls gives it.
  std::vector<CreamTicketReward> DrawTicket();
  std::vector<CreamTicketReward> UseTicket();  // … and gives it, too; throws without a label
  model::Rewards TearAll();  // all labels that are left: the run has its part, and the caller gives the rest

  std::vector<CreamMilestoneReward> FindMilestones();  // in boxes that are reached and not open yet
  std::vector<CreamMilestoneReward> TakeMilestones();  // opens them. Whoever calls gives what is in them
  model::Reward TakeFinalReward();                     // null when it isn't time for it

  int DrawLevelTickets();       // for a finished picture
  std::string GetScoreAdBar();  // the room for which an ad brings something now; none: ""
};

struct CreamEventDef : live_events::EventKind<CreamEventData> {
  std::string ProgressDefId, LevelCategoryId;
  int StartTicketsCount = 0, TicketPrice = 0;
  std::optional<CreamLevelTicketDef> LevelTicket;

  std::shared_ptr<live_events::IEventData> CreateEvent(
      std::int64_t currentTime, const live_events::EventRecord& record,
      const std::optional<live_events::ScheduleResult>& schedule) const override;
  Task<bool> TryCompleteEvent(std::shared_ptr<live_events::IEventData> run) const override;
  void Open(const std::shared_ptr<live_events::IEventData>& run) const override;
  bool IsAtHome(const live_events::IEventData& run) const override;
  // Tears the labels that are left, and opens the boxes that they reach.
  model::Rewards Settle(live_events::IEventData& run) const override;
};

struct CreamTicketRewardDef : model::RewardDef {
  std::string GetRewardType() const override { return "CreamTicket"; }
  std::string GetDefaultIconName() const override { return "label"; }
  std::string GetGroupId() const override { return "CreamTicket"; }
  std::string GetRewardEffectTarget() const override { return "CreamEventWindow/Tickets"; }
};

// Something for a room.
struct CreamScoreRewardDef : model::RewardDef {
  std::string BarId;
  std::string GetRewardType() const override { return "CreamScore"; }
  std::string GetDefaultIconName() const override { return BarId; }
  std::string GetGroupId() const override { return BarId; }
  std::string GetRewardEffectTarget() const override { return "CreamRewards/Score/" + BarId; }
};

// The run that is on; null when there is none.
std::shared_ptr<CreamEventData> FindLuggage();

}  // namespace events
