#pragma once
#include "game/model/levels.h"
#include "game/state/game_state_controller.h"

namespace painting {

// "42%". Something and not yet everything say so, however little it is.
std::string PercentText(float part);

struct LevelProgressSave {
  std::string LevelId;
  float CompletionPercent = 0;  // 0 to 1
};
struct LevelsProgressSave {
  std::optional<std::vector<LevelProgressSave>> LevelsProgress;
  std::string RestoreLevelId, SlotLevelId;
};

struct LevelsProgressData {
  std::vector<LevelProgressSave> LevelsProgress;
  std::string RestoreLevelId, SlotLevelId;  // kept for whoever has written them

  LevelProgressSave* Find(const std::string& levelId);  // null when there is none
  LevelsProgressSave Save() const { return {LevelsProgress, RestoreLevelId, SlotLevelId}; }
  void Restore(const LevelsProgressSave& save);
};

// How much is painted of each picture that was begun and has not ended. What is painted lies with the LevelSaver.
class LevelsProgressController {
public:
  Event<const model::LevelDef&> LevelProgressRemoved;

  LevelsProgressController(const model::LevelsProgressDef& def, LevelsProgressData& data,
                           state::GameStateController& state)
      : def(def), data(data), state(state) {}
  bool CanUseLevelProgress() const { return def.IsEnabled && IsPasses(def.Restriction); }  // else all is as if new
  bool ContinueWithAd() const { return def.ContinueWithAd; }

  // While the player paints on, it is enough that the state knows of the level: how much is painted can wait.
  void UpdateLevelProgress(float completionPercent, const model::LevelDef& level, bool paintsOn = false);
  void Refresh();  // from what is painted: whoever was cut off has more than the state knows
  void RemoveLevelProgress(const model::LevelDef& level);
  // Can it be continued? A full one can until its end was handled; one that costs energy each time (isSlotSave) can't.
  bool IsLevelInProgress(const model::LevelDef& level, bool isSlotSave = false) const;
  float GetCompletionPercent(const model::LevelDef& level) const;
  std::string CompletionPercentText(const model::LevelDef& level) const;  // empty when progress is not in use
  std::vector<std::string> GetLevelIdsInProgress() const;

private:
  const model::LevelsProgressDef& def;
  LevelsProgressData& data;
  state::GameStateController& state;
};

}  // namespace painting
