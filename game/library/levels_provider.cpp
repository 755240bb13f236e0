/*
 * Builds the library's catalogue from the definitions and the index of drawn pictures, and answers
 * questions by topic and by day. FillPool puts the indexed pictures into the first pool without
 * levels, and the lists are then collected on first demand and kept. They hold copies of the
 * definitions, so Forget has to follow when pools change. Sorting and availability work on what
 * they are given and keep nothing.
 */
#include "game/library/levels_provider.h"

#include <set>

#include "engine/core/time.h"
#include "game/foundation/dates.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/levels/story_levels.h"
#include "game/painting/preview.h"
#include "game/platform/localization.h"

namespace library {

using model::LevelRarity;

SERVICE(LevelsProvider)
AT(Init, After("Segmentation"), "Pictures",
   [] { Get<LevelsProvider>().FillPool(); })  // groups and segments change rules before
AT(QuitCore, After("AbTests"), "Pictures",
   [] { Get<LevelsProvider>().FillPool(); })  // a test may have exchanged all pools

// Among the four of the older library, where pictures are drawn by lot.
static int GradeOf(const LevelDef& level) {
  if (level.GetRarity() == LevelRarity::Common) return level.SegmentsCount < 100 ? 0 : 1;
  return level.GetRarity() == LevelRarity::Rare ? 2 : 3;
}

Task<> LevelsProvider::AddPictures() {
  pictures = co_await Load<painting::PictureIndex>("Pictures");
  FillPool();
}

// Can be called repeatedly and before the index has loaded: without pictures or an empty pool it
// does nothing. Once filled, the pool is no longer empty, so a second call leaves it alone until
// the pools are exchanged.
void LevelsProvider::FillPool() {
  auto pool = std::ranges::find_if(def.RandomLevels.Pools, [](auto& pool) { return pool.Levels.empty(); });
  if (!pictures || pool == def.RandomLevels.Pools.end()) return;
  // Views into the ids of the definitions, which must stay where they are while this is used. The
  // new levels are therefore gathered in a vector apart.
  std::set<std::string_view> known;
  for (auto& other : def.RandomLevels.Pools)
    for (auto& level : other.Levels) known.insert(level.Id);
  for (auto& level : Get<levels::StoryLevelsDef>().Levels)
    if (level.Preview) known.insert(level.Id);  // it has a place of its own; of the others the story has but the id
  std::vector<LevelDef> levels;
  auto& words = Get<platform::LocalizationService>();
  for (auto& picture : pictures->Pictures) {
    if (known.contains(picture.Key) || picture.Topic == "Packs" || picture.Topic == "Guests") continue;
    auto& level = levels.emplace_back(LevelDef{
        .Id = picture.Key, .Preview = painting::PreviewName(picture.Key), .SegmentsCount = picture.SegmentsCount});
    // A rarity that the enum doesn't know leaves the level with its default.
    if (auto rarity = EnumValueOf(typeid(LevelRarity), picture.Rarity))
      level.Rarity = static_cast<LevelRarity>(*rarity);
    if (!words.GetLocalization(level.GetName())) level.Name = picture.Title;  // a new drawing has no words yet
    level.Quality = GradeOf(level);
    if (auto topic = EnumValueOf(typeid(LevelTopic), picture.Topic)) level.Topics = {static_cast<LevelTopic>(*topic)};
    else Console::Error("The picture " + picture.Key + " lies in a folder that is no topic");
  }
  pool->Levels = std::move(levels);
  Forget();
}

// References returned by the getters are invalid after this. An empty map of topics means that it
// has yet to be built.
void LevelsProvider::Forget() {
  thematic.reset();
  daily.reset();
  topics.clear();
}

const std::vector<Color>& LevelsProvider::GetColors(const std::string& levelId) const {
  static const std::vector<Color> none;
  if (!pictures) return none;
  // A binary search, which needs the index sorted by key. An unknown id gets the static empty
  // list, so there is always something to refer to.
  auto found = std::ranges::lower_bound(pictures->Pictures, levelId, {}, &painting::PictureInfo::Key);
  return found != pictures->Pictures.end() && found->Key == levelId ? found->Colors : none;
}

template <class Condition>
Levels LevelsProvider::Collect(Condition isWanted) const {
  Levels levels;
  for (auto& pool : def.RandomLevels.Pools)
    for (auto& level : pool.Levels)
      if (isWanted(level)) levels.push_back({.Def = level});
  return levels;
}

// ---- by topic ----

const Levels& LevelsProvider::GetAllThematicLevels() {
  if (!thematic) thematic = Collect([](auto& level) { return level.GetTopic().has_value(); });
  return *thematic;
}

const Levels& LevelsProvider::GetLevelsByTopic(LevelTopic topic) {
  if (topics.empty())
    for (auto& level : GetAllThematicLevels()) topics[*level.Def.GetTopic()].push_back(level);
  // A topic without pictures gets an empty list here. Adding it doesn't move the lists of the
  // others, so references to them stay good.
  return topics[topic];
}

Levels LevelsProvider::SortThematicLevels(Levels levels) {
  using enum LevelRarity;
  return SortLevelsByRule(std::move(levels), {Common, Common, Common, Rare, Legendary, Rare, Rare, Common});
}

Levels LevelsProvider::SortLevelsByRule(Levels levels, const std::vector<LevelRarity>& rule) {
  // False sorts before true: unfinished ones come first, each group from small to large, and
  // equals keep their order.
  std::ranges::stable_sort(levels, {},
                           [](auto& level) { return std::pair(level.IsCompleted, level.Def.SegmentsCount); });
  std::map<LevelRarity, std::vector<LevelDataExt*>> waiting;  // the next one is the last
  // Filled from the end, so that the first in order is at the back and can be taken off without
  // moving the rest.
  for (std::size_t i = levels.size(); i-- > 0;) waiting[levels[i].Def.GetRarity()].push_back(&levels[i]);
  Levels sorted;
  // Repeats the rule until a whole round adds nothing. With the rule Common, Rare and commons of
  // 20 and 50 segments beside a rare of 80, the result is 20, 80, 50. A rarity that has run out is
  // passed over.
  for (std::size_t before = -1; std::exchange(before, sorted.size()) != sorted.size();)
    for (auto rarity : rule)
      if (auto& next = waiting[rarity]; !next.empty()) {
        sorted.push_back(std::move(*next.back()));
        next.pop_back();
      }
  for (auto& [rarity, rest] : waiting)  // the rule doesn't know it
    for (; !rest.empty(); rest.pop_back()) sorted.push_back(std::move(*rest.back()));
  return sorted;
}

// The first rule whose range holds the segment count decides, so their order matters. A bound
// below 1 is no bound: with a minimum of 200 and a maximum of 0, 150 segments go on to the next
// rule and 300 stop here. If none fits, the picture is available and minLevel stays 0.
bool LevelsProvider::IsThematicLevelAvailable(const LevelDef& level, int& minLevel) const {
  minLevel = 0;
  for (auto& rule : def.PineThematic.LevelRestrictions) {
    if (rule.MinSegmentCount >= 1 && level.SegmentsCount < rule.MinSegmentCount) continue;
    if (rule.MaxSegmentCount >= 1 && level.SegmentsCount > rule.MaxSegmentCount) continue;
    minLevel = rule.MinLevelForInfo;
    return IsPasses(rule.Restrictions);
  }
  return true;
}

// ---- by day ----

std::string LevelsProvider::GetCurrentDateString(bool checkHour) const {
  constexpr int Hour = 3600, Day = 24 * Hour;
  std::int64_t now = Time::ToLocal(time.GetUtcTime());
  // With a new day at 11, 10:00 on the 15th is 36000 seconds into the day, less than 39600, and
  // still counts as the 14th.
  if (checkHour && now % Day < def.PineDaily.HourOfNewDay * Hour) now -= Day;
  return FormatDate(now, DayFormat);
}

const Levels& LevelsProvider::GetAllDailyLevels() {
  if (!daily) {
    daily = Collect([](auto& level) { return !level.GetDate().empty(); });
    // Dates are written year first with leading zeros, so their order as text is their order in
    // time.
    std::ranges::stable_sort(*daily, {}, [](auto& level) { return level.Def.GetDate(); });
  }
  return *daily;
}

Levels LevelsProvider::GetDailyLevelByMonth(const std::string& month) {
  Levels levels;
  // Compares the beginning of the date: "2026.01" takes all of January, and an empty month would
  // take every day.
  std::ranges::copy_if(GetAllDailyLevels(), std::back_inserter(levels),
                       [&](auto& level) { return level.Def.GetDate().starts_with(month); });
  return levels;
}

std::vector<std::string> LevelsProvider::GetDailyAllMonths() {
  // The set drops repeated months, and std::greater puts the latest first.
  std::set<std::string, std::greater<>> months;
  for (auto& level : GetAllDailyLevels())
    if (auto month = level.Def.GetMonth(); !month.empty()) months.insert(month);
  return {months.begin(), months.end()};
}

}  // namespace library
