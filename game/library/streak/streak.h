#pragma once
#include <deque>

#include "engine/core/event.h"
#include "game/model/rewards.h"

// In One Go: every so many finished pictures of the library bring something more. First come stages that each player
// has once, then others by turns, for ever.
namespace library {

class PineStoryController;

struct StageDef {
  int Levels = 0;  // pictures; a stage without any is passed over
  model::Reward Reward;
};

struct PineStrikeDef {
  model::Restrictions Restriction;
  std::vector<StageDef> StartStages, LoopStages;
  const StageDef* GetStage(int index) const;  // null when it has none: the streak ends there
};

struct PineStrikeSave {
  int CurrentStageIdx = 0, NumCompletedLevels = 0;
  std::optional<std::vector<int>> UnappliedStages;
};
struct PineStrikeData {
  int CurrentStageIdx = 0;          // it only grows
  int NumCompletedLevels = 0;       // of that stage
  std::deque<int> UnappliedStages;  // earned, and not given yet
  PineStrikeSave Save() const;
  void Restore(const PineStrikeSave& save);
};

// It never saves: whoever ends a picture does.
class PineStrikeController {
public:
  struct Earned {
    model::Reward Reward;
    int StageIdx, NumCompletedLevels;
  };

  PineStrikeController(const PineStrikeDef& def, PineStrikeData& data, model::RewardsController& rewards,
                       PineStoryController& library);
  bool IsEnabled() const { return IsPasses(def.Restriction); }
  void TryMoveNext();
  void MoveNext();  // one more picture
  int GetNumCompletedLevels() const { return data.NumCompletedLevels; }
  int GetMaxLevels() const;
  std::optional<Earned> GetUnappliedReward();  // the oldest
  int GetUnappliedRewardCount() const { return static_cast<int>(data.UnappliedStages.size()); }
  void ApplyReward();

private:
  const PineStrikeDef& def;
  PineStrikeData& data;
  model::RewardsController& rewards;
  Subscription completing;
};

}  // namespace library
