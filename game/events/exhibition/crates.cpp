/*
 * Opens the crates of an exhibition: takes the payment, draws pictures, hands over new ones and
 * turns repeated ones into score. OpenCrate is the centre and changes the run's counters only
 * after payment has succeeded. TryOpenCrate wraps it for the windows and sends a player without
 * enough gold to the shop. OpenChestWindow shows the drawn cards and can open further crates
 * through the same path. Prices, the forecast of new pictures and the count of missing ads read
 * the same counters, so a change to one of these touches them too.
 */
#include "engine/core/random.h"
#include "game/ads/ads_controller.h"
#include "game/analytics/resources.h"
#include "game/events/exhibition/exhibition.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/live_events/settled_events.h"
#include "game/platform/localization.h"
#include "game/play/shop_controller.h"
#include "game/state/game_state_controller.h"

// Crates from the attic: pictures that hang from then on, and old friends for looks.
namespace events {
namespace {

using meta::ChestConditions;
using model::ResourceChangedReason;

struct ExhibitionChestOpenedEvent {
  int NumNewLevels = 0, RefundedScore = 0, Conditions = 0, NumOpenings = 0;
  std::string EventId;
};
REFLECT(ExhibitionChestOpenedEvent, void, NumNewLevels, RefundedScore, Conditions, NumOpenings, EventId)
constexpr int BoughtForMoney = 3;  // as reports tell it, beside the ways to pay

library::RewardedLevelsController& Owned() { return Get<library::RewardedLevelsController>(); }

// One generator for the whole run of the program. Its state lives in seed, which the two functions
// read and write, so each draw goes on from the last.
foundation::RandomGenerator& Luck() {
  static int seed = Random::Range(0, 1 << 30);
  static foundation::RandomGenerator random([] { return seed; }, [](int next) { seed = next; });
  return random;
}

// So many new ones as content says for this crate, or as there are; the others the player has already.
std::vector<meta::ChestPicture> DrawByTable(const std::vector<meta::ChestPicture>& set, const ExhibitionChestDef& def,
                                            int& openings) {
  std::vector<meta::ChestPicture> missing, others;
  for (auto& picture : set) (picture.IsAcquired ? others : missing).push_back(picture);
  int left = static_cast<int>(missing.size()), count = 0;
  // The table is read by the number of crates opened so far, one entry for each crate.
  if (openings < std::ssize(def.UniqueLevelsPerDrop)) {
    int wanted = def.UniqueLevelsPerDrop[openings];
    // An entry can't ask for less than 0 or for more pictures than a crate holds.
    count = std::clamp(wanted, 0, def.Drop);
    if (count != wanted)
      Console::Warning("[ExhibitionLevelGenerator] Массив выдачи содержит невалидное количество картин " +
                       std::to_string(wanted) + ". Делаем так чтобы было валидно");
  } else if (left > 0) {
    Console::Warning("[ExhibitionLevelGenerator] Массив выдачи закончился, но кратины еще есть. Выдаю по максимуму");
    count = def.Drop;
  }
  // The table may promise more than is still missing: an entry of 2 with 1 missing picture gives
  // 1, and in a crate of 3 the other 2 places go to pictures the player has.
  count = std::min(count, left);
  missing = Luck().Shuffle(std::move(missing));
  others = Luck().Shuffle(std::move(others));
  missing.resize(count);
  // With too few owned pictures to fill the places the crate holds fewer than Drop.
  others.resize(std::min<std::size_t>(others.size(), def.Drop - count));
  std::ranges::copy(others, std::back_inserter(missing));
  // Moves the run's own NumOpenings, as it was passed by reference, so the next crate reads the
  // next entry.
  openings += 1;
  // Shuffled once more, or the new pictures would come first.
  return Luck().Shuffle(std::move(missing));
}

ExhibitionChestResult Unpack(ExhibitionEventData& run) {
  auto& def = run.Def();
  std::vector<meta::ChestPicture> set;
  // Whether a picture is owned is noted before the draw, and that note decides below between a
  // refund and a new picture.
  for (auto& level : def.Category().Levels) set.push_back({level.Id, Owned().IsAcquired(level.Id)});
  bool isByTable = def.Chest.Algorithm == ExhibitionLevelGeneratorAlgorithm::Deterministic;
  auto drawn = isByTable ? DrawByTable(set, def.Chest, run.NumOpenings)
                         : DrawPictures(set, def.Chest.Drop, {run.PityTimer, def.Chest.MaxPityTimer}, Luck());
  ExhibitionChestResult result;
  for (auto& [id, isAcquired] : drawn) {
    (isAcquired ? result.RefundedLevels : result.NewLevels).push_back(id);
    // Each repeated picture brings the same score: two of them at 5 make a TotalRefund of 10.
    if (isAcquired) result.TotalRefund += def.ScoreForRepeat;
    else Owned().AcquireLevel(id);
  }
  run.Score += result.TotalRefund;
  return result;
}

// Has to come after Unpack, which is where the number of a crate drawn by table goes up. The way
// is a ChestConditions as a number, or BoughtForMoney.
void Tell(const ExhibitionEventData& run, const ExhibitionChestResult& result, int way) {
  using enum ResourceChangedReason;
  auto number = std::to_string(run.NumOpenings);
  analytics::Send(ExhibitionChestOpenedEvent{static_cast<int>(result.NewLevels.size()), result.TotalRefund, way,
                                             run.NumOpenings, run.RecordDef->Id},
                  {.Attribution = {.Token = "crates"}});
  for (auto& id : result.NewLevels) analytics::TrackReceive(id, 1, ExhibitionChestOpened, number);
  analytics::TrackReceive("ExhibitionScore", result.TotalRefund, ExhibitionChestOpened, number);
}

// ---- the window ----

meta::ChestCards CardsOf(const ExhibitionChestResult& result, int refund) {
  meta::ChestCards cards;
  auto add = [&](const std::string& id, int back) {
    auto* level = Owned().GetLevelDef(id);
    auto card = cards.emplace_back(std::make_shared<meta::ChestCard>());
    card->Picture = level->GetPreview();
    card->Name = level->GetName();
    card->Refund = back;
  };
  for (auto& id : result.NewLevels) add(id, 0);
  // Here refund is the score for one picture, not the total of the crate.
  for (auto& id : result.RefundedLevels) add(id, refund);
  return cards;
}

// Without an answer nothing has happened; who lacks gold is in the shop by then.
Task<std::optional<ExhibitionChestResult>> TryOpenCrate(std::shared_ptr<ExhibitionEventData> run, ChestConditions way) {
  auto result = co_await OpenCrate(std::move(run), way);
  if (result.Error == meta::ChestError::NoEnoughGold) play::OpenShop(model::ResourceType::Gold, "ChestEventWindow");
  co_return result.Error ? std::nullopt : std::optional(std::move(result));
}

struct OpenChestWindow : meta::ChestWindow {
  // The base is built before run, so from can still be read for the cards and is moved away only
  // afterwards.
  OpenChestWindow(std::shared_ptr<ExhibitionEventData> from, const ExhibitionChestResult& result)
      : ChestWindow(platform::Localize("event.Nearly.open"), "Crate", std::make_shared<ExhibitionScoreRewardDef>(),
                    CardsOf(result, from->Def().ScoreForRepeat)),
        run(std::move(from)) {
    Again->Open = [this](auto way) { return ToEnd(OpenNext(way)); };
    UpdatePrice();
  }

protected:
  meta::ChestCards OpenRest() override {
    meta::ChestCards rest;
    // OpenCrate takes one from NumFreeChests for each crate it opens, which ends the loop.
    while (run->NumFreeChests > 0)
      std::ranges::copy(CardsOf(OpenCrate(run, ChestConditions::Free).Take(), run->Def().ScoreForRepeat),
                        std::back_inserter(rest));
    UpdatePrice();
    return rest;
  }

private:
  void UpdatePrice() {
    // Called after each opening, since the opening changes both the price step and the number of
    // free crates.
    Again->Update(GetCrateCost(*run), run->NumFreeChests, *run, run->SellsCrates());
    HasAgain = Again->Way() != ChestConditions::NotForSale;
  }
  Task<> OpenNext(ChestConditions way) {
    auto result = co_await TryOpenCrate(run, way);
    if (!result) co_return;
    Fill(CardsOf(*result, run->Def().ScoreForRepeat));
    UpdatePrice();
  }
  const std::shared_ptr<ExhibitionEventData> run;
};
REFLECT(OpenChestWindow, meta::ChestWindow)

}  // namespace

// Foretells how many new pictures further crates bring once the free ones are opened. With 5
// missing, Drop 3, a table of 2, 2, 1 and one free crate, two more find 4 and then 5 in all; the
// free one accounts for 2, so the answer is 3. Drawing by chance can't be foretold and gives 0.
int ExhibitionEventData::CountNewPictures(int crates) const {
  auto& chest = Def().Chest;
  if (chest.Algorithm != ExhibitionLevelGeneratorAlgorithm::Deterministic) return 0;
  int missing = static_cast<int>(Def().MissingLevels().size()), before = 0, found = 0;
  for (int i = 0; i < NumFreeChests + crates; ++i) {
    if (i == NumFreeChests) before = found;
    auto number = static_cast<std::size_t>(NumOpenings + i);
    // Has to follow the rules of DrawByTable, including a full Drop after the end of the table, or
    // the forecast won't match what crates give.
    int wanted = number < chest.UniqueLevelsPerDrop.size() ? chest.UniqueLevelsPerDrop[number] : chest.Drop;
    found = std::min(missing, found + std::clamp(wanted, 0, chest.Drop));
  }
  return found - before;
}

meta::ChestCost GetCrateCost(const ExhibitionEventData& run) {
  auto& def = run.Def().Chest;
  // The price climbs with each crate bought for gold and stays at the last entry: with 3 prices
  // and 5 such openings the index is 2.
  int step = std::min<int>(run.NumOpeningsForGold, static_cast<int>(def.Cost.size()) - 1);
  using enum ResourceChangedReason;
  return {def.Cost.at(step),           def.AdPlacementId,           ExhibitionChestPurchaseByGold,
          ExhibitionChestPurchaseByAd, ExhibitionChestPurchaseByAd, std::to_string(run.NumOpenings + 1)};
}

void NoteMissingAd(ExhibitionEventData& run) {
  auto& def = run.Def().Chest;
  auto& ads = Get<ads::AdsController>();
  // The order matters: the attempt is counted last, and only if the crate has an ad place that is
  // unlocked and has no ad to show. With a maximum of 3 the third such attempt goes on.
  if (def.AdPlacementId.empty() || ads.GetAdUnlockTime(def.AdPlacementId) > Get<TimeProvider>().GetUtcTime() ||
      ads.IsAdAvailable(def.AdPlacementId) || ++run.NumFailedAttemptsToViewAd < def.MaxNumAttemptsToViewAd)
    return;
  // Makes up for the missing ads by taking the gold price back to its first step, and starts the
  // count of attempts again.
  run.NumFailedAttemptsToViewAd = run.NumOpeningsForGold = 0;
  ads.SetLimitation(def.AdPlacementId);
}

Task<ExhibitionChestResult> OpenCrate(std::shared_ptr<ExhibitionEventData> run, ChestConditions way) {
  // After the end free crates can still be opened, but no others can be paid for.
  if (run->IsEnded && way != ChestConditions::Free)
    co_return ExhibitionChestResult{.Error = meta::ChestError::NoFreeChests};
  auto cost = GetCrateCost(*run);
  // PayForChest gets a copy, and the run's own number goes down below once there is no error.
  int free = run->NumFreeChests;
  auto error = co_await meta::PayForChest(way, cost, free);
  if (error) co_return ExhibitionChestResult{.Error = error};
  int told = static_cast<int>(way);
  run->NumFailedAttemptsToViewAd = 0;
  if (way == ChestConditions::Free) {
    run->NumFreeChests -= 1;
    // Bought crates are kept among the free ones, and NumBoughtChests says how many. They are
    // taken to be opened first, so reports name money as the way until that count is 0.
    if (run->NumBoughtChests > 0) {
      run->NumBoughtChests -= 1;
      told = BoughtForMoney;
    }
  } else {
    bool isGold = way == ChestConditions::Gold;
    // An opening for an ad brings the gold price back to its first step.
    run->NumOpeningsForGold = isGold ? run->NumOpeningsForGold + 1 : 0;
    // Reported before Unpack, so 1 is added to match the number that a crate drawn by table gets
    // there.
    analytics::TrackReceive("ExhibitionChest", 1, isGold ? cost.ByGold : cost.ByAd,
                            std::to_string(run->NumOpenings + 1));
  }
  auto result = Unpack(*run);
  live_events::SettleAgain(run);  // an ad takes its time
  Tell(*run, result, told);
  // Saved last, when payment, pictures, score and counters have all changed, so they are stored
  // together.
  Get<state::GameStateController>().Save("ExhibitionChestOpened", true);
  co_return result;
}

Task<> ShowCrate(ChestConditions way) {
  auto run = FindStartedExhibition();
  auto result = run ? co_await TryOpenCrate(run, way) : std::nullopt;
  if (!result) co_return;
  auto window = ui::Make<OpenChestWindow>(run, *result);
  window->SetActive(true);
  co_await window->WhenDestroyed();
}

Task<> ShowFreeCrates() {
  // The run is looked up anew for each crate: it may be over when the window closes, or the window
  // may have opened the rest already.
  for (auto run = FindStartedExhibition(); run && run->NumFreeChests > 0; run = FindStartedExhibition())
    co_await ShowCrate(ChestConditions::Free);
}

}  // namespace events
