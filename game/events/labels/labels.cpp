/*
 * Draws what lies behind the flaps of a label and keeps a run's tickets, scores, opened boxes and
 * ad room. DrawTicket picks one reward for each slot; UseTicket applies and saves these through
 * the controllers, while TearAll books scores and tickets straight into the run and returns the
 * rest. Scores fill bars, TakeMilestones claims the boxes that were reached, and TakeFinalReward
 * follows once all are claimed. Settle goes through the same steps in one go for what a run has
 * left.
 */
#include "game/events/labels/labels.h"

#include "engine/core/random.h"
#include "game/ads/ads_controller.h"
#include "game/analytics/resources.h"
#include "game/foundation/random_generator.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/live_events/editions.h"
#include "game/live_events/events_controller.h"
#include "game/live_events/settled_events.h"
#include "game/meta/events/event_window.h"
#include "game/model/section_files.h"
#include "game/platform/localization.h"
#include "game/state/definitions/definitions.h"
#include "game/state/game_state_controller.h"

namespace events {

using model::ResourceChangedReason;

REFLECT_ENUM(CreamRewardRarity, Regular, Rare, Legendary)
REFLECT(CreamTicketSlotRewardDef, void)
REFLECT(CreamTicketSlotDef, void, Rewards)
REFLECT(CreamTicketDef, void, Slots)
REFLECT(CreamScoreRarityDef, void, Rarity, Weight, Score)
REFLECT(CreamBonusRewardDef, void, Id, Count, Reward)
REFLECT(CreamBonusPoolDef, void, Rarity, Rewards)
REFLECT(CreamMilestoneDef, void, Score, Reward)
REFLECT(CreamBarDef, void, Id, Milestones)
REFLECT(CreamProgressDef, void, Bars, FinalReward)
REFLECT(CreamScoreAdDef, void, PlacementId, RewardAmount, ResetTime)
REFLECT(CreamDef, void, AdPlacementId, ScoreAd, TicketsForSkip, OpenedTicketsForSkip, TicketRewardsOpenProgress,
        TimeBetweenOfferShows, EventEndFsm, FinalRewardFsm, FinalRewardEventEndFsm, ScoreRarities, Ticket,
        CompletedTicket, StartTickets, BonusRewards, ProgressConfigs)
SECTION(CreamDef, "Cream")
REFLECT(CreamLevelTicketDef, void, Amount, BaseChance, ExtraChanceStart, ExtraChanceStep)
REFLECT(CreamProgressBarData, void, Id, Score, ClaimedRewards)
REFLECT(CreamBonusRewardData, void, Id, Count)
REFLECT(CreamEventData, live_events::IEventData, IsStarted, TicketsCount, TicketsOpened, HasReceivedFinalReward,
        ProgressBars, BonusRewards, BonusRewardsCount, LastReceivedPicture, LastScoreAdBarId, LastScoreAdResetTime,
        LevelTicketExtraChance)
SAVED_EVENTS(CreamEventData, "CreamEvents")
struct CreamSave {
  std::vector<live_events::RunSave<CreamEventData>> EndedEvents;
};
REFLECT(CreamSave, void, EndedEvents)
SAVED_SECTION(live_events::EndedRuns<CreamSave>, "Cream")
REFLECT(CreamEventDef, live_events::EventDef, ProgressDefId, LevelCategoryId, StartTicketsCount, TicketPrice,
        LevelTicket)
SECTION_FILES(.Section = "Cream", .Whole = "ProgressConfigs.")
CHECK_IDS("BarId", "Cream", "ProgressConfigs.Bars")
CHECK_IDS("PoolId", "Cream", "BonusRewards")
EVENT_EDITIONS(.Key = "cream", .Tag = "Cream{0}Event")

namespace {

foundation::RandomGenerator Luck() {
  return {[] { return Random::Range(0, 1 << 30); }, [](int) {}};
}
template <class T, class Weight>
const T& Draw(const std::vector<T>& from, Weight weight) {
  // The result refers into the given vector, which therefore has to outlive it.
  return from[Luck().GetWeightedRandomIndex(static_cast<int>(from.size()), [&](int i) { return weight(from[i]); })];
}

struct CreamScoreTicketRewardDef : CreamTicketSlotRewardDef {
  std::string BarId;
  std::optional<CreamRewardRarity> Rarity;

  CreamTicketReward GetReward(CreamEventData& run) const override {
    auto& rarities = Get<CreamDef>().ScoreRarities;
    // A fixed rarity wins; else one is drawn by weight, so weights of 3 and 1 give the first in
    // three of four draws. The points come from the same table, and a rarity that isn't in it
    // gives 0.
    auto rarity = Rarity ? *Rarity : Draw(rarities, [](auto& one) { return one.Weight; }).Rarity;
    auto reward = std::make_shared<CreamScoreRewardDef>();
    reward->BarId = run.OpenRoom(BarId);
    auto found = std::ranges::find(rarities, rarity, &CreamScoreRarityDef::Rarity);
    reward->Amount = found == rarities.end() ? 0 : found->Score;
    return {rarity, reward};
  }
  bool IsValid(CreamEventData& run, const std::vector<std::string>& scored, bool isFirst, bool isLast) const override {
    if (isFirst) return !run.IsFull(BarId);
    // Keeps a label from scoring for one room alone: after slots for A and A, a last slot for A is
    // refused and one for B is fine. Slots in the middle are free.
    return !isLast || scored.empty() || std::ranges::any_of(scored, [&](auto& bar) { return bar != BarId; });
  }
  std::string GetRoom() const override { return BarId; }
};
REFLECT(CreamScoreTicketRewardDef, CreamTicketSlotRewardDef, BarId, Rarity)

struct CreamBonusTicketRewardDef : CreamTicketSlotRewardDef {
  std::string PoolId;

  CreamTicketReward GetReward(CreamEventData& run) const override {
    auto* pool = Get<CreamDef>().BonusRewards.Find(PoolId);
    if (!pool) throw std::out_of_range("[Cream] Пул наград с id " + PoolId + " отсутствует");
    auto& rewards = pool->Rewards;
    // Adds a count of 0 for an id not met before. The reference points into a vector that the next
    // new id may move, so it is used at once and not kept.
    auto given = [&](const std::string& id) -> int& {
      auto found = std::ranges::find(run.BonusRewards, id, &CreamBonusRewardData::Id);
      return (found == run.BonusRewards.end() ? run.BonusRewards.emplace_back(id) : *found).Count;
    };
    auto isLeft = [&](auto& one) { return one.Count > given(one.Id); };
    // The pool works like a bag: each thing can be drawn Count times, and when none is left the
    // counts are cleared and the bag is full again.
    if (std::ranges::none_of(rewards, isLeft)) run.BonusRewards.clear();
    // What is left is the weight. With counts of 3 and 1, and the first given twice, both weigh 1.
    auto& drawn = Draw(rewards, [&](auto& one) { return std::max(one.Count - given(one.Id), 0); });
    given(drawn.Id) += 1;
    run.BonusRewardsCount += 1;
    return {pool->Rarity, drawn.Reward};
  }
  bool IsValid(CreamEventData&, const std::vector<std::string>& scored, bool, bool isLast) const override {
    // A bonus in the last slot is refused if two or more slots have scored and all for the same
    // room: after A and A it can't come, after A and B or a single A it can.
    return !isLast || scored.size() < 2 || std::ranges::any_of(scored, [&](auto& bar) { return bar != scored[0]; });
  }
};
REFLECT(CreamBonusTicketRewardDef, CreamTicketSlotRewardDef, PoolId)

}  // namespace

std::string CreamTicketSlotDef::GetRoom() const {
  auto room = Rewards.empty() ? "" : Rewards[0]->GetRoom();
  // A room is named only if all the slot's possible rewards agree on it; a mixed or empty slot
  // gives an empty name.
  return std::ranges::all_of(Rewards, [&](auto& one) { return one->GetRoom() == room; }) ? room : "";
}
int CreamBarDef::GetMaxScore() const {
  int sum = 0;
  for (auto& milestone : Milestones) sum += milestone.Score;
  return sum;
}

std::shared_ptr<CreamEventData> FindLuggage() { return meta::FindEvent<CreamEventData>(); }

// ---- a run ----

const CreamEventDef& CreamEventData::Def() const { return dynamic_cast<const CreamEventDef&>(*RecordDef->Event); }
const CreamProgressDef& CreamEventData::Progress() const {
  if (auto* progress = Get<CreamDef>().ProgressConfigs.Find(Def().ProgressDefId)) return *progress;
  throw std::out_of_range("[Cream] There are no boxes " + Def().ProgressDefId);
}
std::string CreamEventData::TextOf(const std::string& what) const {
  return platform::Localize("event." + RecordDef->Id + "." + what);
}

CreamProgressBarData& CreamEventData::Bar(const std::string& id) {
  auto found = std::ranges::find(ProgressBars, id, &CreamProgressBarData::Id);
  // A bar is added on first use, which may move the others: a reference from here holds only until
  // a bar with a new id is asked for.
  return found == ProgressBars.end() ? ProgressBars.emplace_back(id) : *found;
}
void CreamEventData::AddScore(const std::string& id, int amount) {
  auto& bars = Progress().Bars;
  auto def = std::ranges::find(bars, id, &CreamBarDef::Id);
  // Points beyond the last box are dropped: with a maximum of 60, 55 and 10 more give 60. An
  // unknown id is ignored and leaves no bar behind.
  if (def != bars.end()) Bar(id).Score = std::min(Bar(id).Score + amount, def->GetMaxScore());
}
bool CreamEventData::IsFull(const std::string& id) {
  auto& bars = Progress().Bars;
  auto def = std::ranges::find(bars, id, &CreamBarDef::Id);
  return def != bars.end() && Bar(id).Score >= def->GetMaxScore();
}
bool CreamEventData::IsEveryBarFull() {
  return std::ranges::all_of(Progress().Bars, [this](auto& bar) { return IsFull(bar.Id); });
}

std::string CreamEventData::OpenRoom(const std::string& id) {
  auto& bars = Progress().Bars;
  // Points for a full room go to the first one that still has space. The id comes back unchanged
  // if its room isn't full, is unknown, or if all are full.
  auto open = IsFull(id) ? std::ranges::find_if(bars, [this](auto& bar) { return !IsFull(bar.Id); }) : bars.end();
  return open == bars.end() ? id : open->Id;
}

const CreamTicketDef& CreamEventData::GetTicket(int ahead) {
  auto& def = Get<CreamDef>();
  if (IsEveryBarFull()) return def.CompletedTicket;
  int number = TicketsOpened + ahead;
  // With 3 start tickets and 2 opened, ahead 0 gives the third start ticket and ahead 1 the
  // regular one.
  return number < std::ssize(def.StartTickets) ? def.StartTickets[number] : def.Ticket;
}

std::vector<CreamTicketReward> CreamEventData::DrawTicket() {
  if (TicketsCount <= 0) throw std::logic_error("[Cream] Невозможно использовать билет ивента");
  // Fetched before TicketsOpened goes up, since GetTicket counts from it; afterwards it would be
  // the next label's slots.
  auto& slots = GetTicket().Slots;
  TicketsCount -= 1;
  TicketsOpened += 1;
  std::vector<CreamTicketReward> rewards;
  std::vector<std::string> scored;
  for (auto& slot : slots) {
    bool isLast = &slot == &slots.back();
    auto fits = [&](auto& one) { return one->IsValid(*this, scored, rewards.empty(), isLast) ? 1 : 0; };
    // If no reward fits, the rules are waived and all weigh the same, so the draw never has to
    // choose among weights of 0.
    bool isAnyFit = std::ranges::any_of(slot.Rewards, fits);
    auto& drawn = Draw(slot.Rewards, [&](auto& one) { return isAnyFit ? fits(one) : 1; });
    rewards.push_back(drawn->GetReward(*this));
    // Notes the room as the slot names it, not the one OpenRoom may have turned to, because
    // IsValid compares these names.
    if (auto room = drawn->GetRoom(); !room.empty()) scored.push_back(room);
  }
  return rewards;
}

std::vector<CreamTicketReward> CreamEventData::UseTicket() {
  auto rewards = DrawTicket();
  analytics::TrackSpend("CreamTicket", 1, ResourceChangedReason::CreamTicketOpened);
  for (auto& one : rewards)
    Get<model::RewardsController>().ApplyAll({one.Reward}, ResourceChangedReason::CreamTicketOpened);
  Get<state::GameStateController>().Save("CreamTicketRewards");
  return rewards;
}

model::Rewards CreamEventData::TearAll() {
  model::Rewards things;
  // Tickets found on the way raise the count, so the loop tears them too. Scores are added before
  // the next draw, which lets OpenRoom pass on from a room that has just become full.
  while (TicketsCount > 0)
    for (auto& [rarity, reward] : DrawTicket()) {
      if (auto* score = dynamic_cast<const CreamScoreRewardDef*>(reward.get())) AddScore(score->BarId, score->Amount);
      else if (dynamic_cast<const CreamTicketRewardDef*>(reward.get())) TicketsCount += reward->Amount;
      else things.push_back(reward);
    }
  return things;
}

std::vector<CreamMilestoneReward> CreamEventData::FindMilestones() {
  std::vector<CreamMilestoneReward> found;
  for (auto& def : Progress().Bars) {
    auto& bar = Bar(def.Id);
    int reached = 0;
    for (int i = 0; i < std::ssize(def.Milestones); ++i) {
      reached += def.Milestones[i].Score;
      // With steps of 10, 20 and 30, a score of 35 and 1 box claimed, the totals are 10, 30 and
      // 60, so just the second box is found.
      if (i >= bar.ClaimedRewards && bar.Score >= reached)
        found.push_back({def.Id, i + 1 == std::ssize(def.Milestones), def.Milestones[i].Reward});
    }
  }
  return found;
}
std::vector<CreamMilestoneReward> CreamEventData::TakeMilestones() {
  auto found = FindMilestones();
  for (auto& box : found) {
    // Boxes of a bar come in order and without gaps, so adding 1 for each keeps this count equal
    // to the index of the next closed box.
    Bar(box.BarId).ClaimedRewards += 1;
    for (auto* part : model::Unpack({box.Reward}))
      if (auto* picture = dynamic_cast<const library::RewardedLevelRewardDef*>(part))
        LastReceivedPicture = picture->LevelId;
  }
  return found;
}

model::Reward CreamEventData::TakeFinalReward() {
  bool areAllOpen = std::ranges::all_of(
      Progress().Bars, [this](auto& def) { return Bar(def.Id).ClaimedRewards >= std::ssize(def.Milestones); });
  // Goes by claimed boxes, not by scores: a bar can be full while its last box still waits for
  // TakeMilestones.
  if (!areAllOpen || HasReceivedFinalReward) return nullptr;
  HasReceivedFinalReward = true;
  return Progress().FinalReward;
}

int CreamEventData::DrawLevelTickets() {
  auto& def = Def().LevelTicket;
  if (!def || def->Amount <= 0) return 0;
  bool brings = Luck().Dice(def->BaseChance + LevelTicketExtraChance);
  // Each miss raises the chance for the next time, and a hit sets the extra back to 0, not to its
  // start value. With a base of .2, a step of .1 and no extra at first, the tries go .2, .3, .4
  // until one hits.
  LevelTicketExtraChance = brings ? 0 : LevelTicketExtraChance + def->ExtraChanceStep;
  return brings ? def->Amount : 0;
}

std::string CreamEventData::GetScoreAdBar() {
  auto& ad = Get<CreamDef>().ScoreAd;
  if (!Get<ads::AdsController>().IsAdAvailable(ad.PlacementId)) return "";
  auto now = Get<TimeProvider>().GetUtcTime();
  // The room drawn last stays on offer until ResetTime has passed, unless it has become full; then
  // a new one is drawn early.
  bool isSettled = now < LastScoreAdResetTime + ad.ResetTime && !LastScoreAdBarId.empty();
  if (isSettled && !IsFull(LastScoreAdBarId)) return LastScoreAdBarId;
  std::vector<std::string> open;
  for (auto& bar : Progress().Bars)
    if (!IsFull(bar.Id)) open.push_back(bar.Id);
  // With a choice of rooms the last one is left out, so the offer moves on; a single open room may
  // come again.
  if (open.size() > 1) std::erase(open, LastScoreAdBarId);
  LastScoreAdBarId = open.empty() ? "" : open[Random::Range(0, static_cast<int>(open.size()))];
  LastScoreAdResetTime = now;
  return LastScoreAdBarId;
}

// ---- its kind ----

std::shared_ptr<live_events::IEventData> CreamEventDef::CreateEvent(
    std::int64_t currentTime, const live_events::EventRecord& record,
    const std::optional<live_events::ScheduleResult>& schedule) const {
  auto data = EventKind::CreateEvent(currentTime, record, schedule);
  auto& run = static_cast<CreamEventData&>(*data);
  run.TicketsCount = StartTicketsCount;
  run.LevelTicketExtraChance = LevelTicket ? LevelTicket->ExtraChanceStart : 0;
  return data;
}

// Its end comes early once all that it has is the player's.
Task<bool> CreamEventDef::TryCompleteEvent(std::shared_ptr<live_events::IEventData> run) const {
  co_return static_cast<CreamEventData&>(*run).IsEveryBarFull();
}

bool CreamEventDef::IsAtHome(const live_events::IEventData& run) const {
  return static_cast<const CreamEventData&>(run).IsStarted;
}

model::Rewards CreamEventDef::Settle(live_events::IEventData& data) const {
  auto& run = static_cast<CreamEventData&>(data);
  if (!run.IsStarted) return {};
  // HasWaved lets the end be told once, even if the run is settled again. A run whose final reward
  // was received is not told of at all.
  if (!run.HasReceivedFinalReward && !std::exchange(run.HasWaved, true)) live_events::TellOfEnd(run.RecordDef->Id);
  // The order matters: torn labels bring the points that fill boxes, and the claimed boxes decide
  // on the final reward. Settled again, the run yields just what is new, as tickets are spent and
  // claims are counted.
  auto left = run.TearAll();
  for (auto& box : run.TakeMilestones()) left.push_back(box.Reward);
  if (auto last = run.TakeFinalReward()) left.push_back(std::move(last));
  return model::Group(left);
}

}  // namespace events
