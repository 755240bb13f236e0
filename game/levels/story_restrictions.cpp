#include "game/analytics/analytics.h"
#include "game/foundation/container.h"
#include "game/library/story_controller.h"
#include "game/model/values.h"
#include "game/state/player_controller.h"

// What asks how many pictures the player has finished.
namespace levels {

struct LevelCompletedRestrictionDef : model::RestrictionDef {
  model::IntValue LevelIdx;  // 0 is the first one
  bool IsPasses() const override {
    int index = Read(LevelIdx);
    return index < 0 || Get<library::PineStoryController>().GetNumCompletedLevels() > index;
  }
};
REFLECT(LevelCompletedRestrictionDef, model::RestrictionDef, LevelIdx)

struct NewCustomerRestrictionDef : model::RestrictionDef {  // for a month, or as long as nearly nothing is painted
  bool IsPasses() const override {
    return Get<state::PlayerController>().GetTimeFromFirstLaunch() < 30 * 24 * 60 * 60 ||
           Get<library::PineStoryController>().GetNumCompletedLevels() <= 3;
  }
};
REFLECT(NewCustomerRestrictionDef, model::RestrictionDef)

[[maybe_unused]] static const bool common = analytics::AddCommonParam(2, "LastCompletedLevel", [] {
  auto* story = Find<library::PineStoryController>();
  return story ? std::int64_t{story->GetNumCompletedLevels() - 1} : analytics::EventValue("");
});

}  // namespace levels
