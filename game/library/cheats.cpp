#include "game/foundation/cheats.h"

#include "game/levels/levels_provider.h"
#include "game/library/story_controller.h"
#include "game/library/streak/streak.h"

namespace library {
namespace {

// As if the player had painted the next picture that costs energy.
bool MoveNext() {
  auto& story = Get<PineStoryController>();
  for (auto& level : Get<levels::LevelsProvider>().GetAllThematicLevels()) {
    if (level.Def.GetRarity() != model::LevelRarity::Common || story.IsLevelCompleted(level.Def.Id)) continue;
    story.CompleteLevel(level.Def.Id);
    if (story.WillLeagueChange()) {
      story.MoveToNextLeague();
      story.ApplyUnappliedSlots();
    }
    return true;
  }
  return false;
}
void Save() { Get<state::GameStateController>().Save("LevelCompleted"); }

CHEATS(200, "FAVORITES|PINE", {"Rodo: Move Next", [] {
                                 MoveNext();
                                 Save();
                               }})
CHEATS(900, "PINE",
       {"Rodo: Complete All",
        [] {
          while (MoveNext()) {}
          Save();
        },
        true})
CHEATS(1100, "PINE",
       {"PineStrick: Apply All Rewards",
        [] {
          auto& streak = Get<PineStrikeController>();
          while (streak.IsEnabled() && streak.GetUnappliedReward()) streak.ApplyReward();
          Save();
        },
        true})

}  // namespace
}  // namespace library
