/*
 * Runs the older library's round of pictures: one is paid for and drawn, waits as TakenLevel, and
 * is then placed by Confirm or thrown away by Reject. Generator and controller work on the same
 * PineStoryData, so what the controller puts into slots or among ReplacedLevels decides what can
 * be drawn next. While TakenLevel is filled, no further picture can be taken. Taking, confirming
 * and rejecting save the state themselves; fitting to the league, sorting and marking as seen
 * leave that to the caller.
 */
#include "game/library/older/slots.h"

#include <set>

#include "engine/core/random.h"
#include "game/analytics/resources.h"
#include "game/foundation/service.h"

namespace library {

using analytics::ResourceChangedReason;
using model::LevelDef;

SERVICE(PictureSlotsController)

// ---- drawing ----

PineStoryLevelGenerator::PineStoryLevelGenerator(const PineRandomLevelsDef& def, PineStoryData& data)
    : def(def),
      data(data),
      seed(Random::Range(0, std::numeric_limits<int>::max())),
      random([this] { return seed; }, [this](int next) { seed = next; }) {}

// Thrown away pictures count as drawn too. The views point into the strings of data, so the set
// must not be used after those change.
static std::set<std::string_view> Drawn(const PineStoryData& data) {
  std::set<std::string_view> drawn{data.TakenLevel};
  for (auto* ids : {&data.CompletedLevels, &*data.Slots, &data.ReplacedLevels}) drawn.insert(ids->begin(), ids->end());
  return drawn;
}

// The first pool with an undrawn picture is current, so a later pool waits until all before it are
// used up.
const PineRandomPoolDef* PineStoryLevelGenerator::CurrentPool() const {
  auto drawn = Drawn(data);
  for (auto& pool : def.Pools)
    if (std::ranges::any_of(pool.Levels, [&](auto& level) { return !drawn.contains(level.Id); })) return &pool;
  return nullptr;
}

PineStoryLevelGenerator::Levels PineStoryLevelGenerator::Available() const {
  Levels levels;
  auto drawn = Drawn(data);
  auto* pool = CurrentPool();
  if (pool)
    for (auto& level : pool->Levels)
      if (!drawn.contains(level.Id)) levels.push_back(&level);
  // What was thrown away comes back at the end.
  if (!pool || (pool->Behaviour == PoolBehaviour::Random && pool == &def.Pools.back()))
    for (auto& other : def.Pools)
      for (auto& level : other.Levels)
        if (std::ranges::count(data.ReplacedLevels, level.Id)) levels.push_back(&level);
  return levels;
}

std::string PineStoryLevelGenerator::GenerateLevel() {
  auto available = Available();
  if (available.empty()) throw std::logic_error("Нет уровней");
  // The choice comes before the changes to data, because both the current pool and the available
  // pictures are worked out from it.
  auto id = Choose(CurrentPool(), available).Id;
  // A picture that comes back leaves the thrown away ones, or it could be offered again while it
  // hangs in a slot.
  std::erase(data.ReplacedLevels, id);
  data.TakenLevel = id;
  data.NumTakenLevels += 1;
  if (available.size() == 1) data.LastUsedIdx = -1;  // the next pool begins at its start
  return id;
}

// Moves the saved index on and wraps it: with a count of 3, it goes from -1 to 0, 1, 2 and back to
// 0. An index that no longer fits, as after a pool has shrunk, also returns to 0.
std::size_t PineStoryLevelGenerator::Step(std::size_t count) {
  int next = data.LastUsedIdx + 1;
  data.LastUsedIdx = next >= 0 && next < static_cast<int>(count) ? next : 0;
  return static_cast<std::size_t>(data.LastUsedIdx);
}

const LevelDef& PineStoryLevelGenerator::Choose(const PineRandomPoolDef* pool, const Levels& available) {
  Levels candidates = available;
  if (pool && pool->Behaviour == PoolBehaviour::LevelsOrder) {
    // The step goes through the whole pool, drawn pictures included. If it lands on a drawn one
    // and several are left, the choice falls to the grades below. The two early returns leave the
    // pity timers untouched.
    auto* next = &pool->Levels[Step(pool->Levels.size())];
    if (std::ranges::count(available, next)) return *next;
    if (available.size() == 1) return *available[0];
  } else if (pool && pool->Behaviour == PoolBehaviour::SizesOrder && !pool->Sizes.empty()) {
    auto size = pool->Sizes[Step(pool->Sizes.size())];
    std::erase_if(candidates, [&](auto* level) { return level->GetSize() != size; });
    // When no picture of the wanted size is left, size is disregarded instead of failing the draw.
    if (candidates.empty()) candidates = available;
  }
  int suggested = SuggestGrade();
  auto isOf = [](int grade) { return [grade](auto* level) { return level->Quality == grade; }; };
  // Goes down to the nearest grade that has candidates. With 3 suggested and candidates of grades
  // 1 and 4, it stops at 1; with only grade 4 it passes below 0, and all candidates stay in.
  int grade = suggested;
  while (grade >= 0 && std::ranges::none_of(candidates, isOf(grade))) --grade;
  if (grade >= 0) std::erase_if(candidates, std::not_fn(isOf(grade)));
  auto& chosen = *candidates[static_cast<std::size_t>(Random::Range(0, static_cast<int>(candidates.size())))];
  // Counts the grade that was really drawn, which can differ from the suggested one.
  CountDraws(chosen.Quality);
  return chosen;
}

int PineStoryLevelGenerator::SuggestGrade() {
  auto& timers = data.QualityPityTimers;
  timers.resize(def.Qualities.size());  // content may have more of them than when it was saved
  // The highest due grade wins over any weight. A negative PityTimer means that the grade never
  // becomes due.
  for (int grade = static_cast<int>(timers.size()) - 1; grade >= 0; --grade)
    if (int due = def.Qualities[grade].PityTimer; due >= 0 && timers[grade] >= due) return grade;
  auto weight = [this](int grade) { return std::max(def.Qualities[grade].Weight, 0); };
  int count = static_cast<int>(timers.size()), sum = 0;
  for (int grade = 0; grade < count; ++grade) sum += weight(grade);
  // With no positive weight there is nothing to draw by, so grade 0 is suggested.
  return sum > 0 ? random.GetWeightedRandomIndex(count, weight) : 0;
}

void PineStoryLevelGenerator::CountDraws(int drawn) {
  auto& timers = data.QualityPityTimers;
  auto isDue = [&](int grade) { return timers[grade] >= def.Qualities[grade].PityTimer; };
  bool isForced = false;
  // Going from the top, isForced is settled before lower grades are reached. With limits 5 and 10
  // for grades 1 and 2, and timers at 5 and 10, drawing grade 2 resets both. With timers at 5 and
  // 3, grade 2 came by luck: only its own timer is reset, and grade 1 goes to 6 and stays due.
  for (int grade = static_cast<int>(timers.size()) - 1; grade >= 0; --grade) {
    if (def.Qualities[grade].PityTimer < 0) continue;
    if (grade == drawn) isForced = isDue(grade);
    bool isOver = grade == drawn || (grade < drawn && isForced && isDue(grade));
    timers[grade] = isOver ? 0 : timers[grade] + 1;
  }
}

// ---- paying ----

int PictureSlotsController::GetRandomLevelCost() const {
  auto& costs = def.RandomLevels.EnergyCost;
  if (costs.empty()) return 0;
  // After the list ends, the last cost stays: with costs 0, 5, 10 and 7 pictures taken, the price
  // is 10.
  return costs[std::clamp<std::size_t>(data.NumTakenLevels, 0, costs.size() - 1)];
}

RandomLevelConditions PictureSlotsController::GetRandomLevelConditions() const {
  using enum RandomLevelConditions;
  // Energy is also the answer when neither way is open, so it does not promise that the picture
  // can be paid for.
  if (CanTakeRandomLevel(Energy) || !CanTakeRandomLevel(Ad)) return Energy;
  return ads.TakesTicket(def.RandomLevels.AdPlacement) ? AdTicket : Ad;
}

bool PictureSlotsController::CanTakeRandomLevel(RandomLevelConditions conditions) const {
  if (conditions == RandomLevelConditions::Energy)
    return resources.HasEnough(model::ResourceType::Energy, GetRandomLevelCost());
  return ads.IsAdAvailable(def.RandomLevels.AdPlacement);
}

Task<bool> PictureSlotsController::TakeRandomLevel(RandomLevelConditions conditions) {
  using enum RandomLevelConditions;
  // isTaking stops a second call while the first still waits for its ad, when TakenLevel is not
  // filled yet.
  if (isTaking || !data.TakenLevel.empty() || !generator.CanGenerateLevel() || !CanTakeRandomLevel(conditions))
    co_return false;
  // The destructor lowers the flag on every way out, including an exception or the coroutine being
  // destroyed while it waits.
  struct Taking {
    bool& is;
    ~Taking() { is = false; }
  } taking{isTaking = true};
  if (conditions == Energy) {
    // The cost is read before GenerateLevel raises NumTakenLevels, which would already give the
    // next price.
    resources.Spend(model::ResourceType::Energy, GetRandomLevelCost(),
                    ResourceChangedReason::PineStoryLevelTakenByEnergy);
  } else {
    auto& placement = def.RandomLevels.AdPlacement;
    auto view =
        co_await (conditions == Ad ? ads.ShowAd(placement)
                                   : ads.SkipByAdTicket(placement, ResourceChangedReason::GetRandomPaintByAdTicket));
    if (view.Status != ads::AdStatus::Viewed) co_return false;
  }
  auto id = generator.GenerateLevel();
  analytics::TrackReceive(id, 1,
                          conditions == Energy ? ResourceChangedReason::PineStoryLevelTakenByEnergy
                                               : ResourceChangedReason::PineStoryLevelTakenByAd,
                          std::to_string(GetTakenLevel()->Quality));
  state.Save("PineLevelTaken");
  co_return true;
}

// ---- slots ----

void PictureSlotsController::FitToLeague() {
  if (data.Slots->empty()) {
    data.Slots = def.InitialState.Slots;
    data.LastUsedIdx = def.InitialState.LastUsedIdx;
  }
  if (data.CurrentLeagueIdx < 0 || data.CurrentLeagueIdx >= std::ssize(def.Leagues)) return;
  // Those that came with a league and nobody has seen yet open before the player's eyes.
  int most = std::max(def.Leagues[data.CurrentLeagueIdx].NumSlots, 0), had = std::min(GetNumAppliedSlots(), most);
  // With 5 slots in the league, 2 of them unapplied, 2 in the first league and 3 in use, seen is 3
  // and the other two stay hidden. Once none is unapplied, all 5 open.
  int seen = std::max(most - std::max(data.NumUnappliedSlots, 0), def.Leagues[0].NumSlots);
  // The lower bound keeps slots already in use, unless the league itself has fewer.
  auto wanted = static_cast<std::size_t>(std::clamp(seen, had, most));
  // Pictures beyond the new size are put among the replaced ones before resize drops their ids.
  for (auto slot = wanted; slot < data.Slots->size(); ++slot) Replace((*data.Slots)[slot]);
  data.Slots->resize(wanted);
}

void PictureSlotsController::Replace(const std::string& levelId) {
  // Callers may pass the content of an empty slot, for which there is nothing to put back.
  if (levelId.empty()) return;
  data.ReplacedLevels.push_back(levelId);
  std::erase(data.NewLevels, levelId);
}

std::optional<int> PictureSlotsController::GetFreeSlotIndex() const {
  auto free = std::ranges::find(*data.Slots, std::string());
  return free == data.Slots->end() ? std::nullopt : std::optional(static_cast<int>(free - data.Slots->begin()));
}

void PictureSlotsController::Confirm(int slot) {
  if (data.TakenLevel.empty()) throw std::logic_error("Нет картины для размещения");
  // A negative slot asks for the first free one; a given slot may be occupied, and its picture is
  // then replaced.
  if (slot < 0) slot = GetFreeSlotIndex().value_or(-1);
  if (slot < 0) throw std::logic_error("Нет свободного слота. Нужно указать слот");
  auto& place = data.Slots->at(slot);
  // The old id must be handed over before the next line overwrites it.
  Replace(place);
  place = std::exchange(data.TakenLevel, {});
  data.NewLevels.push_back(place);
  // The newcomer may not fit the chosen order, so the slots no longer count as sorted.
  data.SlotsSorting = PineSorting::None;
  state.Save("PineLevelPlaced");
}

void PictureSlotsController::Reject() {
  if (data.TakenLevel.empty()) return Console::Error("Нет картины для размещения");
  Replace(std::exchange(data.TakenLevel, {}));
  state.Save("PineLevelRejected");
}

void PictureSlotsController::MarkLevelAsSeen(const std::string& levelId) {
  std::erase(data.NewLevels, levelId);
  // Orders by age rest on which pictures are new, so this change ends them; orders by size still
  // hold.
  if (data.SlotsSorting == PineSorting::NewFirst || data.SlotsSorting == PineSorting::OldFirst)
    data.SlotsSorting = PineSorting::None;
}

// Smaller comes first; equal ones keep their order.
static int Rank(PineSorting sorting, const LevelDef& level, int age) {
  switch (sorting) {
    case PineSorting::BigFirst: return -static_cast<int>(level.GetSize());
    case PineSorting::SmallFirst: return static_cast<int>(level.GetSize());
    case PineSorting::NewFirst: return age;
    case PineSorting::OldFirst: return -age;
    default: return 0;
  }
}

void PictureSlotsController::Sort(PineSorting sorting) {
  if (sorting == PineSorting::None) return;
  std::vector<std::string> ids;
  for (auto& id : *data.Slots)
    if (def.FindLevel(id)) ids.push_back(id);
  std::ranges::stable_sort(ids, {},
                           [&](auto& id) { return Rank(sorting, *def.FindLevel(id), IsLevelNew(id) ? 0 : 1); });
  // Empty ids were left out above, so resizing fills the end with free slots: "", A, "", B becomes
  // A, B, "", "" when A and B rank alike.
  ids.resize(data.Slots->size());
  data.Slots = std::move(ids);
  data.SlotsSorting = sorting;
}

std::vector<const LevelDef*> PictureSlotsController::GetCompletedLevels() const {
  std::vector<std::pair<int, const LevelDef*>> ranked;
  int age = static_cast<int>(data.CompletedLevels.size());
  // Later entries get a smaller age: three known ids get 2, 1, 0, so NewFirst starts with the last
  // one completed. Without a sorting all ranks are 0, and the stable sort keeps the stored order.
  for (auto& id : data.CompletedLevels)
    if (auto* level = def.FindLevel(id)) ranked.emplace_back(Rank(data.SlotsSorting, *level, --age), level);
  std::ranges::stable_sort(ranked, {}, &std::pair<int, const LevelDef*>::first);
  std::vector<const LevelDef*> levels;
  for (auto& [rank, level] : ranked) levels.push_back(level);
  return levels;
}

}  // namespace library
