/*
 * Keeps the rules and the data of a race: what content says about a place, how statistics add up,
 * and how a race is stored and changed. A finished picture comes in through ApplyGameResult, which
 * raises the score and adds to Unreported. An ordered list of painters comes in through
 * UpdateLeaderboard, which sets the place and keeps part of the list. What was seen is held apart
 * from what is, until it is marked.
 */
#include "game/events/race/race.h"

#include "engine/core/text.h"
#include "game/foundation/list_utils.h"
#include "game/live_events/events_controller.h"

namespace events {

REFLECT(FireworkBoosterDef, play::BoosterDef, Radius, CoolingStep, BucketBonus, BrushBonus, SearchBonus, IncrementSteps,
        ChargeAmounts)
REFLECT(ConfigPatch, void, CoolingStep, BucketBonus, BrushBonus, SearchBonus, IncrementSteps, ChargeAmounts)
REFLECT(CreativeRaceRewardTierDef, void, LowestPlace, Template, Reward)
REFLECT(CreativeRaceBonusRewardDef, void, LowestPlace, Reward)
REFLECT(CreativeRaceDefs, void, BoosterHintRestriction, FireworkDef, LeaderboardMilestones, MinPlayersForMilestones,
        TimeBetweenUpdates, RegisterReward, RewardTiers, LowestDisplayRewardPlace, ConsolationPrizeTemplate, Painters)
SECTION(CreativeRaceDefs, "CreativeRace")

REFLECT(UsedBooster, void, Type, Count)
REFLECT(CreativeRaceStatistics, void, TotalStepsEarned, StepsEarned, BarIncrements, CoolingsCount, FireworkCount,
        TimeSpent, PaintedPictures, UsedBoosters)
REFLECT(CreativeRaceGameResult, CreativeRaceStatistics, Score)
REFLECT(CreativeRaceEventData, live_events::IEventData, IsStarted, IsClosed, Score, UnappliedScore, Room, LeagueId,
        SeasonId, IsBanned, Flags, Place, ItemSeenPlace, LeaderboardSeenPlace, TopSeenPlace, Leaderboard,
        SeenLeaderboard, EventStepsEarned, Unreported, ShowBoosterHint)
REFLECT(CreativeRaceEventSave, live_events::EventSave, Score, UnappliedScore, IsStarted, IsClosed, Room, LeagueId,
        SeasonId, IsBanned, Flags, TopSeenPlace, Place, LeaderboardSeenPlace, ItemSeenPlace, Leaderboard,
        SeenLeaderboard, EventStepsEarned, TotalStepsEarned, StepsEarned, BarIncrements, CoolingsCount, TimeSpent,
        PainterPictures, UsedBoosters, FireworkCount, ShowBoosterHint)
SAVED_EVENTS(CreativeRaceEventData, "CreativeRaceEvents")
REFLECT(CreativeRaceEventDef, live_events::EventDef, Id, BonusRewards)
REFLECT(CreativeRaceSave, void, Uid, LastSeasonId, FinishedEventsCount, WasLastRaceNovice, EndedEvents)
SAVED_SECTION(CreativeRaceData, "CreativeRace")

struct CreativeRaceScoreRewardDef : model::RewardDef {
  std::string GetRewardType() const override { return "CreativeRaceScore"; }
};
REFLECT(CreativeRaceScoreRewardDef, model::RewardDef)

model::Reward MakePosts(int amount) {
  auto posts = std::make_shared<CreativeRaceScoreRewardDef>();
  posts->Amount = amount;
  posts->Icon = "Icons/post";
  return posts;
}

// ---- what content says ----

FireworkBoosterDef Tune(FireworkBoosterDef def, const ConfigPatch& patch) {
  constexpr int MostCharges = 100;
  constexpr float MostAtOnce = 10;  // bars; what is no number fails this, too
  // A missing value, one below 0 and one above 10 leave the own one as it is; 0 is taken. With .5
  // of its own, -1 gives .5 and .25 gives .25.
  auto take = [](float& own, const std::optional<float>& other) {
    if (other && *other >= 0 && *other <= MostAtOnce) own = *other;
  };
  take(def.CoolingStep, patch.CoolingStep);
  take(def.BucketBonus, patch.BucketBonus);
  take(def.BrushBonus, patch.BrushBonus);
  take(def.SearchBonus, patch.SearchBonus);
  // A list is taken whole or not at all: of the steps [0.25, 0] the 0 fails, so the own list
  // stays. An empty one has to be checked for, because all_of is true for it.
  auto takeAll = [](auto& own, auto& others, auto isSound) {
    if (!others.empty() && std::ranges::all_of(others, isSound)) own = others;
  };
  takeAll(def.IncrementSteps, patch.IncrementSteps, [](float step) { return step > 0 && step <= MostAtOnce; });
  takeAll(def.ChargeAmounts, patch.ChargeAmounts, [](int charges) { return charges >= 0 && charges <= MostCharges; });
  return def;
}

// Finds the first step that reaches down to the place, so the steps have to ascend by LowestPlace.
// With 1 and 3, place 2 gets the step of 3 and place 4 gets null. Without the check for places
// below 1, place 0 would get the first step. The pointer leads into the list itself.
template <class Steps>
static const typename Steps::value_type* StepFor(const Steps& steps, int place) {
  auto found = std::ranges::find_if(steps, [place](auto& step) { return step.LowestPlace >= place; });
  return place < 1 || found == steps.end() ? nullptr : &*found;
}

const CreativeRaceRewardTierDef* CreativeRaceDefs::GetRewardTier(int place) const {
  return StepFor(RewardTiers, place);
}
std::string CreativeRaceDefs::GetPrize(int place) const {
  auto* tier = GetRewardTier(place);
  return tier && place <= LowestDisplayRewardPlace ? tier->Template : "";
}
int CreativeRaceDefs::GetNextMilestone(int place) const {
  int next = 0;
  // The last one that fits wins, which in ascending order is the nearest one ahead. With 1, 3 and
  // 10, place 5 gives 3 and place 1 gives 0. Without a place all of them fit, and it is 10.
  for (int milestone : LeaderboardMilestones)
    if (place < 1 || milestone < place) next = milestone;
  return next;
}

// ---- how pictures were painted ----

static void Sum(CreativeRaceStatistics& all, const CreativeRaceStatistics& more, int times) {
  auto sum = [times](std::vector<int>& all, const std::vector<int>& more) {
    all.resize(std::max(all.size(), more.size()));
    for (std::size_t i = 0; i < more.size(); ++i) all[i] += times * more[i];
  };
  all.TotalStepsEarned += times * more.TotalStepsEarned;
  sum(all.StepsEarned, more.StepsEarned);
  sum(all.BarIncrements, more.BarIncrements);
  all.TimeSpent += times * more.TimeSpent;
  all.PaintedPictures += times * more.PaintedPictures;
  for (auto& used : more.UsedBoosters) {
    auto found = std::ranges::find(all.UsedBoosters, used.Type, &UsedBooster::Type);
    if (found == all.UsedBoosters.end()) all.UsedBoosters.push_back({used.Type, times * used.Count});
    else found->Count += times * used.Count;
  }
}
void CreativeRaceStatistics::Add(const CreativeRaceStatistics& more) {
  Sum(*this, more, 1);
  // These two aren't summed: the newest picture replaces them, so pictures have to be added in the
  // order they were painted.
  CoolingsCount = more.CoolingsCount;
  FireworkCount = more.FireworkCount;
}
// Takes off only what was told, so a picture added in the meantime stays: 2 pictures less 1 told
// leave 1.
void CreativeRaceStatistics::Remove(const CreativeRaceStatistics& told) {
  Sum(*this, told, -1);
  // With no picture left everything is emptied, also the two counts that Sum doesn't touch and the
  // lists that would hold zeros.
  if (PaintedPictures < 1) *this = {};
}
int CreativeRaceStatistics::CountOf(play::BoosterType type) const {
  auto found = std::ranges::find(UsedBoosters, type, &UsedBooster::Type);
  return found == UsedBoosters.end() ? 0 : found->Count;
}

// ---- one race ----

CreativeRaceEventSave CreativeRaceEventData::Save() const {
  // The values go by position, in the order of CreativeRaceEventSave after its base. Many
  // neighbours are ints, so two that are swapped still compile and are stored as each other.
  // LastUpdateTime isn't stored.
  auto& left = Unreported;
  return {{},
          Score,
          UnappliedScore,
          IsStarted,
          IsClosed,
          Room,
          LeagueId,
          SeasonId,
          IsBanned,
          Flags,
          TopSeenPlace,
          Place,
          LeaderboardSeenPlace,
          ItemSeenPlace,
          Leaderboard,
          SeenLeaderboard,
          EventStepsEarned,
          left.TotalStepsEarned,
          left.StepsEarned,
          left.BarIncrements,
          left.CoolingsCount,
          left.TimeSpent,
          left.PaintedPictures,
          left.UsedBoosters,
          left.FireworkCount,
          ShowBoosterHint};
}
void CreativeRaceEventData::Restore(const CreativeRaceEventSave& save) {
  IsStarted = save.IsStarted;
  IsClosed = save.IsClosed && save.IsEnded;  // a clock that was ahead may have ended it
  Score = save.Score;
  UnappliedScore = save.UnappliedScore;
  Room = save.Room;
  LeagueId = save.LeagueId;
  SeasonId = save.SeasonId;
  IsBanned = save.IsBanned;
  Flags = save.Flags;
  Place = save.Place;
  ItemSeenPlace = save.ItemSeenPlace;
  LeaderboardSeenPlace = save.LeaderboardSeenPlace;
  TopSeenPlace = save.TopSeenPlace;
  Leaderboard = save.Leaderboard;
  SeenLeaderboard = save.SeenLeaderboard;
  EventStepsEarned = save.EventStepsEarned;
  // By position too, but in the order of CreativeRaceStatistics: there FireworkCount follows
  // CoolingsCount, while the save has it near its end.
  Unreported = {save.TotalStepsEarned, save.StepsEarned, save.BarIncrements,   save.CoolingsCount,
                save.FireworkCount,    save.TimeSpent,   save.PainterPictures, save.UsedBoosters};
  ShowBoosterHint = save.ShowBoosterHint;
}
void CreativeRaceData::Restore(const CreativeRaceSave& save) {
  Uid = save.Uid;
  LastSeasonId = save.LastSeasonId;
  FinishedEventsCount = save.FinishedEventsCount;
  WasLastRaceNovice = save.WasLastRaceNovice;
  for (auto& race : save.EndedEvents) Get<live_events::EventsController>().AddEnded(race);
}

const CreativeRaceEventDef& CreativeRaceEventData::Def() const {
  return dynamic_cast<const CreativeRaceEventDef&>(*RecordDef->Event);
}
bool CreativeRaceEventData::IsNovice() const { return std::ranges::count(Flags, "IsNovice") > 0; }

void CreativeRaceEventData::ApplyGameResult(const CreativeRaceGameResult& result) {
  Score += result.Score;
  UnappliedScore += result.Score;
  EventStepsEarned += result.TotalStepsEarned;
  Unreported.Add(result);
}

// Who comes to another fence has overtaken nobody there yet.
void CreativeRaceEventData::UpdateLeaderboard(const std::vector<CreativeRaceUser>& users,
                                              const CreativeRaceUser& player) {
  // Compared by address, so the player has to be an element of users and not a copy of one.
  int own = FirstIndex(users, [&](auto& user) { return &user == &player; });
  constexpr int MostPainters = 100, LongestName = 40;
  // Up to place 100 the board starts at the front. Beyond that it starts 50 rows before the
  // player: place 101 has index 100, so the board begins at index 50, which is place 51.
  auto first = users.begin() + (own < MostPainters ? 0 : own - MostPainters / 2);
  Place = own + 1;
  // Near the end fewer rows are left: 51 at place 30000 of 30000. The users mustn't be Leaderboard
  // itself, since assign can't take a range of its own vector.
  Leaderboard.assign(first, first + std::min<std::ptrdiff_t>(MostPainters, users.end() - first));
  for (auto& user : Leaderboard) user.nickname = FirstCodePoints(user.nickname, LongestName);
  // Has to come after Place and Leaderboard are set, which it copies, and before Room is
  // overwritten.
  if (Room.Value() != player.room_id) MarkAsSeen();
  Room = player.room_id;
  LeagueId = player.league_id;
  LastUpdateTime = Get<TimeProvider>().GetUtcTime();
}
// The player's place less his index on the kept board: place 15000 at index 50 gives 14950. When
// he isn't on it, the board counts from 1.
int CreativeRaceEventData::FirstPlace() const {
  auto own = std::ranges::find(Leaderboard, Get<CreativeRaceController>().GetId(), &CreativeRaceUser::id);
  return own == Leaderboard.end() ? 1 : Place - static_cast<int>(own - Leaderboard.begin());
}
void CreativeRaceEventData::MarkAsSeen() {
  LeaderboardSeenPlace = Place;
  ItemSeenPlace = Place;
  SeenLeaderboard = Leaderboard;
}
void CreativeRaceEventData::CloseLeaderboard() {
  // A second call changes nothing, so places seen since then aren't touched again.
  if (std::exchange(IsClosed, true)) return;
  ItemSeenPlace = Place;
  TopSeenPlace = Place;
}
// Score, UnappliedScore, Unreported and IsStarted stay as they are, and only the tie to the fence
// is cut.
void CreativeRaceEventData::SignOff() {
  Room = "";
  SeasonId = -1;
  IsBanned = IsClosed = false;
  Place = 0;
  TopSeenPlace = 0;
  Leaderboard.clear();
  MarkAsSeen();
}
void CreativeRaceEventData::ResetData() {
  SignOff();
  Score = 0;
  UnappliedScore = EventStepsEarned = 0;
  Unreported = {};
  ShowBoosterHint = true;
  // A new start takes the flags that were valid last, not those the race was created with.
  Flags = Get<CreativeRaceController>().LastConditionalFlags();
}

std::shared_ptr<live_events::IEventData> CreativeRaceEventDef::CreateEvent(
    std::int64_t currentTime, const live_events::EventRecord& record,
    const std::optional<live_events::ScheduleResult>& schedule) const {
  auto race = EventDef::CreateEvent(currentTime, record, schedule);
  // From here on the race keeps these flags until ResetData. The cast isn't checked: the base has
  // to create a CreativeRaceEventData.
  static_cast<CreativeRaceEventData&>(*race).Flags = Get<CreativeRaceController>().LastConditionalFlags();
  return race;
}
void CreativeRaceEventDef::OnEventRemoved(live_events::IEventData& race) const {
  Get<CreativeRaceController>().OnRaceOver(static_cast<CreativeRaceEventData&>(race));
}

}  // namespace events
