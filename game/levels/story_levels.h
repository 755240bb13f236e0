#pragma once
#include "game/model/resources.h"
#include "game/play/lobby/game_mode.h"

// The pictures that belong to the story itself and are painted in their order, from the very first one on. The library
// doesn't list them.
namespace levels {

struct StoryLevelsDef {
  std::vector<model::LevelDef> Levels;
};
struct StoryLevelsSave {
  int LastCompletedLevelIdx = -1;
};

class StoryLevelsController {
public:
  StoryLevelsController(StoryLevelsDef& def, StoryLevelsSave& data) : def(def), data(data) {}
  bool IsOver() const { return GetNextPlayingLevelIdx() >= std::ssize(def.Levels); }
  int GetLastCompletedLevelIdx() const { return data.LastCompletedLevelIdx; }
  int GetNextPlayingLevelIdx() const { return data.LastCompletedLevelIdx + 1; }
  std::shared_ptr<play::IGameMode> CreateMode();  // of the next one; throws when the story is over
  void MoveNext() { data.LastCompletedLevelIdx += 1; }

private:
  StoryLevelsDef& def;
  StoryLevelsSave& data;
};

}  // namespace levels
