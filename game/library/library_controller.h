#pragma once
#include "game/library/library_def.h"
#include "game/model/economy/resources.h"

namespace state {
class PlayerController;
}

namespace library {

enum class PineSorting { None = -1, BigFirst, SmallFirst, NewFirst, OldFirst };

// What the player has done in the library, as it is saved. An empty id in a slot is an empty slot.
struct PineStorySave {
  bool Migrated = false;
  int NewStarsBalance = 0, LastUsedIdx = -1;
  std::vector<std::string> CompletedLevels;  // in their order
  std::optional<std::vector<std::string>> Slots;
  PineSorting SlotsSorting{};
  int NumUnappliedSlots = 0;
  std::vector<std::string> NewLevels, ReplacedLevels;
  std::string TakenLevel;
  int CurrentLeagueIdx = 0;
  std::vector<int> QualityPityTimers;
  int NumTakenLevels = 0;
};
struct PineStoryData : PineStorySave {
  PineStoryData() { Slots.emplace(); }
  PineStorySave Save() const { return *this; }
  void Restore(const PineStorySave& save) {
    if (save.Slots) static_cast<PineStorySave&>(*this) = save;  // without them it is older than the library
  }
};

// How many stars the story can still use: pictures never bring more than that.
struct IStarsNeeds {
  virtual ~IStarsNeeds() = default;
  virtual int CalculateTotalNeededStars() const = 0;
};

// Tells reports how far the player has come.
void TellProgress(int levels, int secondsSinceFirstLaunch);

// Which pictures of the library are finished, from whatever page, and what that brings. It never saves: whoever ends a
// picture does.
class PineStoryController {
public:
  Event<> LevelCompleting, LevelCompleted;  // before it counts; when its rewards are the player's

  PineStoryController(PineStoryDef& def, PineStoryData& data, model::ResourcesController& resources,
                      model::RewardsController& rewards, state::PlayerController& player)
      : def(def), data(data), resources(resources), rewards(rewards), player(player) {}
  void Initialize();

  bool IsEnabled() const { return def.IsFeatureEnabled; }
  bool IsUI2Enabled() const { return def.IsUI2Enabled; }
  const PineStoryDef& GetDef() const { return def; }
  const PineStoryQualityDef* GetQualityDef(int quality) const;  // null when there is none
  int GetThematicCommonLevelCost() const { return def.PineThematic.RequiredEnergyForCommon; }

  bool IsLevelCompleted(const std::string& levelId) const;
  int GetNumCompletedLevels() const { return static_cast<int>(data.CompletedLevels.size()); }
  const model::LevelDef* GetCompletedLevel(int index) const;  // 0 is the first one ever

  model::Rewards CompleteLevel(const std::string& levelId);
  model::Rewards ReplayLevel(const std::string& levelId) const;  // nothing, but for the joy of it

  // What a picture brings. Drawn once until another one is asked for, so that the player gets what was shown. Whoever
  // gives a part of it earlier takes that out.
  model::Rewards& CalculateAndCacheRewards(const model::LevelDef& level);
  int CalculateStarsReward(const model::LevelDef& level) const;
  model::LevelMutators CalculateActiveMutators() const;  // by what content says at this moment

  int GetCurrentLeagueIdx() const { return data.CurrentLeagueIdx; }
  const PineLeagueDef* GetLeagueDef(int league) const;  // null when there is none
  bool IsFinalLeague(int league) const { return league >= static_cast<int>(def.Leagues.size()) - 1; }
  std::optional<int> GetMaxLevelsInLeague(int league) const;  // none: it is the final one
  int GetCompletedLevelsInLeague(int league) const;
  bool WillLeagueChange() const;
  model::Rewards MoveToNextLeague();
  int GetNumUnappliedSlots() const;  // that came with leagues and are still to be shown
  void ApplyUnappliedSlots();

private:
  model::Rewards CalculateRewards(const model::LevelDef& level) const;
  void Raise(model::ResourceType type, int to);
  PineStoryDef& def;
  PineStoryData& data;
  model::ResourcesController& resources;
  model::RewardsController& rewards;
  state::PlayerController& player;
  std::pair<std::string, std::optional<model::Rewards>> rewardCache;  // and of which picture
};

}  // namespace library
