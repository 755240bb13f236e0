/*
 * Keeps which parts of the packs are open and which pictures are finished, and serves this to
 * rewards, conditions and the shelf. Parts are opened through UnlockPackPart alone, which checks
 * the index, records it, tracks it and tells the shelf's controller; the rewards for one part and
 * for a whole pack both end there. On the shelf each pack becomes a PinePack, which turns picture
 * ids into the part and picture numbers that the player's data holds. Nothing here saves: that is
 * left to whoever gives a part.
 */
#include "game/library/packs/multi_level_packs.h"

#include "game/analytics/resources.h"
#include "game/foundation/service.h"
#include "game/library/packs/shelf.h"
#include "game/model/section_files.h"
#include "game/model/sections.h"
#include "game/state/definitions/definitions.h"

namespace library {

REFLECT(MultiLevelPackProductId, void, RegularComplete, RegularIncomplete, DiscountedComplete, DiscountedIncomplete)
REFLECT(MultiLevelPackPartDef, void, Levels)
REFLECT(MultiLevelPackDef, void, Id, Name, LevelBanner, ProductId, Parts, Rating)
REFLECT(MultiLevelPacksDef, void, Packs)
SECTION(MultiLevelPacksDef, "MultiLevelPacks")
SECTION_FILES(.Section = "MultiLevelPacks", .Folder = "multilevelpackdefs", .Keys = {{"Packs", "Id"}})
REFLECT(MultiLevelPackData, void, DefId, UnlockedParts, CompletedLevels)
REFLECT(MultiLevelPacksData, void, Packs)
SAVED_SECTION(MultiLevelPacksData, "MultiLevelPacks")
SERVICE(MultiLevelPacksController)

const MultiLevelPackDef* MultiLevelPacksController::GetPack(std::string_view packId) const {
  auto found = std::ranges::find(def.Packs, packId, &MultiLevelPackDef::Id);
  return found == def.Packs.end() ? nullptr : &*found;
}

const MultiLevelPackData* MultiLevelPacksController::Find(std::string_view packId) const {
  auto found = std::ranges::find(data.Packs, packId, &MultiLevelPackData::DefId);
  return found == data.Packs.end() ? nullptr : &*found;
}
// Unlike Find, this adds an entry when there is none, so that a pack has one at most. The
// reference points into data.Packs and a later Open may grow that vector, so use it at once and
// don't keep it.
MultiLevelPackData& MultiLevelPacksController::Open(const std::string& packId) {
  auto found = std::ranges::find(data.Packs, packId, &MultiLevelPackData::DefId);
  return found == data.Packs.end() ? data.Packs.emplace_back(MultiLevelPackData{packId}) : *found;
}

// A pack without an entry is no error: its parts are just not open.
bool MultiLevelPacksController::IsPackPartUnlocked(std::string_view packId, int partIdx) const {
  auto* pack = Find(packId);
  return pack && std::ranges::count(pack->UnlockedParts, partIdx) > 0;
}
bool MultiLevelPacksController::IsPackUnlocked(std::string_view packId) const {
  auto* pack = Find(packId);
  // The entry alone proves nothing, since CompleteLevel may have made it: a part must be recorded
  // too.
  return pack && !pack->UnlockedParts.empty();
}
bool MultiLevelPacksController::IsPackAcquired(std::string_view packId) const {
  auto* pack = GetPack(packId);
  // Goes by the parts in content, not by how many are recorded, so a pack that gains a part is no
  // longer fully acquired. One without parts counts as acquired, an unknown one doesn't.
  for (int i = 0; pack && i < std::ssize(pack->Parts); ++i)
    if (!IsPackPartUnlocked(packId, i)) return false;
  return pack != nullptr;
}
bool MultiLevelPacksController::IsLevelCompleted(std::string_view packId, int levelIdx) const {
  auto* pack = Find(packId);
  return pack && std::ranges::count(pack->CompletedLevels, levelIdx) > 0;
}

bool MultiLevelPacksController::UnlockPackPart(const std::string& packId, int partIdx,
                                               analytics::ResourceChangedReason reason) {
  auto* pack = GetPack(packId);
  // Checked before Open, so that a wrong id or index leaves no entry in the player's data.
  if (!pack || partIdx < 0 || partIdx >= std::ssize(pack->Parts))
    throw std::out_of_range("The pack " + packId + " has no part " + std::to_string(partIdx));
  // A second unlock changes nothing and isn't tracked, so rewards may be applied to parts that are
  // open already.
  if (IsPackPartUnlocked(packId, partIdx)) return false;
  // Recorded before Acquired is called, so that whoever asks from there on finds these pictures
  // acquired.
  Open(packId).UnlockedParts.push_back(partIdx);
  // Part 1 of RoomByRoom is tracked as "RoomByRoomPart1"; the number is the index, from zero.
  analytics::TrackReceive("multilevelpack", 1, reason, packId + "Part" + std::to_string(partIdx));
  Get<PinePacksController>().Acquired(pack->Parts[partIdx].Levels);
  return true;
}

namespace {

// ---- as rewards, as conditions ----

struct MultiLevelPackPartRewardDef : model::RewardDef {
  std::string Id;
  int PartIdx = 0;
  // Counts the part's pictures whether it is open or not; 0 for an unknown pack or an index past
  // its end.
  int GetAmount() const override {
    auto* pack = Get<MultiLevelPacksController>().GetPack(Id);
    return pack && PartIdx < std::ssize(pack->Parts) ? static_cast<int>(pack->Parts[PartIdx].Levels.size()) : 0;
  }
  std::string GetDefaultIconName() const override { return "level"; }
};
REFLECT(MultiLevelPackPartRewardDef, model::RewardDef, Id, PartIdx)
CHECK_IDS("MultiLevelPackPartRewardDef.Id", "MultiLevelPacks", "Packs")

struct MultiLevelPackPartRewardApplier : model::RewardApplier<MultiLevelPackPartRewardDef> {
  void Apply(const MultiLevelPackPartRewardDef& reward, model::ResourceChangedReason reason) override {
    Get<MultiLevelPacksController>().UnlockPackPart(reward.Id, reward.PartIdx, reason);
  }
  std::optional<bool> IsNeeded(const MultiLevelPackPartRewardDef& reward) override {
    return !Get<MultiLevelPacksController>().IsPackPartUnlocked(reward.Id, reward.PartIdx);
  }
};
REWARD_APPLIER(MultiLevelPackPartRewardApplier)

struct MultiLevelPackRewardDef : model::RewardDef {
  std::string Id;
  int GetAmount() const override {
    auto& packs = Get<MultiLevelPacksController>();
    auto* pack = packs.GetPack(Id);
    // Only closed parts count: with parts of 4, 5 and 6 pictures and the first one open, the
    // amount is 11. It falls to 0 once all are open, so read it before the reward is applied.
    int missing = 0;
    for (int i = 0; pack && i < std::ssize(pack->Parts); ++i)
      if (!packs.IsPackPartUnlocked(Id, i)) missing += static_cast<int>(pack->Parts[i].Levels.size());
    return missing;
  }
  std::string GetDefaultIconName() const override { return "level"; }
};
REFLECT(MultiLevelPackRewardDef, model::RewardDef, Id)
CHECK_IDS("MultiLevelPackRewardDef.Id", "MultiLevelPacks", "Packs")

struct MultiLevelPackRewardApplier : model::RewardApplier<MultiLevelPackRewardDef> {
  void Apply(const MultiLevelPackRewardDef& reward, model::ResourceChangedReason reason) override {
    auto& packs = Get<MultiLevelPacksController>();
    auto* pack = packs.GetPack(reward.Id);
    // GetAmount and IsNeeded pass over an unknown pack quietly, giving it throws: the loop below
    // needs the definition.
    if (!pack) throw std::out_of_range("There is no pack " + reward.Id);
    // Parts that are open already return false from UnlockPackPart, so just the missing ones are
    // added and tracked.
    for (int i = 0; i < std::ssize(pack->Parts); ++i) packs.UnlockPackPart(reward.Id, i, reason);
  }
  // Needed as long as a single part is closed; an unknown pack is never needed.
  std::optional<bool> IsNeeded(const MultiLevelPackRewardDef& reward) override {
    auto& packs = Get<MultiLevelPacksController>();
    auto* pack = packs.GetPack(reward.Id);
    for (int i = 0; pack && i < std::ssize(pack->Parts); ++i)
      if (!packs.IsPackPartUnlocked(reward.Id, i)) return true;
    return false;
  }
};
REWARD_APPLIER(MultiLevelPackRewardApplier)

struct IsMultiLevelPackUnlockedRestrictionDef : model::RestrictionDef {
  std::string Id;
  bool IsPasses() const override { return Get<MultiLevelPacksController>().IsPackUnlocked(Id); }
};
REFLECT(IsMultiLevelPackUnlockedRestrictionDef, model::RestrictionDef, Id)

struct IsMultiLevelPackFullyUnlockedRestrictionDef : model::RestrictionDef {
  std::string Id;
  bool IsPasses() const override { return Get<MultiLevelPacksController>().IsPackAcquired(Id); }
};
REFLECT(IsMultiLevelPackFullyUnlockedRestrictionDef, model::RestrictionDef, Id)

// ---- on the shelf ----

struct MultiLevelPinePack : PinePack {
  explicit MultiLevelPinePack(const MultiLevelPackDef& def) {
    Id = def.Id;
    Name = def.Name;
    Cover = def.LevelBanner;
    Rating = def.Rating;
    // Pictures lie in one list, part after part, and parts notes where each came from: parts of 2
    // and 3 pictures give {0, 0, 1, 1, 1}. The position in this list is also what CompletedLevels
    // keeps, so reordering pictures in content, or adding some before the end, shifts which ones
    // count as finished.
    for (int i = 0; i < std::ssize(def.Parts); ++i)
      for (auto& level : def.Parts[i].Levels) {
        FillIn(Levels.emplace_back(level));
        parts.push_back(i);
      }
  }
  bool IsAcquired(const std::string& levelId) const override {
    // For an id that isn't in this pack, IndexOf gives the size of the list and at() throws.
    return Packs().IsPackPartUnlocked(Id, parts.at(IndexOf(levelId)));
  }
  bool IsCompleted(const std::string& levelId) const override { return Packs().IsLevelCompleted(Id, IndexOf(levelId)); }
  void SetCompleted(const std::string& levelId) override { Packs().CompleteLevel(Id, IndexOf(levelId)); }
  // Whoever has some of it pays the rest.
  std::string GetProductId(bool hasDiscount) const override {
    auto* def = Packs().GetPack(Id);
    if (!def) return "";
    auto& ids = def->ProductId;
    // Complete stands for the price of the whole, for players with no part open. With one part of
    // three open and a discount, the answer is DiscountedIncomplete.
    bool isComplete = !Packs().IsPackUnlocked(Id);
    if (hasDiscount) return isComplete ? ids.DiscountedComplete : ids.DiscountedIncomplete;
    return isComplete ? ids.RegularComplete : ids.RegularIncomplete;
  }

private:
  static MultiLevelPacksController& Packs() { return Get<MultiLevelPacksController>(); }
  // Gives Levels.size() when there is no such picture.
  int IndexOf(const std::string& levelId) const {
    return static_cast<int>(std::ranges::find(Levels, levelId, &model::LevelDef::Id) - Levels.begin());
  }
  std::vector<int> parts;  // of each picture
};
// Packs are listed whether open or not. They hold no player data of their own but ask the
// controller each time, so they don't go stale when a part opens.
LIBRARY_PACKS(After("LevelPacks"), "MultiLevelPacks", [] {
  PinePackPtrs packs;
  for (auto& def : Get<MultiLevelPacksController>().GetPacks())
    packs.push_back(std::make_shared<MultiLevelPinePack>(def));
  return packs;
})

}  // namespace
}  // namespace library
