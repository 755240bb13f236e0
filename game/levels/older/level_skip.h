#pragma once
#include "game/levels/story_levels.h"

// Without the library the story's pictures are painted one after the other. Beside them lie some others: for gold one
// of them takes the place of a picture that the player doesn't like, and at times he chooses freely among them.
namespace levels {

struct StoryLevelsSkipDef {
  model::Restrictions Restriction;
  int BaseCost = 0, IncrementCost = 0;  // the latter for each exchange since the last finished picture
  std::vector<float> LockingThreshold;  // the most that may be painted, after so many exchanges in a row
  std::vector<model::LevelDef> Levels;  // the others, in their order
};

struct StoryLevelsSkipSave {
  int LastUsedLevelIdx = -1;
  std::string SkippedLevels;  // "3=0;7=1;": of the story, and what stands in for it
  int NumAttempts = 0, NumCompletedLevels = 0, NumSkipsForLastLevel = 0;
};

struct ColoringPickData {
  std::vector<int> StartedLevels, CompletedLevels;  // of the others; a finished one isn't among the started
  bool IsActive = false;
  bool IsCompleted(int level) const { return std::ranges::count(CompletedLevels, level) > 0; }
  bool IsStarted(int level) const { return IsCompleted(level) || std::ranges::count(StartedLevels, level) > 0; }
};

struct StoryLevelsSkipController {
  StoryLevelsSkipDef& def;
  StoryLevelsSkipSave& data;
  ColoringPickData& picks;
  std::size_t sequentialSkips = 0;  // since the player last left a picture
  StoryLevelsSkipController(StoryLevelsSkipDef& def, StoryLevelsSkipSave& data, ColoringPickData& picks)
      : def(def), data(data), picks(picks) {}

  const model::LevelDef* GetNextLevel() const;
  const model::LevelDef* GetReplacingLevel(int index) const;
  std::optional<int> GetReplacedLevel(int other) const;  // of the story
  int GetSkipCost() const { return def.BaseCost + data.NumSkipsForLastLevel * def.IncrementCost; }
  bool CanSkipLevel(float painted) const;
  bool SkipLevel(int index);

private:
  int GetNextLevelIdx() const;
};

bool OpenColoringPick();  // false: the player paints in their order now

}  // namespace levels
