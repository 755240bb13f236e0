#pragma once
#include "game/model/levels.h"

// The rules of the picture library, in content/definitions/PineStory.json. Which pictures there are isn't written
// there: all that lie in content/pictures and stand in no pool are those of the pool without a list.
namespace library {

enum class StarMode { BySize, ByRarity };
enum class PoolBehaviour { LevelsOrder, SizesOrder, Random };

// A rung of the ladder that players climb by finishing pictures.
struct PineLeagueDef {
  std::string Icon, Name, Message;  // the last two are keys of texts
  int RequiredLevels = 0, NumSlots = 0;
  model::Reward Reward;  // on leaving it for the next one
};

struct PineStoryInitialStateDef {
  std::vector<std::string> Slots;
  int LastUsedIdx = -1;
};

struct PineStoryQualityDef {
  int Id = 0;  // its place in the list
  int Weight = 0, PityTimer = 0;
  std::string Name, Message;
};

struct PineRandomPoolDef {
  PoolBehaviour Behaviour{};
  std::vector<model::LevelSize> Sizes;
  std::vector<model::LevelDef> Levels;
};

struct ConditionalMutator {
  model::Restrictions Restriction;
  model::LevelMutators Mutators;
};

struct PineRandomLevelsDef {
  std::vector<int> EnergyCost;
  std::string AdPlacement;
  model::Reward Reward;  // of each finished picture, beside its own
  std::vector<PineStoryQualityDef> Qualities;
  std::vector<ConditionalMutator> Mutators;  // for pictures that were drawn by lot
  std::vector<PineRandomPoolDef> Pools;
};

// Large pictures may have to wait. The first rule that fits a picture counts; bounds below 1 are none.
struct LevelRestrictionDef {
  int MinSegmentCount = 0, MaxSegmentCount = 0;
  int MinLevelForInfo = 0;  // what its lock says
  model::Restrictions Restrictions;
};

struct PineThematicDef {
  int RequiredEnergyForCommon = 0;
  std::string AdPlacementIdForRare;
  std::vector<LevelRestrictionDef> LevelRestrictions;
};

struct PineDailyDef {
  int FreeDays = 0;
  std::string AdPlacementId;
  int HourOfNewDay = 0;  // of the player's wall clock
  std::string Tutorial, LevelForTutorial;
};

struct LevelByRewardDef {
  bool IsFeatureEnabled = false;
  std::string StartCooldownId, DurationCooldownId;
  model::Restrictions Restriction;
  std::string AdPlacementId;
};

struct PineStoryDef {
  bool IsFeatureEnabled = false, IsUI2Enabled = false;
  library::StarMode StarMode{};
  PineThematicDef PineThematic;
  PineDailyDef PineDaily;
  LevelByRewardDef LevelByReward;
  model::Reward RegularLeagueReward;  // on every change of league
  std::vector<PineLeagueDef> Leagues;
  PineStoryInitialStateDef InitialState;
  PineRandomLevelsDef RandomLevels;

  const model::LevelDef* FindLevel(const std::string& levelId) const;  // null when there is no such picture
};

}  // namespace library
