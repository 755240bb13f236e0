/*
 * Answers yes-or-no conditions from content by reading LobbyData, which LobbyController fills.
 * Conditions on the current picture fail when none is played; those on earlier ones use a counter,
 * a flag and a history that outlive it.
 */
#include "game/foundation/container.h"
#include "game/model/restrictions.h"
#include "game/play/lobby/lobby_controller.h"

// What content asks about the picture that is played, and about those before it.
namespace play {

using model::RestrictionDef;

static const PlayingLevelData* Playing() { return Get<LobbyData>().PlayingLevel.get(); }

struct SpecificLevelRestrictionDef : RestrictionDef {
  std::string LevelName;
  bool IsPasses() const override { return Playing() && Playing()->Level.Def.Id == LevelName; }
};
REFLECT(SpecificLevelRestrictionDef, RestrictionDef, LevelName)

// Each N-th picture that is started.
struct PlayingAttemptRestrictionDef : RestrictionDef {
  int N = 0;
  bool IsPasses() const override {
    int attempts = Get<LobbyData>().NumPlayingAttempts;
    // With N = 3 this passes at 0, 3 and 6 attempts; N = 0 passes before the first one. The wider
    // type keeps the smallest int % -1 from overflowing.
    return N == 0 ? attempts == 0 : std::int64_t{attempts} % N == 0;
  }
};
REFLECT(PlayingAttemptRestrictionDef, RestrictionDef, N)

struct HasPlayedLevelThisSessionRestrictionDef : RestrictionDef {
  // EndGame sets it whatever the result, also for a picture that was left unfinished.
  bool IsPasses() const override { return Get<LobbyData>().HasPlayedLevelThisSession; }
};
REFLECT(HasPlayedLevelThisSessionRestrictionDef, RestrictionDef)

struct HasAnyPlayedRouletteRestrictionDef : RestrictionDef {
  int History = 0;  // so many of the last pictures
  bool IsPasses() const override {
    auto& last = Get<LobbyData>().LastPlayedRoulettes;
    // Asking for more than there are means all of them; a negative number means none, which fails.
    // Of {1, 0, 0, 0}, 3 looks at the zeros and fails, while 30 reaches the 1 and passes.
    auto count = std::clamp<std::ptrdiff_t>(History, 0, std::ssize(last));
    return std::any_of(last.end() - count, last.end(), [](int played) { return played > 0; });
  }
};
REFLECT(HasAnyPlayedRouletteRestrictionDef, RestrictionDef, History)

struct IsInGameRestrictionDef : RestrictionDef {
  bool IsPasses() const override { return Playing() != nullptr; }
};
REFLECT(IsInGameRestrictionDef, RestrictionDef)

struct GameModeRestrictionDef : RestrictionDef {
  std::vector<std::string> Modes;
  bool IsPasses() const override { return Playing() && std::ranges::count(Modes, Playing()->Mode->GameModeType()) > 0; }
};
REFLECT(GameModeRestrictionDef, RestrictionDef, Modes)

}  // namespace play
