/*
 * Holds the rules of the event: opening boxes, buying pictures with ink, counting progress towards
 * prizes and settling what is left at the end. Ownership of pictures lives in the library, and the
 * run stores only how many found ones have not had their prizes yet; the applied score is the
 * difference. Unpack and AcquireLevel raise both numbers together, so that score stands still
 * until GetNextMilestone and TryApplyScore move it on. A run must exist before boxes are opened or
 * pictures bought, whereas the getters answer 0, false or -1 without one.
 */
#include "game/events/trunks/trunks.h"

#include "engine/core/format.h"
#include "game/analytics/resources.h"
#include "game/foundation/service.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/live_events/editions.h"
#include "game/live_events/events_controller.h"
#include "game/live_events/leftovers.h"
#include "game/live_events/settled_events.h"
#include "game/model/reward_kinds.h"
#include "game/platform/localization.h"
#include "game/state/game_state_controller.h"

namespace events {

using model::ResourceChangedReason;

REFLECT(BoscaLuckyBoxDef, void, Restriction, BaseChance, ChanceStep)
REFLECT(BoscaChestDef, void, Id, OpenSkin, ItemSkin, Drop, Cost, AdPlacementId, Name, Description, LuckyBox)
REFLECT(BoscaQualityDef, void, Cost, Refund)
REFLECT(BoscaPaintRewardsDef, void, Paint, Rewards)
REFLECT(BoscaConverterDef, void, Rewards)
REFLECT(BoscaDef, void, MaxPityTimer, Chests, Qualities, Converter, PaintAdPlacementId)
SECTION(BoscaDef, "Bosca")
REFLECT(BoscaChestData, void, DefId, Amount, LuckyBoxExtraChance)
REFLECT(BoscaEventData, live_events::IEventData, IsStarted, Paint, NumFreeChests)
REFLECT(BoscaEventSave, live_events::EventSave, IsStarted, Paint, Chests, PityTimer, UnappliedDeltaScore,
        RecentlyUnpackedLevels)
SAVED_EVENTS(BoscaEventData, "BoscaEvents")
struct BoscaSave {
  std::vector<live_events::RunSave<BoscaEventData>> EndedEvents;
};
REFLECT(BoscaSave, void, EndedEvents)
SAVED_SECTION(live_events::EndedRuns<BoscaSave>, "Bosca")
REFLECT(BoscaEventDef, live_events::EventDef, LevelCategoryId, StartRewards, Rewards)
EVENT_EDITIONS(.Key = "bosca", .Tag = "Bosca{0}Event")
SERVICE(BoscaController)

namespace {

struct BoscaChestOpenedEvent {
  std::string ChestId;
  int NumNewLevels = 0, RefundedPaint = 0, Conditions = 0;
  std::string EventId;
};
REFLECT(BoscaChestOpenedEvent, void, ChestId, NumNewLevels, RefundedPaint, Conditions, EventId)

constexpr auto Ink = "BoscaPaint";

library::RewardedLevelsController& Owned() { return Get<library::RewardedLevelsController>(); }

// A run whose set is missing from the library throws here, and so do the counts and draws built on
// it.
const library::RewardedLevelCategoryDef& CategoryOf(const BoscaEventData& run) {
  auto* category = Owned().GetCategoryDef(run.Def().LevelCategoryId);
  if (!category) throw std::out_of_range("There is no set of pictures " + run.Def().LevelCategoryId);
  return *category;
}
int CountFound(const BoscaEventData& run) { return Owned().GetNumAcquiredLevels(CategoryOf(run)); }

// What the prizes from one number of pictures up to another are.
model::Rewards PrizesBetween(const BoscaEventData& run, int from, int to) {
  // The lower end is excluded and the upper one included. With steps at 3, 6 and 10, going from 3
  // to 6 brings just the prize at 6, so stretches that follow each other give no prize twice.
  model::Rewards prizes;
  for (auto& step : run.Def().Rewards)
    if (step.Score > from && step.Score <= to && step.Reward) prizes.push_back(step.Reward);
  return prizes;
}

void Save(const char* reason) { Get<state::GameStateController>().Save(reason, true); }

}  // namespace

meta::ChestCost BoscaChestDef::GetCost() const {
  return {Cost, AdPlacementId, ResourceChangedReason::BoscaChestPurchaseByGold,
          ResourceChangedReason::BoscaChestPurchaseByAd, ResourceChangedReason::BoscaChestPurchaseByAdTicket};
}

// Each step that is reached replaces the one before. With steps at 10, 50 and 100, 60 ink brings
// the rewards of 50, and 9 ink brings nothing.
model::Rewards BoscaConverterDef::CalculateRewards(int paint) const {
  model::Rewards found;
  for (auto& step : Rewards)
    if (step.Paint <= paint) found = step.Rewards;
  return found;
}

const BoscaQualityDef& BoscaDef::GetQualityDef(int quality) const {
  if (quality < 0 || quality >= std::ssize(Qualities))
    throw std::out_of_range("There's no quality " + std::to_string(quality));
  return Qualities[quality];
}
const BoscaChestDef& BoscaDef::GetChestById(std::string_view id) const {
  auto found = std::ranges::find(Chests, id, &BoscaChestDef::Id);
  if (found == Chests.end()) throw std::out_of_range("Сундук с идентификатором " + std::string(id) + " не найден");
  return *found;
}

const BoscaEventDef& BoscaEventData::Def() const { return dynamic_cast<const BoscaEventDef&>(*RecordDef->Event); }
BoscaEventSave BoscaEventData::Save() const {
  // Filled by position, with the empty braces standing for the base, so the order must match the
  // fields of BoscaEventSave. UnappliedPaint is not among them: after loading, ink that came back
  // from boxes counts as already shown.
  return {{}, IsStarted, Paint, Chests, PityTimer, UnappliedDeltaScore, RecentlyUnpackedLevels};
}
void BoscaEventData::Restore(const BoscaEventSave& save) {
  IsStarted = save.IsStarted;
  Paint = save.Paint;
  Chests = save.Chests;
  PityTimer = save.PityTimer;
  UnappliedDeltaScore = save.UnappliedDeltaScore;
  RecentlyUnpackedLevels = save.RecentlyUnpackedLevels;
  // The number of free boxes is derived and not saved, so it is worked out once Chests is in
  // place.
  CountFreeChests();
}
void BoscaEventData::CountFreeChests() {
  int all = 0;
  for (auto& chest : Chests) all += chest.Amount;
  // Summed up aside and assigned once, so that listeners to the property do not see partial
  // counts.
  NumFreeChests = all;
}
// The reference points into the vector. Asking for a box that is not there yet adds one and may
// move the others, so do not hold a reference across a call for another box.
BoscaChestData& BoscaEventData::GetOrCreateChest(const std::string& id) {
  auto found = std::ranges::find(Chests, id, &BoscaChestData::DefId);
  return found == Chests.end() ? Chests.emplace_back(id) : *found;
}

// Prizes that nobody has come for, what ink becomes, and boxes that nobody has opened, at their price.
model::Rewards BoscaEventDef::Settle(live_events::IEventData& data) const {
  // Each amount is set to nothing as it is read, so settling the same run again yields only what
  // has been added since.
  auto& run = static_cast<BoscaEventData&>(data);
  auto& def = Get<BoscaDef>();
  int found = CountFound(run);
  // With 7 pictures found and 2 not applied, this gives the prizes above 5 up to 7.
  auto left = PrizesBetween(run, found - std::exchange(run.UnappliedDeltaScore, 0), found);
  // Read before the next line clears it, since both the tracking and the converter need the
  // amount.
  int ink = run.Paint;
  run.Paint = run.UnappliedPaint = 0;
  analytics::TrackSpend(Ink, ink, ResourceChangedReason::BoscaPaintConverted);
  std::ranges::copy(def.Converter.CalculateRewards(ink), std::back_inserter(left));
  auto gold = std::make_shared<model::ResourceRewardDef>();
  gold->ResourceType = model::ResourceType::Gold;
  // Two unopened boxes at 300 and one at 500 make 1100 gold. Boxes of no amount add nothing, and a
  // sum of zero gives no reward at all.
  for (auto& chest : std::exchange(run.Chests, {})) gold->Amount += chest.Amount * def.GetChestById(chest.DefId).Cost;
  if (gold->Amount > 0) left.push_back(std::move(gold));
  return model::Group(left);
}

std::shared_ptr<BoscaEventData> BoscaController::GetEvent() const {
  return Get<live_events::EventsController>().GetEvent<BoscaEventData>();
}
bool BoscaController::IsStarted() const {
  auto run = GetEvent();
  return run && run->IsStarted;
}
// Concerns paid boxes. Free ones can still be opened after the end, as OpenChest shows.
bool BoscaController::SellsChests() const {
  auto run = GetEvent();
  return run && !run->IsEnded && GetNumAcquiredLevels() < GetMaxScore();
}
void BoscaController::Start() {
  auto run = GetEvent();
  if (!run) throw std::logic_error("Ивент не создан");
  if (run->IsStarted) throw std::logic_error("Ивент уже начат");
  // Set before the rewards are applied, and saved after them, so that one save holds both.
  run->IsStarted = true;
  Get<model::RewardsController>().ApplyAll(run->Def().StartRewards, ResourceChangedReason::StoryEventCompleted);
  Save("BoscaStarted");
}

int BoscaController::GetMaxScore() const {
  auto run = GetEvent();
  return run ? static_cast<int>(CategoryOf(*run).Levels.size()) : 0;
}
int BoscaController::GetNumAcquiredLevels() const {
  auto run = GetEvent();
  return run ? CountFound(*run) : 0;
}
int BoscaController::GetAppliedScore() const {
  auto run = GetEvent();
  return run ? CountFound(*run) - run->UnappliedDeltaScore : 0;
}

std::string BoscaController::DescribeChest(const std::string& id, const std::string& text) const {
  auto& chest = def.GetChestById(id);
  auto& lucky = chest.LuckyBox;
  // The chance shown is the base without what has built up from unlucky boxes, and 0 when the
  // restriction does not pass.
  int chance = lucky && IsPasses(lucky->Restriction) ? lucky->BaseChance : 0;
  // Texts rely on this order of values: pictures in a box, pictures in the set, chance.
  return Format(platform::Localize(text), chest.Drop, GetMaxScore(), chance);
}

int BoscaController::GetNextMilestone() const {
  auto run = GetEvent();
  if (!run || run->UnappliedDeltaScore < 1) return -1;
  // With 4 applied and 5 waiting, the range reaches 9. A prize at 6 makes the answer 6; with the
  // next prize at 12 it is 9. The first match is taken, so steps have to be listed in ascending
  // order.
  int now = GetAppliedScore(), all = now + run->UnappliedDeltaScore;
  for (auto& step : run->Def().Rewards)
    if (step.Score > now && step.Score <= all) return step.Score;
  return all;
}

model::Rewards BoscaController::TryApplyScore(int score) {
  auto run = GetEvent();
  int now = GetAppliedScore();
  // The score must lie above what is applied and no higher than what is found; anything else
  // changes nothing and gives an empty list. Asking twice for the same score is therefore
  // harmless.
  if (!run || now >= score || now + run->UnappliedDeltaScore < score) return {};
  // This is what moves the applied score. With 5 applied and 4 waiting, a score of 8 leaves 1
  // waiting, and GetAppliedScore then answers 8.
  run->UnappliedDeltaScore -= score - now;
  auto prizes = PrizesBetween(*run, now, score);
  Get<model::RewardsController>().ApplyAll(prizes, ResourceChangedReason::BoscaScoreApplied);
  Save("BoscaScoreApplied");
  if (score >= GetMaxScore())
    Get<live_events::EventsController>().UpdateExisting();  // offers have nothing more to sell
  return prizes;
}

int BoscaController::GetAcquirableLevelIdx(int paint) const {
  auto run = GetEvent();
  if (!run) return -1;
  auto& levels = CategoryOf(*run).Levels;
  // Walks from the end, so the first match is the last picture in the set, not the dearest or the
  // cheapest.
  for (int i = static_cast<int>(levels.size()) - 1; i >= 0; --i)
    if (!Owned().IsAcquired(levels[i].Id) && GetLevelCost(levels[i]) <= paint) return i;
  return -1;
}

void BoscaController::AcquireLevel(const std::string& levelId) {
  auto* level = Owned().GetLevelDef(levelId);
  auto run = GetEvent();
  // The checks come before the first change, so a call that throws leaves ink and pictures as they
  // were.
  if (!run || !level) throw std::out_of_range("There is no picture " + levelId);
  if (Owned().IsAcquired(levelId)) throw std::logic_error("Уровень " + levelId + " уже приобретен");
  int cost = GetLevelCost(*level);
  if (run->Paint < cost) throw std::logic_error("Недостаточно краски для приобретения уровня");
  run->Paint -= cost;
  Owned().AcquireLevel(levelId);
  Owned().MarkLevelAsSeen(levelId);
  // Balances the picture just added to the library: the found count and the waiting count both
  // grow by one, and the applied score stays put until the prize is due.
  run->UnappliedDeltaScore += 1;
  analytics::TrackSpend(Ink, cost, ResourceChangedReason::BoscaUnlockLevel);
  analytics::TrackReceive(levelId, 1, ResourceChangedReason::BoscaUnlockLevel);
  Save("BoscaLevelUnlocked");
}

// Whoever has paid when it was over gets the price.
void BoscaController::AddFreeChest(const std::string& chestId, int amount, ResourceChangedReason reason) {
  // Looked up first, so an unknown box throws even when no event runs. The price is also needed
  // below: three boxes at 300 become 900 gold.
  auto& chest = def.GetChestById(chestId);
  if (amount < 1) throw std::invalid_argument("Нельзя прибавить отрицательное количество сундуков");
  auto run = GetEvent();
  if (!run) return live_events::GiveGoldInstead(amount * chest.Cost, chestId, live_events::OfKind("BoscaEventDef"));
  analytics::TrackReceive(chestId, amount, reason);
  run->GetOrCreateChest(chestId).Amount += amount;
  run->CountFreeChests();
}

Task<BoscaOpenChestResult> BoscaController::OpenChest(std::string chestId, meta::ChestConditions way) {
  auto run = GetEvent();
  if (!run) throw std::logic_error("Ивент не создан");
  // A finished run no longer sells, but boxes the player already has may still be opened.
  if (run->IsEnded && way != meta::ChestConditions::Free)
    co_return BoscaOpenChestResult{.Error = meta::ChestError::NoFreeChests};
  auto cost = def.GetChestById(chestId).GetCost();
  auto error = co_await meta::PayForChest(way, cost, run->GetOrCreateChest(chestId).Amount);
  if (error) co_return BoscaOpenChestResult{.Error = error};
  // Amount is a plain number that tells nobody of a change, so the property is counted anew after
  // payment.
  run->CountFreeChests();
  auto result = Unpack(*run, def.GetChestById(chestId));
  // The run may have ended during the wait for payment. This has to follow Unpack, which has just
  // added pictures and ink that an earlier settlement could not include.
  live_events::SettleAgain(run);  // an ad takes its time
  // Free boxes were tracked when AddFreeChest handed them out, and counting them here would double
  // them.
  if (way != meta::ChestConditions::Free)
    analytics::TrackReceive(chestId, 1,
                            way == meta::ChestConditions::Gold ? cost.ByGold
                            : way == meta::ChestConditions::Ad ? cost.ByAd
                                                               : cost.ByAdTicket);
  analytics::Send(BoscaChestOpenedEvent{chestId, static_cast<int>(result.NewLevels.size()), result.TotalRefund,
                                        static_cast<int>(way), run->RecordDef->Id});
  for (auto& id : result.NewLevels) analytics::TrackReceive(id, 1, ResourceChangedReason::BoscaOpenChest);
  analytics::TrackReceive(Ink, result.TotalRefund, ResourceChangedReason::BoscaOpenChest);
  Save("BoscaChestOpened");
  co_return result;
}

BoscaOpenChestResult BoscaController::Unpack(BoscaEventData& run, const BoscaChestDef& chest) {
  BoscaOpenChestResult result;
  int count = chest.Drop;
  if (chest.LuckyBox && IsPasses(chest.LuckyBox->Restriction)) {
    // With a base of 10 and a step of 5, the chance goes 10, 15, 20 for as long as luck stays
    // away, and returns to 10 after a hit. While the restriction does not pass, the extra chance
    // is neither used nor changed.
    int& extra = run.GetOrCreateChest(chest.Id).LuckyBoxExtraChance;
    result.IsLucky = random.Dice(chest.LuckyBox->BaseChance + extra);
    extra = result.IsLucky ? 0 : extra + chest.LuckyBox->ChanceStep;
    count += result.IsLucky;
  }
  auto& levels = CategoryOf(run).Levels;
  std::vector<meta::ChestPicture> set;
  // Notes what is owned before the draw, in the order of the set.
  for (auto& level : levels) set.push_back({level.Id, Owned().IsAcquired(level.Id)});
  for (auto& [id, isAcquired] : meta::DrawPictures(set, count, {run.PityTimer, def.MaxPityTimer, true}, random)) {
    auto level = std::ranges::find(levels, id, &library::RewardedLevelDef::Id);
    // A picture the player has turns into ink by its quality: refunds of 5 and 20 add up to 25. It
    // counts neither towards the score nor as a card to turn over.
    if (isAcquired) {
      result.RefundedLevels.push_back(id);
      result.TotalRefund += def.GetQualityDef(level->Quality).Refund;
      continue;
    }
    Owned().AcquireLevel(id);
    result.NewLevels.push_back(id);
    run.UnappliedDeltaScore += 1;
    // The position in the set, by which the window later finds the card to turn over.
    run.RecentlyUnpackedLevels.push_back(static_cast<int>(level - levels.begin()));
  }
  run.Paint += result.TotalRefund;
  // Grows by the same amount as Paint. If the page shows 30 and 25 comes back, 55 less 25 is still
  // 30, until CatchUp announces the rest.
  run.UnappliedPaint += result.TotalRefund;
  return result;
}

}  // namespace events
