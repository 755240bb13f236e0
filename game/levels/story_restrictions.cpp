#include "game/analytics/analytics.h"
#include "game/foundation/container.h"
#include "game/levels/story_levels.h"
#include "game/library/library_controller.h"
#include "game/model/values.h"
#include "game/state/player_controller.h"

// What content asks about the pictures that the player has finished, and about the next one.
namespace levels {

using model::ResourceType, model::RestrictionDef;

static int Finished() {
  auto& library = Get<library::PineStoryController>();
  return library.IsEnabled() ? library.GetNumCompletedLevels()
                             : Get<StoryLevelsController>().GetLastCompletedLevelIdx() + 1;
}

struct LevelCompletedRestrictionDef : RestrictionDef {
  model::IntValue LevelIdx;  // 0 is the first one
  bool IsPasses() const override {
    int index = Read(LevelIdx);
    return index < 0 || Finished() > index;
  }
};
REFLECT(LevelCompletedRestrictionDef, RestrictionDef, LevelIdx)

// After the one at Offset, and after each N-th that follows. The library goes on when the story's own pictures are
// over.
struct EveryNthLevelRestrictionDef : RestrictionDef {
  int N = 0, Offset = 0;
  bool IsPasses() const override {
    int since = Finished() - 1 - Offset;
    return since == 0 || (since > 0 && N > 0 && since % N == 0);
  }
};
REFLECT(EveryNthLevelRestrictionDef, RestrictionDef, N, Offset)

struct LevelsAreOverRestrictionDef : RestrictionDef {  // those of the story itself
  bool IsPasses() const override { return Get<StoryLevelsController>().IsOver(); }
};
REFLECT(LevelsAreOverRestrictionDef, RestrictionDef)

struct IsEnoughEnergyForNextLevelRestrictionDef : RestrictionDef {
  bool IsPasses() const override {
    auto& story = Get<StoryLevelsController>();
    int energy = story.IsOver() ? Get<library::PineStoryController>().GetThematicCommonLevelCost()
                                : story.CreateMode()->RequiredEnergy();
    return Get<model::ResourcesController>().HasEnough(ResourceType::Energy, energy);
  }
};
REFLECT(IsEnoughEnergyForNextLevelRestrictionDef, RestrictionDef)

struct IsEnergyFullRestrictionDef : RestrictionDef {
  bool IsPasses() const override { return Get<model::ResourcesController>().IsFull(ResourceType::Energy); }
};
REFLECT(IsEnergyFullRestrictionDef, RestrictionDef)

struct NewCustomerRestrictionDef : RestrictionDef {  // for a month, or as long as nearly nothing is painted
  bool IsPasses() const override {
    return Get<state::PlayerController>().GetTimeFromFirstLaunch() < 30 * 24 * 60 * 60 || Finished() <= 3;
  }
};
REFLECT(NewCustomerRestrictionDef, RestrictionDef)

COMMON_PARAM("LastCompletedLevel", [] {
  auto* library = Find<library::PineStoryController>();
  return library ? std::int64_t{library->GetNumCompletedLevels() - 1} : analytics::EventValue("");
})

}  // namespace levels
