/*
 * Keeps the player's record in the library: which pictures are finished, what finishing one pays,
 * and which league and slots that has earned. The record lives in the saved data and the rules in
 * the content definition; beside them the controller holds the drawn rewards of one picture.
 * CompleteLevel pays that draw and raises the count by which leagues are measured. A league
 * doesn't change by itself: callers ask WillLeagueChange, then call MoveToNextLeague, and
 * ApplyUnappliedSlots once the new slots may appear.
 */
#include "game/library/library_controller.h"

#include "engine/core/random.h"
#include "game/analytics/analytics.h"
#include "game/analytics/resources.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/economy/subscription.h"
#include "game/model/reward_kinds.h"
#include "game/model/sections.h"
#include "game/state/player_controller.h"

namespace library {

using analytics::ResourceChangedReason;
using model::LevelDef;
using model::Rewards;

SERVICE(PineStoryController)
AT(Init, "PineStory", [] { Get<PineStoryController>().Initialize(); })

REFLECT_ENUM(PineSorting, None, BigFirst, SmallFirst, NewFirst, OldFirst)
REFLECT(PineStorySave, void, Migrated, NewStarsBalance, LastUsedIdx, CompletedLevels, Slots, SlotsSorting,
        NumUnappliedSlots, NewLevels, ReplacedLevels, TakenLevel, CurrentLeagueIdx, QualityPityTimers, NumTakenLevels)
SAVED_SECTION(PineStoryData, "PineStory")

// How far players come. Both milestones are asked for by those who advertise the game.
struct LevelUpEvent {
  int NewLevelIdx = 0;
};
REFLECT(LevelUpEvent, void, NewLevelIdx)
struct LevelUp18Within48HoursEvent {};
REFLECT(LevelUp18Within48HoursEvent, void)
struct LevelUp200Event {};
REFLECT(LevelUp200Event, void)

void TellProgress(int levels, int secondsSinceFirstLaunch) {
  analytics::Send(LevelUpEvent{.NewLevelIdx = levels});
  // Equality ties each milestone to the one finish that reaches it, so picture 19 sends neither.
  // The limit is inclusive: 48 * 3600 = 172800 seconds still count.
  if (levels == 18 && secondsSinceFirstLaunch <= 48 * 3600)
    analytics::Send(LevelUp18Within48HoursEvent{}, {.WithCommonParams = false});
  else if (levels == 200) analytics::Send(LevelUp200Event{}, {.WithCommonParams = false});
}

// The feature is tested first, so while it is off Migrated stays false and the top-up remains due.
// std::exchange sets the mark as it reads it, which makes later calls return here.
void PineStoryController::Initialize() {
  if (!def.IsFeatureEnabled || std::exchange(data.Migrated, true)) return;
  Raise(model::ResourceType::Star, data.NewStarsBalance);
  Raise(model::ResourceType::Energy, model::HasSubscription() ? 200 : 100);
}

// Adds only what is missing: 40 with a goal of 100 asks for 60 more, and 150 is left alone.
void PineStoryController::Raise(model::ResourceType type, int to) {
  if (int missing = to - resources.Get(type); missing > 0) resources.Add(type, missing, ResourceChangedReason::None);
}

const PineStoryQualityDef* PineStoryController::GetQualityDef(int quality) const {
  auto& all = def.RandomLevels.Qualities;
  return quality >= 0 && quality < std::ssize(all) ? &all[quality] : nullptr;
}

// ---- finished pictures ----

bool PineStoryController::IsLevelCompleted(const std::string& levelId) const {
  return std::ranges::count(data.CompletedLevels, levelId) > 0;
}

const LevelDef* PineStoryController::GetCompletedLevel(int index) const {
  return index >= 0 && index < GetNumCompletedLevels() ? def.FindLevel(data.CompletedLevels[index]) : nullptr;
}

// An unknown id throws before anything changes. A picture finished before would be counted and
// paid again, so callers have to rule that out first, as LibraryGameMode::EndGame does.
Rewards PineStoryController::CompleteLevel(const std::string& levelId) {
  auto* level = def.FindLevel(levelId);
  if (!level) throw std::out_of_range("The library has no picture " + levelId);
  LevelCompleting();
  data.CompletedLevels.push_back(levelId);
  std::erase(data.NewLevels, levelId);
  TellProgress(GetNumCompletedLevels(), player.GetTimeFromFirstLaunch());
  Rewards given = CalculateAndCacheRewards(*level);
  rewards.ApplyAll(given, ResourceChangedReason::PineStoryLevelCompleted);
  LevelCompleted();
  return given;
}

Rewards PineStoryController::ReplayLevel(const std::string& levelId) const {
  if (!IsLevelCompleted(levelId)) throw std::logic_error("Уровень " + levelId + " не пройден");
  return {};
}

// ---- what they bring ----

Rewards& PineStoryController::CalculateAndCacheRewards(const LevelDef& level) {
  // These names are bound to rewardCache's own members, so after the assignment cached is the new
  // draw. The returned reference leads into that single entry and holds until another picture is
  // asked for.
  auto& [id, cached] = rewardCache;
  if (id != level.Id || !cached) rewardCache = {level.Id, CalculateRewards(level)};
  return *cached;
}

// Parts are compared by pointer: one object reached both ways counts once, while two equal ones
// both stay. They are cloned so that Randomize works on copies and not on the content definitions.
Rewards PineStoryController::CalculateRewards(const LevelDef& level) const {
  auto parts = model::Unpack({def.RandomLevels.Reward});
  for (auto* own : model::Unpack({level.Reward}))
    if (!std::ranges::count(parts, own)) parts.push_back(own);
  Rewards all;
  for (auto* part : parts)
    if (rewards.CanBeApplied(*part)) all.push_back(Clone(*part));
  if (int stars = CalculateStarsReward(level); stars > 0) {
    auto& reward = *all.emplace_back(std::make_shared<model::StarRewardDef>());
    reward.Amount = stars;
    reward.Tags = {"Core"};
  }
  SeededRandom luck(std::hash<std::string>()(level.Id));  // looked at again, also after a restart, it promises the same
  for (auto& reward : all) reward->Randomize();
  return model::Group(all);
}

// Without a registered IStarsNeeds there is no cap. With 10 needed and 9 in hand, three stars
// become one; with 12 in hand the difference is -2, which ends as 0.
int PineStoryController::CalculateStarsReward(const LevelDef& level) const {
  int stars = def.StarMode == StarMode::ByRarity ? level.GetStarsByRarity() : level.GetStarsBySize(true);
  if (auto* needs = Find<IStarsNeeds>())
    stars = std::min(stars, needs->CalculateTotalNeededStars() - resources.Get(model::ResourceType::Star));
  return std::max(stars, 0);
}

model::LevelMutators PineStoryController::CalculateActiveMutators() const {
  model::LevelMutators active;
  for (auto& some : def.RandomLevels.Mutators)
    if (IsPasses(some.Restriction)) active.insert(active.end(), some.Mutators.begin(), some.Mutators.end());
  return active;
}

// ---- leagues ----

const PineLeagueDef* PineStoryController::GetLeagueDef(int league) const {
  return league >= 0 && league < std::ssize(def.Leagues) ? &def.Leagues[league] : nullptr;
}

// RequiredLevels counts from the very first picture, so a league's length is the distance to the
// next one: from 2 to 10 it is 8.
std::optional<int> PineStoryController::GetMaxLevelsInLeague(int league) const {
  auto *now = GetLeagueDef(league), *next = GetLeagueDef(league + 1);
  return now && next ? std::optional(next->RequiredLevels - now->RequiredLevels) : std::nullopt;
}

// With 5 finished, a league that starts at 2 has 3. It goes below 0 for a league not yet reached.
int PineStoryController::GetCompletedLevelsInLeague(int league) const {
  auto* now = GetLeagueDef(league);
  return GetNumCompletedLevels() - (now ? now->RequiredLevels : 0);
}

bool PineStoryController::WillLeagueChange() const {
  auto* next = GetLeagueDef(data.CurrentLeagueIdx + 1);
  return next && GetNumCompletedLevels() >= next->RequiredLevels;
}

Rewards PineStoryController::MoveToNextLeague() {
  if (!WillLeagueChange()) throw std::logic_error("Невозможно перейти в следующую лигу");
  // The old index is used before it grows: left is the league being left, and CurrentLeagueIdx is
  // the new one from here on. WillLeagueChange has shown that it exists.
  auto* left = GetLeagueDef(data.CurrentLeagueIdx++);
  // NumSlots is a total, so slots already there are taken off, but unapplied ones aren't. With no
  // slots yet, leagues of 4 and then 6 add up to 10 here, which GetNumUnappliedSlots cuts to 6.
  data.NumUnappliedSlots += GetLeagueDef(data.CurrentLeagueIdx)->NumSlots - static_cast<int>(data.Slots->size());
  Rewards given;
  for (auto* part : model::Unpack({left ? left->Reward : nullptr, def.RegularLeagueReward}))
    given.push_back(Clone(*part));
  rewards.ApplyAll(given, ResourceChangedReason::PineStoryLeagueChanged, std::to_string(data.CurrentLeagueIdx));
  return given;
}

int PineStoryController::GetNumUnappliedSlots() const {
  auto* league = GetLeagueDef(data.CurrentLeagueIdx);
  int room = (league ? league->NumSlots : 0) - static_cast<int>(data.Slots->size());
  // The inner max keeps the upper bound from falling below 0, which std::clamp requires, when
  // there are more slots than the league gives.
  return std::clamp(data.NumUnappliedSlots, 0, std::max(room, 0));
}

void PineStoryController::ApplyUnappliedSlots() {
  // New entries are empty ids, so empty slots. The number has to be read before the reset below,
  // which also drops whatever the clamp cut off.
  data.Slots->resize(data.Slots->size() + GetNumUnappliedSlots());
  data.NumUnappliedSlots = 0;
}

}  // namespace library
