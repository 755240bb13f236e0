/*
 * Runs the offer of picture pairs from the draw to the finished pack. GetLevelsPool filters the
 * category, GetOfferPool draws a set from it and keeps it in ChoiceOfferData, and SetSelected
 * stores the choice before payment. The product's reward then calls SaveSelectedOffer, which turns
 * the choice into an entry of AcquiredOffers. The shelf builds a pack from each entry, with the
 * entry's index as its id, so entries must keep their places.
 */
#include "game/library/choice/choice_offer.h"

#include "engine/core/format.h"
#include "game/foundation/cheats.h"
#include "game/foundation/random_utils.h"
#include "game/foundation/service.h"
#include "game/library/packs/shelf.h"
#include "game/model/sections.h"
#include "game/platform/localization.h"
#include "game/state/definitions/definitions.h"

namespace library {

REFLECT(ChoiceOfferDef, void, IsEnabled, LevelCategoryId, ProductId, Discount, CooldownId, Restrictions, Schedule,
        OfferLevelsAmount)
SECTION(ChoiceOfferDef, "ChoiceOffer")
CHECK_IDS("LevelCategoryId", "RewardedLevels", "Categories")
REFLECT(ChoiceOfferData, void, OpensCounter, OfferedLevelIds, EndTime, SelectedLevelIds)
SAVED_SECTION(ChoiceOfferData, "ChoiceOffer")
REFLECT(SelectedOffer, void, Id, AcquiredLevelIds, CompletedLevelIds)
REFLECT(SelectedLevelsData, void, AcquiredOffers, LowPriorityIds)
SAVED_SECTION(SelectedLevelsData, "SelectedLevels")
SERVICE(ChoiceOfferController)

static bool Has(const std::vector<std::string>& ids, const std::string& id) { return std::ranges::count(ids, id) > 0; }

bool SelectedLevelsData::IsAcquired(const std::string& levelId) const {
  return std::ranges::any_of(AcquiredOffers, [&](auto& offer) { return Has(offer.AcquiredLevelIds, levelId); });
}

// Pictures already owned, bought in an earlier offer or to be won just now are left out. An
// unknown category gives an empty pool, which CanShowOffer takes as no offer.
std::vector<model::LevelDef> ChoiceOfferController::GetLevelsPool() const {
  std::vector<model::LevelDef> pool;
  auto* category = levels.GetCategoryDef(def.LevelCategoryId);
  if (!category) return pool;
  model::Rewards prizes;
  for (auto getPrizes : prizesToWin.All()) std::ranges::move(getPrizes(), std::back_inserter(prizes));
  for (auto& level : category->Levels) {
    bool isTaken = levels.IsAcquired(level.Id) || selected.IsAcquired(level.Id) || HasPicture(prizes, level.Id);
    if (!isTaken && IsPasses(level.VisibilityRestriction)) FillIn(pool.emplace_back(level));
  }
  return pool;
}

// 0 stands for no schedule or a closed window. With 300 seconds left at 5000 the result is 5300.
std::int64_t ChoiceOfferController::GetEndTime() const {
  auto now = time.GetUtcTime();
  auto open = def.Schedule ? def.Schedule->IsPasses(now) : std::nullopt;
  return open ? now + open->TimeToEnd : 0;
}

// Amount() has to be tested above zero, because even an empty pool would satisfy a demand for
// none. It rounds down to whole pairs: 7 gives 6.
bool ChoiceOfferController::CanShowOffer() const {
  return def.IsEnabled && IsPasses(def.Restrictions) && GetEndTime() > 0 && Amount() > 0 &&
         std::ssize(GetLevelsPool()) >= Amount() && cooldowns.IsUnlocked(def.CooldownId);
}

// Not const, as a new draw is written to data; saving it is up to the caller.
std::vector<model::LevelDef> ChoiceOfferController::GetOfferPool() {
  auto pool = GetLevelsPool();
  if (std::ssize(pool) < Amount()) return {};
  auto find = [&](auto& id) { return std::ranges::find(pool, id, &model::LevelDef::Id); };
  constexpr int Day = 86400;  // a window by the wall clock ends at another moment for who has flown, and in summer
  // The stored end may lie later than the one worked out now, but by a day at most. With 100000
  // stored and 90000 worked out, the set stays, as 100000 <= 176400; a stored 200000 brings a new
  // draw.
  bool isOfThisTime = time.GetUtcTime() < data.EndTime && data.EndTime <= GetEndTime() + Day;  // or a clock was ahead
  bool isValid = std::ssize(data.OfferedLevelIds) == Amount() && isOfThisTime &&
                 std::ranges::all_of(data.OfferedLevelIds, [&](auto& id) { return find(id) != pool.end(); });
  if (!isValid) {
    auto drawn = Shuffle(pool);
    // False sorts before true, so pictures passed over are drawn only when the others don't
    // suffice. The sort is stable and keeps the shuffled order within both groups: a, b, c, d with
    // a and c passed over become b, d, a, c.
    std::ranges::stable_sort(drawn, {}, [&](auto& level) { return Has(selected.LowPriorityIds, level.Id); });
    data.OfferedLevelIds.clear();
    for (int i = 0; i < Amount(); ++i) data.OfferedLevelIds.push_back(drawn[i].Id);
    data.EndTime = GetEndTime();
  }
  std::vector<model::LevelDef> offered;
  for (auto& id : data.OfferedLevelIds) offered.push_back(*find(id));
  return offered;
}

// Whoever has paid gets pictures, whatever has happened to his choice.
void ChoiceOfferController::SaveSelectedOffer() {
  // Read before the new entry is added, since the chosen pictures leave the pool with that.
  auto pool = GetOfferPool();
  if (pool.empty()) pool = GetLevelsPool();
  // Without a stored choice the first ones are taken, half of the amount: 3 of 6. A smaller pool
  // gives fewer.
  if (data.SelectedLevelIds.empty())
    for (auto& level : pool)
      if (std::ssize(data.SelectedLevelIds) < Amount() / 2) data.SelectedLevelIds.push_back(level.Id);
  for (auto& level : pool)
    if (!Has(data.SelectedLevelIds, level.Id) && !Has(selected.LowPriorityIds, level.Id))
      selected.LowPriorityIds.push_back(level.Id);
  auto& offer = selected.AcquiredOffers.emplace_back();
  offer.Id = static_cast<int>(selected.AcquiredOffers.size()) - 1;
  // The choice is used up here, so it can't be given a second time; with the offered ids gone too,
  // the next look draws a new set.
  offer.AcquiredLevelIds = std::exchange(data.SelectedLevelIds, {});
  data.OfferedLevelIds.clear();
  // The pictures are entered by now, so a cooldown that throws is logged and the steps for the
  // shelf still run.
  try {
    cooldowns.UseCooldown(def.CooldownId);
  } catch (...) {
    LogCurrentException("ChoiceOffer");
  }
  auto& packs = Get<PinePacksController>();
  packs.Initialize();
  if (auto pack = packs.GetPack(std::to_string(offer.Id))) packs.Acquired(pack->Levels);
}

namespace {

struct ChoiceOfferRewardDef : model::RewardDef {
  int GetAmount() const override { return Get<ChoiceOfferDef>().OfferLevelsAmount / 2; }
  std::string GetDefaultIconName() const override { return "level"; }
};
REFLECT(ChoiceOfferRewardDef, model::RewardDef)

struct ChoiceOfferRewardApplier : model::RewardApplier<ChoiceOfferRewardDef> {
  // Reached through the product's rewards and not through the window, so it relies on the stored
  // choice alone.
  void Apply(const ChoiceOfferRewardDef&, model::ResourceChangedReason) override {
    Get<ChoiceOfferController>().SaveSelectedOffer();
  }
};
REWARD_APPLIER(ChoiceOfferRewardApplier)

struct HasEnoughLevelsToStartRestrictionDef : model::RestrictionDef {
  // Asks for the pool and not for CanShowOffer, which tests the offer's own restrictions and would
  // call itself without end if this one were among them.
  bool IsPasses() const override {
    auto& offer = Get<ChoiceOfferController>();
    return std::ssize(offer.GetLevelsPool()) >= offer.Def().OfferLevelsAmount;
  }
};
REFLECT(HasEnoughLevelsToStartRestrictionDef, model::RestrictionDef)

// Whoever has chosen paints first; a small pack to its end.
struct HasCompletedLevelsRestrictionDef : model::RestrictionDef {
  static constexpr std::size_t LevelCountToPass = 7;
  bool IsPasses() const override {
    auto& offers = Get<SelectedLevelsData>().AcquiredOffers;
    // Only the latest offer counts. A pack of 3 wants all 3 painted, one of 10 wants 7.
    return offers.empty() ||
           offers.back().CompletedLevelIds.size() >= std::min(LevelCountToPass, offers.back().AcquiredLevelIds.size());
  }
};
REFLECT(HasCompletedLevelsRestrictionDef, model::RestrictionDef)

// What hangs in a chosen pack isn't shown a second time among the set that it is from.
struct NoSelectedLevelsRewardedLevelVisibilityPolicyDef : RewardedLevelVisibilityPolicyDef {
  bool IsVisible(const std::string& levelId) const override { return !Get<SelectedLevelsData>().IsAcquired(levelId); }
  bool NeedAcquiredCheck() const override { return true; }
};
REFLECT(NoSelectedLevelsRewardedLevelVisibilityPolicyDef, RewardedLevelVisibilityPolicyDef)

CHEATS("PINE", {"Choice Offer Available Pictures", [] {
                  auto& offer = Get<ChoiceOfferController>();
                  auto count = std::ssize(offer.GetLevelsPool());
                  if (count < offer.Def().OfferLevelsAmount) count = 0;
                  Console::Log("[ChoiceOffer] - Levels Count: " + std::to_string(count));
                }})

// ---- on the shelf ----

struct ChoicePinePack : PinePack {
  const int Number;
  explicit ChoicePinePack(const SelectedOffer& offer) : Number(offer.Id) {
    Id = std::to_string(offer.Id);
    Name = Format(platform::Localize("ui.ChoiceOffer.n"), offer.Id + 1);
    Cover = "Items/PackOneOfTwo";
    CanBeDiscounted = false;
    // An id for which no level is found is left out, so the pack may hold fewer pictures than the
    // entry has ids.
    for (auto& id : offer.AcquiredLevelIds)
      if (auto* level = Get<RewardedLevelsController>().GetLevelDef(id)) FillIn(Levels.emplace_back(*level));
  }
  bool IsAcquired(const std::string&) const override { return true; }
  bool IsCompleted(const std::string& levelId) const override { return Has(Data().CompletedLevelIds, levelId); }
  void SetCompleted(const std::string& levelId) override { Data().CompletedLevelIds.push_back(levelId); }

private:
  // Looked up at each use, as a held reference would dangle once AcquiredOffers grows and moves
  // its entries.
  SelectedOffer& Data() const { return Get<SelectedLevelsData>().AcquiredOffers.at(Number); }
};
LIBRARY_PACKS(AfterAll, "ChoiceOffer", [] {
  PinePackPtrs packs;
  for (auto& offer : Get<SelectedLevelsData>().AcquiredOffers) packs.push_back(std::make_shared<ChoicePinePack>(offer));
  return packs;
})

// It stands before all packs while it is there. What it costs is paid when the player has chosen.
[[maybe_unused]] const bool card = detail::AddPackCard("ChoiceOffer", []() -> std::shared_ptr<PackCard> {
  auto& offer = Get<ChoiceOfferController>();
  if (!offer.CanShowOffer()) return nullptr;
  auto card =
      std::make_shared<PackCard>("Items/PackOneOfTwo", "event.OneOfTwo.name", offer.Def().OfferLevelsAmount / 2);
  card->Sell(offer.Def().ProductId);
  card->OnOpen = card->OnBuy = ShowChoiceOffer;
  return card;
});

}  // namespace
}  // namespace library
