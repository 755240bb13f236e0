#pragma once
#include "game/model/economy/resources.h"
#include "game/play/lobby/game_mode.h"

// The pictures that belong to the story itself and are painted in their order, from the very first one on. The library
// doesn't list them.
namespace levels {

struct RandomLevelDef {
  int StartIndent = 0, EndIndent = 0;
};
struct StoryLevelsDef {
  RandomLevelDef Random;                // when all are painted they come again by lot, but for the first and last ones
  int NumCachingLevels = 2;             // that many are fetched ahead, beside the next one
  model::Reward Reward;                 // of each, beside its own
  std::vector<model::LevelDef> Levels;  // those without a preview have but their id, and hang in the library, too
};
struct StoryLevelsSave {
  int LastCompletedLevelIdx = -1, NextRandomLevelIdx = -1;
  bool IsNextRandomLevelNew = false;
  int RandomState = 0;
};

class StoryLevelsController {
public:
  StoryLevelsController(StoryLevelsDef& def, StoryLevelsSave& data) : def(def), data(data) {}
  std::function<const model::LevelDef*(int index)> Replacement;  // set by who exchanges pictures; null: it is as it was
  Property<bool> IsFreeChoice;  // set by who lets the player choose for a while: none of them is the next one

  bool IsOver() const { return data.LastCompletedLevelIdx + 1 >= std::ssize(def.Levels); }
  int GetLastCompletedLevelIdx() const { return data.LastCompletedLevelIdx; }
  int GetNextPlayingLevelIdx() const { return IsOver() ? data.NextRandomLevelIdx : data.LastCompletedLevelIdx + 1; }
  model::LevelDef GetLevel(int index, bool isOriginal = false) const;
  std::vector<std::string> GetCachingLevels() const;  // the pictures that come next; none when the story is over
  model::Rewards CalculateRewards(const model::LevelDef& level, bool isReplaying = false) const;
  std::shared_ptr<play::IGameMode> CreateMode();           // of the next one; throws when there is none
  std::shared_ptr<play::IGameMode> CreateMode(int index);  // any other one is painted again, for half of the rewards
  void MoveNext();
  void UpdateNextRandomLevel();
  bool IsNextRandomLevelNew() const { return data.IsNextRandomLevelNew; }  // it was drawn since the player looked
  void MarkNextLevelAsSeen() { data.IsNextRandomLevelNew = false; }

private:
  StoryLevelsDef& def;
  StoryLevelsSave& data;
};

}  // namespace levels
