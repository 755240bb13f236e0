#pragma once
#include "game/foundation/time_provider.h"
#include "game/library/library_window.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/model/economy/resources.h"

namespace live_events {
class EventsController;
}
namespace state {
class PlayerController;
}

// The won pictures in the library, set by set. Those of events that are over can also be drawn by lot, for gold: a set
// with the id of an event when that has ended for the player, any other from its EndTimestamp on.
namespace library {

struct PineEventDef {
  model::Restrictions OfferRestriction, TabRestriction;  // the first is for the older library
  int Cost = 0;                                          // of a picture, in gold
  std::string IgnoreTag;                                 // sets that have it are never drawn from
  int NumSetsBeforeLaunch = 0;  // of those from before the player's first day, so many are as good as newer ones
  int NumFirstIgnoredSets = 0;
  int NumPrioritySets = 0;  // that are filled first
};

struct PineEventData {
  std::vector<std::string> PrioritySets;
  int CategorySorting = 0;              // these are for the older library
  std::string CategoryAcquisitionTime;  // "HouseCalendar=1768471200;"
  bool IsOfferEnabled = false;
};

class PineEventController {
public:
  using Category = RewardedLevelCategoryDef;
  PineEventController(PineEventDef& def, PineEventData& data, RewardedLevelsController& levels,
                      model::ResourcesController& resources, state::PlayerController& player,
                      foundation::TimeProvider& time, const live_events::EventsController& events)
      : def(def), data(data), levels(levels), resources(resources), player(player), time(time), events(events) {}

  bool IsTabEnabled() const;                                   // nobody looks in vain for a picture that he has won
  std::vector<const Category*> GetAcquiredCategories() const;  // the latest first
  std::int64_t GetAcquisitionTime(const Category& category) const;  // when the first of its pictures was drawn

  int GetRandomLevelCost() const { return def.Cost; }
  bool CanTakeRandomLevel() const { return resources.HasEnough(model::ResourceType::Gold, def.Cost); }
  bool HasNextRandomLevel() const;
  bool IsAcquirable(const Category& category) const;  // its pictures can be drawn
  const RewardedLevelDef& TakeRandomLevel();          // throws without enough gold, or when there is none left

private:
  std::int64_t GetStartTime(const Category& category) const;  // these are of its event
  std::int64_t GetEndTime(const Category& category) const;
  int CountMissing(const Category& category) const;
  std::vector<const Category*> GetAvailableSets() const;  // of which some are missing, the oldest first
  void UpdatePrioritySets();
  PineEventDef& def;
  PineEventData& data;
  RewardedLevelsController& levels;
  model::ResourcesController& resources;
  state::PlayerController& player;
  foundation::TimeProvider& time;
  const live_events::EventsController& events;
};

// One picture for gold, and nobody knows which. Its view is UI/RandomEventLevelPanel/RandomEventLevelPanel.
struct RandomEventLevelPanel : Context {
  int Cost;
  Property<bool> HasNextLevel, IsVisible{true};
  std::function<void(const RewardedLevelDef& level)> OnTake;  // it is paid, won and saved
  RandomEventLevelPanel();
  void HandleTakeClick();
};

// Opens the library at a set.
PineConfigurator AtCategory(std::string categoryId);

}  // namespace library
