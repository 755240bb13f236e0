#pragma once
#include "game/foundation/time_provider.h"
#include "game/model/levels.h"

// Pictures that come one a day, with a present each: {"$Type": "LevelStripRewardDef", "LevelStripId": "SundayPages"}
// The player opens a page himself, the next one at the earliest a day later. Nobody has to hurry.
namespace levels {

struct LevelStripDef {
  std::string Id, Name, Banner;
  std::vector<model::LevelDef> Levels;  // one for each day
  model::Reward Reward;                 // of each day
};
struct LevelStripsDef {
  model::Reward Reward;  // of each finished picture, beside its own
  std::vector<LevelStripDef> Strips;
};

struct LevelStripData {
  std::string DefId;
  std::int64_t AcquireTime = 0;
  std::vector<int> UnlockedDays;
  std::vector<std::string> CompletedLevels;
};
struct LevelStripsData {
  std::vector<LevelStripData> Strips;  // the player's
};

// Whoever asks for changes saves.
class LevelStripsController {
public:
  LevelStripsController(LevelStripsDef& def, LevelStripsData& data, foundation::TimeProvider& time)
      : def(def), data(data), time(time) {}
  const std::vector<LevelStripDef>& GetStrips() const { return def.Strips; }
  const LevelStripDef* GetStripDef(std::string_view stripId) const;     // null when content has none
  LevelStripData* GetStripData(std::string_view stripId) const;         // null unless it is the player's
  void AcquireStrip(const std::string& stripId);                        // changes nothing for one that is there already
  std::int64_t GetDayTime(std::string_view stripId, int dayIdx) const;  // when it can be opened
  bool CanUnlockDay(std::string_view stripId, int dayIdx) const;
  bool IsDayUnlocked(std::string_view stripId, int dayIdx) const;
  bool IsStripUnlocked(std::string_view stripId) const;
  model::Reward UnlockDay(const std::string& stripId, int dayIdx);  // gives its reward; throws when it is too early
  void UnlockAll(const std::string& stripId, bool includeDailyReward);
  // The way in stays until the last page is open, also when the game was killed after the purchase.
  void KeepEvents() const;

private:
  void Unlock(const LevelStripDef& strip, int dayIdx, bool withReward);
  LevelStripsDef& def;
  LevelStripsData& data;
  foundation::TimeProvider& time;
};

}  // namespace levels
