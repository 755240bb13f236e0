/*
 * Handles packs of pictures that the player gets as a whole. Content defines the packs, and the
 * save keeps a record for each acquired one with the pictures completed in it. TryAcquire adds
 * that record, and the pack reward goes through it. The offer event sells a pack as its discount
 * product, and LevelPinePack puts each definition on the shelf, asking the controller by id for
 * the player's progress.
 */
#include "game/library/packs/level_packs.h"

#include "game/analytics/resources.h"
#include "game/foundation/service.h"
#include "game/library/packs/shelf.h"
#include "game/live_events/offer_event.h"
#include "game/model/sections.h"
#include "game/state/definitions/definitions.h"

namespace library {

REFLECT(LevelPackProductId, void, Regular, Discount)
REFLECT(LevelPackDef, void, Id, Name, Banner, LevelBanner, Discount, ProductId, Rating, Restriction, Window, Levels,
        Tags)
REFLECT(LevelPacksDef, void, Packs)
SECTION(LevelPacksDef, "LevelPacks")
REFLECT(LevelPackData, void, DefId, CompletedPacks)
REFLECT(LevelPacksData, void, Packs)
SAVED_SECTION(LevelPacksData, "LevelPacks")
SERVICE(LevelPacksController)
CHECK_IDS("LevelPackId", "LevelPacks", "Packs")

const LevelPackDef* LevelPacksController::GetPackDef(std::string_view packId) const {
  auto found = std::ranges::find(def.Packs, packId, &LevelPackDef::Id);
  return found == def.Packs.end() ? nullptr : &*found;
}

// Null for a pack without a record. The pointer leads into the saved list, to which TryAcquire
// appends, so look it up anew instead of keeping it across an acquisition.
LevelPackData* LevelPacksController::GetPackData(std::string_view packId) const {
  auto found = std::ranges::find(data.Packs, packId, &LevelPackData::DefId);
  return found == data.Packs.end() ? nullptr : &*found;
}

// In content order, as pointers to the definitions themselves; empty if no pack has the tag.
std::vector<const LevelPackDef*> LevelPacksController::GetPacksWithTag(std::string_view tag) const {
  std::vector<const LevelPackDef*> packs;
  for (auto& pack : def.Packs)
    if (pack.HasTag(tag)) packs.push_back(&pack);
  return packs;
}

// False means that nothing changed and nothing was tracked, be the pack unknown or already
// acquired. The record is added before PackAcquired and the shelf are told, so whoever reacts to
// them finds it in the save.
bool LevelPacksController::TryAcquire(const std::string& packId, analytics::ResourceChangedReason reason) {
  auto* pack = GetPackDef(packId);
  if (!pack || IsAcquired(packId)) return false;
  data.Packs.push_back({packId});
  analytics::TrackReceive(packId, 1, reason);
  PackAcquired(*pack);
  Get<PinePacksController>().Acquired(pack->Levels);
  return true;
}

namespace {

// ---- as a reward, as a condition ----

struct LevelPackRewardDef : model::RewardDef {
  std::string DefId;
  // Counts the pictures in the pack, so a pack of 10 shows as 10; an unknown one gives 0.
  int GetAmount() const override {
    auto* pack = Get<LevelPacksController>().GetPackDef(DefId);
    return pack ? static_cast<int>(pack->Levels.size()) : 0;
  }
  std::string GetDefaultIconName() const override { return "level"; }
  std::string ToString() const override { return "[Type=LevelPackRewardDef, DefId=" + DefId + "]"; }
};
REFLECT(LevelPackRewardDef, model::RewardDef, DefId)
CHECK_IDS("LevelPackRewardDef.DefId", "LevelPacks", "Packs")

struct LevelPackRewardApplier : model::RewardApplier<LevelPackRewardDef> {
  // The result is dropped on purpose of the rule above: an acquired or unknown pack makes this
  // reward do nothing, and it doesn't throw.
  void Apply(const LevelPackRewardDef& reward, model::ResourceChangedReason reason) override {
    Get<LevelPacksController>().TryAcquire(reward.DefId, reason);
  }
  std::optional<bool> IsNeeded(const LevelPackRewardDef& reward) override {
    return !Get<LevelPacksController>().IsAcquired(reward.DefId);
  }
};
REWARD_APPLIER(LevelPackRewardApplier)

struct LevelPackAcquiredRestrictionDef : model::RestrictionDef {
  std::string LevelPackId;
  bool IsPasses() const override { return Get<LevelPacksController>().IsAcquired(LevelPackId); }
};
REFLECT(LevelPackAcquiredRestrictionDef, model::RestrictionDef, LevelPackId)

// ---- its offer: for some days it costs what it costs on its day ----

struct LevelPackEventData : live_events::OfferEventData {
  using OfferEventData::OfferEventData;
};
REFLECT(LevelPackEventData, live_events::OfferEventData)
SAVED_EVENTS(LevelPackEventData, "LevelPackEvents")

struct LevelPackEventDef : live_events::OfferEventDef, IPackOffer {
  std::string LevelPackId;

  bool Has(std::string_view packId) const override { return packId == LevelPackId; }
  bool IsOnShelf() const override { return true; }
  std::shared_ptr<live_events::IEventData> NewData(const live_events::EventRecord& record) const override {
    return std::make_shared<LevelPackEventData>(record);
  }
  // The id is copied before the wait, so that nothing after it has to read from this definition.
  // The pack is shown only if the purchase went through.
  Task<bool> TryCompleteEvent(std::shared_ptr<live_events::IEventData> data) const override {
    auto packId = LevelPackId;
    bool isBought = co_await OfferEventDef::TryCompleteEvent(data);
    if (isBought) ShowPack(packId);
    co_return isBought;
  }
  std::string GetProductId() const override { return Pack().ProductId.Discount; }
  std::string GetWindow() const override { return Pack().Window; }
  int GetDiscount() const override { return Pack().Discount; }

private:
  // Product, window and discount all come through here, so an offer for an unknown pack throws
  // instead of going on with empty values.
  const LevelPackDef& Pack() const {
    if (auto* pack = Get<LevelPacksController>().GetPackDef(LevelPackId)) return *pack;
    throw std::out_of_range("There is no pack " + LevelPackId);
  }
};
REFLECT(LevelPackEventDef, live_events::EventDef, LevelPackId)

// ---- on the shelf ----

struct LevelPinePack : PinePack {
  explicit LevelPinePack(const LevelPackDef& def) {
    Id = def.Id;
    Name = def.Name;
    // The banner for levels goes first, and the general one stands in when it is empty.
    Cover = def.LevelBanner.empty() ? def.Banner : def.LevelBanner;
    Rating = def.Rating;
    Restriction = def.Restriction;
    // Either tag alone is enough to rule a discount out.
    CanBeDiscounted = !def.HasTag("NonDiscountable") && !def.HasTag("NonSaleable");
    Levels = def.Levels;
    // Fills in the pack's own Levels, as the definition is const here.
    for (auto& level : Levels) FillIn(level);
  }
  // The picture's id plays no part: a pack is acquired whole, so the answer is the same for each
  // picture in it.
  bool IsAcquired(const std::string&) const override { return Get<LevelPacksController>().IsAcquired(Id); }
  // CompletedPacks holds ids of pictures, not of packs. Without a record nothing counts as
  // completed, and SetCompleted writes nothing.
  bool IsCompleted(const std::string& levelId) const override {
    auto* data = Get<LevelPacksController>().GetPackData(Id);
    return data && std::ranges::count(data->CompletedPacks, levelId);
  }
  void SetCompleted(const std::string& levelId) override {
    if (auto* data = Get<LevelPacksController>().GetPackData(Id)) data->CompletedPacks.push_back(levelId);
  }
  // The definition is looked up by id on each call; if there is none, the product is an empty
  // string.
  std::string GetProductId(bool hasDiscount) const override {
    auto* def = Get<LevelPacksController>().GetPackDef(Id);
    return !def ? "" : hasDiscount ? def->ProductId.Discount : def->ProductId.Regular;
  }
};
// Makes one shelf pack for each definition, acquired or not, in content order.
LIBRARY_PACKS(BeforeAll, "LevelPacks", [] {
  PinePackPtrs packs;
  for (auto& def : Get<LevelPacksController>().GetPackDefs()) packs.push_back(std::make_shared<LevelPinePack>(def));
  return packs;
})

}  // namespace
}  // namespace library
