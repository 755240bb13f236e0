#pragma once
#include "engine/async/gate.h"
#include "game/events/race/leagues.h"
#include "game/live_events/event_def.h"
#include "game/play/booster_model.h"

// The Long Fence: twenty painters, one fence, three days. Finished pictures bring posts, and who has painted more of
// them stands further to the front. Their order is kept by the leagues server.
namespace events {

// The rocket: it is charged by painting, and paints all that is near.
struct FireworkBoosterDef : play::BoosterDef {
  float Radius = .12f;                                     // in widths of the picture
  float CoolingStep = 0;                                   // of its bar, lost every fifth of a second
  float BucketBonus = 0, BrushBonus = 0, SearchBonus = 0;  // what other helpers add to the bar
  // By how often the bar was full in this picture; the last ones hold for all that follow.
  std::vector<float> IncrementSteps;  // what a region adds
  std::vector<int> ChargeAmounts;     // rockets for a full one, and posts as well
};
// How the leagues server tunes it, as it is kept for when nobody answers.
struct ConfigPatch {
  std::optional<float> CoolingStep, BucketBonus, BrushBonus, SearchBonus;
  std::vector<float> IncrementSteps;
  std::vector<int> ChargeAmounts;
};
FireworkBoosterDef Tune(FireworkBoosterDef def, const ConfigPatch& patch);  // by what makes sense of it

struct CreativeRaceRewardTierDef {
  int LowestPlace = 0;   // the last one that belongs to it
  std::string Template;  // what stands for its prize: a picture
  model::Reward Reward;
};
struct CreativeRaceBonusRewardDef {  // of one event, on top
  int LowestPlace = 0;
  model::Reward Reward;
};

struct CreativeRaceDefs {
  model::Restrictions BoosterHintRestriction;
  FireworkBoosterDef FireworkDef;
  std::vector<int> LeaderboardMilestones;  // ascending
  int MinPlayersForMilestones = 0;
  int TimeBetweenUpdates = 0;  // seconds between two looks at the fence
  model::Reward RegisterReward;
  std::vector<CreativeRaceRewardTierDef> RewardTiers;  // ascending
  int LowestDisplayRewardPlace = 0;
  std::string ConsolationPrizeTemplate;
  std::vector<std::string> Painters;  // who is there when there is no server

  const CreativeRaceRewardTierDef* GetRewardTier(int place) const;  // null beyond the last one
  std::string GetPrize(int place) const;                            // empty where none is shown
  int GetNextMilestone(int place) const;                            // the next better one; 0 when there is none
};

struct UsedBooster {
  play::BoosterType Type{};
  int Count = 0;
};
// How pictures were painted, for the server.
struct CreativeRaceStatistics {
  int TotalStepsEarned = 0;                     // how often the bar was full
  std::vector<int> StepsEarned, BarIncrements;  // by stage
  int CoolingsCount = 0, FireworkCount = 0;     // of the last picture
  int TimeSpent = 0;                            // in seconds
  int PaintedPictures = 0;
  std::vector<UsedBooster> UsedBoosters;

  void Add(const CreativeRaceStatistics& more);
  void Remove(const CreativeRaceStatistics& told);  // of all that was added
  int CountOf(play::BoosterType type) const;
};
struct CreativeRaceGameResult : CreativeRaceStatistics {
  int Score = 0;
};

// As it is stored.
struct CreativeRaceEventSave : live_events::EventSave {
  using Data = struct CreativeRaceEventData;
  int Score = 0, UnappliedScore = 0;
  bool IsStarted = false, IsClosed = false;
  std::string Room;
  int LeagueId = -1, SeasonId = -1;
  bool IsBanned = false;
  std::vector<std::string> Flags;
  int TopSeenPlace = 0, Place = 0, LeaderboardSeenPlace = 0, ItemSeenPlace = 0;
  std::vector<CreativeRaceUser> Leaderboard, SeenLeaderboard;
  int EventStepsEarned = 0, TotalStepsEarned = 0;
  std::vector<int> StepsEarned, BarIncrements;
  int CoolingsCount = 0, TimeSpent = 0, PainterPictures = 0;
  std::vector<UsedBooster> UsedBoosters;
  int FireworkCount = 0;
  bool ShowBoosterHint = true;
};

struct CreativeRaceEventData : live_events::IEventData {
  Property<bool> IsStarted;    // the player has read what it is about: from then on pictures count
  bool IsClosed = false;       // the order is final
  Property<int> Score;         // posts
  int UnappliedScore = 0;      // of them: home hasn't shown them yet
  Property<std::string> Room;  // where the player paints; empty until he has signed up
  int LeagueId = -1, SeasonId = -1;
  bool IsBanned = false;
  std::vector<std::string> Flags;
  Property<int> Place, ItemSeenPlace;  // from 1; what the button at home has shown
  int LeaderboardSeenPlace = 0, TopSeenPlace = 0;
  std::vector<CreativeRaceUser> Leaderboard, SeenLeaderboard;
  int EventStepsEarned = 0;
  CreativeRaceStatistics Unreported;  // what the server doesn't know of yet
  bool ShowBoosterHint = true;
  std::int64_t LastUpdateTime = 0;  // of this run of the game

  using IEventData::IEventData;
  const struct CreativeRaceEventDef& Def() const;
  CreativeRaceEventSave Save() const;
  void Restore(const CreativeRaceEventSave& save);
  bool IsRegistered() const { return !Room->empty(); }
  bool IsActive() const { return IsStarted && !IsClosed && !IsEnded; }
  bool IsNovice() const;

  void ApplyGameResult(const CreativeRaceGameResult& result);
  void UpdateLeaderboard(const std::vector<CreativeRaceUser>& users, const CreativeRaceUser& player);
  int FirstPlace() const;  // on the leaderboard: of a fence that is too long, the part around the player is kept
  void CloseLeaderboard();
  void MarkAsSeen();
  void SignOff();    // the server doesn't know him: he may sign up again, with what he has painted
  void ResetData();  // as if nothing had been painted
};

struct CreativeRaceEventDef : live_events::EventKind<CreativeRaceEventData> {
  int Id = -1;  // of the season that it is; -1: whichever the server has announced last
  std::vector<CreativeRaceBonusRewardDef> BonusRewards;

  std::shared_ptr<live_events::IEventData> CreateEvent(
      std::int64_t currentTime, const live_events::EventRecord& record,
      const std::optional<live_events::ScheduleResult>& schedule) const override;
  Task<bool> TryCompleteEvent(std::shared_ptr<live_events::IEventData>) const override { co_return false; }
  bool IsAtHome(const live_events::IEventData& run) const override {
    return static_cast<const CreativeRaceEventData&>(run).IsStarted;
  }
  bool WaitsForPlayer(const live_events::IEventData& run) const override {
    return static_cast<const CreativeRaceEventData&>(run).IsRegistered();
  }
  void Open(const std::shared_ptr<live_events::IEventData>& run) const override;
  void OnEventRemoved(live_events::IEventData& run) const override;
};

// What outlives a race.
struct CreativeRaceSave {
  std::string Uid;
  int LastSeasonId = 0, FinishedEventsCount = 0;
  bool WasLastRaceNovice = false;
  std::vector<CreativeRaceEventSave> EndedEvents;  // of older versions
};
struct CreativeRaceData {
  std::string Uid;  // who the player is for the leagues server, in place of his own id
  int LastSeasonId = 0;
  int FinishedEventsCount = 0;
  bool WasLastRaceNovice = false;

  CreativeRaceSave Save() const { return {Uid, LastSeasonId, FinishedEventsCount, WasLastRaceNovice, {}}; }
  void Restore(const CreativeRaceSave& save);
};

model::Reward MakePosts(int amount);  // as players see them; nobody gives them

enum class SigningUp { Done, NoAnswer, Refused };

// The one who talks with the server and changes a race. All of it is saved before anybody shows it.
class CreativeRaceController {
public:
  CreativeRaceController(const CreativeRaceDefs& defs, CreativeRaceData& data) : defs(defs), data(data) {}

  std::shared_ptr<CreativeRaceEventData> GetEvent() const;  // one that has ended and waits for the player comes first
  bool IsActive() const;
  std::string GetId() const { return server.GetId(); }  // of the player's board
  Task<SigningUp> RegisterPlayer();
  Task<> UpdateEventState();  // tells what was painted, or looks whether others have
  void ApplyGameResult(CreativeRaceEventData& race, const CreativeRaceGameResult& result);
  void OnRaceOver(const CreativeRaceEventData& race);
  model::Rewards GetRewards(const CreativeRaceEventData& race, int place) const;  // copies
  // Gives what the place has won. Throws when no race waits for that. Home shows it until MarkAsShown.
  model::Rewards Finish();
  void MarkAsShown(const CreativeRaceEventData& race);

  // The rocket as the server wants it. What it has said last holds until it says something else.
  FireworkBoosterDef GetFireworkDef() const;
  Task<> TryPatchCreativeRaceConfig();
  bool HasServerPatch() const { return hasServerPatch; }
  const std::vector<std::string>& LastConditionalFlags() const { return lastFlags; }

private:
  Task<> AskForEnd();
  void Apply(const CreativeRaceLeaderboardResponse& answer, const std::shared_ptr<CreativeRaceEventData>& race,
             const CreativeRaceStatistics& told, int toldScore);
  const CreativeRaceDefs& defs;
  CreativeRaceData& data;
  CreativeRaceServerController server{data};
  Gate updating;
  bool hasServerPatch = false;         // in this run of the game
  std::vector<std::string> lastFlags;  // with which it was asked for

public:
  Scope scope;
};

}  // namespace events
