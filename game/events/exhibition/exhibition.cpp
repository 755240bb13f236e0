/*
 * Keeps the rules and the saved state of an exhibition run. CountVisitors() turns time into looks
 * and gathers them in Generated; ApplyScore() adds what is unseen to Score and empties Generated
 * and Unapplied, and Buy() spends Score on prizes. ServeCake() and Settle() count first, so that
 * time already gone is not lost or paid at the wrong rate. At the end Settle() turns what is left
 * into ordinary rewards, and the removal of the event starts the market that follows.
 */
#include "game/events/exhibition/exhibition.h"

#include "engine/async/waits.h"
#include "game/analytics/analytics.h"
#include "game/analytics/resources.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/meta/events/event_window.h"
#include "game/model/reward_kinds.h"
#include "game/state/game_state_controller.h"

namespace events {

using model::ResourceChangedReason;

REFLECT(ExhibitionGeneratorDef, void, StartAmount, Base, PerLevel)
REFLECT_ENUM(ExhibitionLevelGeneratorAlgorithm, Deterministic, Random)
REFLECT(ExhibitionChestDef, void, Algorithm, Drop, UniqueLevelsPerDrop, MaxPityTimer, Cost, AdPlacementId,
        MaxNumAttemptsToViewAd, PreviewLevelIds)
REFLECT(ExhibitionRewardDef, void, Scenario, Reward, Camera)
REFLECT(ExhibitionPaidRewardDef, ExhibitionRewardDef, Cost, Discount)
REFLECT(ExhibitionRewardsDef, void, Regular, Final)
REFLECT(ExhibitionAccelerationBoosterDef, void, Multiplier, Duration)
REFLECT(ExhibitionAdBonusDef, void, AdPlacementId, Score)
REFLECT(ExhibitionEventDef, live_events::EventDef, Window, FairEventId, Name, LevelCategoryId, Generator, Chest,
        ScoreForRepeat, ScoreForLevel, Rewards, AccelerationBooster, AdBonus)
REFLECT(ExhibitionEventData, live_events::IEventData, IsStarted, Score, Unapplied, Generated, NumApplies, Visitors,
        AccelerationBoosterEndTime, NumAdBonusViews, NumFreeChests, NumBoughtChests, NumOpeningsForGold, NumOpenings,
        PityTimer, TakenRewards, IsFinalRewardNews, IsUserNotified)
REFLECT(ExhibitionScoreSave, void, Value, Unapplied, Generated, LastGenTime, NumApplies, Rest)
REFLECT(ExhibitionChestSave, void, Amount, InAppAmount, NumOpeningsForGold, NumFailedAttemptsToViewAd, NumOpenings,
        PityTimer)
REFLECT(ExhibitionEventSave, live_events::EventSave, IsStarted, Score, Chest, TakenRewards, RecentlyTakenRewards,
        AccelerationBoosterEndTime, NumAdBonusViews, IsFinalRewardNews, IsUserNotified)
SAVED_EVENTS(ExhibitionEventData, "ExhibitionEvents")

// What older versions kept of one that had ended.
struct ExhibitionEndingSave {
  ExhibitionEventSave Event;
  bool IsUserNotified = false;
};
struct ExhibitionSave {
  std::vector<ExhibitionEndingSave> Ending;
};
REFLECT(ExhibitionEndingSave, void, Event, IsUserNotified)
REFLECT(ExhibitionSave, void, Ending)
struct EndedExhibitions {
  // Stays empty: Restore() hands the old endings to EventsController, so writing them again would
  // add them twice.
  ExhibitionSave Save() const { return {}; }
  void Restore(ExhibitionSave save) {
    for (auto& [event, isUserNotified] : save.Ending) {
      event.IsUserNotified = isUserNotified;
      Get<live_events::EventsController>().AddEnded(event);
    }
  }
};
SAVED_SECTION(EndedExhibitions, "Exhibition")

namespace {

constexpr auto Looks = "ExhibitionScore";

live_events::EventsController& Events() { return Get<live_events::EventsController>(); }
void Keep(const char* reason) { Get<state::GameStateController>().Save(reason, true); }

std::shared_ptr<model::ResourceRewardDef> Resource(model::ResourceType type, int amount) {
  auto reward = std::make_shared<model::ResourceRewardDef>();
  reward->ResourceType = type;
  reward->Amount = amount;
  return reward;
}

}  // namespace

// ---- a run ----

const ExhibitionEventDef& ExhibitionEventData::Def() const {
  // A cast to a reference, so a record with another kind of definition throws std::bad_cast
  // instead of giving null.
  return dynamic_cast<const ExhibitionEventDef&>(*RecordDef->Event);
}

ExhibitionEventSave ExhibitionEventData::Save() const {
  ExhibitionEventSave save;
  save.IsStarted = IsStarted;
  // Filled by position: the values must keep the order of the fields in ExhibitionScoreSave. Until
  // and Rest let the count go on from where it stopped.
  save.Score = {Score, Unapplied, Generated, Visitors.Until, NumApplies, Visitors.Rest};
  save.Chest = {NumFreeChests, NumBoughtChests, NumOpeningsForGold, NumFailedAttemptsToViewAd, NumOpenings, PityTimer};
  save.TakenRewards = TakenRewards;
  save.RecentlyTakenRewards = RecentlyTakenRewards;
  save.AccelerationBoosterEndTime = AccelerationBoosterEndTime;
  save.NumAdBonusViews = NumAdBonusViews;
  save.IsFinalRewardNews = IsFinalRewardNews;
  save.IsUserNotified = IsUserNotified;
  return save;
}
void ExhibitionEventData::Restore(const ExhibitionEventSave& save) {
  IsStarted = save.IsStarted;
  Score = save.Score.Value;
  Unapplied = save.Score.Unapplied;
  Generated = save.Score.Generated;
  Visitors = {save.Score.LastGenTime, save.Score.Rest};
  NumApplies = save.Score.NumApplies;
  NumFreeChests = save.Chest.Amount;
  NumBoughtChests = save.Chest.InAppAmount;
  NumOpeningsForGold = save.Chest.NumOpeningsForGold;
  NumFailedAttemptsToViewAd = save.Chest.NumFailedAttemptsToViewAd;
  NumOpenings = save.Chest.NumOpenings;
  PityTimer = save.Chest.PityTimer;
  TakenRewards = save.TakenRewards;
  RecentlyTakenRewards = save.RecentlyTakenRewards;
  AccelerationBoosterEndTime = save.AccelerationBoosterEndTime;
  NumAdBonusViews = save.NumAdBonusViews;
  IsFinalRewardNews = save.IsFinalRewardNews;
  IsUserNotified = save.IsUserNotified;
}

void ExhibitionEventData::Start() {
  if (IsStarted) throw std::logic_error("Ивент уже начат");
  IsStarted = true;
  CountVisitors();
  Keep("ExhibitionStarted");
}

int ExhibitionEventData::ScorePerHour() const {
  auto& def = Def();
  // A base of 20 and 5 for each of 6 owned pictures make 50. Cake is not in it; callers multiply.
  return def.Generator.Base +
         def.Generator.PerLevel * Get<library::RewardedLevelsController>().GetNumAcquiredLevels(def.Category());
}

void ExhibitionEventData::CountVisitors() {
  auto now = Get<TimeProvider>().GetUtcTime();
  // Nobody comes after the end, however late the game is opened; a negative EndTime sets no limit.
  if (EndTime >= 0) now = std::min<std::int64_t>(now, EndTime);
  int rate = ScorePerHour(), came = 0;
  if (std::int64_t end = AccelerationBoosterEndTime; end >= 0) {
    // The stretch with cake goes first, because each Count() goes on from where the last one
    // stopped. At 60 an hour and a multiplier of 3, three hours of which the first had cake give
    // 180 + 120 = 300. While the cake lasts, the second count finds no time left.
    came = Visitors.Count(std::min(now, end), rate * Def().AccelerationBooster.Multiplier);
    if (now >= end) AccelerationBoosterEndTime = -1;
  }
  Generated += came + Visitors.Count(now, rate);
  // Cake that is left when all go home brings what it would have brought.
  if (std::int64_t left = AccelerationBoosterEndTime - now; left > 0 && now == EndTime) {
    // Only the extra part, as nobody comes at the plain rate after the end: 60 an hour, a
    // multiplier of 3 and 1800 seconds left give 60 * 2 * 1800 / 3600 = 60. Setting the end time
    // to -1 keeps it from being paid again.
    Generated += static_cast<int>(rate * (Def().AccelerationBooster.Multiplier - 1) * left / 3600);
    AccelerationBoosterEndTime = -1;
  }
}

void ExhibitionEventData::ServeCake() {
  // Time before the cake has to be counted at the old rate first. A second cake prolongs the one
  // that is there: at 1000 with an end at 1600, a duration of 3600 gives 5200; with no cake the
  // end is -1 and the result 4600.
  CountVisitors();
  AccelerationBoosterEndTime = std::max(Get<TimeProvider>().GetUtcTime(), AccelerationBoosterEndTime.Value()) +
                               Def().AccelerationBooster.Duration;
}

void ExhibitionEventData::ApplyScore() {
  int come = UnseenScore();
  if (come == 0) return;
  Score += come;
  Unapplied = Generated = 0;
  NumApplies += 1;
  analytics::TrackReceive(Looks, come, ResourceChangedReason::ExhibitionScoreGenerated,
                          AccelerationBoosterEndTime >= 0 ? "1" : "0");
}

static void Take(ExhibitionEventData& run, int index, const ExhibitionRewardDef& def) {
  // Marked and applied before Keep(), so the save holds the prize together with its mark.
  // TakeFinalReward() sets its news flag before this call for the same reason.
  run.TakenRewards.push_back(index);
  Get<model::RewardsController>().ApplyAll({def.Reward}, ResourceChangedReason::ExhibitionRewardTaken,
                                           std::to_string(index));
  Keep("ExhibitionRewardTaken");
}

bool ExhibitionEventData::CanBuy(int reward) const {
  auto& all = Def().Rewards.Regular;
  return reward >= 0 && reward < std::ssize(all) && !IsTaken(reward) && Score >= all[reward].Cost;
}

void ExhibitionEventData::Buy(int reward) {
  auto& all = Def().Rewards.Regular;
  // Each refusal throws before anything has changed. After the first two tests only a lack of
  // looks can make CanBuy() false.
  if (reward < 0 || reward >= std::ssize(all)) throw std::out_of_range("Неверный индекс " + std::to_string(reward));
  if (IsTaken(reward)) throw std::logic_error("Попытка приобрести награду несколько раз");
  if (!CanBuy(reward)) throw std::logic_error("Недостаточно скора для покупки награды");
  Score -= all[reward].Cost;
  analytics::TrackSpend(Looks, all[reward].Cost, ResourceChangedReason::ExhibitionRewardTaken, std::to_string(reward));
  // Goes in before Take() saves, so the page can still show the move after a restart.
  RecentlyTakenRewards.push_back(reward);
  Take(*this, reward, all[reward]);
  // Last, because the prize just bought has to be in TakenRewards to count.
  TakeFinalReward();
}

bool ExhibitionEventData::IsFinalRewardDue() const {
  auto& rewards = Def().Rewards;
  // While the present is not taken the list holds only regular prizes. It is >= because the
  // content may list fewer than were bought: ten taken are enough when twelve have become ten.
  return rewards.Final.Reward && !IsTaken(FinalReward) && TakenRewards.size() >= rewards.Regular.size();
}
void ExhibitionEventData::TakeFinalReward() {
  if (!IsFinalRewardDue()) return;
  IsFinalRewardNews = true;
  Take(*this, FinalReward, Def().Rewards.Final);
}

// ---- the event ----

const library::RewardedLevelCategoryDef& ExhibitionEventDef::Category() const {
  auto* category = Get<library::RewardedLevelsController>().GetCategoryDef(LevelCategoryId);
  if (!category) throw std::out_of_range("There is no set of pictures " + LevelCategoryId);
  return *category;
}

bool ExhibitionEventData::SellsCrates() const { return !IsEnded && !Def().MissingLevels().empty(); }
std::vector<std::string> ExhibitionEventDef::MissingLevels() const {
  std::vector<std::string> missing;
  for (auto& level : Category().Levels)
    if (!Get<library::RewardedLevelsController>().IsAcquired(level.Id)) missing.push_back(level.Id);
  return missing;
}

std::shared_ptr<live_events::IEventData> ExhibitionEventDef::CreateEvent(
    std::int64_t currentTime, const live_events::EventRecord& record,
    const std::optional<live_events::ScheduleResult>& schedule) const {
  auto run = EventKind::CreateEvent(currentTime, record, schedule);
  // Put into Generated and not into Score, so the first looks arrive on the page like those of
  // visitors.
  static_cast<ExhibitionEventData&>(*run).Generated = Generator.StartAmount;
  return run;
}

model::Rewards ExhibitionEventDef::GetPictureRewards(const live_events::IEventData& run, const model::LevelDef&,
                                                     bool isNew) const {
  if (!isNew || !IsStarted(run) || ScoreForLevel < 1) return {};
  auto looks = std::make_shared<ExhibitionScoreRewardDef>();
  looks->Amount = ScoreForLevel;
  return {looks};
}

// The market begins with the end, once that is known to all. Where it can't, nobody waits for it.
static Task<> BeginMarket(std::shared_ptr<ExhibitionEventData> run) {
  co_await NextFrame();
  auto& market = run->Def().FairEventId;
  // A frame has passed, so the state is asked again: the run may no longer be the current one, or
  // the market may be there already. If the market can't start, the run is finished at once.
  if (FindExhibition() != run || !run->IsEnded || Events().GetEvent(market)) co_return;
  if (!Events().TryStartParallelEvent(market)) Events().Finish(run);
}
void ExhibitionEventDef::OnEventRemoved(live_events::IEventData& run) const {
  // Takes a share of the run, as only a reference comes in and the task outlives this call.
  Detach(BeginMarket(std::static_pointer_cast<ExhibitionEventData>(run.shared_from_this())));
}

// Looks become likes. Crates that nobody has opened are given back at their price. Older versions gave the present only
// on the page.
model::Rewards ExhibitionEventDef::Settle(live_events::IEventData& data) const {
  auto& run = static_cast<ExhibitionEventData&>(data);
  if (!run.IsStarted) return {};
  // Counted, then applied, so that looks nobody has seen yet are paid too.
  run.CountVisitors();
  run.ApplyScore();
  int looks = run.Score, crates = run.NumFreeChests;
  // Emptied after reading, so the same looks and crates are not paid twice. 340 looks and 2 crates
  // with a first price of 50 give 340 Likes and 100 Gold.
  run.Score = run.NumFreeChests = 0;
  analytics::TrackSpend(Looks, looks, ResourceChangedReason::ExhibitionFinished);
  model::Rewards left;
  if (looks > 0) left.push_back(Resource(model::ResourceType::Likes, looks));
  if (crates > 0 && !Chest.Cost.empty())
    left.push_back(Resource(model::ResourceType::Gold, crates * Chest.Cost.front()));
  if (run.IsFinalRewardDue()) {
    // Only marked here and not given through Take(), which would apply it at once; this method
    // returns its rewards instead.
    run.TakenRewards.push_back(ExhibitionEventData::FinalReward);
    left.push_back(Rewards.Final.Reward);
  }
  return left;
}

std::shared_ptr<ExhibitionEventData> FindExhibition() { return meta::FindEvent<ExhibitionEventData>(); }

COMMON_PARAM("CurrentExhibitionScore", [] {
  auto run = FindExhibition();
  // -1 tells no exhibition from one with a score of 0.
  return std::int64_t{run ? run->Score.Value() : -1};
})
std::shared_ptr<ExhibitionEventData> FindStartedExhibition() {
  auto run = FindExhibition();
  return run && run->IsStarted ? run : nullptr;
}
const ExhibitionEventDef* FindExhibitionDef() {
  if (auto run = FindExhibition()) return &run->Def();
  // Without a run the first record of this type serves; the result is null if there is none.
  auto records = Events().GetRecordsOfType("ExhibitionEventDef");
  return records.empty() ? nullptr : dynamic_cast<const ExhibitionEventDef*>(records[0]->Event.get());
}

}  // namespace events
