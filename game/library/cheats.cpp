/*
 * Cheat buttons that move the library on without any painting. TakeNext picks a level, MoveNext
 * completes it and moves the league when that is due, and the buttons do this once or until
 * nothing is left; another one applies the streak's rewards in a row. Each button ends with Save.
 */
#include "game/foundation/cheats.h"

#include "game/library/levels_provider.h"
#include "game/library/older/slots.h"
#include "game/library/streak/streak.h"

namespace library {
namespace {

// In a slot of the older library, else the next one that costs energy. Empty when there is none.
std::string TakeNext() {
  auto& library = Get<PineStoryController>();
  auto& slots = Get<PictureSlotsController>();
  for (int slot = 0; !library.IsUI2Enabled() && slot < slots.GetNumAppliedSlots(); ++slot)
    if (auto* waiting = slots.GetSlotLevel(slot)) {
      // Emptied here, so that the next call goes on to another slot.
      slots.Clear(slot);
      return waiting->Id;
    }
  for (auto& level : Get<LevelsProvider>().GetAllThematicLevels())
    if (level.Def.GetRarity() == model::LevelRarity::Common && !library.IsLevelCompleted(level.Def.Id))
      return level.Def.Id;
  return "";
}
// Goes on as if the player had painted it.
bool MoveNext() {
  auto& library = Get<PineStoryController>();
  auto next = TakeNext();
  if (next.empty()) return false;
  library.CompleteLevel(next);
  if (library.WillLeagueChange()) {
    library.MoveToNextLeague();
    library.ApplyUnappliedSlots();
  }
  return true;
}
void Save() { Get<state::GameStateController>().Save("LevelCompleted"); }

CHEATS_AT(After("Skip Tutorial"), "FAVORITES|PINE", {"Rodo: Move Next", [] {
                                                       MoveNext();
                                                       Save();
                                                     }})
CHEATS("PINE", {"Rodo: Complete All",
                [] {
                  // Comes to an end only if CompleteLevel makes IsLevelCompleted true, since
                  // TakeNext would otherwise return the same id again and again. The save comes
                  // once after the loop, not for each picture.
                  while (MoveNext()) {}
                  Save();
                },
                true})
CHEATS("PINE", {"PineStrick: Apply All Rewards",
                [] {
                  auto& streak = Get<PineStrikeController>();
                  while (streak.IsEnabled() && streak.GetUnappliedReward()) streak.ApplyReward();
                  Save();
                },
                true})

}  // namespace
}  // namespace library
