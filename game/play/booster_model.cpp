/*
 * Joins the definitions of boosters, the amounts the player owns, and the ways these amounts are
 * saved, reported and rewarded. A definition holds no amount: it reaches the player's entry by its
 * type through BoostersData. Rewards, saves and analytics go through the same lookup, so they all
 * see one entry per type.
 */
#include "game/play/booster_model.h"

#include "engine/core/text.h"
#include "game/analytics/resources.h"
#include "game/model/levels.h"
#include "game/model/reward_names.h"
#include "game/model/section_files.h"
#include "game/model/sections.h"
#include "game/play/tool.h"

namespace play {

using model::RewardDef;

REFLECT_ENUM(BoosterType, Search, Brush, Bucket, Bomb, Glitter, Firework, Bottle, UnexpectedGift, Flask, NoAds, GoldX2)
REFLECT(BoosterPack, void, Amount, Cost)
REFLECT(BoosterDef, void, IsEnabled, Id, Type, Name, Description, Hint, Icon, GoldPack, Restriction, ShowRestriction,
        UnlockLevel, ItemTemplate, ShowArrow, RestoreAdPlacement)
struct ResourceMultiplierDef : BoosterDef {};
REFLECT(ResourceMultiplierDef, BoosterDef)
REFLECT(BoostersDef, void, Boosters, IsShowBoosterHint)

struct DoubleAllBoostersMutatorDef : model::LevelMutatorDef {
  void Apply(RuntimeCoreDef& core) const override {
    // The doubling below goes to the player's own stock and not to something that lasts for one
    // picture, so without this check each restart would double it again.
    if (!core.IsFirstStart) return;
    // An amount of 3 becomes 6, and 0 stays 0.
    for (auto& def : core.Boosters) def->Owned().Add(def->Owned().Amount);
  }
};
REFLECT(DoubleAllBoostersMutatorDef, model::LevelMutatorDef)

SECTION(BoostersDef, "Boosters")
SECTION_FILES(.Section = "Boosters", .Folder = "boosterdefs", .Keys = {{"Boosters", "Id"}})
REFLECT(BoosterSave, void, Type, Amount)
REFLECT(BoostersSave, void, Boosters)
SAVED_SECTION(BoostersData, "Boosters")
REFLECT(BoosterData, Context, Amount)

BoosterDef::~BoosterDef() = default;
std::unique_ptr<BaseTool> BoosterDef::MakeTool(paint_screen::Level&) const { return nullptr; }

BoosterData& BoosterDef::Owned() const { return Get<BoostersData>().GetBooster(Type); }

bool CanShow(const BoosterDef& def) {
  if (!def.IsEnabled) return false;
  // No restrictions at all count as passed, so an empty ShowRestriction has to be ruled out first,
  // or every locked booster would be shown.
  return IsPasses(def.Restriction) || (!def.ShowRestriction.empty() && IsPasses(def.ShowRestriction));
}

std::shared_ptr<BoosterDef> BoostersDef::Find(BoosterType type) const {
  // The list may hold null entries, which are skipped. If two definitions share a type, the
  // earlier one is found.
  auto found = std::ranges::find_if(Boosters, [&](auto& def) { return def && def->Type == type; });
  return found == Boosters.end() ? nullptr : *found;
}

std::string BoosterData::ToString() const {
  return "[Type=" + EnumName(Type) + ", Amount=" + std::to_string(Amount) + "]";
}

BoosterData& BoostersData::GetBooster(BoosterType type) {
  auto found = std::ranges::find_if(boosters, [&](auto& booster) { return booster->Type == type; });
  // A type that is asked for the first time gets its entry here, so this cannot fail. The entries
  // are held by pointer, so references given out earlier stay valid when the vector grows.
  return found != boosters.end() ? **found : *boosters.emplace_back(std::make_shared<BoosterData>(type));
}

BoostersSave BoostersData::Save() const {
  BoostersSave save;
  for (auto& booster : boosters) save.Boosters.push_back({booster->Type, booster->Amount});
  return save;
}

void BoostersData::Restore(const BoostersSave& save) {
  // Writes into the existing entries, so whoever holds one sees the restored amount. Types that
  // the save lacks keep what they have, and of two entries with the same type the later one
  // counts.
  for (auto& booster : save.Boosters) GetBooster(booster.Type).Amount = booster.Amount;
}

template <BoosterType Type>
static analytics::EventValue Amount() {
  // Unlike the lookup below, which adds a missing entry, this creates nothing: without booster
  // data no amount is reported.
  auto* boosters = Find<BoostersData>();
  if (!boosters) return "";
  return std::int64_t{boosters->GetBooster(Type).Amount};
}
COMMON_PARAM("SearchAmount", Amount<BoosterType::Search>)
COMMON_PARAM("BrushAmount", Amount<BoosterType::Brush>)
COMMON_PARAM("BucketAmount", Amount<BoosterType::Bucket>)
COMMON_PARAM("no_ads_prebooster_amount", Amount<BoosterType::NoAds>)

// ---- as a reward ----

std::string BoosterRewardDef::GetRewardType() const { return EnumName(BoosterType); }
// Lower case throughout, so UnexpectedGift gives "unexpectedgift".
std::string BoosterRewardDef::GetDefaultIconName() const { return ToLower(EnumName(BoosterType)); }
std::string BoosterRewardDef::GetGroupId() const { return EnumName(BoosterType); }
std::string BoosterRewardDef::ToString() const {
  return "[Type=BoosterRewardDef, BoosterType=" + EnumName(BoosterType) + ", Amount=" + std::to_string(Amount) + "]";
}
REFLECT(BoosterRewardDef, RewardDef, BoosterType)
REWARD_NAME(BoosterRewardDef, "ui.booster." + EnumName(reward.BoosterType) + ".name")

struct BoosterRewardApplier : model::RewardApplier<BoosterRewardDef> {
  BoostersData& boosters;
  explicit BoosterRewardApplier(BoostersData& boosters) : boosters(boosters) {}
  void Apply(const BoosterRewardDef& reward, model::ResourceChangedReason reason) override {
    analytics::TrackReceive(EnumName(reward.BoosterType), reward.Amount, reason);
    // The same entry that the tools spend from, so the reward can be used at once.
    auto& booster = boosters.GetBooster(reward.BoosterType);
    Console::Important("Before: " + booster.ToString());
    booster.Add(reward.Amount);
    Console::Important("After: " + booster.ToString());
  }
};
REWARD_APPLIER(BoosterRewardApplier)

}  // namespace play
