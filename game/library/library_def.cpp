/*
 * Describes the library's rules to the reflection system, so that they can be filled from the
 * PineStory section of the content, and finds a picture by its id across the pools.
 */
#include "game/library/library_def.h"

#include "game/model/section_files.h"
#include "game/model/sections.h"

namespace library {

REFLECT_ENUM(StarMode, BySize, ByRarity)
REFLECT_ENUM(PoolBehaviour, LevelsOrder, SizesOrder, Random)
REFLECT(PineLeagueDef, void, Icon, Name, Message, RequiredLevels, NumSlots, Reward)
REFLECT(PineStoryInitialStateDef, void, Slots, LastUsedIdx)
REFLECT(PineStoryQualityDef, void, Id, Weight, PityTimer, Name, Message)
REFLECT(PineRandomPoolDef, void, Behaviour, Sizes, Levels)
REFLECT(ConditionalMutator, void, Restriction, Mutators)
REFLECT(PineRandomLevelsDef, void, EnergyCost, AdPlacement, Reward, Qualities, Mutators, Pools)
REFLECT(LevelRestrictionDef, void, MinSegmentCount, MaxSegmentCount, MinLevelForInfo, Restrictions)
REFLECT(PineThematicDef, void, RequiredEnergyForCommon, AdPlacementIdForRare, LevelRestrictions)
REFLECT(PineDailyDef, void, FreeDays, AdPlacementId, HourOfNewDay, Tutorial, LevelForTutorial)
REFLECT(LevelByRewardDef, void, IsFeatureEnabled, StartCooldownId, DurationCooldownId, Restriction, AdPlacementId)
REFLECT(PineStoryDef, void, IsFeatureEnabled, IsUI2Enabled, StarMode, PineThematic, PineDaily, LevelByReward,
        RegularLeagueReward, Leagues, InitialState, RandomLevels)
SECTION(PineStoryDef, "PineStory")
SECTION_FILES(.Section = "PineStory", .Folder = "pinestorydefs", .Keys = {{"RandomLevels.Pools", "Behaviour"}})

const model::LevelDef* PineStoryDef::FindLevel(const std::string& levelId) const {
  // Pools are searched in their order, so an id that stands in two of them gives the picture of
  // the earlier one. The loop takes each pool by reference because the returned pointer leads into
  // its Levels; it holds only as long as that list isn't changed.
  for (auto& pool : RandomLevels.Pools)
    if (auto found = std::ranges::find(pool.Levels, levelId, &model::LevelDef::Id); found != pool.Levels.end())
      return &*found;
  return nullptr;
}

}  // namespace library
