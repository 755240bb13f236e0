/*
 * Keeps pictures that are won one by one, in sets, and decides which of them a set shows. Content
 * definitions say what exists, the saved id lists say what the player has, and the controller
 * joins the two by searching for ids. Both kinds of reward end in AcquireLevel through Give: one
 * for a single picture, the other for each missing picture of a set. The restrictions at the end
 * read the same lists back, so a picture given by a reward counts for them at once.
 */
#include "game/library/owned/rewarded_levels.h"

#include "game/analytics/resources.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/reward_names.h"
#include "game/model/section_files.h"
#include "game/model/sections.h"
#include "game/state/definitions/definitions.h"

namespace library {

REFLECT(RewardedLevelDef, model::LevelDef, VisibilityRestriction)
REFLECT(RewardedLevelVisibilityPolicyDef, void)
REFLECT(RewardedLevelAcquirePolicyDef, void)
REFLECT(RewardedLevelCategoryDef, void, Id, Icon, Name, StartTimestamp, EndTimestamp, Tags, Levels, Restriction,
        AcquirePolicy, VisibilityPolicy)
REFLECT(RewardedLevelsDef, void, Reward, Categories)
SECTION(RewardedLevelsDef, "RewardedLevels")
SECTION_FILES(.Section = "RewardedLevels", .Folder = "rewardedleveldefs", .Keys = {{"Categories", "Id"}})
CHECK_IDS("CategoryId", "RewardedLevels", "Categories")
REFLECT(RewardedLevelsData, void, AcquiredLevelIds, CompletedLevelIds, NewLevelIds)
SAVED_SECTION(RewardedLevelsData, "RewardedLevels")
SERVICE(RewardedLevelsController)
AT(Init, "RewardedLevels", [] {
  // References at both levels, since a copy would leave the shared definitions as they were
  // loaded.
  for (auto& category : Get<RewardedLevelsDef>().Categories)
    for (auto& level : category.Levels) FillIn(level);
})

struct AllRewardedLevelVisibilityPolicyDef : RewardedLevelVisibilityPolicyDef {
  bool IsVisible(const std::string&) const override { return true; }
};
REFLECT(AllRewardedLevelVisibilityPolicyDef, RewardedLevelVisibilityPolicyDef)
struct NoneRewardedLevelVisibilityPolicyDef : RewardedLevelVisibilityPolicyDef {
  bool IsVisible(const std::string&) const override { return false; }
};
REFLECT(NoneRewardedLevelVisibilityPolicyDef, RewardedLevelVisibilityPolicyDef)
struct EmptyRewardedLevelAcquirePolicyDef : RewardedLevelAcquirePolicyDef {
  // A set with this policy sells nothing: the texts are empty, and Purchase ends with false
  // without waiting for anything.
  bool CanBePurchased(const std::string&) const override { return false; }
  std::string GetCostText(const std::string&) const override { return ""; }
  std::string GetCostIcon() const override { return ""; }
  Task<bool> Purchase(std::string) const override { co_return false; }
};
REFLECT(EmptyRewardedLevelAcquirePolicyDef, RewardedLevelAcquirePolicyDef)

using Category = RewardedLevelCategoryDef;

// The result points into category.Levels, so it holds only as long as that vector isn't changed.
// If an id occurs twice, the first one wins.
static const RewardedLevelDef* Find(const Category& category, std::string_view levelId) {
  auto found = std::ranges::find(category.Levels, levelId, &RewardedLevelDef::Id);
  return found == category.Levels.end() ? nullptr : &*found;
}

const Category* RewardedLevelsController::GetCategoryDef(std::string_view categoryId) const {
  auto found = std::ranges::find(def.Categories, categoryId, &Category::Id);
  return found == def.Categories.end() ? nullptr : &*found;
}

// A picture that is in several sets belongs to the first of them in content order, and GetLevelDef
// then takes its definition from that set.
const Category* RewardedLevelsController::FindCategoryByLevel(std::string_view levelId) const {
  for (auto& category : def.Categories)
    if (Find(category, levelId)) return &category;
  return nullptr;
}

const RewardedLevelDef* RewardedLevelsController::GetLevelDef(std::string_view levelId) const {
  auto* category = FindCategoryByLevel(levelId);
  return category ? Find(*category, levelId) : nullptr;
}

// There are two ways in. An acquired picture shows at once, unless the policy asks for
// NeedAcquiredCheck; then it has to pass like the others, its own restriction and the policy both.
// Without a policy only the restriction counts for pictures not yet acquired. For example, a set
// of 5 with 2 acquired shows just those 2 under the policy that hides everything, because that one
// leaves NeedAcquiredCheck false. The result holds copies, in content order.
std::vector<RewardedLevelDef> RewardedLevelsController::GetVisibleLevels(const Category& category) const {
  auto* policy = category.VisibilityPolicy.get();
  std::vector<RewardedLevelDef> visible;
  for (auto& level : category.Levels)
    if ((IsAcquired(level.Id) && !(policy && policy->NeedAcquiredCheck())) ||
        (IsPasses(level.VisibilityRestriction) && (!policy || policy->IsVisible(level.Id))))
      visible.push_back(level);
  return visible;
}

// Counts over the definitions and not over the saved list, so a saved id that this set doesn't
// have, or one saved twice, can't push the number above the size of the set.
int RewardedLevelsController::GetNumAcquiredLevels(const Category& category) const {
  return static_cast<int>(std::ranges::count_if(category.Levels, [this](auto& level) { return IsAcquired(level.Id); }));
}

bool RewardedLevelsController::HasNewLevels(const Category& category) const {
  return std::ranges::any_of(category.Levels, [this](auto& level) { return IsNew(level.Id); });
}

// Only ids of this set go; what is new in other sets stays new.
void RewardedLevelsController::MarkAsSeen(const Category& category) {
  std::erase_if(data.NewLevelIds, [&](auto& id) { return Find(category, id) != nullptr; });
}

// An unknown id throws before either list changes. The two lists are checked separately: giving an
// owned picture again adds no second acquired entry, but one that was already seen becomes new
// again.
void RewardedLevelsController::AcquireLevel(const std::string& levelId) {
  if (!GetLevelDef(levelId)) throw std::out_of_range("[RewardedLevelsController] There is no level with id=" + levelId);
  if (!IsAcquired(levelId)) data.AcquiredLevelIds.push_back(levelId);
  if (!IsNew(levelId)) data.NewLevelIds.push_back(levelId);
}

// ---- as rewards ----

REFLECT(RewardedLevelRewardDef, model::RewardDef, LevelId)
CHECK_IDS("RewardedLevelRewardDef.LevelId", "RewardedLevels", "Categories.Levels")
REWARD_NAME(RewardedLevelRewardDef, "level." + reward.LevelId + ".name")

bool HasPicture(const model::Rewards& rewards, const std::string& levelId) {
  // The cast gives null for parts of another kind, so only rewards that name a single picture can
  // match.
  return std::ranges::any_of(model::Unpack(rewards), [&](auto* part) {
    auto* picture = dynamic_cast<const RewardedLevelRewardDef*>(part);
    return picture && picture->LevelId == levelId;
  });
}

std::string RewardedLevelRewardDef::GetPicture() const {
  auto* level = Get<RewardedLevelsController>().GetLevelDef(LevelId);
  return level ? level->GetPreview() : "";
}

namespace {

// AcquireLevel has to come first: it throws for an unknown id, and then no receipt is tracked for
// a picture that nobody got.
void Give(const std::string& levelId, model::ResourceChangedReason reason) {
  Get<RewardedLevelsController>().AcquireLevel(levelId);
  analytics::TrackReceive(levelId, 1, reason);
}

struct RewardedLevelRewardApplier : model::RewardApplier<RewardedLevelRewardDef> {
  void Apply(const RewardedLevelRewardDef& reward, model::ResourceChangedReason reason) override {
    Give(reward.LevelId, reason);
  }
  std::optional<bool> IsNeeded(const RewardedLevelRewardDef& reward) override {
    return !Get<RewardedLevelsController>().IsAcquired(reward.LevelId);
  }
};
REWARD_APPLIER(RewardedLevelRewardApplier)

struct RewardedLevelCategoryRewardDef : model::RewardDef {
  std::string CategoryId;
  // This is the size of the whole set, whatever the player has. With 12 pictures and 5 of them
  // acquired it says 12, while Apply gives the missing 7.
  int GetAmount() const override {
    auto* category = Get<RewardedLevelsController>().GetCategoryDef(CategoryId);
    return category ? static_cast<int>(category->Levels.size()) : 0;
  }
  std::string GetDefaultIconName() const override { return "level"; }
  std::string GetPicture() const override {
    auto* category = Get<RewardedLevelsController>().GetCategoryDef(CategoryId);
    return category ? category->Icon : "";
  }
  std::string ToString() const override {
    return "[Type=RewardedLevelCategoryRewardDef, CategoryId=" + CategoryId + "]";
  }
};
REFLECT(RewardedLevelCategoryRewardDef, model::RewardDef, CategoryId)

struct RewardedLevelCategoryRewardApplier : model::RewardApplier<RewardedLevelCategoryRewardDef> {
  // An unknown set throws before anything is given. Acquired pictures are passed over, so they are
  // neither tracked a second time nor marked as new again.
  void Apply(const RewardedLevelCategoryRewardDef& reward, model::ResourceChangedReason reason) override {
    auto& levels = Get<RewardedLevelsController>();
    auto* category = levels.GetCategoryDef(reward.CategoryId);
    if (!category)
      throw std::out_of_range("[RewardedLevelsController] Category " + reward.CategoryId + " is not found");
    for (auto& level : category->Levels)
      if (!levels.IsAcquired(level.Id)) Give(level.Id, reason);
  }
  // Needed as long as one picture is missing: 11 of 12 acquired gives true, 12 of 12 false. An
  // unknown set gives false, and so does an empty one, because all_of holds for an empty list.
  std::optional<bool> IsNeeded(const RewardedLevelCategoryRewardDef& reward) override {
    auto& levels = Get<RewardedLevelsController>();
    auto* category = levels.GetCategoryDef(reward.CategoryId);
    return category && !std::ranges::all_of(category->Levels, [&](auto& level) { return levels.IsAcquired(level.Id); });
  }
};
REWARD_APPLIER(RewardedLevelCategoryRewardApplier)

// ---- as conditions ----

struct HasRewardedLevelsCategoryRestrictionDef : model::RestrictionDef {
  std::string CategoryId;
  // One acquired picture of the set is enough; an unknown set fails.
  bool IsPasses() const override {
    auto& levels = Get<RewardedLevelsController>();
    auto* category = levels.GetCategoryDef(CategoryId);
    return category && levels.GetNumAcquiredLevels(*category) > 0;
  }
};
REFLECT(HasRewardedLevelsCategoryRestrictionDef, model::RestrictionDef, CategoryId)

struct HasAvailableRewardedLevelRestrictionDef : model::RestrictionDef {
  // Both conditions have to hold for the same set. An acquired picture in a set that is put away
  // doesn't count, nor does an open set without one.
  bool IsPasses() const override {
    auto& levels = Get<RewardedLevelsController>();
    return std::ranges::any_of(levels.GetAllCategories(), [&](auto& category) {
      return levels.GetNumAcquiredLevels(category) > 0 && model::IsPasses(category.Restriction);
    });
  }
};
REFLECT(HasAvailableRewardedLevelRestrictionDef, model::RestrictionDef)

}  // namespace
}  // namespace library
