#include "game/foundation/container.h"
#include "game/library/story_controller.h"
#include "game/model/values.h"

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

}  // namespace levels
