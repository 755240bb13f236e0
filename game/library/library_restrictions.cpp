/*
 * Gives content its conditions about the library and the picture being painted. Each type is
 * reflected under its own name, which content gives as "$Type", and holds only its parameters. The
 * answer is worked out from the controllers whenever IsPasses is called, so it changes with the
 * player's progress.
 */
#include "game/foundation/container.h"
#include "game/library/library_controller.h"
#include "game/play/lobby/lobby_controller.h"

// What content asks about the library.
namespace library {

using model::RestrictionDef;

static PineStoryController& Library() { return Get<PineStoryController>(); }

struct PineLeagueReachedRestrictionDef : RestrictionDef {
  int LeagueIdx = 0;
  // Holds for later leagues, too: with LeagueIdx 1 it passes in leagues 1, 2 and so on.
  bool IsPasses() const override { return Library().GetCurrentLeagueIdx() >= LeagueIdx; }
};
REFLECT(PineLeagueReachedRestrictionDef, RestrictionDef, LeagueIdx)

struct PineStoryEnabledRestrictionDef : RestrictionDef {
  bool IsPasses() const override { return Library().IsEnabled(); }
};
REFLECT(PineStoryEnabledRestrictionDef, RestrictionDef)

struct PineStoryIsUI2EnabledRestrictionDef : RestrictionDef {
  bool IsPasses() const override { return Library().IsUI2Enabled(); }
};
REFLECT(PineStoryIsUI2EnabledRestrictionDef, RestrictionDef)

struct NewQuenariRestrictionDef : PineStoryIsUI2EnabledRestrictionDef {};  // its name in older content
REFLECT(NewQuenariRestrictionDef, RestrictionDef)

struct PineStoryLevelCompletedRestrictionDef : RestrictionDef {
  std::string LevelId;
  bool IsPasses() const override { return Library().IsLevelCompleted(LevelId); }
};
REFLECT(PineStoryLevelCompletedRestrictionDef, RestrictionDef, LevelId)

struct PineStoryNumCompletedLevelsEqualToRestrictionDef : RestrictionDef {
  int N = 0;
  // True only while the count is exactly N. With N = 2 it fails at one picture, passes at two and
  // fails again at three.
  bool IsPasses() const override { return Library().GetNumCompletedLevels() == N; }
};
REFLECT(PineStoryNumCompletedLevelsEqualToRestrictionDef, RestrictionDef, N)

struct CurrentImageRestrictionDef : RestrictionDef {  // it is being painted
  std::string LevelId;
  bool IsPasses() const override {
    auto* playing = Get<play::LobbyController>().GetPlayingLevel();
    // Nothing may be playing, and then the null pointer makes the condition fail.
    return playing && playing->Level.Def.Id == LevelId;
  }
};
REFLECT(CurrentImageRestrictionDef, RestrictionDef, LevelId)

}  // namespace library
