/*
 * Runs the season of the pass: score, levels, presents, the golden pass, its offer and levels for
 * gold. Earned score first waits in UnappliedScore; CalculateNextState works out the levels it
 * would make without changing anything, and ApplyScore makes that result real. Presents are marked
 * as taken in the event data, whether the player fetches them or Settle collects the rest at the
 * end. Settle also leaves a note in LastBattlePass, from which Activate serves a payment that
 * arrives after the season.
 */
#include "game/analytics/resources.h"
#include "game/events/battle_pass/battle_pass.h"
#include "game/foundation/service.h"
#include "game/live_events/events_controller.h"
#include "game/live_events/settled_events.h"
#include "game/model/economy/purchases.h"
#include "game/model/sections.h"

namespace events {

SERVICE(BattlePassController)

REFLECT_ENUM(BattlePassActionType, LevelOpened, RewardTaken, BattlePassStarted, BattlePassFinished, TicketPurchased)

struct BattlePassActionEvent {
  int BattlePassLevelIdx = 0;
  events::BattlePassActionType BattlePassActionType{};
};
REFLECT(BattlePassActionEvent, void, BattlePassLevelIdx, BattlePassActionType)

void TellBattlePassAction(int levelIdx, BattlePassActionType action) {
  analytics::Send(BattlePassActionEvent{levelIdx, action});
}

// The last pass, once it is over: a golden pass that was being paid for meanwhile still brings what it was worth.
struct LastBattlePass {
  std::string DefId;
  // The level after the waiting score was applied; premium presents up to and including it are
  // still owed.
  int LevelIdx = 0;
};
REFLECT(LastBattlePass, void, DefId, LevelIdx)
SAVED_SECTION(LastBattlePass, "LastBattlePass")

// ---- what there is ----

std::shared_ptr<BattlePassEventData> BattlePassController::GetEvent() const {
  return events.GetEvent<BattlePassEventData>();
}
// For calls that make no sense without a season. The reference is good only as long as the events
// keep this event, so don't hold it across anything that may end the season.
BattlePassEventData& BattlePassController::Require() const {
  if (auto event = GetEvent()) return *event;
  throw std::logic_error("Ивент не запущен");
}
const BattlePassBalanceDef* BattlePassController::GetBalance() const {
  auto event = GetEvent();
  return event ? &event->Balance() : nullptr;
}
std::vector<BattlePassRewardDef> BattlePassController::GetRewards() const {
  auto event = GetEvent();
  return event ? event->Rewards() : std::vector<BattlePassRewardDef>();
}
std::shared_ptr<BattlePassOfferData> BattlePassController::GetOffer(bool getNonStarted) const {
  // An offer that still waits to be started is hidden unless the caller asks for it.
  auto offer = events.GetEvent<BattlePassOfferData>();
  return offer && (offer->IsStarted || getNonStarted) ? offer : nullptr;
}

bool BattlePassController::IsStarted() const {
  auto event = GetEvent();
  return event && event->IsStarted;
}
bool BattlePassController::IsActive() const {
  // False at the last level: with four levels, LevelIdx 3 gives 4 < 4. Waiting score isn't counted
  // here, unlike in ReachableLevel.
  return IsStarted() && GetEvent()->LevelIdx + 1 < std::ssize(GetRewards());
}
void BattlePassController::Start() { Require().IsStarted = true; }
void BattlePassController::MoveNextLevel() {
  if (auto event = GetEvent()) event->NumCompletedLevels += 1;
}

// ---- score ----

void BattlePassController::AddScore(int value, bool addSilently) {
  if (value < 0) throw std::invalid_argument("Experience не может быть отрицательным");
  auto event = GetEvent();
  if (!event) return;
  // Waiting score adds up, while LastEarnedScore is replaced: 30 and then 20 leave 50 waiting and
  // 20 as the last.
  event->UnappliedScore += value;
  if (!addSilently) event->LastEarnedScore = value;
}

int BattlePassController::ReachableLevel() const {
  auto event = GetEvent();
  // Without a season it is -1, one below the first level.
  return event ? event->CalculateNextState(event->UnappliedScore).LevelIdx : -1;
}

BattlePassEventData::State BattlePassEventData::CalculateNextState(int unappliedScore) const {
  State state{LevelIdx, Score};
  int last = static_cast<int>(Rewards().size()) - 1;
  if (unappliedScore < 1 || state.LevelIdx >= last) return state;
  // Entry i is the cost of getting from level i - 1 to i, so entry 0 isn't read here. With costs
  // of 100, level 1 and score 40, another 180 make 220: level 2 with 120, then level 3 with 20. If
  // 3 is the last, the 20 are dropped.
  auto& needed = Balance().LevelScore;
  state.IsNew = true;
  state.Score += unappliedScore;
  while (state.LevelIdx < last && state.Score >= needed.at(state.LevelIdx + 1)) state.Score -= needed[++state.LevelIdx];
  if (state.LevelIdx == last) state.Score = 0;
  return state;
}

// True means that score was taken in, even if no level opened. At the last level it returns false
// and the waiting score stays where it is.
bool BattlePassEventData::ApplyScore() {
  auto next = CalculateNextState(UnappliedScore);
  if (!next.IsNew) return false;
  // Several levels at once are reported as one opening, that of the highest.
  if (next.LevelIdx != LevelIdx) {
    LevelIdx = next.LevelIdx;
    TellBattlePassAction(next.LevelIdx, BattlePassActionType::LevelOpened);
  }
  Score = next.Score;
  UnappliedScore = LastEarnedScore = 0;
  return true;
}

// ---- presents ----

bool BattlePassEventData::IsTaken(int levelIdx, bool isPremium) const {
  return Contains((isPremium ? TakenPremiumRewards : TakenFreeRewards).Value(), levelIdx);
}
// Doesn't look for duplicates: callers ask IsTaken first. HasUnclaimedRewards counts the entries,
// so a double one would hide a present that is still due.
void BattlePassEventData::MarkTaken(int levelIdx, bool isPremium) {
  auto& taken = isPremium ? TakenPremiumRewards : TakenFreeRewards;
  auto levels = taken.Value();
  levels.push_back(levelIdx);
  taken = std::move(levels);
}

void BattlePassController::TakeReward(int levelIdx, bool isPremium) {
  auto& event = Require();
  if (isPremium && !event.IsActivated)
    throw std::logic_error("Попытка взять премиальную награду без активированного баттл пасса");
  if (event.LevelIdx < levelIdx) throw std::logic_error("Попытка взять награду, не достигнув соответствующего уровня");
  if (event.IsTaken(levelIdx, isPremium)) throw std::logic_error("Попытка собрать награду несколько раз");
  auto levels = GetRewards();
  // A negative index gets past the level check above, so it has to be caught here, before anything
  // is marked.
  if (levelIdx < 0 || levelIdx >= std::ssize(levels))
    throw std::out_of_range("Неверный индекс: " + std::to_string(levelIdx));
  TellBattlePassAction(levelIdx, BattlePassActionType::RewardTaken);
  // Marked before it is given: if giving throws, the present can't be fetched a second time. A
  // level without a present on this track is marked too, which keeps the counts right.
  event.MarkTaken(levelIdx, isPremium);
  if (auto& reward = isPremium ? levels[levelIdx].PremiumReward : levels[levelIdx].FreeReward)
    rewards.ApplyAll({reward}, ResourceChangedReason::BattlePass, isPremium ? "prem" : "free");
}

// Marks and collects, but gives nothing: the caller has to hand the result out, or it is lost.
model::Rewards BattlePassEventData::TakeAllRewards() {
  model::Rewards due;
  auto levels = Rewards();
  for (int i = 0; i <= LevelIdx && i < std::ssize(levels); ++i)
    for (bool isPremium : {false, true}) {
      // Premium presents of an unpaid pass stay unmarked, as they may still be owed to a late
      // payment.
      if (IsTaken(i, isPremium) || (isPremium && !IsActivated)) continue;
      MarkTaken(i, isPremium);
      auto& level = levels[i];
      if (auto& reward = WithoutClue(isPremium ? level.PremiumReward : level.FreeReward)) due.push_back(reward);
    }
  return due;
}

bool BattlePassEventData::HasUnclaimedRewards() const {
  // Levels count from 0, so at LevelIdx 1 two presents are due on the free track, and two more on
  // the premium one once it is paid.
  int reached = LevelIdx + 1;
  return std::ssize(TakenFreeRewards.Value()) < reached ||
         (IsActivated && std::ssize(TakenPremiumRewards.Value()) < reached);
}

model::Rewards BattlePassController::GetUnlockedPremiumRewards(int extraScore) const {
  model::Rewards unlocked;
  auto event = GetEvent();
  if (!event) return {};
  // Counts from the applied level and score with extraScore alone; the waiting score is included
  // only if the caller adds it.
  int level = event->CalculateNextState(extraScore).LevelIdx;
  for (auto& one : event->Rewards())
    if (one.Level <= level)
      for (auto* part : model::Unpack({WithoutClue(one.PremiumReward)})) unlocked.push_back(Clone(*part));
  return model::Group(unlocked);
}

void BattlePassController::UnlockClue(const std::string& id) {
  auto event = GetEvent();
  if (event && !Contains(event->UnlockedClues, id)) event->UnlockedClues.push_back(id);
}

// ---- the golden pass ----

const BattlePassEventDef& BattlePassEventData::Def() const {
  return dynamic_cast<const BattlePassEventDef&>(*RecordDef->Event);
}
const BattlePassOfferDef& BattlePassOfferData::Def() const {
  return dynamic_cast<const BattlePassOfferDef&>(*RecordDef->Event);
}

const BattlePassBalanceDef& BattlePassEventData::Balance() const {
  if (auto* balance = Get<BattlePassDef>().BalanceConfigs.Find(Def().BalanceId)) return *balance;
  throw std::out_of_range("The pass has no balance " + Def().BalanceId);
}
std::vector<BattlePassRewardDef> BattlePassEventData::Rewards() const {
  return Get<BattlePassDef>().GetRewards(Def().RewardsId);
}

std::string BattlePassEventDef::GetGoldenTicketProductId() const {
  // The promo product needs both an id and a passed restriction; otherwise the ordinary one is
  // sold.
  return !PromoProductId.empty() && IsPasses(PromoProductRestriction) ? PromoProductId : ProductId;
}

// True means that the payment was used, for this season or for the one that ended. False means
// that it found nothing to open.
bool BattlePassController::Activate(const std::string& offerId) {
  auto event = GetEvent();
  if (!event) return GiveLate();
  if (event->IsActivated) return false;
  event->IsActivated = event->IsActivatedChanged = true;
  // Looks for the record, not for a running offer, so one that ran out during the payment still
  // brings its extras. An id without such an offer opens the plain pass.
  auto record = events.GetRecord(offerId);
  auto* offer = record ? dynamic_cast<BattlePassOfferDef*>(record->Event.get()) : nullptr;
  event->HasOfferScoreMultiplier = offer && offer->HasScoreMultiplier;
  if (!offer || offer->ScoreAmount < 1) return true;
  BattlePassScoreRewardDef score;
  score.Amount = offer->ScoreAmount;
  score.AddSilently = true;
  rewards.Apply(score, ResourceChangedReason::BattlePassOffer);
  return true;
}

bool BattlePassController::GiveLate() {
  // Emptied before anything is given, so a second payment can't bring the same presents again.
  auto last = std::exchange(Get<LastBattlePass>(), {});
  auto record = events.GetRecord(last.DefId);
  auto* pass = record ? dynamic_cast<BattlePassEventDef*>(record->Event.get()) : nullptr;
  if (!pass) return false;
  // With LevelIdx 1 and premium presents of 2, 20 and 200 gold, the first two are given.
  model::Rewards late;
  for (auto& level : def.GetRewards(pass->RewardsId))
    if (auto& reward = WithoutClue(level.PremiumReward); reward && level.Level <= last.LevelIdx) late.push_back(reward);
  live_events::GiveAtEnd(last.DefId, late, ResourceChangedReason::BattlePass, "prem");
  return true;
}

model::Rewards BattlePassEventDef::Settle(live_events::IEventData& eventData) const {
  auto& pass = static_cast<BattlePassEventData&>(eventData);
  // The order matters: this score has to be in before ApplyScore, and the levels have to be final
  // before the presents are collected and LevelIdx is noted.
  pass.UnappliedScore += TakeFromBegunPictures(pass);  // nobody can finish them in time
  pass.ApplyScore();
  auto due = pass.TakeAllRewards();
  TellBattlePassAction(pass.LevelIdx, BattlePassActionType::BattlePassFinished);
  if (!pass.IsActivated) Get<LastBattlePass>() = {pass.RecordDef->Id, pass.LevelIdx};
  return due;
}
// A paid season leaves no note at its end, so an old one would survive it and pay out for the
// wrong season.
void BattlePassEventDef::OnEventStarted(live_events::IEventData&) const { Get<LastBattlePass>() = {}; }

// ---- the offer ----

std::shared_ptr<live_events::IEventData> BattlePassOfferDef::CreateEvent(
    std::int64_t currentTime, const live_events::EventRecord& record,
    const std::optional<live_events::ScheduleResult>& schedule) const {
  // An offer with NeedToStart begins unstarted, and GetOffer shows it only on request until
  // somebody starts it.
  auto data = EventDef::CreateEvent(currentTime, record, schedule);
  static_cast<BattlePassOfferData&>(*data).IsStarted = !NeedToStart;
  return data;
}

// At the end of the way lanterns light nothing any more: there the plain pass is the better one.
bool BattlePassOfferDef::IsWorthwhile(const live_events::IEventData*) const {
  auto& pass = Get<BattlePassController>();
  auto season = pass.GetEvent();
  return season && !season->IsActivated && pass.ReachableLevel() + 1 < std::ssize(season->Rewards());
}

struct BattlePassOfferItem : live_events::EventItem {
  int OfferScoreMultiplier = 1;
  bool HasScoreMultiplier;
  explicit BattlePassOfferItem(const std::shared_ptr<BattlePassOfferData>& offer)
      : EventItem(offer), HasScoreMultiplier(offer->Def().HasScoreMultiplier) {
    // Copied once, when the item is made; without a season it stays 1.
    if (auto pass = Get<BattlePassController>().GetEvent()) OfferScoreMultiplier = pass->Balance().OfferScoreMultiplier;
  }
};
REFLECT(BattlePassOfferItem, Context, Id, EndTime, OfferScoreMultiplier, HasScoreMultiplier, OnClick)
std::shared_ptr<Context> BattlePassOfferDef::CreateEventItem(
    const std::shared_ptr<live_events::IEventData>& data) const {
  if (data->RecordDef->Icon.empty()) return nullptr;
  return std::make_shared<BattlePassOfferItem>(std::static_pointer_cast<BattlePassOfferData>(data));
}

Task<bool> BattlePassOfferDef::TryCompleteEvent(std::shared_ptr<live_events::IEventData>) const {
  return Get<model::InAppsController>().Purchase(ProductId);
}

// ---- helpers in pictures ----

bool BattlePassController::ShouldShowBoosterHint() const {
  auto event = GetEvent();
  return event && event->ShowBoosterHint && event->Balance().ShowBoosterImprovements &&
         IsPasses(def.BoosterHintRestriction);
}
bool BattlePassController::ShouldShowRewardsPurchaseWindow() const {
  return IsPasses(def.RewardsPurchaseWindowRestriction);
}

// ---- levels for gold ----

bool BattlePassController::IsLevelsSellingAvailable() const {
  auto& event = Require();
  auto& balance = event.Balance();
  return balance.ShowLevelsSelling && event.LevelIdx >= balance.LevelsSellingLevelIdx;
}
void BattlePassController::ActivateLevelsSelling() {
  auto& event = Require();
  auto now = time.GetUtcTime();
  // The cooldown runs from the start of the last sale, not from its end: after a start at 1000
  // with a cooldown of 20, the next one can begin at 1021.
  if (!event.Balance().ShowLevelsSelling || event.LevelsSellingStartTime + def.LevelsSelling.Cooldown >= now) return;
  event.LevelsPurchased = false;
  event.LevelsSellingStartTime = now;
}
std::int64_t BattlePassController::LevelsSellingEndTime() const {
  auto& event = Require();
  auto end = event.LevelsSellingStartTime + def.LevelsSelling.Duration;
  // A negative EndTime means a season without an end. Otherwise the sale can't outlast it: started
  // at 1000 for 10, in a season that ends at 1005, it ends at 1005.
  return event.EndTime < 0 ? end : std::min(end, event.EndTime.Value());
}
int BattlePassController::LevelsForSale() const {
  auto& event = Require();
  if (event.LevelsPurchased) return 0;
  // With four levels, LevelIdx 1 and at most 5 for sale, 2 are left to sell; at the last level it
  // is 0. Waiting score doesn't reduce the number.
  return std::min(static_cast<int>(event.Rewards().size()) - event.LevelIdx - 1, def.LevelsSelling.LevelsAmount);
}
int BattlePassController::PriceOfLevels() const {
  auto& event = Require();
  double price = 0;
  // At LevelIdx 1 with two for sale, these are the prices of levels 2 and 3. Once the sale is
  // used, there are none and the price is 0.
  for (int i = 1; i <= LevelsForSale(); ++i) price += event.Balance().LevelPrice.at(event.LevelIdx + i);
  return ToInt(price);
}
int BattlePassController::PurchaseLevels() {
  auto& event = Require();
  // Both are read before LevelsPurchased is set, which would turn them to 0.
  int count = LevelsForSale(), price = PriceOfLevels();
  if (count < 1) throw std::logic_error("Покупка уровней недоступна");
  if (!resources.HasEnough(model::ResourceType::Gold, price)) throw std::logic_error("Недостаточно голды");
  // The bought levels come as their full score, whatever the player already has towards the next
  // one. It waits like earned score, so LevelIdx doesn't move here.
  BattlePassScoreRewardDef score;
  for (int i = 1; i <= count; ++i)
    score.Amount = ToInt(1. * score.Amount + event.Balance().LevelScore.at(event.LevelIdx + i));
  resources.Spend(model::ResourceType::Gold, price, ResourceChangedReason::BattlePassLevelsPurchased,
                  std::to_string(count));
  rewards.Apply(score, ResourceChangedReason::BattlePassLevelsPurchased);
  event.LevelsPurchased = true;
  return count;
}

}  // namespace events
