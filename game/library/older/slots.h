#pragma once
#include "game/ads/ads_controller.h"
#include "game/foundation/random_generator.h"
#include "game/library/library_controller.h"

// The older library: pictures are drawn by lot, wait in slots, and are painted from there. Leagues bring more slots.
namespace library {

// Which picture is drawn: the pools in their order, and in them by grades. Rare grades are due after a while.
class PineStoryLevelGenerator {
public:
  PineStoryLevelGenerator(const PineRandomLevelsDef& def, PineStoryData& data);
  bool CanGenerateLevel() const { return !Available().empty(); }
  std::string GenerateLevel();  // the player has taken it; throws when there is none

private:
  using Levels = std::vector<const model::LevelDef*>;
  const PineRandomPoolDef* CurrentPool() const;  // null when all pictures have been drawn
  Levels Available() const;
  const model::LevelDef& Choose(const PineRandomPoolDef* pool, const Levels& available);
  std::size_t Step(std::size_t count);  // through an ordered pool
  int SuggestGrade();
  void CountDraws(int grade);
  const PineRandomLevelsDef& def;
  PineStoryData& data;
  int seed;
  foundation::RandomGenerator random;
};

enum class RandomLevelConditions { Energy, Ad, AdTicket };  // how the next picture is paid for

class PictureSlotsController {
public:
  PictureSlotsController(PineStoryDef& def, PineStoryData& data, model::ResourcesController& resources,
                         ads::AdsController& ads, state::GameStateController& state)
      : def(def), data(data), resources(resources), ads(ads), state(state), generator(def.RandomLevels, data) {}
  void FitToLeague();  // what hangs in slots that it lacks goes back among the others

  bool HasAvailableRandomLevels() const { return generator.CanGenerateLevel(); }
  int GetRandomLevelCost() const;
  RandomLevelConditions GetRandomLevelConditions() const;
  bool CanTakeRandomLevel(RandomLevelConditions conditions) const;
  Task<bool> TakeRandomLevel(RandomLevelConditions conditions);  // and saves; false: nothing was paid

  const model::LevelDef* GetTakenLevel() const { return def.FindLevel(data.TakenLevel); }
  void Confirm(int slot);  // the taken one goes there
  void Reject();

  int GetTotalNumSlots() const { return def.Leagues.empty() ? 0 : def.Leagues.back().NumSlots; }
  int GetNumAppliedSlots() const { return static_cast<int>(data.Slots->size()); }
  const model::LevelDef* GetSlotLevel(int slot) const { return def.FindLevel(data.Slots->at(slot)); }
  std::optional<int> GetFreeSlotIndex() const;
  void Clear(int slot) { data.Slots->at(slot).clear(); }

  bool IsLevelNew(const std::string& levelId) const { return std::ranges::count(data.NewLevels, levelId) > 0; }
  void MarkLevelAsSeen(const std::string& levelId);
  PineSorting GetSorting() const { return data.SlotsSorting; }
  void Sort(PineSorting sorting);
  std::vector<const model::LevelDef*> GetCompletedLevels() const;  // sorted like the slots

private:
  void Replace(const std::string& levelId);
  PineStoryDef& def;
  PineStoryData& data;
  model::ResourcesController& resources;
  ads::AdsController& ads;
  state::GameStateController& state;
  PineStoryLevelGenerator generator;
  bool isTaking = false;

public:
  Scope scope;
};

}  // namespace library
