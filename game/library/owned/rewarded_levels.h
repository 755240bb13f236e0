#pragma once
#include "engine/async/task.h"
#include "game/library/owned/owned_pictures.h"

// Pictures that are won one by one, in sets: a file in content/definitions/rewardedleveldefs/ adds one. Events,
// presents and products give them:
//
//   {"$Type": "RewardedLevelRewardDef", "LevelId": "Packs/January"}
//   {"$Type": "RewardedLevelCategoryRewardDef", "CategoryId": "HouseCalendar"}
//
// A page of an event that shows its pictures asks the controller whose they are, and opens one that was tapped:
//
//   library::OpenRewardedLevel("Packs/January");
namespace library {

struct RewardedLevelDef : model::LevelDef {
  model::Restrictions VisibilityRestriction;  // while it isn't the player's
};

// Which pictures of a set are shown. Those of the player always are, unless they have to pass, too.
struct RewardedLevelVisibilityPolicyDef {
  virtual ~RewardedLevelVisibilityPolicyDef() = default;
  virtual bool IsVisible(const std::string& levelId) const = 0;
  virtual bool NeedAcquiredCheck() const { return false; }
};
// How a single one can be bought. Who sells some adds a kind.
struct RewardedLevelAcquirePolicyDef {
  virtual ~RewardedLevelAcquirePolicyDef() = default;
  virtual bool CanBePurchased(const std::string& levelId) const = 0;  // now
  virtual std::string GetCostText(const std::string& levelId) const = 0;
  virtual std::string GetCostIcon() const = 0;
  virtual Task<bool> Purchase(std::string levelId) const = 0;  // whether it is the player's
};

struct RewardedLevelCategoryDef {
  std::string Id, Icon, Name;                         // a preview, and the key of a text
  std::int64_t StartTimestamp = 0, EndTimestamp = 0;  // of its event
  std::vector<std::string> Tags;
  std::vector<RewardedLevelDef> Levels;
  model::Restrictions Restriction;  // while they fail the set is put away
  std::shared_ptr<RewardedLevelAcquirePolicyDef> AcquirePolicy;
  std::shared_ptr<RewardedLevelVisibilityPolicyDef> VisibilityPolicy;
  bool HasTag(std::string_view tag) const { return std::ranges::find(Tags, tag) != Tags.end(); }
};

struct RewardedLevelsDef {
  model::Reward Reward;  // of each finished picture, beside its own
  std::vector<RewardedLevelCategoryDef> Categories;
};

struct RewardedLevelsData {
  std::vector<std::string> AcquiredLevelIds, CompletedLevelIds, NewLevelIds;  // new: not seen in a list yet
};

struct RewardedLevelRewardDef : model::RewardDef {
  std::string LevelId;
  int GetAmount() const override { return 1; }
  std::string GetDefaultIconName() const override { return "level"; }
  std::string GetPicture() const override;
  std::string ToString() const override { return "[Type=RewardedLevelRewardDef, LevelId=" + LevelId + "]"; }
};

bool HasPicture(const model::Rewards& rewards, const std::string& levelId);  // among their parts

// Whoever gives a picture saves.
class RewardedLevelsController : public OwnedPictures {
public:
  using Category = RewardedLevelCategoryDef;
  RewardedLevelsController(RewardedLevelsDef& def, RewardedLevelsData& data) : def(def), data(data) {}

  const std::vector<Category>& GetAllCategories() const { return def.Categories; }
  const Category* GetCategoryDef(std::string_view categoryId) const;  // these are null when content has none
  const Category* FindCategoryByLevel(std::string_view levelId) const;
  const RewardedLevelDef* GetLevelDef(std::string_view levelId) const;
  std::vector<RewardedLevelDef> GetVisibleLevels(const Category& category) const;

  bool IsAcquired(const std::string& levelId) const { return std::ranges::count(data.AcquiredLevelIds, levelId) > 0; }
  bool IsNew(const std::string& levelId) const { return std::ranges::count(data.NewLevelIds, levelId) > 0; }
  int GetNumAcquiredLevels(const Category& category) const;
  bool HasNewLevels(const Category& category) const;
  void MarkAsSeen(const Category& category);
  void MarkLevelAsSeen(const std::string& levelId) { std::erase(data.NewLevelIds, levelId); }
  void AcquireLevel(const std::string& levelId);  // throws for one that content doesn't have

  std::string GameModeType() const override { return "RewardedLevel"; }
  bool NeedToShowAd() const override { return true; }
  model::Reward GetReward() const override { return def.Reward; }
  bool IsCompleted(const std::string& levelId) const override {
    return std::ranges::count(data.CompletedLevelIds, levelId) > 0;
  }
  void CompleteLevel(const std::string& levelId) override { data.CompletedLevelIds.push_back(levelId); }

private:
  RewardedLevelsDef& def;
  RewardedLevelsData& data;
};

// The window before a picture that was won, new or not; nothing for one that wasn't. After painting the player is back
// where it was tapped.
void OpenRewardedLevel(const std::string& levelId);

}  // namespace library
