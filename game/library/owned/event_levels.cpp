/*
 * Tells which event categories the player has pictures from, and sells a random missing picture
 * from past events for gold. A draw first renews a short saved list of priority sets, then picks
 * one of these sets and one of its missing pictures. Start and end times come from the definition
 * and from the history of live events, and they decide the order of categories and whether a set
 * can be drawn from.
 */
#include "game/library/owned/event_levels.h"

#include "engine/core/random.h"
#include "game/analytics/resources.h"
#include "game/foundation/cheats.h"
#include "game/foundation/dictionary_utils.h"
#include "game/foundation/service.h"
#include "game/live_events/events_controller.h"
#include "game/model/sections.h"
#include "game/state/player_controller.h"

namespace library {

REFLECT(PineEventDef, void, OfferRestriction, TabRestriction, Cost, IgnoreTag, NumSetsBeforeLaunch, NumFirstIgnoredSets,
        NumPrioritySets)
SECTION(PineEventDef, "PineEvent")
REFLECT(PineEventData, void, PrioritySets, CategorySorting, CategoryAcquisitionTime, IsOfferEnabled)
SAVED_SECTION(PineEventData, "PineEvent")
SERVICE(PineEventController)

using Category = RewardedLevelCategoryDef;
using model::ResourceChangedReason;

bool PineEventController::IsTabEnabled() const {
  // Whoever already owns event pictures keeps the tab, even if the restriction fails.
  return IsPasses(def.TabRestriction) || !GetAcquiredCategories().empty();
}

std::vector<const Category*> PineEventController::GetAcquiredCategories() const {
  std::vector<const Category*> acquired;
  for (auto& category : levels.GetAllCategories())
    if (levels.GetNumAcquiredLevels(category) > 0 && IsPasses(category.Restriction)) acquired.push_back(&category);
  // Latest end first, so running events lead, as their end time is the largest possible. Equal
  // times keep the order of the definitions.
  std::ranges::stable_sort(acquired, std::greater(), [this](auto* category) { return GetEndTime(*category); });
  return acquired;
}

std::int64_t PineEventController::GetStartTime(const Category& category) const {
  return std::max(category.StartTimestamp, events.History().GetLastStartedTime(category.Id));
}

std::int64_t PineEventController::GetEndTime(const Category& category) const {
  constexpr auto Never = std::numeric_limits<std::int64_t>::max();
  // Without a record the defined end counts. An event that is running or not yet finished never
  // ends, and otherwise its last finish counts.
  if (!events.GetRecord(category.Id)) return category.EndTimestamp;
  auto isThis = [&](auto& run) { return run->RecordDef->Id == category.Id; };
  bool isRunning = std::ranges::any_of(events.GetEvents<live_events::IEventData>(), isThis);
  return isRunning || !events.History().IsFinished(category.Id) ? Never
                                                                : events.History().GetLastFinishedTime(category.Id);
}

// ---- by lot ----

int PineEventController::CountMissing(const Category& category) const {
  return static_cast<int>(category.Levels.size()) - levels.GetNumAcquiredLevels(category);
}

bool PineEventController::IsAcquirable(const Category& category) const {
  // A set that was chosen stays acquirable even if its event runs again or it carries the ignored
  // tag.
  bool isChosen = std::ranges::count(data.PrioritySets, category.Id) > 0;
  return isChosen || (GetEndTime(category) < time.GetUtcTime() && !category.HasTag(def.IgnoreTag));
}

std::vector<const Category*> PineEventController::GetAvailableSets() const {
  std::vector<const Category*> sets;
  for (auto& category : levels.GetAllCategories())
    if (IsAcquirable(category) && CountMissing(category) > 0) sets.push_back(&category);
  std::ranges::stable_sort(sets, {}, [this](auto* category) { return GetStartTime(*category); });
  return sets;
}

bool PineEventController::HasNextRandomLevel() const { return !GetAvailableSets().empty(); }

// A few sets are filled at a time: at first those since the player's first day, of these the fullest last.
void PineEventController::UpdatePrioritySets() {
  auto sets = GetAvailableSets();
  auto isAvailable = [&](auto& id) { return std::ranges::count(sets, id, &Category::Id) > 0; };
  std::erase_if(data.PrioritySets, [&](auto& id) { return !isAvailable(id); });
  auto firstLaunch = time.GetUtcTime() - player.GetTimeFromFirstLaunch();
  auto isOlder = [&](auto* set) { return GetStartTime(*set) <= firstLaunch; };
  // Skips the oldest sets. With 7 from before the first launch and NumSetsBeforeLaunch at 2, the
  // choice starts at index 5; with only 1 such set it starts at 0.
  auto start = std::max<std::ptrdiff_t>(std::ranges::count_if(sets, isOlder) - def.NumSetsBeforeLaunch, 0);
  auto isChosen = [&](auto* set) { return std::ranges::count(data.PrioritySets, set->Id) > 0; };
  // The division is sound because the available sets each miss a picture and so have at least one.
  auto filled = [&](auto* set) {
    return static_cast<float>(levels.GetNumAcquiredLevels(*set)) / static_cast<float>(set->Levels.size());
  };
  // At least one set is chosen, even if the definition asks for none.
  while (std::ssize(data.PrioritySets) < std::max(def.NumPrioritySets, 1)) {
    std::vector<const Category*> free(sets.begin() + start, sets.end());
    std::erase_if(free, isChosen);
    // When nothing is free from start on, it walks back and takes the nearest older set that is
    // not yet chosen.
    for (auto i = start; free.empty() && i-- > 0;)
      if (!isChosen(sets[i])) free = {sets[i]};
    if (free.empty()) return;
    // The least filled set goes in first; among equals it is the one that started earliest.
    data.PrioritySets.push_back((*std::ranges::min_element(free, {}, filled))->Id);
  }
}

const RewardedLevelDef& PineEventController::TakeRandomLevel() {
  // Both checks come before the gold is spent, so a draw that throws costs nothing.
  if (!CanTakeRandomLevel()) throw std::logic_error("Недостаточно голды для покупки картины");
  UpdatePrioritySets();
  if (data.PrioritySets.empty()) throw std::logic_error("There is no picture left to draw");
  auto& id = data.PrioritySets[Random::Range(0, static_cast<int>(data.PrioritySets.size()))];
  auto& category = *levels.GetCategoryDef(id);
  int number = Random::Range(0, CountMissing(category));
  // Counts down over the missing pictures only. With a, b, c, d, where b is owned, and number 1, a
  // lowers it to 0, b is skipped and c is taken.
  auto level =
      std::ranges::find_if(category.Levels, [&](auto& level) { return !levels.IsAcquired(level.Id) && number-- == 0; });
  resources.Spend(model::ResourceType::Gold, def.Cost, ResourceChangedReason::PineEventLevelTaken);
  levels.AcquireLevel(level->Id);
  analytics::TrackReceive(level->Id, 1, ResourceChangedReason::PineEventLevelTaken);
  auto times = Deserialize(data.CategoryAcquisitionTime);
  // Only the first picture of a category sets its time; later ones leave it alone.
  if (!times.Find(category.Id)) times[category.Id] = time.GetUtcTime();
  data.CategoryAcquisitionTime = Serialize(times);
  return *level;
}

std::int64_t PineEventController::GetAcquisitionTime(const Category& category) const {
  auto times = Deserialize(data.CategoryAcquisitionTime);
  auto* own = times.Find(category.Id);
  // Categories whose pictures came in another way have no time of their own and use their start.
  return own ? *own : GetStartTime(category);
}

namespace {

struct PineEventHasAcquiredCategoriesRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override { return !Get<PineEventController>().GetAcquiredCategories().empty(); }
};
REFLECT(PineEventHasAcquiredCategoriesRestrictionDef, model::RestrictionDef)

CHEATS("PINE", {"Events: Take All Levels", [] {
                  auto& events = Get<PineEventController>();
                  while (events.HasNextRandomLevel()) {
                    // Adds the whole price whenever the gold does not suffice, since
                    // TakeRandomLevel would throw otherwise.
                    int missing = events.CanTakeRandomLevel() ? 0 : events.GetRandomLevelCost();
                    Get<model::ResourcesController>().Add(model::ResourceType::Gold, missing, {}, true);
                    events.TakeRandomLevel();
                  }
                }})

}  // namespace

}  // namespace library
